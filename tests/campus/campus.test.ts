/*
 * Drives a teacher's campus applications through the app and compares the screen with what the
 * school was sent. A form is filled by the helpers, goes out through submit, and its parameters
 * are then read from the calls to the start address. Tests also read or change the school's own
 * data, or set its next answer; that has to happen before the page that asks for it opens. Each
 * test opens the app for itself.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  fireEvent,
  openApp,
  page,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { sign } from '../support/signature'

const asTeacher = { as: teacher }
const start = '/work/teacherExam/start'
const reason = '接送 50% & "评委" #2'
/**
 * Taken once for the whole run, so the wheels, the search for a booked car and the expected times
 * all mean the same day.
 */
const tomorrow = dayjs().add(1, 'day')

/** Turns the wheels of a moment to an hour of tomorrow. */
async function moment(row: string, hour: number) {
  await tap(row)
  // The optional zero accepts 5日 as well as 05日. The anchors keep 0分 from matching 10分, and 3时
  // from matching 13时.
  for (const wheel of [`${tomorrow.date()}日`, `${hour}时`, '0分']) await tap(new RegExp(`^0?${wheel}$`))
  await tap('确认')
}
/**
 * Some forms name their button differently; the question that follows is answered with 确定 either
 * way.
 */
async function submit(button = '确认提交') {
  await tap(button)
  await tap('确定')
}

test('a car that is taken is refused with the reason; the trip keeps everything, and its detail shows it', async () => {
  await openApp('/pages/vehicle/apply', asTeacher)
  await tap('确认提交')
  await sees('请填写车辆信息')
  const { workflow } = school.school
  // Needs a trip in the school's data that starts tomorrow, as its car is the one to be refused.
  const taken = workflow
    .ofKind(21)
    .find(({ form }) => form.start_time.startsWith(tomorrow.format('YYYY-MM-DD')))!
  await choose('车辆信息', taken.form.vehicle_data[0].type_name)
  await choose('车辆类型', '师生活动')
  await type('请填写始发地点', '学校东门')
  await type('请填写目的地', '体育中心')
  await moment('用车日期', 13)
  await moment('返回时间', 14)
  await type('请输入用车事由', reason)
  await submit()
  await sees(new RegExp(`已被${taken.applicant.name}预约`))
  // The refusal comes before anything is filed.
  expect(school.sent(start)).toHaveLength(0)

  // Picks the first of three cars that neither of the first two trips uses.
  const free = ['中巴车-云A·X2301', '商务车-云A·X2302', '小轿车-云A·X2303'].find(
    (name) =>
      !workflow
        .ofKind(21)
        .slice(0, 2)
        .some(({ form }) => form.vehicle_data[0].type_name === name),
  )!
  await seesNot('取消')
  await choose('车辆信息', free)
  // Only the car was chosen again; that this goes through shows that the refusal left the other
  // fields filled.
  await submit()
  await tap(reason)
  await arrive('/pages/vehicle/applyDetail')
  await sees(free)
  await sees(reason)
  expect(school.sent(start)[0]!.params).toMatchObject({
    flow_type: 21,
    type: 1,
    vehicle_type: 5,
    vehicle_data: [{ car_id: expect.any(Number), type_name: free }],
    content: reason,
  })
  await tap('审批流程')
  await arrive('/pages/workflow/index')
  await pressBack()
  // One step back from the approval leads to the page of the trips, past the detail.
  await arrive('/pages/vehicle/apply')
  await tap('发起提交')
  await sees('请选择车辆信息')
  // After filing, the car has to be chosen anew while the destination stays for a next trip.
  expect(page().getByDisplayValue('体育中心')).toBeTruthy()
})

test('private cars are numbered again when one is deleted', async () => {
  await openApp('/pages/privateShare/apply', asTeacher)
  // A single car cannot be deleted; the buttons come with the second one.
  await seesNot('删除车辆明细1')
  await tap('新增车辆')
  await tap('新增车辆')
  // Looks the fields up at each call, because adding and deleting changes which ones exist.
  const types = () => page().getAllByPlaceholderText('请填写车辆类型') as HTMLInputElement[]
  for (const [i, input] of types().entries()) {
    input.value = `第${i}辆`
    // Setting the value alone goes unnoticed by the app; the event tells it.
    input.dispatchEvent(new Event('input'))
  }
  await tap('删除车辆明细2')
  // Labels count from 1 and the texts from 0: of 第0辆, 第1辆 and 第2辆, deleting number 2 takes 第1辆
  // away.
  await waitFor(() => expect(types().map(({ value }) => value)).toEqual(['第0辆', '第2辆']))
})

