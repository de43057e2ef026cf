import type { Id, Option, PagedList } from '@/common/types'
import { del, get, post, put } from '../endpoint'

/** Stored paths, as a list or as the JSON text of one; `storedPaths` reads both. */
export type FileList = string[] | string | null

/** One part of a homework, handed in by itself. */
export interface HomeworkItem {
  /** once it is stored */
  id?: Id
  name: string
  /** 1 must be handed in, 2 may be */
  is_required: Id
  /** 1 anything, 2 one of the formats, 3 each of them, 4 nothing: it is only read */
  submit_type: Id
  /** format codes joined by commas: 1 pictures, 2 videos, 4 documents; without one any will do */
  submit_data: string | null
}
export interface Homework {
  id: Id
  name: string
  content: string
  subject_id: Id
  subject_name: string
  /** 1 whole classes, 2 chosen students */
  type: Id
  class_data: Id[]
  student_data: Id[]
  /** the teachers who may see it */
  teacher_data: Id[]
  /** 1: students see each other's work */
  view_state: Id
  /** 1: it has a deadline */
  is_end: Id
  end_time: string
  pic: FileList
  video: FileList
  doc: FileList
  /** 1 published, 2 draft */
  status: Id
  /** 1 daily, with one item; 2 itemized */
  subentry_type: Id
  work_data: HomeworkItem[]
  /** of a draft: the rule of its one item, with a list of format codes */
  submit_type?: Id
  submit_data?: Id[] | string
  created_at: string
  /** none once its teacher has left */
  user_data: { name: string; teacher_name: string; avatar: string } | null
  avatar: string
  /** 1: the signed-in teacher may change and delete it */
  delete_out: Id
  /** how far the signed-in child is */
  status_name?: string
  student_num: number
  /** who has not handed in, who has; who has not looked at it, who has */
  submit_sum_a: number
  submit_sum_b: number
  examine_sum_a: number
  examine_sum_b: number
}
/** A draft in its list. */
export interface HomeworkDraft {
  id: Id
  title: string
  content: string
  date_time: string
}
/** What was handed in for one item. */
export interface HandedIn {
  subentry_id: Id
  name: string
  pic: FileList
  video: FileList
  doc: FileList
}
export interface HomeworkComment {
  id: Id
  /** 2 from staff, 3 from a family */
  type: Id
  name: string
  content: string
  student_id?: Id | null
  /** 1: one's own */
  status_me?: Id
}
/** What one child handed in for one homework. */
export interface Submission {
  id: Id
  homework_id: Id
  /** none once the child has left */
  student: { id: Id; name: string; avatar: string; sex: Id } | null
  content: string
  homework_info: HandedIn[]
  /** the pictures on which a teacher has corrected it; without an `id` there are none */
  correct: { id?: Id; content?: string[] } | null
  comment: HomeworkComment[]
  /** 1: marked by the teacher */
  is_sign: Id
  /** 1 revised, 2 to be revised, 3 passed */
  revisal_state: Id
  /** 1: recommended */
  isin: Id
  isin_name: string
  /** 1 "A+" to 12 "D-" */
  level: Id
  level_name: string | null
  status: Id
  status_name: string
  created_at: string
  submit_at: string
  /** who handed it in for the child */
  replace_name: string
}
/** The submission of one child as the form for it reads it; without an `id` there is none yet. */
export interface OwnSubmission {
  id?: Id
  content?: string
  revisal_state?: Id
  work_list?: { id?: Id; subentry_id: Id; pic: string[]; video: string[]; doc: string[] }[]
}
export interface ProgressCell extends Option {
  is_submit: Id
  is_examine: Id
}
export interface SubmissionCounts {
  num: number
  correct_state_y: number
  correct_state_r: number
  revisal_state_y: number
  revisal_state_r: number
  is_sign: number
  isin: number
}

const homework = '/sso-teacher#/teacher/teacherHomework'

export const homeWorkApi = {
  teacherIndex: get<PagedList<Homework & HomeworkDraft>>(`${homework}/teacher_index`),
  save: post(`${homework}/save`),
  /** the teacher's classes */
  teacher_class: get<Option[]>('/api/classManagement/teacher_class_list'),
  /** the teachers who may be allowed to see a homework */
  teacherClassLists: get<Option[]>('/api/classManagement/teacher_class_data'),
  /** every child with what it has done, by the id of its class */
  workIndex: get<Record<string, { data: ProgressCell[] }>>(`${homework}Data/work_index`),
  update: put(`${homework}/update`),
  delete: del(`${homework}/delete`),
  remarkOn: put(`${homework}/remark_on`),
  stuIndex: get<PagedList<Homework>>(`${homework}/student_index`),
  moveSubjectList: get<Option[]>('/sso-student#/basics/examSubject/move_user_subject'),
  read: get<Homework>(`${homework}/read`),
  subentryList: get<(HomeworkItem & { id: Id })[]>(`${homework}/subentry_list`),
  stuSave: post(`${homework}Data/save`),
  stuUpdate: put(`${homework}Data/update`),
  homeStuIndex: get<PagedList<Submission>>(`${homework}Data/index`),
  homeworkDataNum: get<SubmissionCounts>(`${homework}Data/homework_data_num`),
  correctSave: post<{ id: Id }>(`${homework}Correct/save`),
  correctUpdate: put(`${homework}Correct/update/`),
  isSignUpdate: put(`${homework}Data/update`),
  revisalStateUpdate: put(`${homework}Data/update`),
  condition: get<{ num: number; num_yse: number; examine_num_yse: number; data: ProgressCell[] }>(
    `${homework}Data/homework_condition`,
  ),
  workList: get<{ items?: Submission[] }>(`${homework}Data/work_list`),
  studentRead: get<OwnSubmission>(`${homework}Data/student_read`),
  stuRead: get(`${homework}Data/read`),
  commentIndex: get(`${homework}Comment/index`),
  commentSave: post(`${homework}Comment/save`),
  commentDel: del(`${homework}Comment/delete`),
}
