/*
 * Drives the reporting of work done for a department through the running app, as a head who files
 * for colleagues and as a principal who reads lists and charts. The tests open the app under one
 * of these roles, act on visible text, and then check both the page and the questions that
 * `school` has recorded. `school.next` prepares an answer and `school.hold` keeps one back, so
 * they stand before the step whose answer they shape. Waiting for the page to settle matters
 * wherever a request must not have been sent.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, principal } from '../support/people'

const months = '/api/teacherWorkData/get_work_data'
const save = '/api/teacherWorkData/save'
const list = '/teacher/teacherWorkData/statistics_index'
const tree = '/system/dept/tree'
const totals = '/teacher/teacherWorkData/month_picture'
const asHead = { as: head }
const asPrincipal = { as: principal }
/**
 * Builds a new array on every call, so a result kept in a variable is a snapshot to which later
 * requests are not added.
 */
const sent = (path: string) => school.sent(path).map(({ params }) => params)

/**
 * The label carries more text after a full-width bracket, so the pattern is anchored at the name
 * and that bracket. Waiting covers forms whose items are still loading.
 */
const amount = (name: string) =>
  waitFor(() => {
    const label = page().getByText(new RegExp(`^${name}（`))
    return label.closest('.van-field')!.querySelector('input')!
  })
/**
 * Returns what the field holds after its input event, which can differ from what was typed: '.5节'
 * becomes '0.5'.
 */
async function enter(name: string, value: string) {
  const input = await amount(name)
  input.value = value
  input.dispatchEvent(new Event('input', { bubbles: true }))
  return input.value
}

test('whoever has reported already is named; without them the rest is sent as it was entered', async () => {
  await openApp('', asHead)
  const { staff, monthlyReports } = school.school
  const [early, late] = staff.all.filter(({ department }) => department.name === '语文组').slice(2)
  // Stored directly, past the form, so that the first submission meets a month this person has
  // already reported.
  monthlyReports.save(early!, { work_time: '2026-11', chargeList: [] })
  await openPage('/pages/report/reportDept')
  expect(await enter('代课', '.5节')).toBe('0.5')
  await type('请填写备注名称', '轮换 50% & "早读"')
  await choose('上报人', early!.name, late!.name)
  await tap('确认提交')
  await tap('确定')
  await sees(`${early!.name}已上报2026-11的工作量`)
  await sees(`${early!.name},${late!.name}`)
  // Choosing a name that is already selected takes it out again, which leaves only the second
  // colleague.
  await choose('上报人', early!.name)
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/index/index')
  // The first save is the one that was turned down for both people; the second carries the rest.
  const [, second] = sent(save)
  expect(second).toMatchObject({
    teacher_ids: [late!.user_id],
    teacher_name: late!.name,
    remark_data: [{ name: '轮换 50% & "早读"' }],
  })
  expect(second!.chargeList).toContainEqual(expect.objectContaining({ name: '代课', man_hour: '0.5' }))
})

test('another year takes its term away, another month brings its usual amounts', async () => {
  await openApp('', asHead)
  // While the months are held back, submitting must only tell the user to wait.
  const late = school.hold(months)
  await openPage('/pages/report/reportDept?type=1')
  await sees('第一学期')
  await tap('确认提交')
  await sees('加载中，请稍后再试')
  late.release()
  await enter('课后服务', '30')
  await choose('学年', '2025-2026学年')
  await tap('确认提交')
  await sees('请填写学期')
  // A new year clears the term but leaves the 30 typed before; only the new month below replaces
  // it, with 8.
  expect((await amount('课后服务')).value).toBe('30')
  await choose('上报月份', '2026-12')
  await waitFor(async () => expect((await amount('课后服务')).value).toBe('8'))
  await choose('学期', '第二学期')
  await settled()
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/index/index')
  expect(sent(save)[0]).toMatchObject({ report_type: '1', teacher_ids: [1201], work_time: '2026-12' })
})

