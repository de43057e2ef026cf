import type { Applicant, Id, PagedList } from '@/common/types'
import { get } from '../endpoint'

/** A resignation in the list of the school. */
export interface ResignationRow {
  in_id: Id
  leave_date: string
  teacher?: { name: string; department_name: string; post_name: string; entry_time: string } | null
}

/** A reward or punishment of a member of staff. */
export interface StaffReward {
  type_name: string
  name: string
  content: string
  teacher_data?: { name: string; phone: string } | null
  img_data?: { img: string }[] | null
}

export const entryApi = {
  /** an applicant's registration, from the first sign-in to the first day at work */
  entry_status: get<Applicant>('/work/teacherExam/entry_status'),
  rewardIndex: get<PagedList<StaffReward>>('/sso-teacher#/teacher/teacherRewardsPunishment/index'),
  entryIndex: get<PagedList<ResignationRow>>('/sso-teacher#/teacher/teacherDimission/index'),
}
