import type { Id, Option, PagedList } from '@/common/types'
import { change, get, post } from '../endpoint'

/** One leave of a student. What a leave does not have yet is absent or empty. */
export interface StudentLeave {
  id: Id
  /** 0 or absent when it was filed directly, without an approval */
  in_id?: Id
  /** in lists; nothing once the school has no record of them */
  student: { name: string; id_card_number: string } | null
  /** 1 personal, 2 illness, 3 going out */
  leave_type: number
  leave_type_name: string
  leave_start: string
  leave_end: string
  /** when the student was back at school */
  return_at?: string | null
  /** 1: the return is confirmed */
  is_affirm: number
  leave_desc: string
  /** 1 and 2 before the decision, 3 agreed, 4 rejected */
  status: number
  status_name: string
}
/** A single leave, as the family reads it. */
export interface FamilyLeave extends Omit<StudentLeave, 'student'> {
  student_name: string
  remarks?: string | null
  /** stored pictures */
  img?: string[] | null
  /** the stored signature */
  sign?: string | null
  /** why it was rejected */
  state_error?: string | null
  created_at: string
}
/** A single leave, as the class teacher reads it. */
export interface ClassLeave extends FamilyLeave {
  leave_id: Id
  class_id: Id
  class_name: string
  student_id: Id
  /** 0 or nothing: the class teacher has not confirmed it yet */
  teacher_is_confirm: number | null
}
/** A student on leave at the gate. */
export interface GateLeave {
  id: Id
  student_name: string
  level_division_name: string
  class_name: string
  teacher_confirm: string
  /** above 0: confirmed, like that of the parent */
  teacher_is_confirm: number
  parent_confirm: string
  parent_is_confirm: number
  /** the class teacher */
  teacher_name: string
  teacher_phone: string
  teacher_by: Id
  /** the parent's */
  phone: string
  /** 1: the gate can confirm that the student comes in */
  enter_type: number
  /** 1: the gate can confirm that the student goes out */
  out_type: number
}
/** What one student missed between two days. */
export interface AttendanceFigures {
  level_division_name: string
  class_name: string
  student_name: string
  student_number: string
  leave: number
  truant: number
  teacher_name: string
}
/** What a class missed in a month. */
export interface ClassLeaveFigures {
  id: Id
  name: string
  teacher: { name: string; phone: string } | null
  class_student_num: number
  leave_num: number
  leave_type1: number
  leave_type2: number
  leave_type3: number
}

export const stuLeaveApi = {
  list: get('/sso-student#/student/Leave/getLeaveLists'),
  save: post('/sso-student#/student/Leave/studentLeave'),
  student_list: get<Option[]>('/sso-teacher#/teacher/examCourse/student_list'),
  leaveConfirm: post('/sso-student#/student/Leave/leaveConfirm'),
  detail: get<ClassLeave>('/sso-student#/student/Leave/detail'),
  leave_out: get<PagedList<GateLeave>>('/sso-student#/student/studentLeave/leave_out'),
  confirmGeneral: post('/sso-student#/student/Leave/confirmGeneral'),
  studentsList: get<PagedList<AttendanceFigures>>('/sso-student#/stat/attendance/students'),
  getStudentList: get<PagedList<StudentLeave>>('/sso-student#/student/studentLeaveNew/getStudentList'),
  read: get<FamilyLeave>('/sso-student#/student/studentLeaveNew/read'),
  getTeaStudentList: get<PagedList<StudentLeave>>('/sso-student#/student/studentLeaveNew/getTeacherList'),
  returnSchool: change('/sso-student#/student/studentLeaveNew/return_school'),
  leave_num: get<{ audit_in: number; audit_success: number; audit_error: number }>(
    '/sso-student#/student/studentLeaveNew/leave_num',
  ),
  classIndexStatics: get('/sso-student#/student/studentLeaveNew/class_index'),
  classLeaveNum: get<{ num: number; leave_type_1: number; leave_type_2: number; leave_type_3: number }>(
    '/sso-student#/student/studentLeaveNew/class_leave_num',
  ),
  index_class: get<PagedList<ClassLeaveFigures>>('/sso-teacher#/teacher/studentLeaveStatistics/index'),
  level_num: get<{
    leave_num: number
    matter_leave_num: number
    disease_leave_num: number
    go_out_leave_num: number
  }>('/sso-teacher#/teacher/studentLeaveStatistics/level_num'),
}
