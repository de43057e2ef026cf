import type { Id, Option, PagedList } from '@/common/types'
import { del, get, post, put } from '../endpoint'

export interface StaffGroup {
  id: Id
  name: string
  /** pictures of members, complete addresses */
  img_url: string[]
  /** how many notices the user has not dealt with */
  msg_num: number
}
/** One membership. */
export interface GroupMember {
  id: Id
  teacher_id: Id
  name: string
  /** the role in words: "群主", "管理员" or "普通人员" */
  state: string
  user_data?: { avatar: string; name: string } | null
  teacher?: Option | null
}
export interface GroupNotice {
  /** 1 a text, 2 a file to sign */
  type: number
  name: string
  /** of a file: with markup */
  content: string
  /** who published it */
  teacher_id: Id
  created_by: string
  user: { avatar: string } | null
  created_at: string
  /** how many have confirmed or signed it, and how many have not */
  read_num: number
  unread_num: number
}
/** One member's copy of a notice. */
export interface NoticeCopy {
  id: Id
  group_inform_id: Id
  group_inform: GroupNotice
  /** 1 confirmed or signed, 2 not yet */
  state_id: number
  state: string
  updated_at: string | null
  /** whose copy it is */
  teacher?: { name: string } | null
  avatar?: { avatar: string } | null
  /** the stored file to sign, or several pictures */
  pdf?: string | string[] | null
}

export const groupIndexApi = {
  /** the user's groups, and how many of their messages are unread */
  index: get<{ items?: StaffGroup[]; msg_num: number }>('/sso-teacher#/teacher/teacherGroup/me_index'),
  /** the user's notices in a group, the newest first; an empty list when there are none */
  me_index: get<PagedList<NoticeCopy> | []>('/sso-teacher#/teacher/teacherGroupMsg/me_index'),
  /** 1 owner, 2 administrator, 3 ordinary member */
  group_state: get<{ state: number }>('/sso-teacher#/teacher/teacherGroupInfo/group_state'),
  save: post<{ id: Id }>('/sso-teacher#/teacher/teacherGroupInform/save'),
  affirm: put('/sso-teacher#/teacher/teacherGroupInform/affirm'),
  update: put('/sso-teacher#/teacher/teacherGroupMsg/update'),
  msgIndex: get<PagedList<NoticeCopy>>('/sso-teacher#/teacher/teacherGroupMsg/index'),
  groupFond: get<{ name: string; data?: { name: string; user_data?: { avatar: string } | null }[] }>(
    '/sso-teacher#/teacher/teacherGroup/group_fond',
  ),
  peopelInfo: get<PagedList<GroupMember>>('/sso-teacher#/teacher/teacherGroupInfo/index'),
  peopelDel: del('/sso-teacher#/teacher/teacherGroupInfo/delete'),
  teacherList: get<Option[]>('/sso-teacher#/teacher/teacherInfo/get_list'),
  saveMember: post('/sso-teacher#/teacher/teacherGroupInfo/save'),
  updateName: put('/sso-teacher#/teacher/teacherGroup/update'),
  updateState: put('/sso-teacher#/teacher/teacherGroupInfo/update'),
}
