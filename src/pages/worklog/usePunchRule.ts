import dayjs from 'dayjs'
import { nextTick, ref, watch } from 'vue'
import { clockValue } from '@/common/punch/clockValue'
import { punches } from '@/common/punch/filePunch'
import { $api } from '@/common/request'
import { useAnswer } from '@/common/use/useAnswer'
import { useClock } from '@/common/use/useClock'
import { useOwnPage, usePage } from '@/platform/pages'

/**
 * What today asks of the user, taken anew whenever the page shows, after every punch and at midnight. Until then it is
 * `outdated`: nobody punches by a former rule. `shownAt` is when the page showed on this day, as a clock value.
 */
export function usePunchRule(options?: { withoutSchool: boolean }) {
  let asked = 0
  const rule = useAnswer(
    () => $api('worklogApi.punchFond', {}, options),
    async () => {
      await punches.onItsWay
      return { asked: ++asked }
    },
  )
  let asking: Promise<boolean>
  const load = () => (asking = rule.load())
  rule.retry = load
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

  /** Waits for a punch and a newer rule that are on their way. */
  async function latest() {
    await punches.onItsWay
    // The punch that was made leads to the next question.
    await nextTick()
    let awaited
    do {
      awaited = asking
      await awaited
    } while (awaited !== asking)
  }
  return { rule, shownAt, latest }
}
