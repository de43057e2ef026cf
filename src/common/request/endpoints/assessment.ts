import type { Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** Teachers are assessed in themes of kind 1, classes in themes of kind 2. */
export interface AssessmentTheme extends Option {
  is_default: number
  /** 1 or missing: the preset score of an item is fixed */
  mark_type?: number
}

/** One period of a theme; elsewhere its id travels as `secondly_id`. */
export interface AssessmentTask {
  id: Id
  theme_id: Id
  /** its label */
  date_time: string
  date_time_name: string
  /** "YYYY-MM-DD" */
  start_time: string
  end_time: string
  is_default: number
  /** 1 running, 2 ended */
  type_state: number
  /** the classes that the signed-in class teacher leads, where bonus points can be applied for */
  class_score?: { class_id: Id; class_name: string; secondly_id: Id }[]
}

/** An item that can be scored; elsewhere its id travels as `charge_id`. */
export interface AssessmentItem extends Option {
  /** the preset score */
  score?: number | null
  floor_threshold?: number | null
  upper_threshold?: number | null
}
export interface ItemNode extends Option {
  /** asks for its items, as `parent_id` */
  top_id: Id
  children?: AssessmentItem[]
}
export interface ItemGroup {
  name: string
  data: ItemNode[]
}

/** A teacher who can be scored. */
export interface TeacherTarget {
  id: Id
  teacher_id: Id
  name: string
  department_name: string
  post_name: string
}
/** A class that can be scored. */
export interface ClassTarget {
  id: Id
  class_id: Id
  class_name: string
  class: {
    /** its grade */
    level_division_id: Id
    /** the class teacher's name */
    teacher_class_name: string
  }
}

/** What one save of a scoring card asks for. */
export interface ScoreSave {
  secondly_id: number
  /** 2: classes are scored */
  is_type?: 2
  is_move: 1
  list: {
    teacher_id?: Id
    class_id?: Id
    charge_id: Id
    score: number
    /** 1 added, 2 deducted */
    type: 1 | 2
    remarks: string
  }[]
  /** stored paths */
  img: string[]
  /** what happened */
  explain: string
  /** 1: a bonus application */
  is_add?: 1
}

/** The scores of one save, which are sent and decided together; elsewhere its id travels as `another_id`. */
export interface ScoreBatch {
  id: Id
  school_id: Id
  serial_number: string
  /** 1 agreed, 2 pending, 3 rejected */
  state: number
  /** 1 not sent yet, 2 sent */
  is_submit: number
  /** 1: a bonus application */
  is_add: number
  /** when it was saved */
  date_time: string
  /** the label of its task */
  date_time_name: string
  explain: string
  img: { img: string }[]
  /** its approval, once sent */
  in_id: Id | null
  /** its scores without the withdrawn ones: all, not agreed, agreed, rejected */
  sum: number
  not_sum: number
  success_sum: number
  error_sum: number
}

/** One score: one teacher or class, one item. */
export interface ScoreRecord {
  id: Id
  /** 1 agreed, 2 pending, 3 rejected, 4 withdrawn */
  state_id: number
  teacher?: {
    name: string
    phone: string
    dept_new_name: string
    post_new_name: string
    subject_new_name: string
  }
  class?: { new_leave_name: string; name: string; teacher_class_name: string }
  charge: { name: string; parent_name: string }
  /** 1 added, 2 deducted; the score itself has no sign */
  type_id: number
  score: number
  remarks: string
}

export interface ScoreTotals {
  score: number
  add_score: number
  minus_score: number
}
/** What the scores of a teacher or class add up to in a task. */
export interface ScoreResult extends ScoreTotals {
  teacher_id?: Id
  teacher?: { name: string; dept_new_name: string; post_new_name: string }
  class_id?: Id
  class_name?: string
  class?: ClassTarget['class']
}
/** A score as a result shows it. */
export interface ResultRecord extends ScoreRecord {
  score_id: Id
  created_at: string
  /** who gave it */
  teacher_score: string
  opinion: string
  another: { explain: string }
  another_img: { img: string }[]
}
export interface ResultDetail extends ScoreTotals {
  /** the task's label */
  secondly_name: string
  name?: string
  teacher_name?: string
  phone?: string
  dept_name?: string
  post_name?: string
  class_name?: string
  teacher_class_name?: string
  data: ResultRecord[]
}
/** A class of the signed-in class teacher with its scores in a task. */
export interface OwnClassResult extends ScoreTotals {
  class_id: Id
  class: { new_leave_name: string; name: string }
  data: ResultRecord[]
}
/** The signed-in teacher's scores in a task. */
export interface OwnTaskResult extends ScoreTotals {
  teacher_id: Id
  secondly_id: Id
  date_time: string
  start_time: string
  end_time: string
}

export const assessmentNewTaskApi = {
  getTaskPageList: get<PagedList<AssessmentTask>>(
    '/sso-teacher#/teacher/teacherAssessAnotherSecondly/move_index',
  ),
  getKpTeacherListAndDept: get<{ data: (Option & { data: TeacherTarget[] })[] }>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_teacher',
  ),
  getThemeItemTree: get<ItemGroup[]>('/sso-teacher#/teacher/teacherAssessAnotherCharge/charge_index'),
  getTaskSelectList: get<AssessmentTask[]>(
    '/sso-teacher#/teacher/teacherAssessAnotherSecondly/list_secondly',
  ),
  getThemeSelectList: get<AssessmentTheme[]>('/sso-teacher#/teacher/teacherAssessAnotherTheme/list'),
  getThemeInfo: get<AssessmentTheme>('/sso-teacher#/teacher/teacherAssessAnotherTheme/read'),
  getMyTaskList: get<AssessmentTask[]>(
    '/sso-teacher#/teacher/teacherAssessAnotherSecondly/list_teacher_secondly',
  ),
}
/** With `parent_id` the item tree answers the items below that node, as a flat list. */
export const itemsBelow = get<AssessmentItem[]>(assessmentNewTaskApi.getThemeItemTree.url)

export const assessmentNewScoreApi = {
  getTaskScorePageList: get<PagedList<OwnTaskResult>>(
    '/sso-teacher#/teacher/teacherAssessAnotherScore/assess_move_teacher',
  ),
  getScoreRecordList: get('/sso-teacher#/teacher/teacherAssessAnotherData/index_list'),
  submitItemScore: post<{ id: Id }>('/sso-teacher#/teacher/teacherAssessAnother/save'),
  getTeacherScoreList: get<PagedList<ScoreResult>>('/sso-teacher#/teacher/teacherAssessAnotherScore/index'),
  getTeacherScoreItemDetail: get<ResultDetail>('/sso-teacher#/teacher/teacherAssessAnotherScore/assess_info'),
  cancelScoreRecord: post('/sso-teacher#/teacher/teacherAssessAnotherData/move_state'),
  changeRecordInfo: post('/sso-teacher#/teacher/teacherAssessAnotherData/move_update'),
}

export const assessmentNewAuditApi = {
  getScoreBatchPageList: get<PagedList<ScoreBatch>>('/sso-teacher#/teacher/teacherAssessAnother/index'),
  getScoreBatchInfo: get<ScoreBatch>('/sso-teacher#/teacher/teacherAssessAnother/read'),
  getBatchScoreRecordList: get<ScoreRecord[]>('/sso-teacher#/teacher/teacherAssessAnotherData/list'),
  submitBatchAudit: post('/sso-teacher#/teacher/teacherAssessAnother/move_state'),
  changeBatchSubmitState: post('/sso-teacher#/teacher/teacherAssessAnother/move_submit'),
}
