import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  path,
  put,
  school,
  sees,
  seesNot,
  tap,
  type,
} from '../support/app'
import { photo, pick as pickFiles } from '../support/files'
import { teacher } from '../support/people'

const start = '/work/teacherExam/start'
const reason = `50% & "事假" ${'家中有事，'.repeat(50)}`

/** For the present day and its half, which the pickers offer at once. */
async function fillIn() {
  await choose('开始时间')
  await choose('结束时间')
  await type('请输入请假事由', reason)
}
async function submit() {
  await tap('确认提交')
  await tap('确定')
}

test('a leave is counted, filed once and stands first in the list', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await fillIn()
  await choose('结束时间', '23日', '上午')
  await sees('1天')
  await submit()
  await arrive('/pages/leave/list')
  expect(school.sent(start)).toHaveLength(1)
  expect(school.sent(start)[0]!.params).toMatchObject({
    flow_type: 15,
    type: '事假',
    unit: 2,
    time_num: 1,
    leave_start: '2026-12-22 下午',
    leave_end: '2026-12-23 上午',
    leave_desc: reason,
    path_img: [],
  })
  await sees(reason)
  expect((await find('审批中')).textContent).toBe('审批中')
})

test('filing waits for the day count, and a refusal keeps what was entered', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await choose('开始时间')
  const count = school.hold('/api/teacherLeave/get_week')
  await choose('结束时间')
  await type('请输入请假事由', '家中有事')
  await count.arrived
  await tap('确认提交')
  await seesNot('您确定要提交请假申请吗?')
  count.release()
  school.next(start, { refuse: '本月请假已达上限' })
  await tap('确定')
  await sees('本月请假已达上限')
  expect(path()).toBe('/pages/leave/apply')
  expect(page().getByPlaceholderText('请输入请假事由')).toHaveProperty('value', '家中有事')
  await submit()
  await arrive('/pages/leave/list')
})

test('filing waits for pictures, and nobody leaves the form meanwhile', async () => {
  await openApp('/pages/leave/list', { as: teacher })
  await openPage('/pages/leave/apply')
  await fillIn()
  const upload = school.hold('/system/uploadImage')
  pickFiles(photo('note.png', 12 * 1048576))
  await tap('添加相关证件')
  await upload.arrived
  await tap('确认提交')
  await sees('上传中 请稍等...')
  await pressBack()
  expect(path()).toBe('/pages/leave/apply')
  upload.release()
  await tap('确定')
  await arrive('/pages/leave/list')
  expect(school.sent(start)[0]!.params.path_img).toEqual([expect.stringMatching(/^upload\//)])
})

test('a day count that found no network is asked for again when the leave is filed', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await choose('开始时间')
  school.next('/api/teacherLeave/get_week', 'drop')
  await choose('结束时间')
  await arrive('/pages/index/network')
  await tap('刷新页面')
  await arrive('/pages/leave/apply')
  await type('请输入请假事由', '家中有事')
  await submit()
  await arrive('/pages/leave/list')
  expect(school.sent(start)[0]!.params.time_num).toBe(0.5)
})

test('types that came only with the retry are chosen like others, and nothing is filed before', async () => {
  await openApp('', { as: teacher })
  const types = '/api/teacherLeave/type_list'
  school.next(types, { refuse: '请假类型维护中' })
  await openPage('/pages/leave/apply')
  await sees('请假类型维护中')
  await fillIn()
  const retry = school.hold(types)
  await tap('加载失败，点击重试')
  await retry.arrived
  await tap('确认提交')
  await sees('加载中，请稍后再试')
  retry.release()
  await sees('事假')
  await submit()
  await arrive('/pages/leave/list')
  expect(school.sent(start)[0]!.params).toMatchObject({ type: '事假' })
})

test('whoever sends a form that lacks its types once more has them by then', async () => {
  await openApp('', { as: teacher })
  school.next('/api/teacherLeave/type_list', { refuse: '请假类型维护中' })
  await openPage('/pages/leave/apply')
  await sees('请假类型维护中')
  await fillIn()
  await tap('确认提交')
  await sees('事假')
  await submit()
  await arrive('/pages/leave/list')
})

test('the times of a leave wait until it is known what they are counted in', async () => {
  await openApp('', { as: teacher })
  const kinds = '/api/teacherLeave/school_type'
  const late = school.hold(kinds)
  school.next(kinds, {
    data: [
      { type: 1, type_name: '小时' },
      { type: 2, type_name: '天' },
    ],
  })
  await openPage('/pages/leave/apply')
  await late.arrived
  await sees('请假事由')
  await seesNot('开始时间')
  late.release()
  await choose('开始时间', '09时', '00分')
  await choose('结束时间', '13时', '30分')
  await type('请输入请假事由', '家中有事')
  await submit()
  await arrive('/pages/leave/list')
  expect(school.sent(start)[0]!.params).toMatchObject({
    unit: 1,
    time_num: '4.50',
    leave_start: '2026-12-22 09:00',
    leave_end: '2026-12-22 13:30',
  })
})

test('a first type of fixed length that comes late settles the times chosen before', async () => {
  await openApp('', { as: teacher })
  const types = '/api/teacherLeave/type_list'
  school.next(types, { refuse: '请假类型维护中' })
  await openPage('/pages/leave/apply')
  await fillIn()
  await sees('0.5天')
  school.next(types, { data: [{ id: 1, name: '陪产假', num: 15, unit: 2, is_calculate: 2 }] })
  await tap('加载失败，点击重试')
  await sees('15天')
  await sees('2027-01-06下午')
})

test('who looks at a choice and confirms it unchanged loses nothing', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await tap('请假天数类型')
  await tap('小时')
  await tap('确认')
  await fillIn()
  await sees('0.00小时')
  for (const row of ['开始时间', '请假类型', '请假天数类型']) await choose(row)
  await sees('0.00小时')
})

test('another type begins anew: the same start chosen after the end is counted, too', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await fillIn()
  await sees('0.5天')
  await choose('请假类型', '病假')
  await seesNot('0.5天')
  await seesNot('确认')
  await choose('结束时间')
  await seesNot('确认')
  await choose('开始时间')
  await sees('0.5天')
})

