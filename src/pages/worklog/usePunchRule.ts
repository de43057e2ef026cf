import { watch } from 'vue'
import { punches } from '@/common/punch/filePunch'
import { $api } from '@/common/request'
import { useAnswer } from '@/common/use/useAnswer'
import { useOwnPage, usePage } from '@/platform/pages'

/**
 * What today asks of the user, taken anew whenever the page shows and after every punch. Until then it is `outdated`:
 * nobody punches by a former rule.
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
  const { onTop } = useOwnPage()
  usePage().onShow(rule.load)
  watch(
    () => punches.made,
    () => onTop.value && rule.load(),
  )
  return rule
}
