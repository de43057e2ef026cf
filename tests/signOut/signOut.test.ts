import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  put,
  school,
  screen,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, principal, teacher } from '../support/people'
import { standAt } from '../support/phone'

const add = '/pages/signOut/add'
const save = '/api/teacherLabelData/save'
const counts = '/api/teacherLabelData/sign_in_out_num'
const figures = '/label/teacherLabelData/label_data_num'

const dial = () => page().getByRole('button', { name: /\d\d : \d\d$/ })

/**
 * Opens the sign-in page at a place that the map knows. `teacher` signs at any time, `head` between certain times only.
 */
async function open(as: string, before = () => {}) {
  await openApp('/pages/index/info', { as })
  standAt(school.school.map.positions.insideBoth)
  before()
  await openPage(add)
}

test('a sign-in tapped twice is filed once, and nothing further until the day has been counted again', async () => {
  setClock('2026-12-22 06:10')
  await open(teacher)
  const filing = school.hold(save)
  await tap('签到打卡')
  await tap('签到打卡')
  await filing.arrived
  const counted = school.hold(counts)
  filing.release()
  await sees('签到成功')
  await counted.arrived
  await tap(dial())
  await seesNot('签到打卡')
  counted.release()
  // Fresh counts alone do not offer the way out: the message still shows.
  await settled()
  await seesNot('签退打卡')
  await sees('签退打卡')
  expect(school.sent(save).map(({ params }) => params)).toEqual([
    {
      school_id: 86,
      sign_in_time: expect.stringMatching(/^2026-12-22 06:10:\d\d$/),
      place: '浙江省杭州市西湖区湖滨路20号',
      coordinate: '120.1177,30.274',
      type: 1,
      date: '2026-12-22',
    },
  ])
  await tap('签退打卡')
  await sees('签退成功')
  await sees('打卡完成')
  expect(school.sent(save)[1]!.params).toMatchObject({ type: 2, sign_out_time: expect.any(String) })
  await waitFor(() => expect(page().getAllByText(/^打卡时间：2026-12-22 06:1/)).toHaveLength(2))
})

test.each([
  { as: head, at: '08:30', says: '签到打卡', later: '09:01', then: '无需打卡' },
  { as: head, at: '16:30', says: '无需打卡', later: '17:00', then: '签退打卡' },
  { as: principal, at: '08:30', says: '无需打卡', later: '17:00', then: '无需打卡' },
])('$as sees $says at $at, and $then at $later', async ({ as, at, says, later, then }) => {
  setClock(`2026-12-22 ${at}`)
  await open(as)
  await sees(says)
  setClock(`2026-12-22 ${later}`)
  await waitFor(() => expect(dial().textContent).toContain(later))
  await sees(then)
  await seesNot('未找到配置信息')
})

const nightShift = {
  in_time_start: '18:00:00',
  in_time_end: '22:00:00',
  out_time_start: '00:00:00',
  out_time_end: '23:59:59',
}
test.each([
  { at: '2026-12-23 00:30', yesterday: nightShift, says: '签退打卡', date: '2026-12-22', left: '2026-12-22' },
  { at: '2026-12-23 12:00', yesterday: nightShift, says: '无需打卡', date: '2026-12-23', left: undefined },
  { at: '2026-12-23 07:30', yesterday: undefined, says: '签到打卡', date: '2026-12-23', left: '2026-12-23' },
  { at: '2026-12-23 06:30', yesterday: undefined, says: '无需打卡', date: '2026-12-23', left: undefined },
])('who signed in yesterday reads $says at $at', async ({ at, yesterday, says, date, left }) => {
  setClock(at)
  await open(head, () => {
    put({ time: '2026-12-22' })
    const made = { sign_in_num: 0, sign_out_num: 1, tis_in_num: 1, tis_out_num: 0 }
    school.next(counts, ({ params }) =>
      params.date === '2026-12-22' && yesterday ? { data: { ...made, config: yesterday } } : undefined,
    )
  })
  await sees(says)
  await waitFor(() => expect(storage.get('time')).toBe(left))
  expect(school.sent(counts).at(-1)!.params).toEqual({ date })
  if (says === '无需打卡') return
  await tap(says)
  await waitFor(() => expect(school.sent(save)[0]?.params).toMatchObject({ date }))
})

test('who has signed out after midnight is not asked to do so again', async () => {
  setClock('2026-12-22 18:30')
  await open(head, () => {
    const { countedSigns } = school.school
    const { counts } = countedSigns
    const config = { ...nightShift, out_time_end: '02:00:00' }
    countedSigns.counts = (...question) => ({ ...counts(...question), config })
  })
  await tap('签到打卡')
  await sees('打卡完成')
  setClock('2026-12-23 00:30')
  await tap('签退打卡')
  await sees('签退成功')
  await seesNot('签退成功')
  setClock('2026-12-23 01:30')
  await waitFor(() => expect(dial().textContent).toContain('01:30'))
  await sees('打卡完成')
  setClock('2026-12-23 12:00')
  await sees('无需打卡')
  const days = school.sent(save).map(({ params }) => params.date)
  expect(days).toEqual(['2026-12-22', '2026-12-22'])
})

