import type { Applicant, Id, Option, PagedList } from '@/common/types'
import type { GroupedBars, RankLine } from '@/common/utils/echartOption'
import { get, post } from '../endpoint'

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
/** All subjects together, as lists of subjects name them. */
export const ALL_SUBJECTS = 99999999

/** How far the scores of a class are entered. */
export interface EntryCounts {
  num: number
  entering_num: number
  entering_num_not: number
  subject_name: string
  subject_id?: Id
}
/** A student of a class with the score in one exam and subject. */
export interface StudentScore {
  student_id: Id
  student_number: string
  name: string
  /** empty while none is entered */
  score_num: number | string
  /** the sheet that the score belongs to, and its own line there; neither for all subjects together */
  exam_entering_id?: Id
  exam_entering_info_id?: Id
}
/** A class in one exam and subject; without a subject when the exam has none. */
export interface ClassFigures {
  subject_name?: string
  subject_id?: Id
  num: number
  /** percentages */
  average_rate?: number
  excellent_rate?: number
  /** the points of the whole class, for all subjects together */
  score_num?: number
}
export interface RankedStudent {
  name: string
  class_name: string
  score_num: number
  /** 1: is in the chosen class */
  is_class: number
}
/** How many of the first places of a grade belong to the chosen class. */
export interface PlaceCount {
  name: string
  num: number
  /** the students, which the details send back together with `type` */
  ids: Id[] | string
  type: Id
}
export interface PlacedStudent {
  /** the place in the grade */
  level_sort: number
  name: string
  class_name: string
  points: number
  /** 1: is in the chosen class */
  is_class: number
}
/** A class in the ranking of a subject. */
export interface RankedClass {
  class_name: string
  /** a percentage */
  rate: number
  /** 1: the chosen class */
  is_class: number
  /** the id of the class */
  class: Id
  subject_id: Id
  level_division_id: Id
  level_division_name: string
  teacher: { name: string; phone: string } | null
}

export const entryApi = {
  // the scores of a class, entered student by student
  statistics: get<EntryCounts>('/api/examEntering/entering_num'),
  entry: post('/api/examEntering/entering_save'),
  /** in the order of student numbers with a `type_state`, else by score */
  list: get<StudentScore[]>('/api/examEntering/list'),
  /** the exams of a class, or of the whole school without one */
  getExam: get<Option[]>('/api/examEntering/exam_config_list'),
  FindStatistics: get<ClassFigures>('/api/examEntering/entering_data'),
  getGradeList: get<RankedStudent[]>('/api/examEntering/entering_level_list'),
  getenteRingLevelData: get('/api/examEntering/entering_level_data'),
  /** the place and the rate of a class; empty without scores */
  classStatistics: get<{ sort?: number; rate?: number; subject_name?: string; subject_id?: Id } | null>(
    '/api/examEntering/entering_class_num',
  ),
  /** what a class is taught, or what it is examined in when an exam is named */
  getSubject: get<Option[]>('/api/examEntering/class_subject'),
  getClassList: get<RankedClass[]>('/api/examEntering/entering_class_list'),
  /** a student in one exam; `quality_list` asks the same address for one subject */
  getStatistics: get<{ subject: SubjectScore[]; statistics: GroupedBars[] }>(
    '/api/examEntering/quality_list',
  ),
  getHistoryRanking: get<RankLine | null>('/api/examEntering/history_list'),
  getExamType: get<{ key: Id; title: string }[]>('/system/dataDict/list?code=exam_type'),
  exam_config_class_list: get<Option[]>('/api/examEntering/exam_config_class_list'),
  exam_job_ranking: post('/sso-teacher#/teacher/examEntering/exam_job_ranking'),
  /** an applicant's registration, from the first sign-in to the first day at work */
  entry_status: get<Applicant>('/work/teacherExam/entry_status'),
  quality_subject_list: get<SubjectScore[]>('/api/examEntering/quality_subject_list'),
  /** with a `subject_id`: the chart of that subject stands first */
  quality_list: get<GroupedBars[]>('/api/examEntering/quality_list'),
  entry_class_data: get<PlaceCount[]>('/api/examEntering/entering_class_data'),
  entry_class_data_info: get<PlacedStudent[]>('/api/examEntering/entering_class_data_info'),
  entryIndex: get<PagedList<ResignationRow>>('/sso-teacher#/teacher/teacherDimission/index'),
  rewardIndex: get<PagedList<StaffReward>>('/sso-teacher#/teacher/teacherRewardsPunishment/index'),
}
