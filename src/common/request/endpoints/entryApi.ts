import type { UserInfo } from '@/common/types'
import { get } from '../endpoint'

/** An applicant's registration, from the first sign-in to the first day at work. */
export interface Applicant extends UserInfo {
  id?: number | string
  phone?: string
  school_name?: string
  is_ok?: number
  in_id?: number | string
}

export const entryApi = {
  entry_status: get<Applicant>('/work/teacherExam/entry_status'),
}
