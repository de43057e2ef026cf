import type { Id, PagedList } from '@/common/types'
import { del, get, post, put } from '../endpoint'

/** Somebody asks for people for a post. */
export interface RecruitmentRecord {
  id: Id
  in_id: Id
  /** who asks */
  teacher_data?: { name: string } | null
  dept_data?: { name: string } | null
  post_data?: { name: string } | null
  num: Id
  content: string
  remark: string
}

export const recruitApi = {
  index: get<PagedList<RecruitmentRecord>>('/api/teacherInvite/index'),
  save: post('/api/teacherInvite/save'),
  update: put('/api/teacherInvite/update'),
  delete: del('/api/teacherInvite/delete'),
}
