import type { PagedList } from '@/common/types'
import { get } from '../endpoint'

/** Somebody who was on leave or went out in a month. */
export interface DeptMonthRow {
  teacher?: { name: string; phone: string } | null
  /** leave days; not with going out */
  time_num?: number
}

export const reportApi = {
  department_level_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherLeaveDate/department_level_list',
  ),
  department_outside_list: get<PagedList<DeptMonthRow>>(
    '/sso-teacher#/teacher/teacherOutside/department_outside_list',
  ),
}
