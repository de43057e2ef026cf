import type { Id, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** What a day still asks of a member of staff, and what has been made of it. */
export interface SignCounts {
  /** still due */
  sign_in_num: number
  sign_out_num: number
  /** 1 as soon as it has been made */
  tis_in_num: number
  tis_out_num: number
  /** times of day such as "07:00:00"; without all four any time will do */
  config: Partial<
    Record<'in_time_start' | 'in_time_end' | 'out_time_start' | 'out_time_end', string | null>
  > | null
}
/** A sign-in, or a sign-out: the time tells which. */
export interface SignRecord {
  type_name: string
  sign_in_time?: string | null
  sign_out_time?: string | null
  place: string
}
export interface SignStatistic {
  teacher_id: Id
  teacher_name: string
  dept_name: string
  /** which records its detail begins with */
  type: Id
  /** due and made */
  ought_sign_in_num: number
  sign_in_num: number
  ought_sign_not_num: number
  sign_out_num: number
}

export const signOutApi = {
  sign_in_out_num: get<SignCounts>('/api/teacherLabelData/sign_in_out_num'),
  sign_in_out: get<PagedList<SignRecord>>('/api/teacherLabelData/sign_in_out'),
  save: post('/api/teacherLabelData/save'),
  list: get<PagedList<SignRecord>>('/api/teacherLabelData/index'),
  label_data_num: get<PagedList<SignStatistic>>('/sso-teacher#/label/teacherLabelData/label_data_num'),
  statistics_index: get<PagedList<SignRecord & { teacher_name: string; type: Id }>>(
    '/sso-teacher#/label/teacherLabelData/statistics_index',
  ),
}
