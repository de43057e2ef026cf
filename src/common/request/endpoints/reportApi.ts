import type { Option, PagedList } from '@/common/types'
import { get } from '../endpoint'

/** Somebody who was on leave or went out in a month. */
export interface DeptMonthRow {
  teacher?: { name: string; phone: string } | null
  /** leave days; not with going out */
  time_num?: number
}

export const reportApi = {
  /** the kinds of work that are reported */
  typeList: get<(Option & { unit: string })[]>('/api/teacherWorkData/get_list'),
  department_level_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherLeaveDate/department_level_list',
  ),
  department_outside_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherOutside/department_outside_list',
  ),
}
