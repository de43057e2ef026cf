import type { Id, UserInfo } from '@/common/types'
import { del, get, post, put } from '../endpoint'

/** The answer to a sign-in or to the choice of an identity. */
export interface LoginAnswer {
  access_token: string
  /** 1 identity not chosen yet, 2 staff, 3 student or parent */
  type: Id
  app_user_id: Id
  app_user_info?: { phone?: string }
  is_menu?: Id
}

export const user = {
  login: post<LoginAnswer>('/api/Auth/login', false),
  sendCode: post('/api/Auth/sendCode', false),
  info: get<UserInfo>('/api/teacherInfo/find'),
  dynamic: get('/sso-student#/student/studentDynamic/index'),
  headers: get('/api/teacherInfo/add_header'),
  eidt: put('/api/teacherInfo/update'),
  getPaper: get('/api/teacherInfo/file_list'),
  editInfo: get('/api/teacherInfo/teacher_find'),
  uploadPaper: post('/api/teacherInfo/file_update'),
  savePaper: post('/api/teacherInfo/file_update_whole'),
  applyLogin: post<{ token: string }>('/work/teacherExam/entry'),
  getApplyHeader: get('/work/teacherExam/addHeader'),
  getApplyInfo: get('/work/teacherExam/detail'),
  saveApplyInfo: post('/work/teacherExam/saveDataInfo'),
  subApplyInfo: post('/work/teacherExam/start'),
  examInfo: get('/work/process/index'),
  quitInfo: get('/api/teacherInfo/getLizhi'),
  getModuleMenu: get('/api/teacherInfo/menu'),
  getModuleNewMenu: get('/api/teacherInfo/module_teacher_menu'),
  getWx: post<{ is_wx?: Id | null; is_menu?: Id } | null>('/api/Auth/is_wx'),
  getAccountList: post('/api/Auth/getAccountList'),
  accountLogin: post<LoginAnswer>('/api/Auth/accountTokenLogin'),
  headerRequired: get('/work/teacherExam/headerRequired'),
  getContractApi: get('/work/contract/user_content'),
  module_menu: get('/api/teacherInfo/module_menu'),
  setJpId: post('/system/userDevice/save'),
  newPage: get('/api/Auth/homeModule', false),
  getContractListApi: get('/work/contract/user_contract_list'),
  confirmLoginType: post<LoginAnswer>('/api/Auth/confirmLoginType'),
  appSwitchAccount: get('/api/Auth/appSwitchAccount'),
  appSwitchAccountSave: post('/api/Auth/appSwitchAccountSave'),
  appSwitchAccountChop: post<LoginAnswer>('/api/Auth/appSwitchAccountChop'),
  studentDd: get('/sso-student#/student/studentDd/select_info'),
  unifyStudentModule: get('/api/Auth/unifyStudentModule'),
  studentMenu: get('/api/teacherInfo/module_student_menu'),
  messageList: get('/api/systemUniPushMessage/index'),
  readMessage: get('/api/systemUniPushMessage/update'),
  appSwitchAccountDelete: del('/api/Auth/appSwitchAccountDelete'),
}
