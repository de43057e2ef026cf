import type { Id } from '@/common/types'
import { get } from '../endpoint'

export const examineClassApi = {
  /** any of the school's lists of choices, by its `code`; not only for checks */
  checkList: get<{ key: Id; title: string }[]>('/system/dataDict/list'),
}
