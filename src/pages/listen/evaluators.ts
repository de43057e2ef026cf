import { formBelow } from '@/common/formBelow'
import type { Option } from '@/common/types'
import { openPage } from '@/platform/pages'

export const lessonForm = formBelow<Option[]>()
export function chooseEvaluators(people: Option[], then: (people: Option[]) => void) {
  lessonForm.wait(then)
  return openPage('/pages/listen/courseDetail', { chosen: { people } })
}
