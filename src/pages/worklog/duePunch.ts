import { isLateInDue } from '@/common/punch/automaticPunch'
import { exactRule } from '@/common/punch/clockValue'
import type { PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'

/** What the clock-in page offers. */
export interface DuePunch {
  /** `done` and `early`: the punch has been made, in time or too early; `complete`: both have; `free`: none is asked */
  card: 'punch' | 'done' | 'early' | 'complete' | 'rest' | 'free'
  /** missing on a rest day without overtime */
  type?: PunchType
  /** a punch of this side that can be made anew */
  made?: PunchState
  /** the only punch of a day shows outside its window as well, but nobody can make it then */
  closed?: boolean
}

const isMade = (state: PunchState) => state >= 1 && state <= 4

/** Which punch the clock-in page offers at this time. */
export function duePunch(rule: PunchRule, now: number): DuePunch {
  const { is_punch, is_up_class, is_below_class, up_state, below_state, ...times } = exactRule(rule)
  const [asksIn, asksOut] = [is_up_class === 1, is_below_class === 1]
  if (!is_punch || (is_punch === 1 && !asksIn && !asksOut)) return { card: 'free' }
  if (is_punch === 2) {
    if (!asksIn && !asksOut) return { card: 'rest' }
    const isInDue = asksIn && (!asksOut || up_state === 6 || up_state === 7)
    return { card: 'rest', type: isInDue ? 1 : 2 }
  }
  if (!asksOut) {
    // Made anew after the beginning of work, it would be late.
    if (isMade(up_state) && now >= times.up_class_time) {
      return { card: 'done', type: 1, made: up_state, closed: true }
    }
    const closed = now < times.up_class_start_time || now > times.up_class_end_time
    return { ...offered(1, up_state), closed }
  }
  if (!asksIn) {
    const closed = now < times.below_class_start_time || now > times.below_class_end_time
    if (isMade(below_state) && !(now < times.below_class_time)) {
      return { card: 'complete', type: 2, made: below_state, closed }
    }
    return { ...offered(2, below_state), closed }
  }
  if (up_state === 7 || now < times.up_class_time) return offered(1, up_state)
  if (below_state === 7 || now < times.below_class_time) return offered(2, below_state)
  return { card: 'complete', type: 2, made: below_state }
}

function offered(type: PunchType, state: PunchState): DuePunch {
  if (!isMade(state)) return { card: 'punch', type }
  return { card: state === 1 ? 'done' : state === 3 ? 'early' : 'punch', type, made: state }
}

/**
 * What changes by itself for a user inside a place: a late in punch is `filed` at once, and after work the button offers
 * the way home.
 */
export function switchedPunch(
  rule: PunchRule,
  due: DuePunch,
  now: number,
): { type: PunchType; state: PunchState; filed: boolean } | undefined {
  const { is_punch, is_below_class, below_class_time } = exactRule(rule)
  if (is_punch !== 1 || due.card === 'free' || due.closed) return
  if (isLateInDue(rule, now)) return { type: 1, state: 2, filed: true }
  if (is_below_class === 1 && now >= below_class_time) return { type: 2, state: 1, filed: false }
}

/** The state of a punch that is made now; every tap asks anew. */
export function punchState(rule: PunchRule, type: PunchType, now: number, isInside: boolean): PunchState {
  const { is_punch, up_class_time, below_class_time } = exactRule(rule)
  if (is_punch === 2) return 5
  if (type === 2 && now < below_class_time) return 3
  if (!isInside) return 4
  return type === 1 && now > up_class_time ? 2 : 1
}

/** The marks beside the two times of the day. */
export function punchMarks(rule: PunchRule) {
  const { up_state, below_state } = exactRule(rule)
  const mark = (state: PunchState) =>
    [1, 5, 8].includes(state) ? 'ok' : [2, 3, 4].includes(state) ? 'warning' : undefined
  const isInForgotten = up_state === 7 && below_state === 1
  return { up: isInForgotten ? 'warning' : mark(up_state), below: mark(below_state) } as const
}
