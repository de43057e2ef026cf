import type { Id, Option, PagedList } from '@/common/types'
import { get } from '../endpoint'

/** A student's reward or punishment. */
export interface StudentReward {
  id: Id
  /** not set without an approval */
  in_id?: Id | null
  student_name: string
  type_name: string
  level_division_name: string
  class_name: string
  cause: string
  /** 1 and 2 before the decision, 3 agreed, 4 rejected */
  status: number
  status_name: string
  /** the class teacher */
  teacher_name: string
  teacher_phone: string
  created_at: string
}

export const studentRewardsApi = {
  index: get<PagedList<StudentReward>>('/sso-student#/student/studentRewards/index'),
  rewards_list: get<Option[]>('/sso-student#/student/studentRewards/rewards_list'),
}
