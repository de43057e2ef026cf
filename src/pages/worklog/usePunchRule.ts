import dayjs from 'dayjs'
import { nextTick, ref, watch } from 'vue'
import { clockValue } from '@/common/punch/clockValue'
import { punches } from '@/common/punch/filePunch'
import { $api } from '@/common/request'
import type { PunchRule } from '@/common/request/endpoints/worklogApi'
import { useAnswer } from '@/common/use/useAnswer'
import { useClock } from '@/common/use/useClock'
import { useOwnPage, usePage } from '@/platform/pages'

const MINUTE = 60_000
/** How long a tap waits for a newer rule. */
const PATIENCE = 8000

/**
 * What today asks of the user, taken anew whenever the page shows, after every punch and at midnight. Until then it is
 * `outdated`: nobody punches by a former rule. `shownAt` is when the page showed on this day, as a clock value.
 */
export function usePunchRule(options?: { withoutSchool: boolean }) {
  let asked = 0
  let answeredAt = 0
  /** What a tap asks about: it stays, and the page with it, unless a newer one comes. */
  let checked: PunchRule | null | undefined
  const rule = useAnswer(
    async () => {
      const known = checked
      const call = $api('worklogApi.punchFond', {}, { ...options, quiet: !!known })
      if (!known) return call
      const late = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))
      const answer = await Promise.race([call.catch(() => undefined), late])
      const isNewer = answer?.success && JSON.stringify(known) !== JSON.stringify(answer.data)
      return isNewer ? answer : { code: 200, success: true, message: '', data: known }
    },
    async () => {
      await punches.onItsWay
      return { asked: ++asked }
    },
  )
  let asking: Promise<boolean>
  function load(former?: PunchRule | null) {
    checked = former
    return (asking = rule.load().finally(() => (answeredAt = Date.now())))
  }
  rule.retry = () => load()
  const shownAt = ref(0)
  function show() {
    shownAt.value = clockValue(new Date())
    return load()
  }
  const { onTop } = useOwnPage()
  usePage().onShow(show)
  const now = useClock()
  watch(
    () => dayjs(now.value).format('YYYY-MM-DD'),
    () => onTop.value && show(),
  )
  watch(
    () => punches.made,
    () => onTop.value && load(),
  )

  /** Another phone may have punched, or the school have changed its hours. */
  const isOld = () => Date.now() - answeredAt > MINUTE
  /** Waits for a punch and a newer rule that are on their way, and asks for one in place of an old one. */
  async function latest() {
    await punches.onItsWay
    // The punch that was made leads to the next question.
    await nextTick()
    let awaited
    do {
      awaited = asking
      await awaited
      if (isOld()) void load(rule.data)
    } while (awaited !== asking)
  }
  return { rule, shownAt, isOld, latest }
}
