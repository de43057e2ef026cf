import type { Id, Option, PagedList } from '@/common/types'
import { get, post } from '../endpoint'
import type { NoticeCopy } from './groupIndexApi'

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

export const indexSearchApi = {
  list: post('/system/systemSearch/search'),
  newsTypeList: get<Option[] | null>('/system/schoolConsultType/list'),
  newsList: get<PagedList<SchoolNews> & { totalPage?: number }>('/system/schoolConsult/index'),
  newsListInfo: post<SchoolNews>('/system/schoolConsult/read'),
  search_group_list: get('/sso-teacher#/teacher/teacherGroupInform/search_list'),
  group_content_list: get('/sso-teacher#/teacher/teacherGroupInform/search_content_list'),
  search_tongxun_list: get('/api/teacherInfo/getTeacherNewList'),
  search_notice_list: get('/api/systemUniPushMessage/index'),
  /** notices of a group around, before or after a given one, the oldest first */
  location_content_list: get<NoticeCopy[]>('/sso-teacher#/teacher/teacherGroupInform/location_content_list'),
}
