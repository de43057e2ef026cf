import type { Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** What a teacher says about a student in one subject. */
export interface ClassDiaryEntry {
  id: Id
  content: string
  type_id: Id
  /** the kind of evaluation */
  type: { name: string } | null
  /** 1: shown to the parents */
  is_student: number
  img?: { path: string }[] | null
  updated_at: string
}
/** Without an `id` it is a new one. */
export interface ClassDiaryForm {
  id?: Id
  student_id?: Id
  subject_id?: Id
  school_id?: Id
  content: string
  type_id?: Id
  type_id_name?: string
  /** 1 shows it to the parents, 2 does not */
  is_student: number
  /** stored pictures */
  path: string[]
}

export const evaluateApi = {
  /** of one class in one subject; an empty list before the first comment */
  statistics: get<{ pageInfo?: { total: number; subject_name: string; subject_id?: Id } }>(
    '/api/examCourse/list',
  ),
  evaluate: post('/api/examEntering/save'),
  list: get('/api/examEntering/list'),
  /** the entries of one student, or the one with the `id` that was sent */
  studentList: get<PagedList<ClassDiaryEntry> & { /** 1 open, 2 read-only */ course_state?: number }>(
    '/api/examCourse/student_list',
  ),
  /** the entries of a whole class */
  teacherList: get<
    PagedList<{ id: Id; student_id: Id; student_name: string; id_card_number: string; updated_at: string }>
  >('/api/examCourse/teacher_list'),
  typeList: get<Option[]>('/api/examCourse/type_list'),
}
