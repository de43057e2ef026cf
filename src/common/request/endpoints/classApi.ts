import type { Id, Option, PagedList } from '@/common/types'
import { get, post, put } from '../endpoint'

/** A class of the signed-in teacher. */
export interface TeacherClass extends Option {
  /** 1: they lead it */
  is_class_teacher?: number
}
export interface ClassStudent extends Option {
  sex: string
  student_number: string
  state: Id
  state_name: string
  /** when a subject was named: 1 comments can be added, 2 they can only be read */
  course_state?: number
}
/** Chosen by its `code`. */
export interface StudentState {
  code: Id
  name: string
}

export interface AdjustmentField {
  /** the label */
  name: string
  /** the key of its value */
  field: string
  type_id?: Id
  /** "input" or "select"; others are not shown */
  types_id: string
  /** where the options come from, with placeholders */
  path_url?: string | null
}
/** A kind of information about a student that can be changed, with its fields. */
export interface AdjustmentKind extends Option {
  relevance: AdjustmentField[]
}
/** A request to change the state or the information of a student. */
export interface StudentAdjustment {
  id: Id
  /** nothing once the school has no record of them */
  student: { name: string; id_card_number: string } | null
  /** 1 state, 2 information */
  type: number
  type_name: string
  /** 1 waits for the first review, 2 for the second, 3 agreed, 4 rejected */
  state: number
  state_name: string
  updated_at: string
  /** in the detail only, like `new_content` */
  old_content?: string[] | null
  new_content?: string[] | null
}

export const classApi = {
  /** the classes that the signed-in teacher leads or teaches */
  list: get<TeacherClass[]>('/api/teacherInfo/teacher_class'),
  statistics: get<{ num: number; man_num: number; woman_num: number; leave_num: number }>(
    '/api/teacherInfo/class_num',
  ),
  student: get<ClassStudent[]>('/api/teacherInfo/get_class'),
  teatcherType: get<{ is_teacher: number }>('/api/teacherInfo/getClassTeacher'),
  teacher_classes: get<Option[]>('/api/teacherInfo/teacher_classes'),
  getStudentState: get<StudentState[]>('/sso-student#/student/studentInfo/student_state_list'),
  updateStudentState: put('/sso-student#/student/studentInfo/student_update_state'),
  StuStateList: get<AdjustmentKind[]>('/sso-student#/student/studentAdjustmentType/list'),
  studentInfo: get<{
    name: string
    id_card_number: string
    class_name: string
    level_division_name: string
    school_id: Id
  }>('/sso-student#/student/studentAdjustment/student_fond'),
  /** the states that an adjustment may set */
  studentState: get<StudentState[]>('/sso-student#/student/studentState/list'),
  saveState: post('/sso-student#/student/studentAdjustment/save'),
  stateList: get<PagedList<StudentAdjustment>>('/sso-student#/student/studentAdjustment/move_index'),
  adjustment_num: get<{
    audit_first: number
    audit_recheck: number
    audit_success: number
    audit_error: number
  }>('/sso-student#/student/studentAdjustment/adjustment_num'),
  read: get<StudentAdjustment>('/sso-student#/student/studentAdjustment/read/'),
}
