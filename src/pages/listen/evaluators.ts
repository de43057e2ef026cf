import type { Option } from '@/common/types'
import { openPage } from '@/platform/pages'

/** The lesson's form waits for the chooser above it; both stay open meanwhile. */
let take: (people: Option[]) => void = () => {}
export function chooseEvaluators(people: Option[], then: typeof take) {
  take = then
  return openPage('/pages/listen/courseDetail', { chosen: { people } })
}
export const giveEvaluators = (people: Option[]) => take(people)
