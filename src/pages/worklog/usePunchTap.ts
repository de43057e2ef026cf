import { shallowRef } from 'vue'
import { clockValue } from '@/common/punch/clockValue'
import { type Punch, punches } from '@/common/punch/filePunch'
import { placeAround } from '@/common/punch/places'
import type { PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { toast } from '@/platform/dialogs'
import { duePunch, punchState } from './duePunch'
import { doubts } from './punchTexts'
import type { usePunchPosition } from './usePunchPosition'
import type { usePunchRule } from './usePunchRule'

/** The time of a tap counts as long as the app stays in front; once it was left, or the phone slept, the present one. */
function timeOfTap() {
  const tappedAt = clockValue(new Date())
  let wasAway = false
  document.addEventListener('visibilitychange', () => (wasAway = true), { once: true })
  return () => (wasAway ? clockValue(new Date()) : tappedAt)
}

/**
 * What a tap on a punch button leads to. While its user is looked for, a call or another app may bring a newer rule: the
 * tap goes on where that asks for the same punch.
 */
export function usePunchTap(
  { rule, latest }: ReturnType<typeof usePunchRule>,
  { here, renew }: ReturnType<typeof usePunchPosition>,
  file: (punch: Pick<Punch, 'type' | 'state' | 'position'>) => unknown,
) {
  /** What the user is asked about before it is filed. */
  const asked = shallowRef<Pick<Punch, 'type' | 'state'>>()

  /** Files a punch by the time of the tap, unless there is something to ask about it that has not been confirmed. */
  async function tap(type: PunchType, confirmed?: PunchState) {
    const time = timeOfTap()
    const offered = () => rule.data && JSON.stringify([rule.data.id, duePunch(rule.data, time())])
    const before = offered()
    const { made } = punches
    if (!(await renew({ confirmed: !!confirmed, also: latest }))) return
    if (offered() !== before) {
      // The app itself may have made it; then it has said so.
      if (punches.made === made) toast('本次打卡未提交，如仍需打卡请重试')
      return
    }
    const isInside = !!placeAround(here.data!, rule.data!.location)
    const state = punchState(rule.data!, type, time(), isInside)
    if (doubts[state] && state !== confirmed) asked.value = { type, state }
    else file({ type, state, position: here.data! })
  }
  return { asked, tap }
}
