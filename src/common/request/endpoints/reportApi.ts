import type { Id, Option, PagedList } from '@/common/types'
import { get, post, put, question } from '../endpoint'

/** Somebody who was on leave or went out in a month. */
export interface DeptMonthRow {
  teacher?: { name: string; phone: string } | null
  /** leave days; not with going out */
  time_num?: number
}

/** One kind of work with the amount reported for it. */
export interface ChargeItem extends Option {
  unit: string
  man_hour?: number | string
  is_default_type?: number
  /** 2: whoever reports for themselves cannot change the amount */
  is_edit?: number
}
export interface RemarkRow {
  name: string
  man_hour?: string
  unit?: string
  unit_id?: Id
}
/** A month that is open for reports. */
export interface ReportMonth {
  ids: Id
  name: string
  abort_time: string
}
export interface WorkloadReport {
  id: Id
  /** 1: their own; 2: the department reported it */
  report_type: Id
  teacher_id: Id
  teacher_name: string
  year_id: Id
  year_name: string
  year_term_id: Id
  year_term_name: string
  /** "2026-11" */
  work_time: string
  chargeList: ChargeItem[]
  remark_data?: RemarkRow[]
  /** 3 rejected, 4 agreed */
  audit_state: number
  audit_state_name: string
  audit_msg_one: string
  audit_msg_tow: string
  created_at: string
  updated_at: string
}
/** A report in a list. */
export interface ReportRow {
  id: Id
  report_type: Id
  teacher?: { name: string; phone: string } | null
  work_time: string
  audit_state_name: string
  updated_at: string
  /** 1: its review can be followed */
  state: number
}
export interface ReportCosts {
  id: Id
  teacher?: { name: string } | null
  department_name: string
  sum_cost: number
  practical_cost: number
  leave_cost: number
}

/** What a month adds up to in one unit of work. */
export interface UnitTotal {
  unit: string
  unit_name: string
  group_name: string
  count: number
}
export interface UnitCharts {
  column: { data: string[]; series: { data: number[] }[] }
  cake: { name: string; value: number }[]
}
export interface UnitEntryRow {
  charge_name: string
  man_hour: number
  unit_name: string
  created_at: string
}

/** Hours and photos for some kinds of work; the lists have an entry for each name in `charge_name`. */
export interface FiledWork {
  report_type: Id
  teacher_name: string
  year_name: string
  year_term_name: string
  remark_type_name?: string
  /** "课后服务,监考" */
  charge_name?: string
  man_hour?: number[]
  units?: string[]
  img?: string[][]
  content: string
  remark?: string
}

export const reportApi = {
  save: post('/api/teacherWorkData/save'),
  update: put('/api/teacherWorkData/update'),
  list: get<PagedList<ReportRow>>('/api/teacherWorkData/index'),
  read: get<FiledWork>('/api/teacherWorkData/read'),
  teacherLevel: get('/api/teacherInfo/teacher_level'),
  /** the kinds of work that are reported */
  typeList: get<(Option & { unit: string })[]>('/api/teacherWorkData/get_list'),
  remarkType: get('/sso-teacher#/teacher/teacherWorkType/index'),
  /** what stands in the reports of a month, by unit, and as charts and rows of one unit */
  getTopModel: get<UnitTotal[]>('/sso-teacher#/teacher/teacherWorkData/month_picture'),
  getBarOptions: get<UnitCharts | null>('/sso-teacher#/teacher/teacherWorkData/month_picture_data'),
  getMonthList: get<PagedList<UnitEntryRow>>('/sso-teacher#/teacher/teacherWorkData/index_move_info'),
  /** a report by its `id`, or the items of a month with what the user has reported for it */
  auditRead: get<Partial<WorkloadReport> | null>('/api/teacherWorkData/audit_read'),
  audit_id: get('/api/teacherWorkData/audit_id'),
  defaultValue: question<{ id: Id; num: number }[]>('/api/teacherWorkData/charge_default'),
  get_work_data: get<ReportMonth[]>('/api/teacherWorkData/get_work_data'),
  statistics_index: get<PagedList<ReportCosts>>('/sso-teacher#/teacher/teacherWorkData/statistics_index'),
  dept_post_type: get<Option[]>('/sso-teacher#/teacher/teacherWorkData/dept_post_type'),
  department_level_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherLeaveDate/department_level_list',
  ),
  department_outside_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherOutside/department_outside_list',
  ),
}
