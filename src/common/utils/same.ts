import type { Id } from '@/common/types'

type Value = Id | boolean | null | undefined
type Named = { id?: Value }
type One = Value | Named

const valueOf = (one: One) => (one && typeof one === 'object' ? one.id : one)

/**
 * Whether two values of a service are the same: it writes `1` or `"1"`, and `null`, an empty text or nothing at all for
 * what is missing.
 *
 *     v-if="isSame(leave.status, 4)"
 */
export const isSame = (one: Value, other: Value) => String(one ?? '') === String(other ?? '')

/**
 * Whether there is an id at all. 0 is one, except for departments, whose 0 names none.
 *
 *     v-if="isGiven(examId)"
 */
export const isGiven = <T>(value: T): value is Exclude<T, null | undefined | ''> =>
  value !== null && value !== undefined && value !== ''

/**
 * Whether a record is on file already, so that saving changes it. One that is yet to be filed has no id, and services
 * write 0 for that, too. What somebody chooses from a list is asked with `isGiven`.
 */
export const isFiled = (id: Value) => isGiven(id) && !isSame(id, 0)

/** Whether a list has this id, or the record with it. */
export const holds = (list: readonly One[] | null | undefined, one: One) =>
  !!list?.some((other) => isSame(valueOf(other), valueOf(one)))

/** The record with this id. */
export const withId = <T extends Named>(list: readonly T[] | null | undefined, id: Value) =>
  list?.find((one) => isSame(valueOf(one), id))

/** A list of ids or records without this one. */
export const without = <T extends One>(list: readonly T[], one: One) =>
  list.filter((other) => !isSame(valueOf(other), valueOf(one)))

/** The same with this one put in, or taken out when it was there: what a tap on a choice does. */
export const toggled = <T extends One>(list: readonly T[], one: T): T[] =>
  holds(list, one) ? without(list, one) : [...list, one]