test('a drawn signature is used again for the next subsidy, and a number goes out only with a return', async () => {
  await openApp('/pages/subsidy/index', asTeacher)
  // Takes the signing as an optional step: the first application draws, the second passes nothing
  // and must succeed with the signature that was kept.
  async function apply(...signed: (() => Promise<unknown>)[]) {
    await choose('补贴类型', '电脑')
    await choose('申请类型', '退还申请')
    // The serial number is typed under a return, then the type changes to a purchase. The number
    // must not go out with it, which the check for a missing number below confirms.
    await type('请输入电脑序列号', 'SN1')
    await choose('申请类型', '自购申请')
    pick(photo('a.jpg'), photo('b.jpg'))
    await tap('添加上传现用电脑')
    await type('请输入补贴说明', reason)
    for (const draw of signed) await draw()
    await submit('签字提交')
    await sees('叶轻舟提交的电脑补贴申请')
  }
  await apply(async () => {
    await tap('点击签名')
    await sign()
    await sees('重新签名')
    await tap('下次同意时继续使用此签名')
  })
  const { params } = school.sent(start)[0]!
  expect(params).toMatchObject({ flow_type: 29, price: 3000, subsidy_type: 1, explain: reason })
  expect(params.img).toEqual([expect.stringMatching(/^upload\//), expect.stringMatching(/^upload\//)])
  expect(params).not.toHaveProperty('number')
  await tap('发起提交')
  await sees('请选择补贴类型')
  await openPage('/pages/subsidy/index')
  await sees('重新签名')
  await apply()
  expect(school.sent(start)[1]!.params.sign).toBe(params.sign)
})

test('a signature that shows and was for one time only is asked for again', async () => {
  await openApp('/pages/index/about', asTeacher)
  // The person has a signature on record, but with type 2 it may be shown and not used again. The
  // change comes before the subsidy page opens, so that the page finds it.
  Object.assign(school.school.staff.byPhone(teacher)!, { sign_img: 'upload/kept.png', sign_type: 2 })
  await openPage('/pages/subsidy/index')
  await sees('重新签名')
  await tap('签字提交')
  await sees('请重新签名')
})

test('a subsidy whose amount the service does not name asks for it', async () => {
  const data = [{ id: 0, name: '网络', type: 1, price: null }]
  await openApp('/pages/index/about', asTeacher)
  school.next('/teacher/teacherSubsidyType/list', { data })
  await openPage('/pages/subsidy/index')
  await choose('补贴类型', '网络')
  await tap('签字提交')
  await sees('请输入补贴额度')
  const field = page().getByPlaceholderText<HTMLInputElement>('请输入补贴额度')
  expect(field.value).toBe('')

  // On many keyboards the comma is the point, also for whoever means thousands by it.
  for (const data of '1,200') {
    // One character at a time, as on a keyboard: the comma counts as a point, so 1,200 grows into
    // 1.200, whose three decimals bring the complaint.
    field.value += data
    field.dispatchEvent(new InputEvent('input', { data, bubbles: true }))
  }
  await sees('补贴额度最多两位小数')
  // Entered in one go, the same text is read as thousands and becomes 1200.
  await type('请输入补贴额度', '1,200')
  await seesNot('补贴额度最多两位小数')
  expect(field.value).toBe('1200')
})

test('a booking survives a look at the others; once filed the form is empty but for the phone', async () => {
  await openApp('/pages/letureHall/index', asTeacher)
  await choose('场所名称', '第一报告厅')
  await moment('申请使用时间', 18)
  await moment('预计结束时间', 20)
  await tap('查看数据')
  await find(/提交的报告厅申请/)
  await tap('发起提交')
  await choose('开启舞台主副屏幕', '是')
  await choose('开启舞台上方横屏', '否')
  const microphones = page().getByRole('spinbutton')
  const count = async (number: string) => {
    fireEvent.input(microphones, { target: { value: number } })
    // The number is checked as a user leaves it, so the field gets its blur after the input.
    await fireEvent.blur(microphones)
  }
  // An emptied field must be asked for and not pass as zero.
  await count('')
  await tap('确认提交')
  await sees('请填写话筒数量')
  await count('3')
  // The spaces and +86 have to be gone when the number is sent. The 138 is written out, so the
  // teacher's number must begin with it for the comparison below to hold.
  await type('请输入联系电话', `+86 138 ${teacher.slice(3, 7)} ${teacher.slice(7)}`)
  await submit()
  await waitFor(() => expect(school.sent(start)).toHaveLength(1))
  expect(school.sent(start)[0]!.params).toMatchObject({
    flow_type: 32,
    start_time: tomorrow.format('YYYY-MM-DD 18:00'),
    is_screen: 1,
    is_landscape: 2,
    voice_tube_num: 3,
    phone: teacher,
  })
  await tap('发起提交')
  await sees('请输入场所名称')
  // Of all the fields only the phone is checked to outlast the filing, while the hall is asked for
  // again.
  expect(page().getByDisplayValue(teacher)).toBeTruthy()
})

test('a visit needs no time; found by the guest’s name it leads to its record and its approval', async () => {
  await openApp('/pages/offVisitors/add', asTeacher)
  const visit = { name: '江摄影师', phone: '13700000000', unit: '远山影像', num: '2' }
  const rows = ['访客名称', '访客手机号', '访客单位', '随访人员人数']
  // The labels pair with the visit's values by position, so both must keep the same order.
  for (const [index, text] of Object.values(visit).entries()) await type(`请输入${rows[index]}`, text)
  await type('请输入访客手机号', '+86 137 0000 0000')
  // Without an option it accepts the time offered. Clearing it afterwards must remove the field
  // from the call altogether, not send it empty.
  await choose('入校时间')
  await tap('入校时间')
  await tap('清除')
  await submit()
  await waitFor(() => expect(school.sent(start)).toHaveLength(1))
  expect(school.sent(start)[0]!.params).toMatchObject(visit)
  expect(school.sent(start)[0]!.params).not.toHaveProperty('enrol_at')

  await type('请输入访客姓名', '江摄影师')
  await waitFor(() =>
    expect(school.sent('/api/teacherVisitorApply/index').at(-1)!.params.name).toBe('江摄影师'),
  )
  // The other visitors have to be gone first, or the tap on 进入详情 could meet a row that is not the
  // guest's.
  await waitFor(() => expect(page().queryByText('温老师')).toBeNull())
  await tap('进入详情')
  await arrive('/pages/offVisitors/index')
  await sees('远山影像')
  await tap('审批流程')
  await arrive('/pages/workflow/index')
  // Set while the approval is open, so that the list gets it on the way back. A missing number of
  // companions must show neither the earlier 2人 nor 0人.
  school.next('/api/teacherVisitorApply/index', { data: { items: [{ id: 1, name: '江摄影师', num: null }] } })
  await pressBack()
  await arrive('/pages/offVisitors/add')
  await seesNot('2人')
  await sees('江摄影师')
  await seesNot('0人')
})

test('back from an approval the list shows what has been decided', async () => {
  await openApp('/pages/letureHall/index', asTeacher)
  const { workflow } = school.school
  // The filter makes a list of its own, so its length stays the earlier count even after one of
  // them is decided.
  const waiting = workflow.ofKind(32).filter(({ state }) => state === 'running')
  await tap('查看数据')
  await waitFor(() => expect(page().getAllByText('审批中')).toHaveLength(waiting.length))
  await tap(`${waiting[0]!.applicant.name}提交的报告厅申请`)
  await arrive('/pages/workflow/index')
  const step = waiting[0]!.steps.find(({ state }) => state === 0)!
  // Decided directly in the school and not on the screen, so the list can know of it only by
  // asking again.
  workflow.decide(step.id, step.people[0]!.user_id, { state: 2, remarks: '当天检修' })
  await pressBack()
  await waitFor(() => expect(page().getAllByText('审批中')).toHaveLength(waiting.length - 1))
})
