import dayjs from 'dayjs'

/** One place of the grid. */
export interface CalendarCell {
  year: number
  /** "05" */
  month: string
  date: string
  /** missing for the days of the neighbouring months */
  isCurM?: true
  state?: number
}
/** What is known about a day: 1 draws a red dot, 2 a blue one, 0 a muted number. */
export type DayMark = Pick<CalendarCell, 'year' | 'month' | 'date'> & { state: number }

export const keyOf = ({ year, month, date }: Pick<CalendarCell, 'year' | 'month' | 'date'>) =>
  `${year}-${month}-${date}`

/** The whole weeks around a month such as "2026-12"; `weekstart` is the weekday of the first column, 0 for Sunday. */
export function monthGrid(month: string, weekstart: number): CalendarCell[] {
  const first = dayjs(`${month}-01`)
  const leading = (first.day() - weekstart + 7) % 7
  const days = leading + first.daysInMonth()
  return Array.from({ length: days + 7 - (days % 7) }, (_, index) => {
    const day = first.add(index - leading, 'day')
    const cell = { year: day.year(), month: day.format('MM'), date: day.format('DD') }
    return day.isSame(first, 'month') ? { ...cell, isCurM: true } : cell
  })
}
