import dayjs from 'dayjs'

const two = (number: number) => String(number).padStart(2, '0')

/** Fills "YYYY", "mm" (month), "dd", "HH", "MM" (minute) and "SS" with local values; no text for an invalid date. */
export function dateFormat(format: string, date: Date | number): string {
  const moment = new Date(date)
  if (Number.isNaN(moment.getTime())) return ''
  const values: Record<string, string> = {
    YYYY: String(moment.getFullYear()),
    mm: two(moment.getMonth() + 1),
    dd: two(moment.getDate()),
    HH: two(moment.getHours()),
    MM: two(moment.getMinutes()),
    SS: two(moment.getSeconds()),
  }
  return format.replace(/YYYY|mm|dd|HH|MM|SS/g, (token) => values[token])
}

export const timestamp = (seconds: number) => dateFormat('YYYY-mm-dd', seconds * 1000)

export const timestampMonth = (seconds: number) => dateFormat('YYYY-mm', seconds * 1000)

export const formatMsToDate = (milliseconds: number) => dateFormat('YYYY-mm-dd HH:MM', milliseconds)

export const dateFormatHour = (milliseconds: number) => dateFormat('YYYY-mm-dd HH:MM:SS', milliseconds)

export function lastMonthDate(): string {
  const today = new Date()
  return dateFormat('YYYY-mm', new Date(today.getFullYear(), today.getMonth() - 1))
}

/** Whether there is such a day: "2025-02-28", and neither "2025-02-30" nor "0000-00-00". */
export const isCalendarDay = (day: string) => new Date(day).toJSON()?.startsWith(day) ?? false

/** Whether a date is written as a moment in milliseconds. */
export const isMoment = (date: unknown) => /^-?\d{11,13}$/.test(String(date))

/**
 * The day of a whole, real date, "YYYY-MM-DD", as services may write it with a time behind it; anything else, such as
 * "0000-00-00" for none, stays as it is.
 */
export function asDay<T>(date: T): T | string {
  if (isMoment(date)) return dayjs(Number(date)).format('YYYY-MM-DD')
  const [, ...parts] = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?!\d)/.exec(String(date)) ?? []
  const named = parts.map((part) => part.padStart(2, '0')).join('-')
  return isCalendarDay(named) ? dayjs(date as string).format('YYYY-MM-DD') : date
}

/** "12月22日 星期二 ": the blank at the end parts it from the title that follows. */
export function dateWeekFormat(date: Date | number): string {
  const day = new Date(date)
  if (Number.isNaN(day.getTime())) return ''
  return `${day.getMonth() + 1}月${day.getDate()}日 星期${'日一二三四五六'[day.getDay()]} `
}

/** Hours between two moments as a text with two decimals; nothing when the start lies after the end. */
export function hoursBetween(start: string, end: string) {
  const hours = dayjs(end).diff(dayjs(start)) / 3_600_000
  return hours < 0 ? undefined : hours.toFixed(2)
}
