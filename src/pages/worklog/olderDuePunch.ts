import { exactRule } from '@/common/punch/clockValue'
import type { PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'

/** Which punch the older clock-in page offers at this time; nothing when none is due. */
export function olderDuePunch(rule: PunchRule, now: number): PunchType | undefined {
  const { is_punch, is_up_class, is_below_class, up_state, below_state, ...times } = exactRule(rule)
  const [asksIn, asksOut] = [is_up_class === 1, is_below_class === 1]
  const isIn = (from: number, to: number) => !(now < from || now > to)
  if (!is_punch || (!asksIn && !asksOut)) return
  if (is_punch === 2) return asksIn && (!asksOut || up_state === 6 || up_state === 7) ? 1 : 2
  if (!asksOut) return isIn(times.up_class_start_time, times.up_class_end_time) ? 1 : undefined
  if (!asksIn) return isIn(times.below_class_start_time, times.below_class_end_time) ? 2 : undefined
  if (up_state === 7 || now < times.up_class_time) return 1
  if (below_state === 7 || now < times.below_class_time) return 2
}

/** The state of a punch that is made there now: late and early come before outside. */
export function olderPunchState(
  rule: PunchRule,
  type: PunchType,
  now: number,
  isInside: boolean,
): PunchState {
  const { is_punch, up_class_time, below_class_time } = exactRule(rule)
  if (is_punch === 2) return 5
  if (type === 2) return now < below_class_time ? 3 : 1
  return now > up_class_time ? 2 : isInside ? 1 : 4
}
