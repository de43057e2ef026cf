import type { UserInfo } from '@/common/types'
import { get } from '../endpoint'

export const entryApi = {
  /** an applicant's registration, from the first sign-in to the first day at work */
  entry_status: get<UserInfo>('/work/teacherExam/entry_status'),
}
