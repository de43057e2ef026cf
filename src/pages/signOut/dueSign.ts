import dayjs from 'dayjs'
import type { SignCounts } from '@/common/request/endpoints/signOutApi'

/** What the button says, and does with a tap; the last two do nothing. */
export type DueSign = '签到打卡' | '签退打卡' | '打卡完成' | '无需打卡'

/** Both windows of the day, as far as it has them. */
export function signWindows({ config }: Pick<SignCounts, 'config'>) {
  const { in_time_start, in_time_end, out_time_start, out_time_end } = config ?? {}
  if (!in_time_start || !in_time_end || !out_time_start || !out_time_end) return
  return { in: [in_time_start, in_time_end], out: [out_time_start, out_time_end] } as const
}

/** What a day asks for at a time of day such as "07:30:00". */
export function dueSign(counts: SignCounts, time: string, hasRecords: boolean): DueSign {
  const isInDue = counts.sign_in_num > 0
  const isOutDue = counts.sign_out_num > 0
  if (!isInDue && !isOutDue) return hasRecords ? '打卡完成' : '无需打卡'
  const windows = signWindows(counts)
  if (!windows) return isInDue ? '签到打卡' : '签退打卡'
  const isWithin = ([start, end]: readonly [string, string]) => start <= time && time <= end
  const [isInMade, isOutMade] = [counts.tis_in_num > 0, counts.tis_out_num > 0]
  if (isInDue && !isInMade && isWithin(windows.in)) return '签到打卡'
  if (isOutDue && !isOutMade && isWithin(windows.out)) return '签退打卡'
  return isInMade || isOutMade ? '打卡完成' : '无需打卡'
}

/** The day that a punch counts for: that of a sign-in kept from yesterday until noon, otherwise today. */
export function signDay(kept: string | undefined, now: Date) {
  const yesterday = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)
  const isHeld = kept === dayjs(yesterday).format('YYYY-MM-DD') && now.getHours() < 12
  return isHeld ? kept : dayjs(now).format('YYYY-MM-DD')
}
