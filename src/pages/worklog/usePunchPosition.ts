import { locate, type PunchPosition } from '@/common/punch/locate'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { withMask } from '@/platform/dialogs'
import { useOwnPage } from '@/platform/pages'

const MINUTE = 60_000

/**
 * Where the user punches. A position holds for a minute: a later tap waits until `renew()` has found another. Where there
 * is none, as inside many buildings, the old one counts, also for the next punch.
 */
export function usePunchPosition() {
  const { onTop } = useOwnPage()
  let triedAt = 0
  let foundAt = 0
  async function find(isAwaited: () => boolean) {
    const { position } = await locate(isAwaited)
    triedAt = Date.now()
    if (position) foundAt = triedAt
    return position
  }

  const here: Answer<PunchPosition> = useAnswer(async () => {
    const position = await find(() => onTop.value && !here.data)
    return { code: 200, success: !!position, message: '定位失败', data: position ?? null }
  })
  /**
   * Nothing while an earlier tap still waits. Whoever confirms a punch has just been looked for. What `also` waits for is
   * awaited under the same mask.
   */
  async function renew({ confirmed = false, also }: { confirmed?: boolean; also(): Promise<unknown> }) {
    if (Date.now() - (confirmed ? triedAt : foundAt) < MINUTE) return true
    return withMask('定位中', async () => {
      here.data = (await find(() => false)) ?? here.data
      await also()
      return true
    })
  }
  return { here, renew }
}
