/*
 * Turns a visitor's application into labelled rows in a fixed order; a missing field keeps its
 * row, with an undefined value.
 */
import type { VisitorApplication } from '@/common/request/endpoints/leaveAndGout'

export const visitRows = (visit: Partial<VisitorApplication>) => [
  { label: '访客名称', value: visit.name },
  { label: '访客手机号', value: visit.phone },
  { label: '访客单位', value: visit.unit },
  { label: '随访人员人数', value: visit.num },
  { label: '入校时间', value: visit.enrol_at },
  { label: '车牌号', value: visit.plate_number },
  { label: '备注', value: visit.remark },
]