test('a page left open over night goes on with the new day', async () => {
  setClock('2026-12-22 20:00')
  await open(head, () => {
    const { countedSigns, staff } = school.school
    for (const type of [1, 2]) countedSigns.save(staff.byPhone(head)!, { type, date: '2026-12-22' })
    put({ time: '2026-12-22' })
  })
  await sees('打卡完成')
  setClock('2026-12-23 06:00')
  await sees('无需打卡')
  await sees('暂无签到记录')
  setClock('2026-12-23 07:00')
  await sees('签到打卡')
})

test('a refused sign-in says why and can be made again; a lost one is looked up before', async () => {
  await open(teacher)
  school.next(save, { refuse: '今日打卡未开放' })
  await tap('签到打卡')
  await sees('今日打卡未开放')
  // The answer is lost on its way; the sign-in is not.
  school.next(save, ({ params }) => {
    const { countedSigns, staff } = school.school
    countedSigns.save(staff.byPhone(teacher)!, params)
    return 'drop'
  })
  await tap('签到打卡')
  await arrive('/pages/index/network')
  await tap('返回')
  await arrive(add)
  await sees('签退打卡')
  await seesNot('签到打卡')
})

test('a sign-in that another phone makes while the street is looked up does not become a sign-out', async () => {
  setClock('2026-12-22 06:10')
  await open(teacher)
  const street = school.hold('/v3/geocode/regeo')
  await tap('签到打卡')
  await street.arrived
  const { countedSigns, staff } = school.school
  countedSigns.save(staff.byPhone(teacher)!, { type: 1, date: '2026-12-22' })
  setClock('2026-12-22 06:11')
  await sees('签退打卡')
  street.release()
  await sees('本次打卡未提交，如仍需打卡请重试')
  expect(school.sent(save)).toHaveLength(0)
})

test('without a position nothing is filed', async () => {
  await open(teacher)
  standAt({ latitude: 0, longitude: 0 })
  await tap('签到打卡')
  await sees('加载失败，请重试')
  standAt()
  await tap('签到打卡')
  await tap(await screen.findByRole('button', { name: '确定' }))
  await sees('定位失败')
  await tap('定位失败')
  expect(school.sent(save)).toHaveLength(0)
})

test('counts that are refused say why and are asked for again', async () => {
  await open(teacher, () => school.next(counts, { refuse: '服务繁忙' }))
  await sees('服务繁忙')
  expect(dial()).toHaveProperty('disabled', true)
  await tap('加载失败，点击重试')
  await sees('签到打卡')
})

test('the history is filtered by day and kind, on every page of it', async () => {
  setClock('2026-12-22 06:10')
  await openApp('/pages/signOut/index', { as: teacher })
  const list = () => school.sent('/api/teacherLabelData/index')
  await sees(/^2026-12-21 17:/)
  expect(list()[0]!.params).toEqual({ page: '1', pageSize: '10', school_id: '86' })
  await tap('类型')
  await tap('签退')
  await tap('确认')
  await seesNot(/^2026-12-21 07:/)
  await waitFor(() => expect(list().at(-1)!.params).toMatchObject({ type: '2' }))
  await tap('时间')
  await tap('确认')
  await sees('暂无签到记录')
  expect(list().at(-1)!.params).toMatchObject({ page: '1', type: '2', created_at: '2026-12-22' })
  await tap('时间')
  await tap('清除')
  await sees(/^2026-12-21 17:/)
  await seesNot('22日')
  await choose('类型', '签退')
  await sees(/^2026-12-21 07:/)
  expect(list().at(-1)!.params).toEqual(list()[0]!.params)
})

test('the figures follow range, department and name, and their detail counts as many records', async () => {
  setClock('2026-12-22 20:00')
  await openApp('/pages/signOut/statics', { as: teacher })
  await tap('今天')
  await seesNot('自定义')
  await tap('本月')
  await tap('确认')
  await tap('部门')
  await tap('进入羽桥实验学校')
  await tap('教务处')
  await tap('确认')
  await type('请输入教职工姓名搜索', '叶轻舟')
  await tap('搜索')
  await waitFor(() => expect(page().getAllByText('查看详情')).toHaveLength(1))
  const { params } = school.sent(figures).at(-1)!
  expect(params).toMatchObject({ time_type: '3', teacher_name: '叶轻舟', dept_id: expect.any(String) })
  const made = parseInt((await find('已签到次数')).nextElementSibling!.textContent!)

  await tap('查看详情')
  await arrive('/pages/signOut/staticsDetail')
  const details = () => school.sent('/label/teacherLabelData/statistics_index')
  await waitFor(() => expect(page().getAllByText('教职工姓名')).toHaveLength(made))
  expect(details()[0]!.params).toMatchObject({ time_type: '3', type: '1', pageSize: '50' })
  expect(storage.get('typeId')).toBeUndefined()
})
