/*
 * Registers two linked kinds: 15 asks for leave, and 17 gives back part of a leave that was
 * agreed. Both turn the form into an entry of `leaves` and write the outcome into its status. A
 * cancellation points at its leave, which is why its check needs that leave to be the applicant's
 * own and to have status 3. When a cancellation is agreed, its length is taken off the leave
 * itself, so later readers of the leave see the reduced number.
 */
import dayjs from 'dayjs'
import { Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import { type Cancellation, type Leave, momentOf } from '../leaves.ts'
import type { Flow } from '../workflow.ts'
import { agree, awayDays, paper, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

const units = { 1: '小时', 2: '天' }
const outcomes = { agreed: 3, rejected: 4 } as const
/**
 * Keeps the time as well as the date: 16 characters reach up to the minute.
 */
const day = (moment: string) => moment.slice(0, 16)

export default function leaveFlows(school: School) {
  const { workflow, leaves } = school
  const steps = headThenPrincipal(school)

  const leave: Flow<Leave> = {
    steps,
    check(_, form) {
      if (!(Number(form.time_num) > 0)) throw new Refusal('请假时长有误，请重新选择时间')
      // Moments are compared as text, which gives the order in time only while `momentOf` returns
      // one fixed format. The second argument tells it which edge of a half day is meant.
      if (momentOf(form.leave_start, 'start') >= momentOf(form.leave_end, 'end')) {
        throw new Refusal('结束时间不能早于开始时间')
      }
    },
    // Any unit that is not 1 is stored as 2, days. Optional texts become empty and pictures an
    // empty list, so that `shown` can read them without tests.
    filed: ({ in_id, applicant, form }) =>
      leaves.add({
        in_id,
        staff: applicant.staff!,
        type: form.type,
        start: momentOf(form.leave_start, 'start'),
        end: momentOf(form.leave_end, 'end'),
        time_num: Number(form.time_num),
        unit: same(form.unit, 1) ? 1 : 2,
        leave_desc: form.leave_desc ?? '',
        remarks: form.remarks ?? '',
        images: form.path_img ?? [],
        status: 2,
      }),
    shown: ({ subject }) => ({
      rows: {
        请假类型: subject.type,
        开始时间: day(subject.start),
        结束时间: day(subject.end),
        请假时长: `${subject.time_num}${units[subject.unit]}`,
        请假事由: subject.leave_desc,
        ...(subject.images.length && { 相关证件: '' }),
        备注: subject.remarks,
      },
      leave_img: subject.images,
    }),
    ended: ({ subject }, outcome) => void (subject.status = outcomes[outcome]),
  }

  const cancellation: Flow<Cancellation> = {
    steps,
    check(applicant, form) {
      // An unknown leave and somebody else's get the same answer.
      const cancelled = leaves.byId(form.leave_id)
      if (!cancelled || cancelled.staff !== applicant.staff) throw new Refusal('未找到该请假')
      if (cancelled.status !== 3) throw new Refusal('只有已通过的请假可以销假')
      const start = momentOf(form.leave_start, 'start')
      // The beginning of the leave is allowed as a start, its end is not, since nothing would be
      // left to cancel from there.
      if (start < cancelled.start || start >= cancelled.end) throw new Refusal('销假时间不在请假时间内')
    },
    // The leave can be taken as found because `check` has looked it up already. `parseFloat` reads
    // the number at the front of the text, so '1.5天' would count as 1.5.
    filed: ({ in_id, form }) =>
      leaves.cancel({
        in_id,
        leave: leaves.byId(form.leave_id)!,
        start: momentOf(form.leave_start, 'start'),
        end: momentOf(form.leave_end, 'end'),
        time_num: parseFloat(form.time_num),
        remarks: form.remarks ?? '',
        status: 2,
      }),
    shown: ({ subject }) => ({
      rows: {
        请假类型: subject.leave.type,
        销假开始时间: day(subject.start),
        销假结束时间: day(subject.end),
        销假时长: `${subject.time_num}${units[subject.leave.unit]}`,
        备注: subject.remarks,
      },
    }),
    ended({ subject }, outcome) {
      subject.status = outcomes[outcome]
      if (outcome !== 'agreed') return
      // Rounded to two decimals because subtraction leaves traces: 0.3 - 0.1 gives
      // 0.19999999999999998 and is stored as 0.2. The length never falls below 0, and the start
      // and end of the leave stay as they were.
      const left = subject.leave.time_num - subject.time_num
      subject.leave.time_num = Math.max(0, Math.round(left * 100) / 100)
    },
  }

  workflow.register(15, leave)
  workflow.register(17, cancellation)
  fileExamples(school)
}

/** At every stage, so that each list and each page has something to show. */
function fileExamples(school: School) {
  const { workflow, staff, files } = school
  const teacher = '13800000005'
  const copy_user = ['13800000002', teacher].map((phone) => staff.byPhone(phone)!.user_id)
  // Starts in the morning; a half day at the end stops at 上午. For 1.5 days Math.ceil gives 2, so
  // the leave ends on the morning of the next day; for 2 days it ends that day at 下午.
  const leave = (day: number, days: number, leave_desc: string, type = '事假') => {
    const date = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')
    return {
      flow_type: 15,
      type,
      unit: 2,
      time_num: days,
      leave_start: `${date(day)} 上午`,
      leave_end: `${date(day + Math.ceil(days) - 1)} ${days % 1 ? '上午' : '下午'}`,
      leave_desc,
    }
  }

  // Back to the beginning of last year, so that every month has some and the lists fill more than a page.
  const reasons = ['家中有事', '陪孩子看医生', '参加亲友婚礼', '身体不适', '办理户籍手续']
  // One leave every nine days, the oldest 738 days ago. The longest takes 2.5 days, so they never
  // overlap, and each was filed three days before it began.
  for (let i = 82; i > 0; i--) {
    const day = -i * 9
    workflow.example(teacher, leave(day, (i % 3) + 0.5, reasons[i % 5]!), -day + 3, signed(), agree(''))
  }
  for (const [index, { phone, day }] of awayDays(school, 0).entries()) {
    workflow.example(
      phone,
      leave(day, (index % 3) / 2 + 0.5, reasons[index % 5]!),
      3 - day,
      signed(),
      agree(''),
    )
  }
  // The only example in hours. The 12th exists in every month, and counting from the 10th files it
  // two days earlier.
  const lastMonth = dayjs().subtract(1, 'month').format('YYYY-MM')
  workflow.example(
    teacher,
    {
      ...leave(0, 1, '去银行办事', '调休'),
      unit: 1,
      time_num: 3,
      leave_start: `${lastMonth}-12 09:00`,
      leave_end: `${lastMonth}-12 12:00`,
    },
    dayjs().diff(`${lastMonth}-10`, 'day'),
    signed(),
    agree(''),
  )
  workflow.example(teacher, leave(-3, 1, '家中水管维修'), 6, reject('当天有公开课，请调整时间'))
  // The colleagues to be copied in are attached to the second decision here, and to the first one
  // in the last example.
  workflow.example(teacher, leave(6, 2, '外地亲属来访'), 4, signed('注意安排好代课'), {
    ...agree(''),
    copy_user,
  })
  workflow.example('13800000001', leave(3, 1, '参加孩子的家长会'), 1)
  const booking = files.add('school/booking.svg', 'image/svg+xml', () =>
    paper('体检预约单', '市第二医院体检中心'),
  )
  workflow.example(
    '13900000104',
    { ...leave(2, 1.5, '预约体检', '年休假'), path_img: [booking], remarks: '课已与同组老师调好' },
    1,
  )
  workflow.example('13900000105', leave(1, 1, '搬家'), 2, { ...signed(), copy_user })
}
