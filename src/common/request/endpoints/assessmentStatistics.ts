import type { Id, Option } from '@/common/types'
import { get } from '../endpoint'
import type { ScoreTotals } from './assessment'

/** A place in a ranking; rankings come best first. */
export interface RankingRow {
  ranking: number
  score: number
  theme_id: Id
  secondly_id?: Id
  /** the teacher, or the class teacher of the class */
  teacher_id: Id
  teacher_name?: string
  class_id?: Id
  class_name?: string
  teacher_class_name?: string
}

/** The total of a task as the person concerned reads it … */
interface OwnTrendPoint {
  secondly: { date_time_name: string }
  score: number
}
/** … and as managers read it. */
interface TrendPoint {
  name: string
  score: number
}

interface Standing {
  ranking: number
  /** places won since the time before; below 0 they were lost */
  number: number
  /** the place among the teaching-research group */
  teaching_ranking?: number
}
/** Where a teacher or class stands in a task. */
export interface TaskStanding extends Standing {
  score: number
  /** how many are ranked */
  count: number
  list: OwnTrendPoint[]
  class_score?: RankingRow[]
}
/** Where a teacher or class stands in a year. */
export interface YearStanding extends Standing {
  average_score: number
  count?: number
  year_data: RankingRow[]
  teacher_teaching?: RankingRow[]
  secondly_data: OwnTrendPoint[]
}

/** What managers read of a task or year; `score_num`, or `num` for classes in a year, says how many were scored. */
export interface ScoreOverview {
  average_score: number
  score_num?: number
  num?: number
  secondly_data: TrendPoint[]
  /** the classes of a task */
  score_info?: RankingRow[]
  /** the classes of a year */
  score_data?: RankingRow[]
}

/** Where the points of one teacher or class come from, in a task or a year. */
export interface StatisticsDetail extends ScoreTotals {
  name: string
  phone?: string
  dept_new_name?: string
  post_new_name?: string
  subject_new_name?: string
  entry_length?: string
  new_leave_name?: string
  teacher_class_name?: string
  charge_data: { name: string; add_score: number; minus_score: number }[]
  data_info: { date_time: string; add_score_data: number; minus_score_data: number }[]
  score_list: ({ date_time: string } & ScoreTotals)[]
}

export const assessmentNewStatisticsApi = {
  getRankingListManager: get<RankingRow[]>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_statistics',
  ),
  getTeacherGroupList: get<Option[]>('/sso-teacher#/teacher/teacherTeachingType/list'),
  getRankingListQuarterTeacher: get(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_teacher_quarter_statistics',
  ),
  getRankingListYearTeacher: get(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_teacher_year_statistics',
  ),
  getRankingListQuarterManager: get(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_quarter_statistics',
  ),
  getRankingListYearManager: get<RankingRow[]>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_year_statistics',
  ),
  getCarkRankingMonthDataTeacher: get<TaskStanding>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/teacher_ranking',
  ),
  getTeacherScoreInfoStatisticsManager: get<StatisticsDetail>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/month_info',
  ),
  getStatisticsYearTeacher: get<YearStanding>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/teacher_year_info',
  ),
  getCardRankingDataManager: get<ScoreOverview>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_statistics_fond',
  ),
  getYearCardRankingDataManager: get<ScoreOverview>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_year_statistics_fond',
  ),
}
