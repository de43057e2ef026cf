import dayjs, { type Dayjs } from 'dayjs'
import type { RecipeDay } from '@/common/request/endpoints/archivesApi'

const mondayOf = (date: Dayjs) => date.startOf('day').subtract((date.day() + 6) % 7, 'day')

/** How many weeks a date lies from the present week; 0 for a text that is no date. */
export function weeksFromNow(date: string | undefined, today = dayjs()) {
  const day = dayjs(date || null)
  return day.isValid() ? Math.round(mondayOf(day).diff(mondayOf(today), 'day', true) / 7) : 0
}

/** The week that lies `offset` weeks from the present one. Others than the present are named after today's weekday in them. */
export function weekAt(offset: number, today = dayjs()) {
  const reference = today.add(offset, 'week')
  const monday = mondayOf(reference)
  const sunday = monday.add(6, 'day')
  const name = offset ? `${reference.month() + 1}月第${Math.ceil(reference.date() / 7)}周` : '本周'
  return {
    start: monday.format('YYYY-MM-DD'),
    end: sunday.format('YYYY-MM-DD'),
    label: `${name}(${monday.format('MM.DD')}-${sunday.format('MM.DD')})`,
  }
}

/** Monday first; Sunday, which the service numbers 0, last. */
export const inOrder = (days: RecipeDay[]) =>
  [...days].sort((a, b) => (Number(a.week) || 7) - (Number(b.week) || 7))
