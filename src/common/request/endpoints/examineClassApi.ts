import type { Id } from '@/common/types'
import { get } from '../endpoint'

export const examineClassApi = {
  /** a dictionary by its `code` */
  checkList: get<{ key: Id; title: string }[]>('/system/dataDict/list'),
}
