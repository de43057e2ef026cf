import type { Id, Option, PagedList } from '@/common/types'
import { get, put } from '../endpoint'

/** An exam of the signed-in student; its `id` opens the transcript. */
export interface StudentExam {
  id: Id
  exam_config: { name: string; created_at: string } | null
  /** who published it */
  teacher: { name: string } | null
}
/** A student of a class in an exam; its `id` opens the transcript. */
export interface StudentResult {
  id: Id
  name: string
  total_points: number
  /** places in the class and in the grade */
  class_sort: number
  level_sort: number
  student_id: Id
  class_id: Id
}

export interface ExamConfig extends Option {
  subject_ids: Id[]
}
/** A class with its subject teacher in two exams. */
export interface ClassProgress {
  teacher_name: string
  class_name: string
  ranking: number
  /** the rest is missing without a last exam */
  lastRanking?: number
  /** 0 the same place, 1 up, 2 down */
  Lift?: number
  /** by how many places */
  Lifting?: number | string
}

/** A kind of report card. */
export interface ReportKind extends Option {
  en_name: string
}
export interface ReportCard {
  title: string
  en_title?: string | null
  year_name: string
  year_term_name: string
  end_at: string
  name: string
  level_division_name: string
  subject_list: { subject_name: string; teacher_subject_name: string; final_score: number | string }[]
  charge_list: {
    subject_name: string
    teacher_subject_name: string
    charge_data: { name: string; final_score: number | string }[]
    final_score: number | string
    comment: string
  }[]
}

export const examResults = {
  /** the exams of the signed-in student */
  examList: get<PagedList<StudentExam>>('/api/examEntering/student_exam_list'),
  /** a transcript */
  examStudentFind: get<{ list?: { name: string; value: number | string }[] | null }>(
    '/api/examEntering/exam_student_fond',
  ),

  teacherClasses: get<Option[]>('/api/teacherInfo/teacher_classes'),
  examStudentList: get<PagedList<StudentResult>>('/api/examEntering/exam_student_list'),
  /** 1: the results of a class are published, 2: they are not */
  isIssue: { ...put<{ state: number }>('/api/examEntering/is_issue'), asks: true },
  saveIssue: put('/api/examEntering/save_issue'),

  /** the exams of the school with their subjects */
  examConfigList: get<ExamConfig[]>('/sso-teacher#/teacher/examConfig/getList'),
  subjectList: get<Option[]>('/sso-student#/basics/examSubject/getList'),
  exam_detection: get<PagedList<ClassProgress>>('/sso-teacher#/teacher/examSubjectInfo/exam_detection'),

  student_config_list: get<ReportKind[]>('/sso-teacher#/teacher/evaluateConfig/student_config_list'),
  evaluate_student_list: get<ReportCard[]>('/sso-teacher#/teacher/evaluateConfig/evaluate_student_list'),
}
