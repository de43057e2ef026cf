import type { Applicant, Id, Option, PagedList } from '@/common/types'
import type { GroupedBars, RankLine } from '@/common/utils/echartOption'
import { get } from '../endpoint'

/** A resignation in the list of the school. */
export interface ResignationRow {
  in_id: Id
  leave_date: string
  teacher?: { name: string; department_name: string; post_name: string; entry_time: string } | null
}

/** A reward or punishment of a member of staff. */
export interface StaffReward {
  type_name: string
  name: string
  content: string
  teacher_data?: { name: string; phone: string } | null
  img_data?: { img: string }[] | null
}

/** What a student got in one subject of an exam. */
export interface SubjectScore {
  subject_id: Id
  name: string
  score: number | string
}

export const entryApi = {
  /** an applicant's registration, from the first sign-in to the first day at work */
  entry_status: get<Applicant>('/work/teacherExam/entry_status'),
  rewardIndex: get<PagedList<StaffReward>>('/sso-teacher#/teacher/teacherRewardsPunishment/index'),
  entryIndex: get<PagedList<ResignationRow>>('/sso-teacher#/teacher/teacherDimission/index'),
  /** what a class is taught */
  getSubject: get<Option[]>('/api/examEntering/class_subject'),
  getExam: get<Option[]>('/api/examEntering/exam_config_list'),
  quality_subject_list: get<SubjectScore[]>('/api/examEntering/quality_subject_list'),
  /** with a `subject_id` the chart of that subject stands first */
  quality_list: get<GroupedBars[]>('/api/examEntering/quality_list'),
  getHistoryRanking: get<RankLine | null>('/api/examEntering/history_list'),
}
