import { locate, type PunchPosition } from '@/common/punch/locate'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { useOwnPage } from '@/platform/pages'

const MINUTE = 60_000

/**
 * Where the user punches. Where no position can be had, as inside many buildings, the last one counts for ten minutes, also
 * for the next punch.
 */
export function usePunchPosition() {
  const { onTop } = useOwnPage()
  // When a search began: the phone may have slept before it ended.
  let triedAt = 0
  let foundAt = 0
  async function find(isAwaited: () => boolean, isSecond = false): Promise<Answer<PunchPosition>['data']> {
    const began = Date.now()
    const { position } = await locate(isAwaited)
    // Meanwhile its user may have gone on.
    if (Date.now() - began > MINUTE && !isSecond) return find(isAwaited, true)
    triedAt = began
    // Also while the next search goes on: until it ends, a punch goes by the newest place that is known.
    if (position) [here.data, foundAt] = [position, began]
    if (Date.now() - foundAt > 10 * MINUTE) here.data = undefined
    return here.data && position
  }

  const here: Answer<PunchPosition> = useAnswer(async () => {
    const position = await find(() => onTop.value && !here.data)
    return { code: 200, success: !!position, message: '定位失败', data: position ?? null }
  })
  async function renew() {
    here.failed = !(await find(() => false))
  }
  /** Whoever confirms a punch has just been looked for, found or not. */
  const isRecent = (confirmed: boolean) => Date.now() - (confirmed ? triedAt : foundAt) < MINUTE
  return { here, renew, isRecent }
}
