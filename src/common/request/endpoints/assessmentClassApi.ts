import type { Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'
import type { AssessmentTask, ClassTarget, OwnClassResult, ResultDetail, ScoreResult } from './assessment'
import type { ScoreOverview, StatisticsDetail, TaskStanding, YearStanding } from './assessmentStatistics'

/** The keys say teacher where they mean a class, like their twins for teachers. */
export const assessmentClassApi = {
  getGradeList: get<Option[]>('/sso-student#/basics/classManagement/get_level_division'),
  getClassList: get<ClassTarget[]>('/sso-teacher#/teacher/teacherAssessAnotherClassScore/list'),
  submitBatchAudit: post('/sso-teacher#/teacher/teacherAssessAnother/class_state'),
  getTeacherScoreList: get<PagedList<ScoreResult>>(
    '/sso-teacher#/teacher/teacherAssessAnotherClassScore/index',
  ),
  getTeacherScoreItemDetail: get<ResultDetail>(
    '/sso-teacher#/teacher/teacherAssessAnotherClassScore/assess_info',
  ),
  getClassListByTeacher: get<OwnClassResult[] | null>(
    '/sso-teacher#/teacher/teacherAssessAnotherClassScore/teacher_class',
  ),
  getStatisticsManager: get<ScoreOverview>('/sso-teacher#/teacher/teacherAssessAnotherStatistics/class_move'),
  getClassScoreInfoStatisticsManager: get<StatisticsDetail>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/class_month_info',
  ),
  getStatisticsYearManager: get<ScoreOverview>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/year_class',
  ),
  getMyClassList: get<(Option & { new_leave_name: string })[] | null>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/class_list',
  ),
  getClassStatisticsTeacher: get<TaskStanding>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/assess_class',
  ),
  getYearClassStatisticsTeacher: get<YearStanding>(
    '/sso-teacher#/teacher/teacherAssessAnotherStatistics/class_year_info',
  ),
  getMyTaskList: get<AssessmentTask[]>(
    '/sso-teacher#/teacher/teacherAssessAnotherSecondly/list_class_secondly',
  ),
}
