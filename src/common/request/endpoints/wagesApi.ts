import type { Id, PagedList } from '@/common/types'
import { get } from '../endpoint'

export interface Payslip {
  id: Id
  /** "2026-11" */
  salary_time: string
  practical_cost: number | string
}
export interface PayslipLine {
  name: string
  price: number | string
  /** the empty text: a plain line; anything else, or nothing: one that stands out */
  color?: string | null
}

export const wagesApi = {
  list: get<PagedList<Payslip>>('/api/teacherSalaryData/index'),
  read: get<{ content?: PayslipLine[] | null }>('/api/teacherSalaryData/read'),
}
