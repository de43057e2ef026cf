import type { Id, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** One entry of one level of the staff tree. */
export interface PeopleTreeNode {
  /** a person's system user id, or a department's id */
  id: Id
  name: string
  /** "use": a person in the directory of the staff */
  type: 'dept' | 'user' | 'use'
  avatar?: string | null
  children?: unknown[]
  /** the department in whose level a person was found */
  department_name?: string
  /** the name as a search has shown it, with what tells the person from others of that name */
  called?: string
}

export interface LeaveType {
  id: Id
  name: string
  /** 0: no limit; otherwise the most days, and the length of a leave of fixed length */
  num: number
  unit: number
  /** 1: the service counts the days; 2: the length is fixed */
  is_calculate: number
}
interface LeaveDurationKind {
  /** 1 hours, 2 days counted in half days */
  type: number
  type_name: string
}
export interface LeaveRecord {
  id: Id
  in_id: Id
  leave_type: string
  leave_start: string
  leave_end: string
  time_num: number | string
  unit: number
  unit_name: string
  leave_desc: string
  remarks: string
  path_img: { img: string }[] | null
  /** 3 is approved */
  approval_status: number
  approval_status_name: string
  cancel_status: number
  time_status: number
}
export interface LeaveCancelRecord {
  id: Id
  leave_id: Id
  in_id: Id
  leave_start: string
  leave_end: string
  time_num: number | string
  remarks: string
  approval_status: string
}

export interface GoOutRecord {
  id: Id
  in_id: Id
  teacher?: { name: string } | null
  location: string
  contact: string
  start_time: string
  end_time: string
  /** the companions in one text */
  teach_names: string
  content: string
  remark: string
  time_num: number | string
}

/** The leave days of one person in one month. */
export interface LeaveMonthRow {
  /** "YYYY-MM" */
  days: string
  department_name: string
  post_title: string
  head_teacher_title: string
  time_sum: number
  teacher_id: Id
}
/** A leave behind the days of a month. */
export interface LeaveDetailRow {
  teacher?: { card_type_name: string; id_card_number: string } | null
  department_name: string
  leave_desc: string
  leave_type: string
  /** 09:00:00 and 12:00:00 are the morning, 13:00:00 and 18:00:00 the afternoon */
  leave_start: string
  leave_end: string
  time_num: number
  /** here a text */
  unit: string
  created_at: string
  state: string
  remark: string
}

/** How often one person went out in one month. */
export interface GoOutMonthRow {
  teacher_id: Id
  school_id: Id
  teacher_name: string
  /** "YYYY-MM" */
  days: string
  department_name: string
  post_name: string
  out_num: number
}
export interface GoOutDetailRow {
  teacher_name: string
  /** the companions in one text */
  teach_names: string
  department_name: string
  content: string
  location: string
  start_time: string
  end_time: string
}
interface GoOutFiledRow extends GoOutDetailRow {
  created_at: string
  state: string
  remark: string
}

/** Leave days or going-out hours of a department with all that lies below it. */
export interface DeptStatRow {
  id: Id
  name: string
  /** 2: no department lies below */
  type: number
  num: number
}
export interface PeopleStatRow {
  teacher?: { name: string; phone: string } | null
  num: number
}

/** People from outside who want to enter the school. */
export interface VisitorApplication {
  id: Id
  in_id: Id
  name: string
  phone: string
  unit: string
  num: Id
  enrol_at: string
  plate_number: string
  remark: string
  teacher?: { name: string; phone: string } | null
}

export const leaveAndGout = {
  goOTreeList: get<PeopleTreeNode[]>('/work/work/index'),
  goOutAdd: post<{ in_id: Id }>('/work/teacherExam/start'),
  goOutList: get<PagedList<GoOutRecord>>('/api/teacherOutside/index'),
  teacherLeaveType: get<LeaveType[]>('/api/teacherLeave/type_list'),
  getWeek: get<{ num: number }>('/api/teacherLeave/get_week'),
  leaveListApi: get<PagedList<LeaveRecord>>('/api/teacherLeave/index'),
  leaveApi: get<{ hours: number }>('/system/diffDateForHour'),
  absenceSaveApi: post<{ in_id: Id }>('/work/teacherExam/start'),
  absenceIndexApi: get<PagedList<LeaveCancelRecord>>('/api/teacherLeaveCancel/index'),
  cancelDateApi: get('/api/teacherLeaveCancel/cancel_date'),
  index_range: get<PagedList<GoOutMonthRow>>('/sso-teacher#/teacher/teacherOutside/index_range'),
  statiDetails: get<PagedList<GoOutFiledRow>>('/sso-teacher#/teacher/teacherOutside/Statidetails'),
  count_index: get<PagedList<LeaveMonthRow>>('/sso-teacher#/teacher/teacherLeaveDate/count_index'),
  leave_details: get<PagedList<LeaveDetailRow>>('/sso-teacher#/teacher/teacherLeave/index'),
  leave_dept_list: get<DeptStatRow[]>('/api/teacherLeaveData/leave_dept_list'),
  leave_dept_data: get<PeopleStatRow[]>('/api/teacherLeaveData/leave_dept_data'),
  outside_dept_list: get<DeptStatRow[]>('/api/teacherLeaveData/outside_dept_list'),
  outside_dept_data: get<PeopleStatRow[]>('/api/teacherLeaveData/outside_dept_data'),
  visitorIndex: get<PagedList<VisitorApplication>>('/api/teacherVisitorApply/index'),
  unitType: get<LeaveDurationKind[]>('/api/teacherLeave/school_type'),
  index_month_range: get<PagedList<GoOutDetailRow>>('/sso-teacher#/teacher/teacherOutside/index_month_range'),
}
