/*
 * Files outings through the real form against a simulated school service, from the choice of times
 * and companions to the list that shows the result. Once both times are chosen the form asks the
 * service for the hours between them, and filing depends on that count; most tests delay, drop or
 * refuse it and then look at the time_num that was filed. openForm() leaves the times open so that
 * each test can prepare the answer before the choice that triggers the count.
 */
import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, newAccount, teacher } from '../support/people'

const start = '/work/teacherExam/start'
const hours = '/system/diffDateForHour'
const list = '/api/teacherOutside/index'

/**
 * Taps the form's button and then the confirmation. It does not wait for the request, so a test
 * must wait for the list or the call before it looks at what was sent.
 */
async function submit() {
  await tap('确认提交')
  await tap('确定')
}
/** Opens the form in the morning of 22 December; only the times are missing. */
async function openForm(address = '/pages/goOut/apply') {
  // The clock is set before the app opens because choose() names only an hour: date and minutes
  // come from the clock, and 09时 becomes 2026-12-22 09:00.
  setClock('2026-12-22 08:05')
  await openApp(address, { as: teacher })
  await type('请填写出访地点', '市图书馆')
  await type('请填写联系人', '柳馆长')
}

test('an outing with colleagues is filed from the page of its module and followed from the list', async () => {
  await openForm('/pages/index/teacherCommon?id=4106')
  await choose('出访时间', '09时')
  await choose('返回时间', '11时')
  await tap('同行人员')
  for (const department of ['羽桥实验学校', '教务处', '语文组']) await tap(new RegExp(`^${department}`))
  await tap('林之远')
  // Tapping a department already passed climbs back to it, so a second branch can be opened
  // without losing the first companion.
  await tap('教务处')
  await tap(/^数学组/)
  await tap('沈见山')
  await tap('确认')
  // The percent sign, ampersand and quotes would show any encoding that is missing or done twice.
  await type('请输入外出原因', '50% & "家访"')
  await submit()
  await arrive('/pages/goOut/list')
  // The whole list of calls is compared, so a second filing or an extra parameter fails as well.
  // From 09:00 to 11:00 makes a time_num of 2.
  expect(school.sent(start).map(({ params }) => params)).toEqual([
    {
      flow_type: 16,
      school_id: 86,
      name: '叶轻舟',
      teacher_id: school.school.staff.byPhone(teacher)!.teacher_id,
      location: '市图书馆',
      contact: '柳馆长',
      start_time: '2026-12-22 09:00',
      end_time: '2026-12-22 11:00',
      teach_ids: [head, newAccount].map((phone) => school.school.staff.byPhone(phone)!.user_id),
      teach_name: '林之远,沈见山',
      content: '50% & "家访"',
      time_num: 2,
    },
  ])

  await tap('林之远,沈见山')
  await sees('外出申请详情')
  await sees('50% & "家访"')
  expect(page().queryByText('确认提交')).toBeNull()
  await pressBack()
  await arrive('/pages/goOut/list')
  // Coming back from the details keeps the list as it was; its first page is not fetched again.
  expect(school.sent(list).filter(({ params }) => params.page === '1')).toHaveLength(1)
  await tap('林之远,沈见山')
  await tap('审批流程')
  await arrive('/pages/workflow/index')
  await sees('部门负责人审批')
})

test('the hours belong to the latest times, and filing waits for them', async () => {
  await openForm()
  await choose('返回时间', '12时')
  // This count covers 09:00 to 12:00, three hours; the next one covers 10:00 to 12:00, two. The
  // filed value shows which of them was used.
  const first = school.hold(hours)
  await choose('出访时间', '09时')
  await first.arrived
  const second = school.hold(hours)
  await choose('出访时间', '10时')
  await second.arrived
  await submit()
  // The outdated answer comes first. It must neither supply the hours nor end the wait of the
  // filing.
  first.release()
  await sees('提交中 请稍等...')
  expect(school.sent(start)).toHaveLength(0)
  second.release()
  await arrive('/pages/goOut/list')
  expect(school.sent(start)[0]!.params.time_num).toBe(2)
})

test('a count that found no network is repeated when the outing is filed', async () => {
  await openForm()
  await choose('出访时间', '09时')
  school.next(hours, 'drop')
  await choose('返回时间', '10时')
  await arrive('/pages/index/network')
  await tap('刷新页面')
  await arrive('/pages/goOut/apply')
  // Refreshing only led back to the form; the filing has to obtain the lost count.
  await submit()
  await arrive('/pages/goOut/list')
  expect(school.sent(start)[0]!.params.time_num).toBe(1)
})

test('while nobody counts the hours the clock does, and the outing is filed', async () => {
  await openForm()
  await choose('出访时间', '09时')
  // Two failures are needed, one for the count after the choice and one for its repetition at
  // filing. After the second the form works out 11 − 9 = 2 itself.
  for (let call = 0; call < 2; call++) school.next(hours, { status: 502, body: null })
  await choose('返回时间', '11时')
  await arrive('/pages/index/network')
  await pressBack()
  await submit()
  await arrive('/pages/goOut/list')
  expect(school.sent(hours)).toHaveLength(2)
  expect(school.sent(start)[0]!.params.time_num).toBe(2)
})

test('a refused count says why, and the outing is filed without hours', async () => {
  await openForm()
  await choose('出访时间', '09时')
  school.next(hours, { refuse: '暂时无法计算时长' })
  await choose('返回时间', '10时')
  await sees('暂时无法计算时长')
  await submit()
  await arrive('/pages/goOut/list')
  // The parameter is absent rather than zero or empty, and the outing stored by the service still
  // has its one hour.
  expect(school.sent(start)[0]!.params).not.toHaveProperty('time_num')
  expect(school.school.outings.all.at(-1)).toMatchObject({ time_num: 1, status: 2 })
})

test('what is missing is said at its field; a return before the start is refused, and the form stays', async () => {
  await openForm()
  // A single blank counts as missing, just like an empty field.
  await type('请填写联系人', ' ')
  await tap('确认提交')
  for (const missing of ['请填写联系人', '请填写出访时间', '请填写返回时间']) await sees(missing)
  await type('请填写联系人', '柳馆长')
  await choose('出访时间', '11时')
  await choose('返回时间', '09时')
  await sees('结束时间不能早于开始时间')
  await submit()
  // The form does send the reversed times once, and the service turns them down. The waiting
  // message must be gone before the form is used again.
  await waitFor(() => expect(school.sent(start)).toHaveLength(1))
  await seesNot('提交中 请稍等...')
  expect(path()).toBe('/pages/goOut/apply')
  expect(page().getByPlaceholderText('请填写出访地点')).toHaveProperty('value', '市图书馆')
  await choose('返回时间', '12时')
  await submit()
  await arrive('/pages/goOut/list')
})

test('a staff tree that comes late does not open over another picker', async () => {
  await openApp('/pages/goOut/apply', { as: teacher })
  const late = school.hold('/work/work/index')
  await tap('同行人员')
  await late.arrived
  await tap('取消')
  await tap('出访时间')
  late.release()
  // The released tree gets every chance to open before the test looks for it; without this wait
  // seesNot could pass too early.
  await settled()
  await sees('请选择出访时间')
  await seesNot('羽桥实验学校')
})
