import { Refusal, same } from '../../http.ts'
import { type Cancellation, type Leave, type Leaves, momentOf } from '../leaves.ts'
import type { StaffRoom } from '../staff.ts'
import type { Flow, Workflow } from '../workflow.ts'
import { headThenPrincipal } from './steps.ts'

const units = { 1: '小时', 2: '天' }
const outcomes = { agreed: 3, rejected: 4 } as const
const day = (moment: string) => moment.slice(0, 16)

export function leaveFlows(workflow: Workflow, leaves: Leaves, staff: StaffRoom) {
  const steps = headThenPrincipal(staff)

  const leave: Flow<Leave> = {
    name: '请假',
    steps,
    check(_, form) {
      if (!(Number(form.time_num) > 0)) throw new Refusal('请假时长有误，请重新选择时间')
      if (momentOf(form.leave_start, 'start') >= momentOf(form.leave_end, 'end')) {
        throw new Refusal('结束时间不能早于开始时间')
      }
    },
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
    name: '销假',
    steps,
    check(applicant, form) {
      const cancelled = leaves.byId(form.leave_id)
      if (!cancelled || cancelled.staff !== applicant.staff) throw new Refusal('未找到该请假')
      if (cancelled.status !== 3) throw new Refusal('只有已通过的请假可以销假')
      const start = momentOf(form.leave_start, 'start')
      if (start < cancelled.start || start >= cancelled.end) throw new Refusal('销假时间不在请假时间内')
    },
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
      if (outcome === 'agreed')
        subject.leave.time_num = Math.max(0, subject.leave.time_num - subject.time_num)
    },
  }

  workflow.register(15, leave)
  workflow.register(17, cancellation)
}
