/*
 * Drives the leave and outing statistics pages as a teacher and checks two things against each
 * other: what the cards say and what was asked of the school. A test opens a page, acts on it
 * through taps and typed text, then reads the screen with `cards()` and the requests with
 * `asked()`. Both give the state at the moment of the call, so they sit inside a wait wherever the
 * page may still be loading. `cards()` skips covered pages, so a list left open underneath does
 * not count. Answers can be delayed with `school.hold` or replaced once with `school.next`, which
 * has to happen before the action that asks.
 */
import { beforeEach, expect, test } from 'vitest'
import { pressBack, relaunch } from '@/platform/pages'
import {
  arrive,
  openApp,
  page,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { teacher } from '../support/people'
import { watchListEnd } from '../support/phone'

const leaveStatics = '/pages/leave/leaveStatics'
const leaveMonths = '/teacher/teacherLeaveDate/count_index'
const leaves = '/teacher/teacherLeave/index'
const statistics = '/pages/goOut/statistics'
const outingMonths = '/teacher/teacherOutside/index_range'
const outings = '/teacher/teacherOutside/index_month_range'
const search = '请输入申请人姓名搜索'

/**
 * Parameters come oldest first, so `[0]` is the first question to a path and `.at(-1)` the latest.
 * Query values are text: page 1 is '1'.
 */
const asked = (path: string) => school.sent(path).map(({ params }) => params)
/** What the cards on screen say, by their labels. */
const cards = () =>
  [...document.querySelectorAll('.page:not(.covered) article')].map((card) =>
    Object.fromEntries(
      [...card.querySelectorAll('dt')].map((label) => [
        label.textContent,
        label.nextElementSibling!.textContent,
      ]),
    ),
  )
/**
 * The count must match exactly: a wait for 10 is not satisfied by a list that has already grown to
 * 12.
 */
const showsCards = (count: number) => waitFor(() => expect(cards()).toHaveLength(count))
/**
 * Opens a picker by the text of its row, taps the given entries in order and confirms. Without
 * entries it confirms whatever the picker stands on. The wait for 确认 to vanish keeps the next tap
 * from meeting a picker that is still closing.
 */
async function pick(row: string, ...wheels: string[]) {
  await tap(row)
  for (const text of wheels) await tap(text)
  await tap('确认')
  await seesNot('确认')
}

let reachEnd: () => void
beforeEach(() => {
  // Must precede `openApp`: the pages take their default year from the clock. In December 2026 the
  // year has twelve months to list, ten on page 1 and two on page 2.
  setClock('2026-12-22 08:05')
  reachEnd = watchListEnd()
})

test('every month of the own leave equals the sum of the leaves behind it', async () => {
  await openApp(leaveStatics, { as: teacher })
  await showsCards(10)
  reachEnd()
  await showsCards(12)
  // Taken before the loop, because inside it `cards()` reads the leaves of the opened month
  // instead.
  const months = cards()
  expect(months[1]).toEqual({
    请假月份: '2026-11',
    部门: '语文组',
    岗位: '语文教师',
    是否班主任: '否',
    请假天数: '4.63天',
  })
  for (const [index, { 请假月份: month, 请假天数: days }] of months.entries()) {
    // The button is looked up anew on each turn, since the page was left and returned to. Its
    // index fits the month because buttons and cards are both read in screen order.
    await tap(page().getAllByText('查看详情')[index]!)
    await arrive('/pages/leave/leaveModal')
    // An empty list would make the `reduce` below throw, as it has no start value.
    await waitFor(() => expect(cards().length).toBeGreaterThan(0))
    // A length in 小时 is divided by 24, so '6小时' counts as 0.25 days; anything else is read as
    // days, with the unit dropped by `parseFloat`.
    const lengths = cards().map(
      ({ 请假天数: length }) => parseFloat(length!) / (length!.endsWith('小时') ? 24 : 1),
    )
    // One digit of precision allows a difference below 0.05, which absorbs the rounding of a month
    // such as 4.63.
    expect(lengths.reduce((sum, length) => sum + length)).toBeCloseTo(parseFloat(days!), 1)
    expect(cards().every(({ 请假开始时间: start }) => start!.startsWith(month!))).toBe(true)
    await pressBack()
    await arrive(leaveStatics)
  }
  expect(asked(leaves)[0]).toEqual({
    leaveMonths: '2026-12',
    school_id: '86',
    teacher_id: '1203',
    approval_status: '3',
    page: '1',
    pageSize: '10',
  })
  // One request for each page of months: opening twelve months and coming back must not load the
  // list again.
  expect(asked(leaveMonths)).toHaveLength(2)
})

test('the year chosen last counts, and a refused one leaves no months of another', async () => {
  await openApp(leaveStatics, { as: teacher })
  await showsCards(10)
  // Keeps the answer for 2024 back until 2025 is on screen, so the older question is answered
  // last. A page that took answers as they arrive would then show the months of 2024.
  const slow = school.hold(leaveMonths)
  await pick('选择年份', '2024年')
  await slow.arrived
  await pick('选择年份', '2025年')
  await sees('2025-12')
  slow.release()
  // Gives the late answer time to be handled; without this the check below could pass before it
  // had any effect.
  await settled()
  expect(cards()[0]!['请假月份']).toBe('2025-12')

  // The refusal must empty the list, or the cards of 2025 would stand under the year 2026. It is
  // used up by one request, so the retry succeeds.
  school.next(leaveMonths, { refuse: '统计暂不可用' })
  await pick('选择年份', '2026年')
  await sees('统计暂不可用')
  expect(cards()).toEqual([])
  await tap('加载失败，点击重试')
  await sees('2026-12')
  await pick('选择年份', '2017年')
  await sees('暂无数据')
  expect(asked(leaveMonths).at(-1)).toEqual({
    teacher_id: '1203',
    department_id: '14',
    school_id: '86',
    years: '2017',
    page: '1',
    pageSize: '10',
  })
})

test('the times of a leave mark half days; papers that are not known stay empty', async () => {
  await openApp('/pages/index/info', { as: teacher })
  const leave = (start: string, end: string) => ({
    leave_start: `2026-03-04 ${start}`,
    leave_end: `2026-03-05 ${end}`,
  })
  // These cover the times around noon: a start at 12:00:00 still belongs to 上午, an end at 13:00:00
  // to 下午. The first item alone has a length, shown as bare '1.5' because its unit is null; a
  // missing length stays empty.
  const items = [
    { ...leave('09:00:00', '12:00:00'), time_num: 1.5, unit: null },
    leave('13:00:00', '18:00:00'),
    leave('12:00:00', '13:00:00'),
  ]
  school.next(leaves, { data: { items } })
  await relaunch('/pages/leave/leaveModal?months=2026-03')
  await showsCards(3)
  expect(cards().map((card) => [card['请假开始时间'], card['请假结束时间'], card['证件号码']])).toEqual([
    ['2026-03-04 上午', '2026-03-05 上午', ''],
    ['2026-03-04 下午', '2026-03-05 下午', ''],
    ['2026-03-04 上午', '2026-03-05 下午', ''],
  ])
  expect(cards().map((card) => card['请假天数'])).toEqual(['1.5', '', ''])
})

test('a month of outings leads to as many applications, of the school that the row names', async () => {
  await openApp(statistics, { as: teacher })
  await showsCards(10)
  const { 申请人: name, 外出月份: month, 总次数: count } = cards()[0]!
  await tap(page().getAllByText('查看详情')[0]!)
  await arrive('/pages/goOut/statisticsModal')
  // `parseInt` drops the unit, so '3次' would ask for three cards.
  await showsCards(parseInt(count!))
  for (const card of cards()) {
    expect(card['申请人']).toBe(name)
    expect(card['外出开始时间']).toContain(month)
  }
  // More than one state among the cards shows that the total is not narrowed to outings of a
  // single state.
  expect(new Set(cards().map((card) => card['审核状态'])).size).toBeGreaterThan(1)

  // School 99 differs from the teacher's own 86, so the details request shows whether the id came
  // from the row. The count of -1 and the missing one must both read '0次'.
  const row = { teacher_id: 7, school_id: 99, teacher_name: '甲', days: '2026-05' }
  school.next(outingMonths, { data: { items: [{ ...row, out_num: -1 }, row] } })
  await relaunch(statistics)
  await showsCards(2)
  expect(cards().map((card) => card['总次数'])).toEqual(['0次', '0次'])
  await tap(page().getAllByText('查看详情')[0]!)
  await arrive('/pages/goOut/statisticsModal')
  await waitFor(() =>
    expect(asked('/teacher/teacherOutside/Statidetails').at(-1)).toMatchObject({
      teacher_id: '7',
      school_id: '99',
      months: '2026-05',
    }),
  )
})

test('a further page keeps to what page 1 was asked for, whatever the fields hold by then', async () => {
  await openApp(statistics, { as: teacher })
  await showsCards(10)
  // Typed but not searched for, so page 2 must carry no name, just as page 1 did.
  await type(search, '叶轻舟')
  reachEnd()
  await waitFor(() => expect(asked(outingMonths)).toHaveLength(2))
  expect(asked(outingMonths)[1]).toEqual({ school_id: '86', years: '2026', page: '2', pageSize: '10' })
  expect(asked(outings)).toEqual([])

  await type(search, '')
  await pick('选择月份', '11月')
  await showsCards(10)
  // Summary and outings both fill a page with ten cards, so the count alone cannot tell which list
  // is showing; the label can.
  await waitFor(() => expect(cards()[0]).toHaveProperty('外出原因'))
  await tap('选择月份')
  // 取消 takes the month out of the field but sends nothing. Page 2 still has to name 2026-11, or
  // the list would mix two selections.
  await tap('取消')
  await seesNot('2026-11')
  reachEnd()
  await waitFor(() => expect(asked(outings)).toHaveLength(2))
  expect(asked(outings)[1]).toMatchObject({ months: '2026-11', page: '2' })
  await waitFor(() => expect(cards().length).toBeGreaterThan(10))
  expect(cards().every((card) => card['外出开始时间']!.startsWith('2026-11'))).toBe(true)
})

test('a month or a name shows the outings themselves, a year without them the summary', async () => {
  await openApp(statistics, { as: teacher })
  await showsCards(10)
  const summary = { school_id: '86', years: '2025', page: '1', pageSize: '10' }
  await pick('选择年份', '2025年')
  await waitFor(() => expect(asked(outingMonths).at(-1)).toEqual(summary))

  // The month wheels follow the year.
  await pick('选择月份')
  // No wheel was turned, so the picker confirms January of the year chosen before: 2025-01.
  await waitFor(() => expect(asked(outings).at(-1)).toMatchObject({ months: '2025-01' }))
  await type(search, '叶')
  await tap('搜索')
  await waitFor(() => expect(asked(outings).at(-1)).toMatchObject({ months: '2025-01', teacher_name: '叶' }))
  await pick('选择年份', '2026年')
  // Choosing a year drops the month, while the name stays and keeps the outings on screen.
  await waitFor(() => expect(asked(outings).at(-1)).not.toHaveProperty('months'))
  await waitFor(() => expect(cards()[0]).toMatchObject({ 申请人: '叶轻舟' }))
  // Those are of all years.
  await sees('全部年份')
  await seesNot('2026')

  await type(search, '')
  // Emptying the field already brings the year back on screen; the summary is loaded on 搜索.
  await sees('2026')
  await tap('搜索')
  await waitFor(() => expect(asked(outingMonths).at(-1)).toEqual({ ...summary, years: '2026' }))
  await waitFor(() => expect(cards()[0]).toHaveProperty('总次数'))

  // The year of a month, confirmed as it stands, brings its summary back. An outing may tell its days, too.
  const outing = { content: '教研活动', location: '市图书馆', start_time: '2026-12-01 09:00', days: 2 }
  school.next(outings, { data: { items: [outing] } })
  await pick('选择月份')
  await waitFor(() => expect(cards()[0]).toHaveProperty('外出原因'))
  expect(cards()[0]).toMatchObject({ 出访地点: '市图书馆', 外出开始时间: '2026-12-01 09:00' })
  await pick('选择年份')
  await waitFor(() => expect(cards()[0]).toHaveProperty('总次数'))

  // The month picker has a year wheel as well, and turning it moves the year field along from 2026
  // to 2025.
  await pick('选择月份', '2025年')
  await sees('2025')
  await seesNot('2026')
})

test.each([
  ['leaveStatics', leaveMonths],
  ['goOutStatics', outingMonths],
])('a module shows %s inside itself, loaded once', async (conpomtent_name, path) => {
  await openApp('/pages/index/info', { as: teacher })
  const menus = [{ id: 1, name: '统计', conpomtent_name }]
  school.next('/api/teacherInfo/module_menu', { data: { module_state: 1, data: { menus } } })
  await relaunch('/pages/index/teacherCommon?id=1')
  await showsCards(10)
  // A second load could start after the cards appear, so the count is taken once things are at
  // rest.
  await settled()
  expect(asked(path)).toHaveLength(1)
})
