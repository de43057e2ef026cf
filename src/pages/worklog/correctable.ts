import type { PunchDay } from '@/common/request/endpoints/worklogApi'
import { asDay } from '@/common/utils/dates'
import { holds, isSame } from '@/common/utils/same'

/** Which punches of a day lead on to being set right. */
export function correctable(day: PunchDay, today: string) {
  const { up_state, below_state, is_up_reissue, is_below_reissue } = day
  const isBelowWrong = holds([2, 3, 4, 7], below_state)
  /** nobody has gone home yet */
  const isUnderWay = asDay(day.date) === today && !day.below_time
  return {
    up: isSame(is_up_reissue, 0) && !(isSame(up_state, 1) && isSame(is_below_reissue, 0)),
    below: isSame(is_below_reissue, 0) && isBelowWrong && !isUnderWay,
  }
}
