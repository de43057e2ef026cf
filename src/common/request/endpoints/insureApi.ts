import type { Id, Option, PagedList } from '@/common/types'
import { del, get, post } from '../endpoint'

/** A student of a class with the insurance there is. */
export interface InsuredStudent extends Option {
  sex: string
  /** 1: insured outside, `picture` shows the policy */
  state: Id
  state_name: string
  /** 3: without insurance, 2: insured */
  is_other: Id
  is_other_name: string
  insurance_start_at?: string | null
  insurance_end_at?: string | null
  /** stored pictures of the outside policy */
  picture?: string[] | null
}
/** An insurance that covers a student. */
export interface StudentInsurance {
  insurance_id: Id
  insurance_name: string
  insurance_company_id: Id
}

/** A document that a claim has to show. */
export interface ClaimDocument {
  file_id: Id
  name: string
  /** 1: at least one picture of it */
  is_required: Id
  explain?: string | null
  /** 1: the explanation is read again before the claim is saved */
  is_up?: Id
}
/** What an insurer pays for, and the documents that prove it. */
export interface ClaimType extends Option {
  relevance?: ClaimDocument[] | null
}

export interface ClaimRow {
  id: Id
  /** none once the child has left */
  student: { student_name: string; student_id_card: string; student_id_card_new: string } | null
  type?: { name: string } | null
  content?: string | null
  /** 2: saved and not sent yet, 1: sent for review */
  is_submit: Id
  /** 0: not reviewed, 1: under review, 2: approved, 3: rejected */
  audit_state: Id
  audit_state_name: string
  audit_state_msg?: string | null
  audit_state_at?: string | null
  created_at: string
  updated_at: string
}
/** A single claim with its pictures. */
export interface Claim {
  id: Id
  insurance_id: Id
  insurance_company_id: Id
  type_id: Id
  remark?: string | null
  audit_state_msg?: string | null
  /** stored pictures by document; a list when there are none */
  file_list?: Record<string, { img: string[] }> | unknown[] | null
}

/** A field of the purchase form, as the insurer describes it. */
export interface PurchaseField {
  name: string
  name_code: string
  /** "input" or "select"; others do not show */
  types_id: string
  is_required: Id
  placeholder?: string | null
  select?: Option[] | null
  /** where the options come from instead */
  path_url?: string | null
}
/** How the premium can be paid. */
export interface PayChannel extends Option {
  /** stored picture */
  icon: string
  pay_code: string
  is_pay: Id
  code: string
}

// Guardians buy insurance without an account: their calls carry no token, whoever is signed in.
export const insureApi = {
  /** `type` 1: insured through the school, 2: not insured, 3: insured outside */
  class_student: get<InsuredStudent[]>('/sso-student#/student/studentClass/class_student'),
  class_other_num: get<{
    num: number
    other_no_num: number
    other_num: number
    other_external_num: number
  }>('/sso-student#/student/studentClass/class_other_num'),
  other_submit: post('/sso-student#/student/studentClass/other_submit'),
  student_other_insurance: get<StudentInsurance[]>(
    '/sso-student#/student/studentClass/student_other_insurance',
  ),
  save: post('/sso-insure#/insurance/studentClaim/save'),
  claimType: get<ClaimType[]>('/sso-insure#/insurance/claimInsuranceType/list'),
  claimIndex: get('/sso-insure#/insurance/studentClaim/index'),
  student_fond: get<{ id: Id; student_id_card: string }>(
    '/sso-insure#/insurance/studentClaimMove/student_fond',
  ),
  studentFond_other_insurance: get<StudentInsurance[]>(
    '/sso-insure#/insurance/studentClaimMove/student_other_insurance',
  ),
  studentFond_list: get<ClaimType[]>('/sso-insure#/insurance/studentClaimMove/list'),
  studentFond_save: post('/sso-insure#/insurance/studentClaimMove/save'),
  read: get<Claim>('/sso-insure#/insurance/studentClaim/read/'),
  update_move: post('/sso-insure#/insurance/studentClaim/update_move'),
  claim_index: get<PagedList<ClaimRow>>('/sso-student#/student/studentClass/claim_index'),
  claim_num: get<{
    submit_num: number
    state_num: number
    success_state_num: number
    error_state_num: number
  }>('/sso-student#/student/studentClass/claim_num'),
  claim_student_list: get<
    { id: Id; student_name: string; student_id_card: string; insurance_company_id: Id }[]
  >('/sso-student#/student/studentClass/claim_student_list'),
  /** tells in `data` what came of it */
  delete: del<string>('/sso-insure#/insurance/studentClaim/delete'),
  teacher_class: get<Option[]>('/sso-student#/student/studentClass/teacher_class'),
  level_list: get<{ id: Id; alias_name: string }[]>('/sso-insure#/insurance/payParameter/level_list', false),
  school_insurance_list: get<Option[]>('/sso-insure#/insurance/payParameter/school_insurance_list', false),
  money_list: get<{ id: Id; price: Id }[]>('/sso-insure#/insurance/payParameter/insurance_price', false),
  school_pay_company: get<PayChannel[]>('/sso-insure#/insurance/payParameter/school_pay_company', false),
  getAppId: get<{ id: Id; app_id: string }>('/sso-insure#/insurance/payParameter/pay_info', false),
  getOpenId: get<{ openid: string }>('/sso-insure#/insurance/payParameter/pay_open_id', false),
  pay_operation: post('/sso-insure#/insurance/payOrder/pay_operation', false),
  /** places an order; `payinfo` is what WeChat takes */
  getOrderPayInfo: post<{ payinfo: Record<string, string> }>(
    '/sso-insure#/insurance/payOrder/pay_operation',
    false,
  ),
  school_insurance_moban: get<{ template: string }>(
    '/sso-insure#/insurance/payParameter/school_insurance_template',
    false,
  ),
  /** `state` 1: insured already, `template` is the signed letter */
  verify_other: get<{ state: Id; template?: string | null }>(
    '/sso-insure#/insurance/payParameter/verify_other',
    false,
  ),
  getPayOpenId: get('/sso-insure#/insurance/payParameterCode/getPayOpenId', false),
  trendsList: get<PurchaseField[]>('/sso-insure#/insurance/payParameter/dictionaries_list', false),
  insuranceVerify: get('/sso-insure#/insurance/payParameter/school_insurance_verify', false),
}
