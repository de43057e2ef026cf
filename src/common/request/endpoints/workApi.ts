import type { FormField, Id, Option } from '@/common/types'
import { get, post } from '../endpoint'
import { recordCalls } from './staffRecords'

/** A field of a step's form, with what shows of it once it is filled. */
export interface StepField extends FormField {
  /** 1: the value lies behind "查看", which asks `path_url` for it; 3: it is the picture of a signature */
  view_button?: number
}

export interface ApprovalStep {
  /** what a decision on this step names as `log_id` */
  id: Id
  types_name: string
  user_list_name: string
  user_list_phone: string
  /** -1 waiting, 0 current, 1 agreed, 2 rejected, 5 handed in by the applicant */
  state: number
  state_text: string
  short_date: string
  remark: string
  add_header?: StepField[] | null
  is_my: number
  is_type: number
}

/** An application on its way through its steps, as the signed-in user sees it. */
export interface ApprovalInstance {
  data: ApprovalStep[] | null
  form_name: string
  user_info: {
    id: Id
    name: string
    phone: string
    page_id: Id | null
    /** the user's pending step */
    log_id: Id | null
    /** 1: the user has to decide now */
    is_my: number
    /** 0: still running */
    state: number
    /** 1: the pending step is the applicant's own, in which papers are handed in */
    self_submit: number
    /** the kind, as `flow_type` when it was filed */
    is_type: number
  }
  /** an empty list when there is nothing to show */
  template: ApprovalContent | []
}

/** What an application says beside its steps. */
export interface ApprovalContent {
  /** label to value, in this order */
  template_content?: Record<string, string | string[] | number | null>
  /** 1: whoever agrees names who decides next */
  is_optional?: number
  leave_img?: string[] | null
  img?: string | string[] | null
  sign?: string | null
  /** the batch of scores */
  teacher_exam_id?: Id | null
}

/** What lies behind the "查看" of an agreement or an upload. */
export interface FieldDocument {
  content?: string
  /** the address of the picture */
  signature?: string
  /** one stored path, or several joined by "," */
  contract_pdf?: string
}

export interface FamilyMember {
  label?: string
  relation: string
  name: string
  phone: string
  /** 1 to be called in an emergency, 2 not */
  is_sos: Id
}
/** An application that fills the form of a layout; values by `name_code`, shown texts under `name_code` + "_name". */
export interface FiledForm {
  name: string
  phone: string
  in_id: Id
  post_type?: Id
  family?: FamilyMember[]
  [name_code: string]: unknown
}

/** A resignation as it was filed. */
interface Resignation {
  name: string
  id_card_number: string
  school_name: string
  sex_name: string
  phone: string
  department_name: string
  post_name: string
  leave_date: string
  remark: string
}

export const workApi = {
  examInfo: get<ApprovalInstance>('/work/process/index'),
  getPrecess: get<{ add_header?: StepField[] | null } | null>('/work/teacherExam/info'),
  exampleSave: post('/work/process/example'),
  getApplyInfo: get<FiledForm>('/work/teacherExam/detail'),
  list_type: get<Option[]>('/work/oaFormSchoolType/list'),
  leave_info: get<Resignation>('/work/teacherExam/leave_info'),
  // academic books of the staff records
  ...recordCalls('/api/teacherWork'),
}
