import type { Id, Option } from '@/common/types'
import { get } from '../endpoint'

/** A teacher in the ranking of a teaching group. */
export interface TeacherStanding {
  id: Id
  teacher_name: string
  score: number | string
  teacher?: Partial<RankedTeacher> | null
}
export interface RankedTeacher {
  name: string
  phone: string
  class_subject_name: string
  department_name: string
}
/** A part of a teaching group beside the others. */
export interface GroupStanding {
  id: Id
  /** the group's name, a hyphen and its own */
  teaching_name: string
  /** who heads it */
  teacher_name: string
  score: number | string
}
interface Totals {
  num: number
  score: number | string
}

/** What one item of the assessment brought. */
export interface ItemScore {
  charge_id: Id
  charge_name: string
  /** there when items lie below it */
  children?: unknown[] | null
  /** how many scored it */
  num: number
  mark_avg: number | string
  mark: number | string
}

const path = '/sso-teacher#/teacher/teacherAssessScoreStatistics'

/** How teachers and their groups stand in the assessment by submitted material. */
export const teachingStatistics = {
  /** the teaching groups of the user */
  teaching_index: get<Option[]>(`${path}/teaching_index`),
  teaching_level_list: get<Option[]>(`${path}/teaching_level_list`),
  teaching_list: get<{ info: Totals; data?: TeacherStanding[] | null }>(`${path}/teaching_list`),
  teaching_list_index: get<{ info: Totals; items?: GroupStanding[] | null }>(`${path}/index`),
  teaching_charge_list: get<ItemScore[]>(`${path}/teaching_charge_list`),
}
