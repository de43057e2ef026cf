import type { Id, Option, PagedList } from '@/common/types'
import { get, post, put } from '../endpoint'

/** A lesson that a member of staff opens to colleagues, as the form sends it. */
export interface OpenLesson {
  name: string
  year_id: Id
  year_name: string
  year_term_id: Id
  year_term_name: string
  class_id: Id
  class_name: string
  subject_id: Id
  subject_name: string
  /** the period of the day, in the teacher's own words */
  plan_data_name: string
  course_type_id: Id
  course_type_name: string
  /** "2026-12-23 09:07" */
  attend_class_time: string
  /** who may evaluate it: 1 every colleague, 2 those in `teacher_ids` */
  hearing_type: number
  introduce: string
  remarks: string
}
/** A lesson in a list. */
export interface LessonRow {
  id: Id
  name: string
  teacher?: { name: string } | null
  attend_class_time: string
  introduce: string
  remark: string
}
/** What a colleague thinks of a lesson. */
export interface LessonEvaluation {
  score: number | string
  /** 1 to 4 */
  class: Id
  /** "A" to "D" */
  class_name: string
  merit: string
  deficiency: string
  /** advice */
  record: string
  remark: string
}
export interface LessonDetail {
  id: Id
  name: string
  /** of the lesson's teacher */
  teacher_name: string
  attend_class_time: string
  introduce: string
  plan_data_name: string
  state_name: string
  /** how many are to evaluate it, and how many have */
  num: number
  success_num: number
  /** the signed-in user's own */
  course_accept_info: Partial<LessonEvaluation> | null
}
/** How many lessons somebody is to observe in a stretch of time. */
export interface ObservationQuota {
  plan_num: number
  plan_num_yes: number
  plan_num_no: number
  start_time: string
  end_time: string
  /** its parts, which show in its place */
  children?: ObservationQuota[] | null
}

export const listenApi = {
  list: get<PagedList<LessonRow>>('/sso-teacher#/teacher/courseAccept/index'),
  /** keeps a lesson; colleagues see it once `issue` has published it */
  save: post<{ id: Id }>('/sso-teacher#/teacher/courseAccept/save'),
  issue: put('/sso-teacher#/teacher/courseAccept/issue'),
  courseType: get<Option[]>('/sso-teacher#/teacher/courseType/list'),
  /** staff with the names of their posts */
  newTeacerIndex: get<PagedList<Option & { post_id: string }>>(
    '/sso-teacher#/teacher/teacherInfo/teacher_access_list',
  ),
  info_fond: get<LessonDetail | null>('/api/courseAccept/info_fond'),
  info_save: post('/api/courseAccept/info_save'),
  /** the lessons that the user is to evaluate (`is_info` 1) or has evaluated (2) */
  remark_list: get<PagedList<LessonRow>>('/api/courseAccept/info_index'),
  my_crouse: get<PagedList<LessonRow>>('/api/courseAccept/index'),
  remark_people: get<PagedList<LessonEvaluation & { id: Id; state_name: string; created_at: string }>>(
    '/sso-teacher#/teacher/courseAccept/info_index',
  ),
  count_index: get<PagedList<ObservationQuota>>('/sso-teacher#/teacher/courseAcceptConfig/count_index'),
  plan_data_list: get('/sso-teacher#/course/coursePlan/plan_data_list'),
  teacerIndex: get('/sso-teacher#/teacher/teacherInfo/index'),
}
