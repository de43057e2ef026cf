import type { Homework } from '@/common/request/endpoints/homeWorkApi'

const READ_ONLY = 4
type Work = Homework | null | undefined

/** Set item by item, not as one task. */
export const isItemized = (work: Work) => Number(work?.subentry_type) === 2
/** Nothing is handed in: children only read it. */
export const isReadOnly = (work: Work) =>
  !isItemized(work) && Number(work?.work_data?.[0]?.submit_type) === READ_ONLY
