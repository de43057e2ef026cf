import type { Id, PagedList, Option } from '@/common/types'
import { get, post } from '../endpoint'

/** 1 in, 2 out */
export type PunchType = 1 | 2
/** 1 normal, 2 late, 3 early, 4 outside, 5 overtime; 7 not made yet; the service also gives 6 and 8 */
export type PunchState = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

/** Where a punch counts as inside: a circle of `scope` metres. */
export interface PunchLocation {
  lat: Id
  lng: Id
  scope: Id
  address: string
}

/** Times of day as the services write them: see `clockValue`. */
interface PunchWindows {
  up_class_start_time: number
  up_class_end_time: number
  below_class_start_time: number
  below_class_end_time: number
}

/** What today asks of a member of staff: coming is "up", going is "below". */
export interface PunchRule extends PunchWindows {
  id: Id
  /** 0 no punching, 1 working day, 2 rest day */
  is_punch: 0 | 1 | 2
  /** 1: the punch is required, 2: it is not */
  is_up_class: 1 | 2
  is_below_class: 1 | 2
  up_class_time: number
  below_class_time: number
  /** the same two as text */
  up_time: string
  below_time: string
  /** when today's out punch was made */
  tis_below_time: string
  up_state: PunchState
  below_state: PunchState
  location: PunchLocation[]
}

export interface PunchRequest {
  type: PunchType
  state: PunchState
  date: string
  rule_id: Id
  /** 2: on a rest day */
  overtime?: 1 | 2
  /** latitude first */
  coordinate?: string
  place?: string
  /** 1 by itself, 2 by hand */
  punch_way?: 1 | 2
}

/** An application that touches a day. */
export interface DayIncident {
  name: string
  num: string
  time: string
  state_name: string
  state_color: string
  in_id?: Id | null
}

/** One day with its two punches. */
export interface PunchDay extends PunchWindows {
  date: string
  is_punch: 0 | 1 | 2
  rule_id: Id
  up_state: PunchState | null
  below_state: PunchState | null
  up_state_name: string
  below_state_name: string
  /** when the punches were made */
  up_time: string | null
  below_time: string | null
  /** when they were due */
  up_class_time: string
  below_class_time: string
  below_class_start_time_name: string
  below_class_end_time_name: string
  /** 1: the app made the punch by itself */
  up_way: number | null
  below_way: number | null
  up_way_name: string
  below_way_name: string
  label_up_name: string[]
  label_below_name: string[]
  /** 0: the punch can be set right */
  is_up_reissue: 0 | 1
  is_below_reissue: 0 | 1
  location: PunchLocation[]
  incident_data: DayIncident[]
}

/** A day that is not in order. */
export interface MonthException {
  date: string
  status_name: string
  num: number
  count_name?: string | null
  /** which side, as the reissue form passes it on */
  type: Id
}
export interface PunchMonth {
  /** the days that are marked: 1 not in order, 2 on leave, 0 free */
  month_data: Record<string, { date: string; state: 0 | 1 | 2 }>
  month_list: MonthException[]
  date_time: { moth_start: string; moth_end: string }
}

/** A punch of a day that can be set right. */
export interface ReissueShift {
  type: PunchType
  type_name: string
  state_name: string
  /** when the punch was made, if it was */
  up_time?: string | null
  /** when it was due */
  time: string
}
export interface ReissueDay {
  /** of this month */
  reissue_count: number
  date: string
  /** 1: nothing of this day can be set right any more */
  is_reissue: 0 | 1
  type_list: ReissueShift[]
}
export interface ReissueApplication {
  in_id: Id
  date: string
  type_name: string
  date_time: string
  state: number
  state_name: string
}

export interface OvertimeApplication {
  id: Id
  in_id: Id
  start_time: string
  end_time: string
  teacher_fond: { name: string } | null
  state: number
  state_name: string
}
export interface OvertimeDetail {
  teacher_name: string
  start_time: string
  end_time: string
  /** hours */
  duration: number | string
  /** the names of the members, or an empty list */
  member_data: string | string[] | null
  content: string
}

/** What the school pays something towards. */
export interface SubsidyKind extends Option {
  /** 1: the amount is fixed */
  type: number
  price: number | string
}
export interface SubsidyRow {
  in_id: Id
  teacher?: { name: string; phone: string } | null
  type_name: string
  dept?: { name: string } | null
  state: number
  state_name: string
  price: number | string
  created_at: string
}

export const worklogApi = {
  punchFond: get<PunchRule>('/sso-teacher#/teacher/teacherPunchRuleData/punch_fond'),
  punch: post('/sso-teacher#/teacher/teacherPunchRuleData/punch'),
  indexPunch: get('/sso-teacher#/teacher/teacherPunchRuleData/index'),
  monthList: get<PunchMonth>('/sso-teacher#/teacher/teacherPunchRuleData/month_list'),
  dateFond: get<PunchDay>('/sso-teacher#/teacher/teacherPunchRuleData/date_fond'),
  punchSave: post('/api/teacherPunchReissue/save'),
  punchList: get<PagedList<ReissueApplication>>('/api/teacherPunchReissue/index'),
  abnormal: get<{ sum: number }>('/sso-teacher#/teacher/teacherPunchRuleData/punch_abnormal'),
  overList: get<PagedList<OvertimeApplication>>('/api/teacherOvertime/index'),
  readWork: get<OvertimeDetail>('/api/teacherOvertime/read'),
  reissue_fond: get<ReissueDay>('/sso-teacher#/teacher/teacherPunchRuleData/reissue_fond'),
  indexSubsidy: get<PagedList<SubsidyRow>>('/sso-teacher#/teacher/teacherSubsidy/move_index'),
  listSubsidy: get<SubsidyKind[]>('/sso-teacher#/teacher/teacherSubsidyType/list'),
}
