import dayjs from 'dayjs'
import { clockText, clockValue } from '@/common/punch/clockValue'
import type { PunchDay, ReissueShift } from '@/common/request/endpoints/worklogApi'
import { isGiven, isSame } from '@/common/utils/same'
import { joined, period, phrase } from '@/common/utils/text'

/** A punch as the form shows and files it: "下班-早退(17:06)". */
export const shiftLabel = ({ type_name, state_name, up_time }: ReissueShift) =>
  joined(type_name, state_name) + phrase`(${up_time})`

const clock = (value?: number | null) => (isGiven(value) ? clockText(value) : '')

/** What is wrong with the time at which a punch is to count: as the form shows it, and as it refuses to file it. */
export function timeFault(shift: ReissueShift, moment: string, day: PunchDay, now: Date) {
  if (!dayjs(moment).isBefore(now)) return { shown: '不可选择未来时间', said: '不可选择未来时间' }
  if (!/迟到|早退/.test(shift.state_name)) return
  const [from, to, text] = isSame(shift.type, 1)
    ? [
        day.up_class_start_time,
        day.up_class_end_time,
        period(clock(day.up_class_start_time), clock(day.up_class_end_time)),
      ]
    : [
        day.below_class_start_time,
        day.below_class_end_time,
        period(day.below_class_start_time_name, day.below_class_end_time_name),
      ]
  const value = clockValue(moment.slice(11))
  // Services may send 3600 × 8.3 with its rounding error.
  if (Math.round(from) <= value && value <= Math.round(to)) return
  return { shown: `可选补卡时间为${text}`, said: `可选择打卡范围${text}` }
}
