import type { Homework } from '@/common/request/endpoints/homeWorkApi'
import { isSame } from '@/common/utils/same'
import { phrase } from '@/common/utils/text'

const READ_ONLY = 4
type Work = Homework | null | undefined

/** Set item by item, not as one task. */
export const isItemized = (work: Work) => isSame(work?.subentry_type, 2)
/** Nothing is handed in: children only read it. */
export const isReadOnly = (work: Work) =>
  !isItemized(work) && isSame(work?.work_data?.[0]?.submit_type, READ_ONLY)

export const titleOf = ({ subject_name, name }: Homework) => phrase`【${subject_name}】` + phrase`${name}`