test('what is missing or too long is said, and nothing is sent', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await sees('事假')
  await tap('确认提交')
  await sees('请填写开始时间')
  await sees('请填写请假事由')
  await choose('请假类型', '年休假')
  await fillIn()
  await choose('结束时间', '31日')
  await tap('确认提交')
  await sees('请假时间应是5天')
  expect(school.sent(start)).toHaveLength(0)
})

test('a range that the service refuses is picked again', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await choose('开始时间')
  school.next('/api/teacherLeave/get_week', { refuse: '所选时间包含节假日' })
  await choose('结束时间')
  await sees('所选时间包含节假日')
  await sees('请选择开始时间')
})

test('a leave of fixed length ends by itself, as long as the type says', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await tap(await find('事假'))
  await tap('陪产假')
  await tap('确认')
  await choose('开始时间')
  await sees(`${dayjs().add(15, 'day').format('YYYY-MM-DD')}下午`)
  await sees('15天')
  expect(school.sent('/api/teacherLeave/get_week')).toHaveLength(0)
})

test('a part of an agreed leave is taken back from a new start, once its duration is known', async () => {
  await openApp('/pages/leave/list', { as: teacher })
  await tap('销假')
  await arrive('/pages/leave/absenceAdd')
  await sees('2天')
  const leave = school.school.leaves.all.find(({ leave_desc }) => leave_desc === '外地亲属来访')!
  const day = leave.start.slice(0, 10)
  const pickAfternoon = async () => {
    await tap('开始时间')
    await tap('下午')
    await tap('确认')
  }
  const count = '/api/teacherLeave/get_week'
  await type('请输入备注', '提前返校')
  const late = school.hold(count)
  school.next(count, { refuse: '开始时间不在请假时间内' })
  await pickAfternoon()
  await late.arrived
  await tap('确认提交')
  late.release()
  await sees('开始时间不在请假时间内')
  await sees(`${day} 上午`)
  await seesNot('您确定要提交销假申请吗?')
  school.next(count, 'drop')
  await pickAfternoon()
  await arrive('/pages/index/network')
  await pressBack()
  await sees(`${day} 上午`)
  const slow = school.hold(count)
  await pickAfternoon()
  await slow.arrived
  // Who could go on to another leave would be asked about this one there.
  await tap('确认提交')
  await pressBack()
  expect(path()).toBe('/pages/leave/absenceAdd')
  slow.release()
  await sees('1.5天')
  await tap('确定')
  await arrive('/pages/leave/absenceList')
  expect(school.sent(start)[0]!.params).toMatchObject({
    flow_type: 17,
    leave_id: leave.id,
    leave_start: `${day} 下午`,
    time_num: '1.5天',
    unit: 2,
  })
  await tap('提前返校')
  await arrive('/pages/leave/absenceDetail')
  await sees('外地亲属来访')
})

test('a cancellation waits for how its start is picked, too, and none of 0 days is filed', async () => {
  await openApp('/pages/leave/list', { as: teacher })
  const types = school.hold('/api/teacherLeave/type_list')
  await tap('销假')
  await types.arrived
  await sees('2天')
  await seesNot('开始时间')
  types.release()
  school.next('/api/teacherLeave/get_week', { data: { num: 0 } })
  await tap('开始时间')
  await tap('下午')
  await tap('确认')
  await sees('0天')
  await type('请输入备注', '提前返校')
  await tap('确认提交')
  await sees('请重新选择销假时间')
  await seesNot('您确定要提交销假申请吗?')
})

test('an application that no longer holds a token leads to the sign-in page', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  await fillIn()
  put({ tokenInfo: undefined })
  await submit()
  await arrive('/pages/login/login')
})
