import type { Id, Option } from '@/common/types'
import { get, post } from '../endpoint'

/** A student in the roll call. */
export interface RollCallStudent extends Option {
  student_number: string
  /** the leave that the student is on; 0 without one */
  leave_id: Id
  /** how many truancies are on record */
  attendance_num: number
}

export const attendanceApi = {
  /** an empty list instead of the record when nobody is found */
  student_list: get<{ list: RollCallStudent[] } | []>('/sso-student#/attendance/student_list'),
  roll_call: post('/sso-student#/attendance/roll_call'),
  type: get<(Option & { field: string })[]>('/sso-student#/attendance/type'),
}
