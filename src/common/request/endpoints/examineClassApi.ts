import type { Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'
import { common } from './common'

/** A check of a class, a dormitory or a member of staff, as a list shows it. */
export interface DailyCheckRow {
  id: Id
  /** 1 class, 2 staff, otherwise a dormitory */
  type: number
  class_name?: string | null
  /** who was checked */
  teacher?: { name: string } | null
  /** the item that was checked */
  charge_name: string
  updated_at: string
}
export interface DailyCheck extends DailyCheckRow {
  level_division_name?: string | null
  department_name?: string | null
  /** the class teacher, or who was checked */
  teacher_name: string
  year_name: string
  year_term_name: string
  /** the result */
  check_type_name: string
  mark: number
  /** stored pictures */
  img?: string[] | null
  explain: string
  remark?: string | null
  /** who checked */
  teacher_user_name: string
}

/** `type_id` tells what is checked: 401 a class, 402 a dormitory, 403 a member of staff. */
export const examineClassApi = {
  list: get<PagedList<DailyCheckRow>>('/api/everydayData/index'),
  read: get<DailyCheck>('/api/everydayData/read'),
  teaSave: post('/api/everydayData/save'),
  chargeList: get<Option[]>('/api/everydayData/charge_list'),
  checkList: common.choices,
  classGetTeacher: get<{ teacher_id: Id; teacher_name: string }>('/api/teacherInfo/getClassTeacherName'),
  teacherLevel: get<Option[]>('/api/teacherInfo/teacher_level'),
  classList: get<Option[]>('/api/teacherInfo/classList'),
  teacherList: get<Option[]>('/api/teacherInfo/teacherList'),
}
