import dayjs from 'dayjs'
import type { PunchRule } from '@/common/request/endpoints/worklogApi'
import { isGiven } from '@/common/utils/same'

/**
 * A time of day as the services write it: 3600 × the hours and minutes read as one decimal number, so that 08:30 is
 * 3600 × 8.3 = 29880. It keeps the order of times but counts no seconds.
 */
export function clockValue(time: Date | string) {
  const text = time instanceof Date ? dayjs(time).format('HH:mm') : time
  return 36 * Number(text.slice(0, 5).replace(':', ''))
}

/** "08:30" for 29880. */
export function clockText(value: number) {
  const digits = String(Math.round(value / 36)).padStart(4, '0')
  return `${digits.slice(0, 2)}:${digits.slice(2)}`
}

const numbers = [
  'is_punch',
  'is_up_class',
  'is_below_class',
  'up_state',
  'below_state',
  'up_class_time',
  'below_class_time',
  'up_class_start_time',
  'up_class_end_time',
  'below_class_start_time',
  'below_class_end_time',
] as const

/**
 * What a rule is decided by: services may send it as text, and 3600 × 8.3 with its rounding error. What they leave out is
 * `NaN`: no time lies before or after it, so it bounds nothing.
 */
export const exactRule = (rule: PunchRule) =>
  Object.fromEntries(
    numbers.map((name) => [name, isGiven(rule[name]) ? Math.round(rule[name]) : NaN]),
  ) as Pick<PunchRule, (typeof numbers)[number]>
