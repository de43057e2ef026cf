import type { PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { exactTimes } from './clockValue'

/** What the app files by itself when it is opened at this time inside a place of the rule; otherwise nothing. */
export function automaticPunch(
  rule: PunchRule,
  now: number,
): { type: PunchType; state: PunchState } | undefined {
  if (rule.is_punch !== 1) return
  const { up_class_time, below_class_start_time, below_class_time } = exactTimes(rule)
  if (rule.up_state === 7 && now <= up_class_time) return { type: 1, state: 1 }
  const isLate = now >= below_class_start_time && now <= below_class_time
  if (rule.up_state === 7 && rule.is_up_class === 1 && isLate) return { type: 1, state: 2 }
  if (rule.below_state === 7 && now >= below_class_time) return { type: 2, state: 1 }
}
