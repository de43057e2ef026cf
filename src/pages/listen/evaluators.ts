/*
 * Opens the page on which evaluators are chosen, passing along the people given as `chosen`.
 */
import { formBelow } from '@/common/formBelow'
import type { Option } from '@/common/types'
import { openPage } from '@/platform/pages'

export const lessonForm = formBelow<Option[]>()
export const chooseEvaluators = (people: Option[]) =>
  openPage('/pages/listen/courseDetail', { chosen: { people } })
