import type { GoOutDetailRow } from '@/common/request/endpoints/leaveAndGout'

/** What the statistics say about one outing. */
export const outingRows = (outing: GoOutDetailRow) => [
  { label: '申请人', value: outing.teacher_name },
  { label: '同行人员', value: outing.teach_names },
  { label: '部门', value: outing.department_name },
  { label: '外出原因', value: outing.content },
  { label: '出访地点', value: outing.location },
  { label: '外出开始时间', value: outing.start_time },
  { label: '外出结束时间', value: outing.end_time },
]
