/*
 * Turns a recruitment request into labelled rows; whatever is absent, even `post_data`, leaves its
 * value undefined.
 */
import type { RecruitmentRecord } from '@/common/request/endpoints/recruitApi'

export const recruitmentRows = (request: Partial<RecruitmentRecord>) => [
  { label: '招聘岗位', value: request.post_data?.name },
  { label: '招聘人数', value: request.num },
  { label: '招聘描述', value: request.content },
  { label: '备注', value: request.remark },
]
