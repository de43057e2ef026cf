import type { PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { exactRule } from './clockValue'

/** What the app files by itself when it is opened at this time inside a place of the rule; otherwise nothing. */
export function automaticPunch(
  rule: PunchRule,
  now: number,
): { type: PunchType; state: PunchState } | undefined {
  const { is_punch, is_up_class, up_state, below_state, ...times } = exactRule(rule)
  if (is_punch !== 1) return
  if (up_state === 7 && now <= times.up_class_time) return { type: 1, state: 1 }
  const isLate = now > times.up_class_time
  const isOutDue = now >= times.below_class_start_time && now <= times.below_class_time
  if (up_state === 7 && is_up_class === 1 && isLate && isOutDue) return { type: 1, state: 2 }
  if (below_state === 7 && now >= times.below_class_time) return { type: 2, state: 1 }
}
