/*
 * Gathers the endpoint tables into one object and derives from it the types that name an endpoint
 * and its answer. A property name here becomes the first half of a dotted key, so renaming one
 * changes the keys of its whole table. The types follow the object by inference, so a table added
 * to it needs no further declaration.
 */
import type { Endpoint } from './endpoint'
import { archivesApi } from './endpoints/archivesApi'
import { assessmentNewAuditApi, assessmentNewScoreApi, assessmentNewTaskApi } from './endpoints/assessment'
import { assessmentApi } from './endpoints/assessmentApi'
import { assessmentClassApi } from './endpoints/assessmentClassApi'
import { assessmentNewStatisticsApi } from './endpoints/assessmentStatistics'
import { attendanceApi } from './endpoints/attendanceApi'
import { classApi } from './endpoints/classApi'
import { common } from './endpoints/common'
import { courseShowApi } from './endpoints/courseShowApi'
import { entryApi } from './endpoints/entryApi'
import { evaluateApi } from './endpoints/evaluateApi'
import { examineClassApi } from './endpoints/examineClassApi'
import { gradeResultApi } from './endpoints/gradeResultApi'
import { groupIndexApi } from './endpoints/groupIndexApi'
import { homeWorkApi } from './endpoints/homeWorkApi'
import { indexSearchApi } from './endpoints/indexSearchApi'
import { insureApi } from './endpoints/insureApi'
import { leaveAndGout } from './endpoints/leaveAndGout'
import { listenApi } from './endpoints/listenApi'
import { mailboxApi } from './endpoints/mailboxApi'
import { post } from './endpoints/post'
import { recruitApi } from './endpoints/recruitApi'
import { reportApi } from './endpoints/reportApi'
import {
  experienceApi,
  familialApi,
  honorApi,
  paperApi,
  patentApi,
  professionalApi,
  taskApi,
} from './endpoints/staffRecords'
import { signOutApi } from './endpoints/signOutApi'
import { stuLeaveApi } from './endpoints/stuLeaveApi'
import { studentDiaryApi } from './endpoints/studentDiaryApi'
import { studentRewardsApi } from './endpoints/studentRewardsApi'
import { teacherApi } from './endpoints/teacherApi'
import { trainApi } from './endpoints/trainApi'
import { user } from './endpoints/user'
import { vehicleApi } from './endpoints/vehicleApi'
import { visitorApi } from './endpoints/visitorApi'
import { wagesApi } from './endpoints/wagesApi'
import { workApi } from './endpoints/workApi'
import { worklogApi } from './endpoints/worklogApi'

/** Every endpoint of the services by namespace and key; a feature adds its table here. */
export const registry = {
  archivesApi,
  assessmentApi,
  assessmentClassApi,
  assessmentNewAuditApi,
  assessmentNewScoreApi,
  assessmentNewStatisticsApi,
  assessmentNewTaskApi,
  attendanceApi,
  classApi,
  common,
  courseShowApi,
  entryApi,
  evaluateApi,
  examineClassApi,
  experienceApi,
  familialApi,
  gradeResultApi,
  groupIndexApi,
  homeWorkApi,
  honorApi,
  indexSearchApi,
  insureApi,
  leaveAndGout,
  listenApi,
  mailboxApi,
  paperApi,
  patentApi,
  post,
  professionalApi,
  recruitApi,
  reportApi,
  signOutApi,
  stuLeaveApi,
  studentDiaryApi,
  studentRewardsApi,
  taskApi,
  teacherApi,
  trainApi,
  user,
  vehicleApi,
  visitorApi,
  wagesApi,
  workApi,
  worklogApi,
}
/**
 * Taken from the value, so that the exact keys survive; annotating `registry` with a wide record
 * type would lose them.
 */
type Registry = typeof registry

/**
 * Maps each namespace to its own dotted keys, then indexes the result by the same namespaces to
 * flatten it into one union. `wagesApi` adds "wagesApi.list" and "wagesApi.read", while
 * "wagesApi.save" does not compile.
 */
export type ApiKey = { [N in keyof Registry & string]: `${N}.${keyof Registry[N] & string}` }[keyof Registry &
  string]
/**
 * Splits the key at its first dot and looks both halves up: "wagesApi.list" gives `wagesApi` and
 * `list`, then the `T` of the endpoint there. A namespace must therefore contain no dot. A union
 * of keys gives the union of their answers.
 */
export type AnswerOf<K extends ApiKey> = K extends `${infer N extends keyof Registry & string}.${infer E}`
  ? E extends keyof Registry[N]
    ? Registry[N][E] extends Endpoint<infer T>
      ? T
      : never
    : never
  : never
