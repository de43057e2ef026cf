import dayjs from 'dayjs'
import { $api } from '@/common/request'

/** The forms write a moment as a day with its half, or as a day with a time. */
const halfDay = /^(\d{4}-\d{1,2}-\d{1,2})\s*(上午|下午)$/

/** A half day, or the one around a moment, as the day count wants it: 1 is the morning, 2 the afternoon. */
export function halfDayPoint(text: string) {
  const [, day = '', half] = halfDay.exec(text) ?? halfDay.exec(asHalfDay(text)) ?? []
  return { day, half: half === '上午' ? 1 : 2 }
}

/** A leave's stored time as a half day; noon still belongs to the morning. */
export function asHalfDay(moment: string) {
  const [day = '', time = ''] = moment.split(' ')
  return `${day} ${parseInt(time) <= 12 ? '上午' : '下午'}`
}

/** The last day of a leave of fixed length, which follows from its first. */
export const endOfFixedLeave = (start: string, days: number) =>
  `${dayjs(halfDayPoint(start).day).add(days, 'day').format('YYYY-MM-DD')}下午`

/** The limit of a leave type is in days, also for a leave counted in hours. */
export const isOverLimit = (duration: number, unit: number, limit: number) =>
  limit > 0 && (unit === 1 ? duration / 24 : duration) > limit

/** The leave days between two half days, as the school's calendar counts them. */
export function countDays(start: string, end: string) {
  const from = halfDayPoint(start)
  const to = halfDayPoint(end)
  return $api('leaveAndGout.getWeek', {
    start_time: from.day,
    start_type: from.half,
    end_time: to.day,
    end_type: to.half,
  })
}
