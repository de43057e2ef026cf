import type { Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** What is written down about a student. Each kind has fields of its own. */
export interface StudentRecord {
  id: Id
  student: { name: string } | null
  class_name: string
  created_at: string
  // 1 daily record
  title?: string
  everyday_type_name?: string
  content?: string
  // 2 major event
  memorization_process?: string
  treating_process?: string
  conductor?: string
  process_time?: string
  // 3 growth, in centimetres and kilograms
  stature?: number | string | null
  weight?: number | string | null
  vision?: string
  // 4 psychology
  memcon?: string
  evaluation?: string
  is_cure_name?: string
  is_instrument_name?: string
  instrument_name?: string
}
const records = (kind: string) =>
  get<PagedList<StudentRecord>>(`/sso-student#/student/studentRecord/student_${kind}`)

export const studentDiaryApi = {
  save: post('/sso-student#/student/studentRecord/save'),
  student_everyday: records('everyday'),
  student_chronicle: records('chronicle'),
  student_growth: records('growth'),
  student_psychology: records('psychology'),
  /** the kinds of records */
  get_list: get<Option[]>('/sso-student#/student/classType/get_list'),
}
