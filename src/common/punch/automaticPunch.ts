import type { PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { exactRule } from './clockValue'

/**
 * Somebody has come late and has not punched: near the end of work that files itself. Where the way home is not asked for,
 * the time for coming has to be known, too.
 */
export function isLateInDue(rule: PunchRule, now: number) {
  const { is_up_class, is_below_class, up_state, ...times } = exactRule(rule)
  const isLate = is_up_class === 1 && up_state === 7 && now > times.up_class_time
  const isOutDue = now >= times.below_class_start_time && now <= times.below_class_time
  return isLate && isOutDue && (is_below_class === 1 || times.up_class_start_time <= times.up_class_end_time)
}

/** What the app files by itself when it is opened at this time inside a place of the rule; otherwise nothing. */
export function automaticPunch(
  rule: PunchRule,
  now: number,
): { type: PunchType; state: PunchState } | undefined {
  const { is_punch, up_state, below_state, up_class_time, below_class_time } = exactRule(rule)
  if (is_punch !== 1) return
  if (up_state === 7 && now <= up_class_time) return { type: 1, state: 1 }
  if (isLateInDue(rule, now)) return { type: 1, state: 2 }
  if (below_state === 7 && now >= below_class_time) return { type: 2, state: 1 }
}
