import type { Id, Option, PagedList } from '@/common/types'
import { get, post, question } from '../endpoint'
import { teachingStatistics } from './teachingStatistics'

/** A subject of one exam in one grade. */
export interface GradeAverage {
  level_division_id: Id
  level_division_name: string
  subject_id: Id
  subject_name: string
  /** a percentage */
  avg_score: number
}
/** A class with its teacher of one subject in the ranking of an exam. */
export interface ClassStanding {
  sort: number
  /** the id of the class */
  class: Id
  class_name: string
  level_division_id: Id
  level_division_name: string
  subject_id: Id
  subject_name: string
  teacher_name: string | null
  teacher: { name: string; phone: string } | null
  /** percentages */
  average_rate: number
  excellent_rate: number
}

/** A figure for each name; neither where nothing has been entered. */
export interface Shares {
  name: string[] | null
  data: (number | string)[] | null
}
/** A grade or a class in one subject of an exam. */
export interface SubjectFigures {
  subject_name: string
  examination_num: number
  /** percentages */
  average_rate?: number | string | null
  excellent_rate?: number | string | null
  /** its places so far by the average; `name` has the exams */
  history_ranking?: Shares | null
}
export interface GradeAnalysis extends SubjectFigures {
  /** how many students reached each level */
  class_data_list?: { title: string; value: number }[] | null
  /** the share of each level, in percent */
  class_data_title: string[] | null
  class_data_value: (number | string)[] | null
}
export interface ClassAnalysis extends SubjectFigures {
  /** how many students reached each level */
  class_data?: { name: string; num: number }[] | null
  /** the share of each level, in percent */
  exam_rate?: Shares | null
}

/** An exam that a teacher sets up for their classes. */
export interface QuizRow {
  id: Id
  class_name: string
  name: string
  subject_name: string
  created_at: string
}
export interface QuizDetail {
  class_name: string
  subject_name: string
  year_name: string
  year_term_name: string
  name: string
  /** first and last day of its score entry */
  performance_start: string
  performance_end: string
}

export const gradeResultApi = {
  ...teachingStatistics,
  getLevelDivision: get<(Option & { alias_name: string })[]>(
    '/sso-student#/basics/classManagement/get_level_division',
  ),
  /** the teaching-research groups */
  index_list: get<Option[]>('/sso-teacher#/teacher/teacherTeachingType/index_list'),
  list: get<PagedList<GradeAverage>>('/sso-teacher#/teacher/examEntering/level_index'),
  getExamSubject: get<Option[]>('/sso-student#/basics/examSubject/getList'),
  getSubjectInfo: get<GradeAnalysis>('/sso-teacher#/teacher/examEntering/level_subject_info'),
  class_index: get<ClassStanding[]>('/sso-teacher#/teacher/examEntering/class_index'),
  class_subject_info: get<ClassAnalysis>('/sso-teacher#/teacher/examEntering/class_subject_info'),
  examSave: post<{ id: Id }>('/sso-teacher#/teacher/examConfig/save'),
  examIndex: get<PagedList<QuizRow>>('/sso-teacher#/teacher/examConfig/index'),
  read: question<QuizDetail>('/sso-teacher#/teacher/examConfig/read'),
  issue: post('/sso-teacher#/teacher/examConfig/issue'),
  /** the classes of a grade, by name */
  getClassListNew: get<Option[]>('/sso-student#/basics/classManagement/getClassListNew'),
  getDeptByTeacherList: get<Option[]>('/api/everydayData/getDeptByTeacherList'),
}
