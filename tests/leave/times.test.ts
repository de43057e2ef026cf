/*
 * Checks the calculations on leave times directly, without opening the app: naming and reading
 * half days, the end of a leave of fixed length, and the limit on a duration.
 */
import { expect, test } from 'vitest'
import { asHalfDay, endOfFixedLeave, halfDayPoint, isOverLimit } from '@/pages/leave/leaveTimes'

test.each([
  ['2024-03-05 09:00:00', '2024-03-05 上午'],
  ['2024-03-05 12:00:00', '2024-03-05 上午'],
  ['2024-03-05 13:00:00', '2024-03-05 下午'],
])('%s is %s', (moment, half) => expect(asHalfDay(moment)).toBe(half))

test('a half day is understood with and without a blank', () => {
  expect(halfDayPoint('2024-3-5 上午')).toEqual({ day: '2024-3-5', half: 1 })
  expect(halfDayPoint('2024-08-06下午')).toEqual({ day: '2024-08-06', half: 2 })
})

// The days are added to the start date: 20 December plus 15 is 4 January. The end is 下午 whichever
// half the start is.
test.each([
  ['2024-03-01 上午', 158, '2024-08-06下午'],
  ['2024-12-20 下午', 15, '2025-01-04下午'],
])('a leave of fixed length from %s over %i days ends %s', (start, days, end) =>
  expect(endOfFixedLeave(start, days)).toBe(end),
)

// Reaching the limit is not exceeding it, and a limit of 0 sets none, so even 400 passes.
test.each([
  { duration: 3.5, unit: 2, limit: 3, over: true },
  { duration: 3, unit: 2, limit: 3, over: false },
  { duration: 4, unit: 1, limit: 3, over: false },
  { duration: 80, unit: 1, limit: 3, over: true },
  { duration: 400, unit: 2, limit: 0, over: false },
])('a leave of $duration (unit $unit) under a limit of $limit days', ({ duration, unit, limit, over }) =>
  expect(isOverLimit(duration, unit, limit)).toBe(over),
)
