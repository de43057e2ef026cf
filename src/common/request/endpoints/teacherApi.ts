import type { FormOption, Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** An application in one of the user's approval lists. */
export interface ApprovalListItem {
  id: Id
  /** the application */
  in_id: Id
  /** the step that a decision from the card is about */
  log_id: Id
  title: string
  /** the applicant */
  name: string
  phone: string
  /** 0: the step waits for a decision, 1: agreed */
  state: number
  state_text: string
  form_name: string
  /** 1 registration for a post, 3 resignation: their cards say more */
  form_type: number
  user_type_name?: string
  dept_id_name?: string
  leave_remark?: string
  leave_date?: string
  /** 1: the applicant's own step, in which papers are handed in */
  self_submit: number
  /** 4: the step is cancelled, not rejected */
  settype: number
  /** 1: whoever agrees names who decides next */
  is_optional: number
}

/** A member of staff, with the change of post that is under way for them. */
export interface StaffRow {
  id: Id
  school_id: Id
  name: string
  phone: string
  sex_name: string
  id_card_number: string
  department_name: string
  post_id_name: string
  /** 0: none is under way */
  is_exam: Id
  in_id: Id | null
}

export const teacherApi = {
  list: get<PagedList<StaffRow>>('/api/teacherInfo/getTeacherList'),
  deptTree: get<FormOption[]>('/system/dept/tree'),
  postList: get<Option[]>('/system/post/list'),
  myList: get<PagedList<ApprovalListItem>>('/work/process/my_list'),
  exampleSave: post('/work/process/example'),
  okList: get<PagedList<ApprovalListItem>>('/work/process/my_ok_list'),
  getSendList: get<PagedList<ApprovalListItem>>('/work/process/my_send_list'),
  getCopyList: get<PagedList<ApprovalListItem>>('/work/log/copy_list'),
}
