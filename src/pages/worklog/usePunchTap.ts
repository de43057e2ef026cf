import { shallowRef } from 'vue'
import { clockValue } from '@/common/punch/clockValue'
import { type Punch, punches } from '@/common/punch/filePunch'
import { placeAround } from '@/common/punch/places'
import type { PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { toast, withMask } from '@/platform/dialogs'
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
  { rule, isOld, latest }: ReturnType<typeof usePunchRule>,
  { here, isRecent, renew }: ReturnType<typeof usePunchPosition>,
  file: (punch: Pick<Punch, 'type' | 'state' | 'position'>) => unknown,
) {
  /** What the user is asked about before it is filed. */
  const asked = shallowRef<Pick<Punch, 'type' | 'state'>>()

  const isInside = () => !!here.data && !!placeAround(here.data, rule.data?.location)
  /** Only who stands at school is held to be there: any other position may have been a bad one. */
  const isLocated = (confirmed: boolean) => isRecent(confirmed) && (confirmed || isInside())
  /** Looks for the user and asks for the rule again, where that is needed. Nothing while an earlier tap still waits. */
  async function prepare(confirmed: boolean) {
    if (isLocated(confirmed) && !isOld()) return true
    return withMask('定位中', async () => {
      if (!isLocated(confirmed)) await renew()
      await latest()
      return true
    })
  }

  /** Files a punch by the time of the tap, unless there is something to ask about it that has not been confirmed. */
  async function tap(type: PunchType, confirmed?: PunchState) {
    const time = timeOfTap()
    const offered = () => rule.data && JSON.stringify([rule.data.id, duePunch(rule.data, time())])
    const before = offered()
    const { made } = punches
    if (!(await prepare(!!confirmed))) return
    if (offered() !== before) {
      // The app itself may have made it; then it has said so.
      if (punches.made === made) toast('本次打卡未提交，如仍需打卡请重试')
      return
    }
    if (!here.data) return toast('定位失败')
    const state = punchState(rule.data!, type, time(), isInside())
    if (doubts[state] && state !== confirmed) asked.value = { type, state }
    else file({ type, state, position: here.data })
  }
  return { asked, tap }
}
