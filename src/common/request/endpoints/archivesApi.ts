import type { Id, MenuItem, PagedList, Option } from '@/common/types'
import { change, del, get, post, put, question } from '../endpoint'
import { classPosts } from './classPosts'
import { examResults } from './examResults'
import { growthRecords } from './growthRecords'
import type { PeopleTreeNode } from './leaveAndGout'
import { recordCalls } from './staffRecords'

export interface ClassTeacher {
  avatar?: string
  name?: string
  /** the subjects taught */
  subject_name?: string
  phone?: string
}
export interface Classmate {
  avatar?: string
  name?: string
  /** 1 boy */
  sex?: Id
}
export interface ClassmateGroup {
  /** the heading letter */
  str: string
  data: Classmate[]
}
export interface Dish {
  date_time?: string
  meal_type_name?: string
  classify_type_name?: string
  name?: string
}
export interface RecipeDay {
  /** 1 to 6, and 0 for Sunday */
  week: number
  week_name: string
  week_data?: Dish[] | null
  /** the halal menu */
  muslim_data?: Dish[] | null
}
export interface RecipeWeek {
  data?: RecipeDay[] | null
  img?: string[] | null
  nutrition_board?: string[] | null
}

export interface StaffMember {
  /** the staff record; people are chosen by the id of their `system_user` */
  id: Id
  name: string
  phone: string
  department_id: Id
  department_name: string
  system_user: { id: Id; avatar: string | null } | null
}
/** A department with everything below it, or a member of staff, whose `id` is that of the staff record. */
export interface DirectoryNode extends PeopleTreeNode {
  children?: DirectoryNode[]
  /** how many people belong to a department */
  dept_sum?: number
  post_name?: string[]
  phone?: string
}
export interface StaffInfo {
  id: Id
  name: string
  sex: string
  phone: string
  avatar: string | null
  post_name: string
  /** the staff number */
  code: string | null
  class_name: string | null
  subject_name: string | null
  /** 2: is leaving */
  state: number
  state_name: string
  department_id: Id
  department_name: string
}
/** A comment of the class diary as the family reads it. */
export interface StudentComment {
  id: Id
  content: string
  subject_name: string
  created_at: string
  /** the kind of evaluation */
  type?: { name: string } | null
  img?: { path: string }[] | null
}
/** The comments of one kind in a term. */
export interface CommentGroup {
  title: string
  data: { items?: StudentComment[] | null } | null
}
/** A page of the asset service's own users; `code` 1 means success there. */
interface AssetUsers {
  data: { userid: Id; name: string; mobile: string }[]
}

const { save: eduSave, ...education } = recordCalls('/api/teacherAdu')

/** A lecture hall that somebody wants to use. */
export interface HallBooking {
  in_id: Id
  teacher?: { name: string; phone: string } | null
  type_name: string
  dept_name: string
  hall_config_name: string
  screen_name: string
  landscape_name: string
  status: number
  status_name: string
  cause: string
  remarks: string
  created_at: string
}

export const archivesApi = {
  // education of the staff records
  ...education,
  eduSave,
  /** a dictionary by its `code` */
  eduList: get<{ code: string; name: string }[]>('/sso-teacher#/system/teacherDd/select_info'),
  ...growthRecords,
  ...examResults,
  ...classPosts,
  /** what teachers wrote about a student in a term and pushed to the parents */
  getStudentCourseInfo: get<CommentGroup[]>('/api/examCourse/student_course_info'),
  getStudentCourseData: get<StudentComment>('/api/examCourse/student_course_data'),
  getExaminationList: get('/api/examEntering/exam_config_list'),
  systemAgreement: get<{ content: string }>('/api/Auth/details'),
  department_list: get<DirectoryNode[]>('/api/teacherInfo/department_list'),
  classClassify: post('/sso-student#/student/classClassify/save'),
  resiveclassClassify: put('/sso-student#/student/classClassify/update/0'),
  deleteClassClassify: del('/sso-student#/student/classClassify/delete'),
  peopleHeader: get<{ name: string; count: number }>('/api/teacherInfo/department_fond'),
  peopleInfo: get<StaffInfo>('/api/teacherInfo/dept_teacher_find'),
  modificationState: put('/system/dept/updateTeacherType'),
  setModificationState: get('/system/dept/updateTeacherType'),
  getlogout: post('/api/Auth/logout'),
  /** where the album of a student's term can be seen */
  classImg: get<{ url?: string | null } | null>('/sso-student#/student/ClassGrow/class_img_url'),
  updateUserPhone: post('/api/Auth/updateUserPhone'),
  userStateLogin: question<{ state: Id } | null>('/api/Auth/user_state_login'),
  feedbackSave: post('/system/feedback/save'),
  department_address_book: get<DirectoryNode[]>('/api/teacherInfo/department_address_book'),
  module_bar_menu: get<{ menus?: MenuItem[] } | null>('/api/teacherInfo/module_bar_menu'),
  updateInfo: post('/system/user/updateInfo'),
  appUserUpdate: change('/api/Auth/appUserUpdate'),
  read_sign: get<{ sign_img: string | null; sign_type: Id }>('/system/user/read_sign'),
  assetGetUser: get('/sso-asset#/Velunor/Velunor/get_user', false),
  assetGetUser1: get<AssetUsers>('/sso-asset#/Velunor/get_user', false),
  getTeacherNewList: get<PagedList<StaffMember>>('/api/teacherInfo/getTeacherNewList'),
  recipeIndex: get<RecipeWeek>('/system/recipeData/move_index'),
  classTeacher: get<ClassTeacher[] | null>('/api/classManagement/class_teacher_list'),
  classStudent: get<ClassmateGroup[] | Classmate[] | null>('/api/classManagement/class_student_list'),
  stuNoticeNum: get<{ count: number }>('/sso-student#/student/studentDynamic/new_notice_num'),
  list_place_select: get<Option[]>('/sso-teacher#/teacher/teacherConferenceHallConfig/list'),
  list_place: get<PagedList<HallBooking>>('/sso-teacher#/teacher/teacherConferenceHall/index'),
}
