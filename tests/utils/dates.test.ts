import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  asDay,
  dateFormat,
  dateFormatHour,
  dateWeekFormat,
  formatMsToDate,
  hoursBetween,
  lastMonthDate,
  timestamp,
  timestampMonth,
} from '@/common/utils/dates'

const morning = new Date(2024, 2, 5, 9, 7, 5)
const lastMoment = new Date(2024, 11, 31, 23, 59, 59, 999)

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['YYYY-mm', '2024-03'],
  ['YYYY-mm-dd HH:MM:SS', '2024-03-05 09:07:05'],
  ['HH:MM', '09:07'],
  ['YYYY年mm月', '2024年03月'],
])('dateFormat fills %s', (format, text) => {
  expect(dateFormat(format, morning)).toBe(text)
})

test.each([
  ['timestamp', timestamp(morning.getTime() / 1000), '2024-03-05'],
  ['timestamp at the end of the day', timestamp(lastMoment.getTime() / 1000), '2024-12-31'],
  ['timestampMonth', timestampMonth(lastMoment.getTime() / 1000), '2024-12'],
  ['formatMsToDate', formatMsToDate(morning.getTime()), '2024-03-05 09:07'],
  ['dateFormatHour', dateFormatHour(lastMoment.getTime()), '2024-12-31 23:59:59'],
  ['dateWeekFormat', dateWeekFormat(new Date(2026, 11, 22)), '12月22日 星期二 '],
  ['dateWeekFormat on a Sunday', dateWeekFormat(new Date(2024, 2, 3)), '3月3日 星期日 '],
  ['a missing date', timestamp(NaN), ''],
])('%s', (_, text, expected) => {
  expect(text).toBe(expected)
})

test.each([
  [new Date(2025, 0, 31), '2024-12'],
  [new Date(2024, 2, 31), '2024-02'],
])('lastMonthDate on %s', (today, month) => {
  vi.setSystemTime(today)
  expect(lastMonthDate()).toBe(month)
})

test.each([
  ['2024-03-05 09:00', '2024-03-05 11:30', '2.50'],
  ['2024-03-05 23:00', '2024-03-06 00:20', '1.33'],
  ['2024-03-05 09:00', '2024-03-05 09:00', '0.00'],
  ['2024-03-05 11:30', '2024-03-05 09:00', undefined],
])('from %s to %s: %s hours', (start, end, hours) => expect(hoursBetween(start, end)).toBe(hours))

test.each([
  ['2025-03-05 10:00:00', '2025-03-05'],
  ['2025/3/5', '2025-03-05'],
  ['0000-00-00', '0000-00-00'],
  ['0000-00-00 00:00:00', '0000-00-00 00:00:00'],
  ['2025-02-30', '2025-02-30'],
  ['2025-03', '2025-03'],
  [1741140000000, '2025-03-05'],
  ['-313942164000', '1960-01-20'],
  ['长期', '长期'],
  ['', ''],
  [null, null],
])('a stored date of %j shows as %j', (stored, shown) => {
  expect(asDay(stored)).toBe(shown)
})
