/*
 * Checks how dates become words and numbers: the age of a notice, the label and distance of a
 * week, and the order of weekdays. Most tests pass "now" in, so they need no clock; the last sets
 * the clock under the running app.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { publishedAgo } from '@/pages/index/publishedAgo'
import { inOrder, weekAt, weeksFromNow } from '@/pages/student/schoolRecipe/weeks'
import { openApp, sees, setClock } from '../support/app'
import { mother } from '../support/people'
import { comeBack } from '../support/phone'

// A time still ahead counts as just published. Units are rounded down, so 3599 seconds give 59
// minutes, and from 86400 on the date is shown.
test.each([
  [-30, '刚刚发布'],
  [59, '刚刚发布'],
  [60, '1分钟前发布'],
  [3599, '59分钟前发布'],
  [3600, '1小时前发布'],
  [86399, '23小时前发布'],
  [86400, '3-5  09:07'],
])('published %i seconds ago: %s', (seconds, text) => {
  const created = dayjs('2024-03-05 09:07:00')
  expect(publishedAgo('2024-03-05 09:07:00', created.valueOf() + seconds * 1000)).toBe(text)
})

// A week starts on Monday, whose month names it: 29 December is that month's fifth Monday.
test.each([
  ['2026-01-04', 0, '本周(12.29-01.04)'],
  ['2026-01-07', -1, '12月第5周(12.29-01.04)'],
  ['2026-01-07', 1, '1月第2周(01.12-01.18)'],
])('on %s, %i weeks on: %s', (today, offset, label) => {
  expect(weekAt(offset, dayjs(today)).label).toBe(label)
})

// A date that is empty or unreadable counts as this week.
test.each([
  ['2026-01-04', -1],
  ['2026-01-05', 0],
  ['2026-01-11', 0],
  ['2026-01-18', 1],
  ['2025-12-24', -2],
  ['', 0],
  ['soon', 0],
])('a recipe from %s lies %i weeks from now', (date, weeks) => {
  expect(weeksFromNow(date, dayjs('2026-01-07'))).toBe(weeks)
})

test('Sunday comes last', () => {
  const days = [3, 0, 1].map((week) => ({ week, week_name: '' }))
  expect(inOrder(days).map(({ week }) => week)).toEqual([1, 3, 0])
})

test('a feed that stays open tells its age anew when the app comes back', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/index/indexStuNew', { as: mother })
  await sees('35分钟前发布')
  setClock('2026-12-22 10:05')
  comeBack()
  await sees('2小时前发布')
})
