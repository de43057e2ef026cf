import type { Id, MenuItem, Option, PagedList } from '@/common/types'
import { get, question } from '../endpoint'
import type { StaffMember } from './archivesApi'
import type { NoticeCopy } from './groupIndexApi'
import type { PushMessage } from './user'

export interface SchoolNews {
  id: Id
  title: string
  /** the cover's path; empty when there is none */
  path_img?: string | null
  /** 1 pinned to the top */
  is_top?: Id
  type?: { name?: string; colour?: string; colour_frame?: string } | null
  created_at: string
  updated_at?: string
  /** the text with markup, when one piece is asked for */
  content?: string | null
}

/** A menu entry, with the group or module that it stands in. */
export interface FoundFunction extends MenuItem {
  module?: { module_name?: string } | null
}
export interface FoundGroup {
  group_id: Id
  group: { name: string }
  /** pictures of members, complete addresses */
  img_url?: string[] | null
  /** how many of its notices fit */
  num: number
}
export interface FoundNotice {
  id: Id
  /** who published it */
  user_new?: { name?: string; avatar?: string | null } | null
  created_at: string
  /** with markup */
  content?: string | null
}

export const indexSearchApi = {
  list: question<FoundFunction[] | null>('/system/systemSearch/search'),
  newsTypeList: get<Option[] | null>('/system/schoolConsultType/list'),
  newsList: get<PagedList<SchoolNews> & { totalPage?: number }>('/system/schoolConsult/index'),
  newsListInfo: question<SchoolNews>('/system/schoolConsult/read'),
  search_group_list: get<PagedList<FoundGroup>>('/sso-teacher#/teacher/teacherGroupInform/search_list'),
  group_content_list: get<PagedList<FoundNotice>>(
    '/sso-teacher#/teacher/teacherGroupInform/search_content_list',
  ),
  search_tongxun_list: get<PagedList<StaffMember>>('/api/teacherInfo/getTeacherNewList'),
  search_notice_list: get<PagedList<PushMessage>>('/api/systemUniPushMessage/index'),
  /** notices of a group around, before or after a given one, the oldest first */
  location_content_list: get<NoticeCopy[]>('/sso-teacher#/teacher/teacherGroupInform/location_content_list'),
}
