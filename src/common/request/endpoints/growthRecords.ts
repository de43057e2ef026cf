import type { Id, Option, PagedList } from '@/common/types'
import { get, question } from '../endpoint'

export interface HonourMonth {
  name: string
  honor: { content: string; image?: string[] | null }[]
}
/** The honours of one term, of which the first page comes along. */
export interface HonourTerm {
  title: string
  year_id: Id
  year_term_id: Id
  pageInfo: PagedList<HonourMonth>['pageInfo']
  month: HonourMonth[]
}

/** What somebody got in one period of the assessment by submitted material. */
export interface AssessedPeriod {
  id: Id
  score_id: Id
  title: string
  totalPoints: number
  /** shows its rows from the start */
  isCollapse?: boolean
  assess: {
    type: string
    /** the most points that there are */
    score: number
    mark: number
    charge_id: Id
    /** set when there are items behind the row */
    parent?: Id | null
  }[]
}
export interface AssessedItem {
  type: string
  score: number
  mark: number
  path_file?: string[] | null
}

/** Checks of one kind in one term: 401 of classes, each by itself, 402 of dormitories, 403 of staff. */
export interface CheckKind {
  title: string
  type_id: number
  content: CheckFigures[]
}
export interface CheckFigures {
  class_id?: Id | null
  class_name?: string
  data: { num: number; mark: number; check_type: { name: string; value: number }[] }
}
export interface CheckTerm {
  title: string
  year_id: Id
  year_term_id: Id
  assess: CheckKind[]
}
export interface CheckRecord {
  class_name?: string | null
  check_type: string
  /** who checked */
  teacher_user_name: string
  mark: number
  explain: string
  img?: { img_puth: string }[] | null
}

export interface WorkloadTile {
  /** its total */
  type: number | string
  title: string
  charge_id: Id
}
export interface WorkloadRecord {
  auth_user?: string | null
  content: string
  /** 1 waiting, 2 agreed, 3 rejected */
  auth_state: number
  man_hour: number
  created_at: string
  remark?: string | null
  /** the approver's signature as a stored picture, or the opinion */
  auth_msg?: string | null
}

/** What the school has gathered about the signed-in member of staff. */
export const growthRecords = {
  getTeacherCertInfo: get<HonourTerm[]>('/api/teacherGrowRecord/teacher_cert_info'),
  getTeacherCertMore: get<PagedList<HonourMonth>>('/api/teacherGrowRecord/teacher_cert_more'),
  getTeacherAssessInfo: get<{ title: string; data: AssessedPeriod[] }[]>(
    '/api/teacherGrowRecord/teacher_assess_info',
  ),
  getTeacherAssessData: get<AssessedItem[]>('/api/teacherGrowRecord/teacher_assess_data'),
  getTeacherEverydayInfo: get<CheckTerm[]>('/api/teacherGrowRecord/teacher_everyday_info'),
  getTeacherEverydayData: get<PagedList<CheckRecord>>('/api/teacherGrowRecord/teacher_everyday_data'),
  getYearTermNew: get<Option[]>('/system/year/get_year_term_new'),
  getTeacherWorkInfo: question<WorkloadTile[]>('/api/teacherGrowRecord/teacher_work_info'),
  getTeacherWorkData: question<WorkloadRecord[]>('/api/teacherGrowRecord/teacher_work_data'),
  /** an empty list where nothing was reported */
  getTeacherWorkPicture: question<{ categories?: string[]; series?: { name: string; data: number[] }[] }>(
    '/api/teacherGrowRecord/teacher_work_picture',
  ),
}
