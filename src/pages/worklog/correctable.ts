import type { PunchDay } from '@/common/request/endpoints/worklogApi'

/** Which punches of a day lead on to being set right. */
export function correctable(day: PunchDay, today: string) {
  const { up_state, below_state, is_up_reissue, is_below_reissue } = day
  const isBelowWrong = [2, 3, 4, 7].includes(Number(below_state))
  /** nobody has gone home yet */
  const isUnderWay = day.date === today && !day.below_time
  return {
    up: is_up_reissue === 0 && (up_state !== 1 || is_below_reissue !== 0),
    below: is_below_reissue === 0 && isBelowWrong && !isUnderWay,
  }
}
