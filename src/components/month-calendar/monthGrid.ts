import dayjs from 'dayjs'

/** What is known about a day, "YYYY-MM-DD": 1 draws a red dot, 2 a blue one, 0 a muted number. */
export interface DayMark {
  date: string
  state: number
}
interface CalendarCell {
  date: string
  /** false for the days of the neighbouring months */
  isCurM: boolean
}

/** The whole weeks around a month such as "2026-12"; `weekstart` is the weekday of the first column, 0 for Sunday. */
export function monthGrid(month: string, weekstart: number): CalendarCell[][] {
  const first = dayjs(`${month}-01`)
  const leading = (first.day() - weekstart + 7) % 7
  const weeks = Math.floor((leading + first.daysInMonth()) / 7) + 1
  return Array.from({ length: weeks }, (_, week) =>
    Array.from({ length: 7 }, (_, day) => {
      const date = first.add(week * 7 + day - leading, 'day').format('YYYY-MM-DD')
      return { date, isCurM: date.startsWith(month) }
    }),
  )
}
