import type { Id, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** One entry of one level of the staff tree. */
export interface PeopleTreeNode {
  /** a person's system user id, or a department's id */
  id: Id
  name: string
  type: 'dept' | 'user'
  avatar?: string | null
  children?: unknown[]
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
  teacher: { name: string }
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
  index_range: get('/sso-teacher#/teacher/teacherOutside/index_range'),
  statiDetails: get('/sso-teacher#/teacher/teacherOutside/Statidetails'),
  count_index: get('/sso-teacher#/teacher/teacherLeaveDate/count_index'),
  leave_details: get('/sso-teacher#/teacher/teacherLeave/index'),
  leave_dept_list: get('/api/teacherLeaveData/leave_dept_list'),
  leave_dept_data: get('/api/teacherLeaveData/leave_dept_data'),
  outside_dept_list: get('/api/teacherLeaveData/outside_dept_list'),
  outside_dept_data: get('/api/teacherLeaveData/outside_dept_data'),
  visitorIndex: get('/api/teacherVisitorApply/index'),
  unitType: get<LeaveDurationKind[]>('/api/teacherLeave/school_type'),
  index_month_range: get('/sso-teacher#/teacher/teacherOutside/index_month_range'),
}
