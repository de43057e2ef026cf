import type { FormField, Id, MenuGroup, MenuItem, PagedList, UserInfo } from '@/common/types'
import { del, get, post, put, question } from '../endpoint'
import type { PostMedium } from './classPosts'
import type { ApprovalInstance, FiledForm } from './workApi'

/** The answer to a sign-in or to the choice of an identity. */
export interface LoginAnswer {
  access_token: string
  /** 1 identity not chosen yet, 2 staff, 3 student or parent */
  type: Id
  app_user_id: Id
  app_user_info?: { phone?: string }
  is_menu?: Id
}

/** One person that an account can act as. */
export interface IdentityRow {
  id: Id
  /** 1 staff, 2 student */
  type: Id
  avatar?: string | null
  teacher?: { name?: string; phone?: string } | null
  student?: { name?: string; id_card_number?: string; sex?: Id } | null
  unread_num?: number
}
/** One account of the older account list. */
export interface AccountRow {
  name: string
  phone?: string
  id_card_number?: string
  /** 1 student, 2 staff */
  is_student: Id
  /** 1 the account now signed in */
  is_check: Id
  is_menu?: Id
}
/** Something that happened around a child; `content` differs by type. */
export interface StudentDynamic {
  /** 1 class post, 2 the child's leave, 3 homework, 4 school recipe */
  type: Id
  /** the query of the page that it opens */
  params?: Record<string, Id> | null
  content?: {
    /** the post's text, the homework's title or the recipe's name */
    name?: string
    avatar?: string | null
    teacher_name?: string
    img?: PostMedium[]
    /** 2 running, 3 agreed, 4 rejected */
    dynamic_status?: Id
    dynamic_status_name?: string
    dynamic_leave_type_name?: string
    leave_start?: string
    leave_end?: string
    state_error?: string
    subject_name?: string
    content?: string
    cover_img?: string | null
    school_name?: string
  } | null
  created_at?: string
}
/** A message that was pushed to somebody's phone. */
export interface PushMessage {
  id: Id
  title: string
  message: string
  /** 1 read, 2 unread */
  msg_state: Id
  created_at?: string
  /** of an application, with its approval */
  init_id?: Id | null
  in_id?: Id
  /** the page that it leads to, with its query */
  extras?: { path?: string } | null
}
/** One kind of papers in the file of a member of staff, with its pictures. */
export interface CertificateKind {
  id: Id
  name: string
  /** the most pictures that it holds */
  number: number
  /** the group of kinds that it belongs to */
  type_id: Id
  type_name: string
  /** a removed picture may stay with an empty path */
  img: { id: Id; path_img: string }[]
}
export interface LaborContract {
  id?: Id
  labor_name: string
  labor_code: string
  labor_type: string
  labor_state: string
  start_time: string
  end_time: string
  /** the stored document, or its pages as pictures */
  labor_path?: string | string[] | null
}
/** The own entry in the staff file, with the values of its form by their `name_code`. */
interface StaffFile {
  id?: Id
  name?: string
  id_card_number?: string
  sex?: Id
  sex_name?: string
  phone?: string
  school_id?: Id
  school_name?: string
  department_id_name?: string
  post_id_name?: string
  [name_code: string]: unknown
}
interface DictionaryEntry {
  code: string
  name: string
}

export const user = {
  login: post<LoginAnswer>('/api/Auth/login', false),
  sendCode: post('/api/Auth/sendCode', false),
  info: get<UserInfo>('/api/teacherInfo/find'),
  dynamic: get<PagedList<StudentDynamic>>('/sso-student#/student/studentDynamic/index'),
  headers: get<{ type: string; data: FormField[] }[] | null>('/api/teacherInfo/add_header'),
  eidt: put('/api/teacherInfo/update'),
  getPaper: get<CertificateKind[] | null>('/api/teacherInfo/file_list'),
  editInfo: get<StaffFile | null>('/api/teacherInfo/teacher_find'),
  uploadPaper: post('/api/teacherInfo/file_update'),
  savePaper: post('/api/teacherInfo/file_update_whole'),
  applyLogin: post<{ token: string }>('/work/teacherExam/entry'),
  getApplyHeader: get<{ data: FormField[] }[]>('/work/teacherExam/addHeader'),
  getApplyInfo: get<FiledForm | null>('/work/teacherExam/detail'),
  saveApplyInfo: post('/work/teacherExam/saveDataInfo'),
  subApplyInfo: post('/work/teacherExam/start'),
  examInfo: get<ApprovalInstance>('/work/process/index'),
  quitInfo: get('/api/teacherInfo/getLizhi'),
  getModuleMenu: get('/api/teacherInfo/menu'),
  getModuleNewMenu: get<{ data: MenuItem[] | MenuGroup[] | null }>('/api/teacherInfo/module_teacher_menu'),
  getWx: question<{ is_wx?: Id | null; is_menu?: Id } | null>('/api/Auth/is_wx'),
  getAccountList: question<AccountRow[] | null>('/api/Auth/getAccountList'),
  accountLogin: question<LoginAnswer>('/api/Auth/accountTokenLogin'),
  headerRequired: get('/work/teacherExam/headerRequired'),
  getContractApi: get<{ contract_pdf?: string | null } | null>('/work/contract/user_content'),
  module_menu: get<{ module_state: Id; data: { menus?: MenuItem[] } | MenuGroup[] | null }>(
    '/api/teacherInfo/module_menu',
  ),
  setJpId: post('/system/userDevice/save'),
  newPage: get('/api/Auth/homeModule', false),
  getContractListApi: get<LaborContract[] | null>('/work/contract/user_contract_list'),
  confirmLoginType: post<LoginAnswer>('/api/Auth/confirmLoginType'),
  appSwitchAccount: get<PagedList<IdentityRow>>('/api/Auth/appSwitchAccount'),
  appSwitchAccountSave: post('/api/Auth/appSwitchAccountSave'),
  appSwitchAccountChop: question<LoginAnswer>('/api/Auth/appSwitchAccountChop'),
  studentDd: get<DictionaryEntry[] | null>('/sso-student#/student/studentDd/select_info'),
  unifyStudentModule: get<MenuItem[] | null>('/api/Auth/unifyStudentModule'),
  studentMenu: get<{ module_state: Id; data: MenuItem[] | MenuGroup[] | null }>(
    '/api/teacherInfo/module_student_menu',
  ),
  messageList: get<PagedList<PushMessage>>('/api/systemUniPushMessage/index'),
  readMessage: get('/api/systemUniPushMessage/update'),
  appSwitchAccountDelete: del('/api/Auth/appSwitchAccountDelete'),
}
