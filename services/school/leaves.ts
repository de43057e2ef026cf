import dayjs from 'dayjs'
import { Refusal, same } from '../http.ts'
import type { Staff } from './staff.ts'

export interface LeaveType {
  id: number
  name: string
  /** 0: no limit; otherwise the most days, or the days of a leave of fixed length */
  num: number
  /** 1 hours, 2 days */
  unit: 1 | 2
  unit_name: string
  /** 1: the days are counted; 2: the length is fixed */
  is_calculate: 1 | 2
}

export interface Leave {
  id: number
  in_id: number
  staff: Staff
  type: string
  start: string
  end: string
  time_num: number
  unit: 1 | 2
  leave_desc: string
  remarks: string
  images: string[]
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
}

export interface Cancellation {
  id: number
  in_id: number
  leave: Leave
  start: string
  end: string
  time_num: number
  remarks: string
  status: 2 | 3 | 4
}

const types: LeaveType[] = [
  { id: 71, name: '事假', num: 0, unit: 2, unit_name: '天', is_calculate: 1 },
  { id: 72, name: '年休假', num: 5, unit: 2, unit_name: '天', is_calculate: 1 },
  { id: 73, name: '病假', num: 0, unit: 2, unit_name: '天', is_calculate: 1 },
  { id: 74, name: '产假', num: 158, unit: 2, unit_name: '天', is_calculate: 2 },
  { id: 75, name: '陪产假', num: 15, unit: 2, unit_name: '天', is_calculate: 2 },
  { id: 76, name: '调休', num: 3, unit: 1, unit_name: '小时', is_calculate: 1 },
]
export const statusNames = { 2: '审批中', 3: '已通过', 4: '已驳回' }

const clock = { start: { 上午: '09:00', 下午: '13:00' }, end: { 上午: '12:00', 下午: '18:00' } }

/** A moment as the app writes it: a date with a time, or a half day with or without a blank before it. */
export function momentOf(text: unknown, edge: 'start' | 'end') {
  const half = /^(\d{4}-\d{1,2}-\d{1,2})\s*(上午|下午)$/.exec(String(text ?? '').trim())
  const moment = dayjs(half ? `${half[1]} ${clock[edge][half[2] as '上午' | '下午']}` : String(text ?? ''))
  if (!moment.isValid()) throw new Refusal(edge === 'start' ? '请选择开始时间' : '请选择结束时间')
  return moment.format('YYYY-MM-DD HH:mm:ss')
}

/** Calendar days between two half-day points; 1 is the morning, 2 the afternoon. */
export function daysBetween(from: string, fromHalf: unknown, to: string, toHalf: unknown) {
  const days =
    dayjs(to).diff(dayjs(from), 'day') + 1 - (same(fromHalf, 2) ? 0.5 : 0) - (same(toHalf, 1) ? 0.5 : 0)
  if (!(days > 0)) throw new Refusal('结束时间不能早于开始时间')
  return days
}

/** Leaves in days begin with the day, whatever time stands for it. */
const beginning = ({ unit }: Leave, moment: string) =>
  unit === 2 ? moment.replace(` ${clock.start.上午}`, ' 00:00') : moment

export function makeLeaves() {
  const all: Leave[] = []
  const cancellations: Cancellation[] = []
  return {
    types,
    all,
    cancellations,
    add(leave: Omit<Leave, 'id'>) {
      const added = { id: 5101 + all.length, ...leave }
      all.push(added)
      return added
    },
    cancel(cancellation: Omit<Cancellation, 'id'>) {
      const added = { id: 5901 + cancellations.length, ...cancellation }
      cancellations.push(added)
      return added
    },
    of: (staff: Staff) => all.filter((leave) => leave.staff === staff).reverse(),
    byId: (id: unknown) => all.find((leave) => same(leave.id, id)),
    /** From when to when somebody is away: an agreed cancellation takes back what comes after its start. */
    timeOf(leave: Leave) {
      const cancelled = cancellations.filter((one) => one.leave === leave && one.status === 3)
      const ends = [leave.end, ...cancelled.map(({ start }) => beginning(leave, start))]
      return { from: beginning(leave, leave.start), until: ends.sort()[0]! }
    },
  }
}
