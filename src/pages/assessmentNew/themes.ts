import type { ApiKey } from '@/common/request'
import type { ResultDetail, ScoreRecord, ScoreResult } from '@/common/request/endpoints/assessment'
import type { StatisticsDetail } from '@/common/request/endpoints/assessmentStatistics'
import type { ScoreTarget } from '@/common/store/modules/assessment'
import { isSame } from '@/common/utils/same'
import { joined, phrase } from '@/common/utils/text'

/**
 * The assessment of teachers and that of classes are the same screens. All that differs is said here; a page of either
 * area only names its theme:
 *
 *     <ResultList :theme="classTheme" />
 */
interface ThemeRecord {
  /** as services and menu routes call it */
  themeType: 1 | 2
  /** where the pages of the theme are */
  area: string
  menuTitle: string
  /** how a batch of scores is approved */
  flow_type: 27 | 28
  /** what says in the services' records and questions who is scored */
  id: 'teacher_id' | 'class_id'
  /** whom a score of a batch is for */
  target(record: ScoreRecord): Row[]
  scoring: ScoringTexts
  /** the page that chooses whom to score */
  picker: string
  /** the tasks in which the user can apply for bonus points */
  bonusTasks: ApiKey
  results: {
    list: ApiKey
    detail: ApiKey
    /** the name of the text that looks for them */
    name: string
    placeholder: string
    scoreLabel: string
    card(result: ScoreResult): { title?: string; rows: Row[] }
    profile(detail: ResultDetail): { title: string; rows: Row[] }
  }
  /** where the points of one of them come from */
  statistics: {
    detail: ApiKey
    /** what the page's address calls them */
    id: 'teacherId' | 'classId'
    about(detail: StatisticsDetail): Row[]
  }
}
/** How scores are given to the teachers or classes of a theme. */
interface ScoringTexts {
  pickerTitle: string
  label: string
  listTitle: string
  several(count: number): string
  /** what names them in the services' records */
  name: 'name' | 'class_name'
  tag(target: ScoreTarget): string | undefined
  about(target: ScoreTarget): Row[]
  /** said with the scores of classes */
  is_type: 2 | undefined
  /** where the app keeps whom to score, and the one for whom bonus points are applied */
  chosen: 'selectedTeacher' | 'selectedClass'
  choose: 'setAssessmentTeacherList' | 'setAssessmentClassList'
  applicant: 'applyScoreTeacher' | 'applyScoreClass'
}
interface Row {
  label: string
  value?: string
}

const teacherRows = (teacher: ScoreRecord['teacher'] | StatisticsDetail): Row[] => [
  { label: '姓名', value: teacher?.name },
  { label: '手机号', value: teacher?.phone },
  { label: '部门', value: teacher?.dept_new_name },
  { label: '岗位', value: teacher?.post_new_name },
  { label: '科目', value: teacher?.subject_new_name },
]

export const teacherTheme = {
  themeType: 1,
  area: 'pages/assessmentNew',
  menuTitle: '教务考核',
  flow_type: 27,
  id: 'teacher_id',
  target: ({ teacher }) => teacherRows(teacher),
  scoring: {
    pickerTitle: '人员选择',
    label: '教师',
    listTitle: '教师列表',
    several: (count) => `已选择教师：${count}人`,
    name: 'name',
    tag: ({ name, department_name }) => `${name ?? ''}${phrase`【${department_name}】`}`,
    about: ({ department_name, post_name }) => [
      { label: '部门', value: department_name },
      { label: '岗位', value: post_name },
    ],
    is_type: undefined,
    chosen: 'selectedTeacher',
    choose: 'setAssessmentTeacherList',
    applicant: 'applyScoreTeacher',
  },
  picker: 'kpSubmit/selectTeacherPage',
  bonusTasks: 'assessmentNewTaskApi.getMyTaskList',
  results: {
    list: 'assessmentNewScoreApi.getTeacherScoreList',
    detail: 'assessmentNewScoreApi.getTeacherScoreItemDetail',
    name: 'teacher_name',
    placeholder: '请输入教师名称',
    scoreLabel: '考核类型',
    card: ({ teacher }) => ({
      title: teacher?.name,
      rows: [
        { label: '部门', value: teacher?.dept_new_name },
        { label: '岗位', value: teacher?.post_new_name },
      ],
    }),
    profile: ({ name, teacher_name, phone, dept_name, post_name }) => ({
      title: '基本信息',
      rows: [
        { label: '姓名', value: name || teacher_name },
        { label: '手机号', value: phone },
        { label: '部门', value: dept_name },
        { label: '岗位', value: post_name },
      ],
    }),
  },
  statistics: {
    detail: 'assessmentNewStatisticsApi.getTeacherScoreInfoStatisticsManager',
    id: 'teacherId',
    about: (teacher) => [...teacherRows(teacher), { label: '工龄', value: teacher.entry_length }],
  },
} satisfies ThemeRecord

/** "一年级-1班" */
export const gradeAndName = (one?: { new_leave_name: string; name: string } | null) =>
  joined(one?.new_leave_name, one?.name)

export const classTheme = {
  themeType: 2,
  area: 'pages/assessmentClass',
  menuTitle: '政教考核',
  flow_type: 28,
  id: 'class_id',
  target: ({ class: one }) => [
    { label: '班级', value: gradeAndName(one) },
    { label: '班主任', value: one?.teacher_class_name },
  ],
  scoring: {
    pickerTitle: '班级选择',
    label: '班级',
    listTitle: '班级列表',
    several: (count) => `已选择班级数量：${count}个`,
    name: 'class_name',
    tag: ({ class_name }) => class_name,
    about: (target) => [{ label: '班主任', value: target.class?.teacher_class_name }],
    is_type: 2,
    chosen: 'selectedClass',
    choose: 'setAssessmentClassList',
    applicant: 'applyScoreClass',
  },
  picker: 'kpSubmit/selectClassPage',
  bonusTasks: 'assessmentClassApi.getMyTaskList',
  results: {
    list: 'assessmentClassApi.getTeacherScoreList',
    detail: 'assessmentClassApi.getTeacherScoreItemDetail',
    name: 'class_name',
    placeholder: '请输入班级名称',
    scoreLabel: '分值',
    card: ({ class_name, class: one }) => ({
      title: class_name,
      rows: [{ label: '班主任', value: one?.teacher_class_name }],
    }),
    profile: ({ class_name, teacher_class_name }) => ({
      title: '班级信息',
      rows: [
        { label: '班级', value: class_name },
        { label: '班主任', value: teacher_class_name },
      ],
    }),
  },
  statistics: {
    detail: 'assessmentClassApi.getClassScoreInfoStatisticsManager',
    id: 'classId',
    about: ({ new_leave_name, name, teacher_class_name }) => [
      { label: '班级', value: [new_leave_name, name].join('') },
      { label: '班主任', value: teacher_class_name },
    ],
  },
} satisfies ThemeRecord

export type Theme = typeof teacherTheme | typeof classTheme

/** For the pages that serve both: the theme that their route names. */
export const themeOf = (themeType?: string): Theme | undefined =>
  [teacherTheme, classTheme].find((theme) => isSame(theme.themeType, themeType))