test('the list of a department keeps filters and rows while a report is read', async () => {
  await openApp('', asPrincipal)
  await openPage('/pages/report/deptList')
  await sees('上报人:风初晴')
  await type('请输入教职工姓名', '青禾')
  await seesNot('上报人:风初晴')
  const before = sent(list)
  expect(before[0]).toEqual({
    school_id: '86',
    dept_id: '11',
    work_time: '2026-11',
    page: '1',
    pageSize: '50',
  })
  expect(before.at(-1)).toMatchObject({ teacher_name: '青禾' })
  await tap(page().getAllByText('查看详情')[0]!)
  await arrive('/pages/report/reportInfo')
  await sees('学年')
  await pressBack()
  await arrive('/pages/report/deptList')
  expect(page().getByDisplayValue('青禾')).toBeTruthy()
  // Equal lists of questions prove that coming back asked for nothing and that the rows on show
  // were kept.
  expect(sent(list)).toEqual(before)
})

test('charts begin with the first type of post and keep their department when the tree is refused', async () => {
  await openApp('', asPrincipal)
  const hours = { unit: 'hour', unit_name: '小时', group_name: '按小时计', count: 5 }
  // Both money groups share one unit and differ only in their group name, so the unit alone cannot
  // tell them apart.
  const money = ['应发', '实发'].map((group_name) => ({ ...hours, unit: '实际费用', group_name }))
  school.next(totals, { data: [...money, hours] })
  await openPage('/pages/report/deptMonth')
  await sees('应发')
  // The hours move from last place to first, and both money groups must still show exactly once.
  school.next(totals, { data: [hours, ...money] })
  await tap('后勤')
  await waitFor(() => expect(sent(totals).at(-1)).toMatchObject({ post_type: '3' }))
  await settled()
  expect(page().getAllByText(/^[应实]发$/)).toHaveLength(2)
  // Unit and tab are switched while the totals are on their way; the late answer must not undo
  // either choice.
  const slow = school.hold(totals)
  await tap('后勤')
  await slow.arrived
  await tap('按小时计')
  await tap('数据列表')
  // Here the hours are last again, so a selection remembered by position would land on another
  // group.
  school.next(totals, { data: [...money, hours] })
  slow.release()
  await settled()
  expect((await find('按小时计')).closest('[aria-pressed=true]')).toBeTruthy()
  await tap('部门')
  await tap('进入羽桥实验学校')
  await tap('教务处')
  await tap('确认')
  await waitFor(() => expect(sent(totals).at(-1)).toMatchObject({ post_type: '1' }))
  expect((await find('数据列表')).closest('[aria-selected=true]')).toBeTruthy()
  // Taken before the tree is refused, to show that a failed and cancelled choice of department
  // loads no totals.
  const asked = sent(totals)
  school.next(tree, { refuse: '系统维护中' })
  await tap('部门')
  await tap('取消')
  await tap('加载失败，点击重试')
  await seesNot('系统维护中')
  await sees('教务处')
  expect(sent(totals)).toEqual(asked)

  await openPage('/pages/index/about')
  await pressBack()
  await sees('羽桥实验学校')
  // Coming back from another page starts over with the whole school: exactly one more question,
  // the same as the very first.
  await waitFor(() => expect(sent(totals).slice(asked.length)).toEqual([asked[0]]))
})

test.each(['month', 'deptMonth'])(
  'the same month confirmed again loads its totals again: %s',
  async (name) => {
    await openApp(`/pages/report/${name}`, asPrincipal)
    await sees('数据合计')
    // No value is given, so the picker is confirmed with the month it already shows.
    await choose('上报月份')
    await waitFor(() => expect(sent(totals)).toHaveLength(2))
    await settled()
    expect(sent(totals)).toEqual([sent(totals)[0], sent(totals)[0]])
  },
)

test('a school without departments has no figures', async () => {
  await openApp('', asPrincipal)
  school.next(tree, { data: [] })
  await openPage('/pages/report/deptMonth')
  await sees('暂无数据')
  // With an empty tree there is no department to ask about, so the types of post are not requested
  // either.
  expect(sent('/teacher/teacherWorkData/dept_post_type')).toEqual([])
})
