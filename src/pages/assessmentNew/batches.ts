import type { ScoreBatch } from '@/common/request/endpoints/assessment'
import { isSame } from '@/common/utils/same'
import type { LabelRow } from '@/components/label-rows/label-rows.vue'

interface BatchList {
  /** which batches of a task the service is asked for */
  filter: object
  /** says whether scores were given or applied for */
  tellsKind?: boolean
  /** tells a batch that was not sent yet from one that waits for its approval */
  tellsUnsent?: boolean
  /** the counters that stand for waiting and rejected scores */
  pending: 'sum' | 'not_sum'
  rejected: 'not_sum' | 'error_sum'
  detail: 'kpSubmit/submitDetail' | 'audit/detail'
  /** tells the detail where it was opened */
  source?: number
}

/** The lists of batches: those that the user made, the bonus applications among them, and those to decide on. */
export const batchLists: Record<'own' | 'bonus' | 'audit', BatchList> = {
  own: {
    filter: {},
    tellsKind: true,
    tellsUnsent: true,
    pending: 'not_sum',
    rejected: 'error_sum',
    detail: 'kpSubmit/submitDetail',
  },
  bonus: {
    filter: { is_add: 1 },
    tellsUnsent: true,
    pending: 'sum',
    rejected: 'not_sum',
    detail: 'kpSubmit/submitDetail',
    source: 3,
  },
  audit: {
    filter: { is_examine: 1, 'data_state[0]': 1, 'data_state[1]': 2, 'data_state[2]': 3 },
    pending: 'sum',
    rejected: 'not_sum',
    detail: 'audit/detail',
  },
}

/** "加分申请" or "评分", as a row of a card or detail. */
export const kindRow = ({ is_add }: ScoreBatch): LabelRow =>
  isSame(is_add, 1)
    ? { label: '提交类型', value: '加分申请', state: 'waiting' }
    : { label: '提交类型', value: '评分', state: 'agreed' }
