import type { Id, Option } from '@/common/types'
import { get, post, question } from '../endpoint'

/** A node of a period's items. */
export interface MaterialItemNode {
  /** opens what lies below it, or its material */
  top_id: Id
  name: string
  /** 1 leads to items below it, 0 takes material itself */
  is_children: number
  /** 1 scored, 2 not yet */
  score_info_state: number
  /** 1 takes material from the user, 2 can only be looked at */
  is_submit: number
  /** 1 files were handed in, 2 none */
  is_path_file: number
  children?: MaterialItemNode[] | null
}
export interface MaterialLevel {
  data?: MaterialItemNode[] | null
  /** leads one level up; below 0 at the top */
  parent_id: number
  /** the user's total */
  score?: number | string | null
}

/** What the user handed in for an item, and what it brought. */
export interface MaterialItemDetail {
  /** of the score's record; the item's own is `top_id` */
  id: Id
  name: string
  is_submit: number
  /** 1 may be changed, 2 is locked */
  submit: number
  /** 1 open, 2 scored */
  state: number
  me_remark?: string | null
  path_file?: string[] | null
  uploading_msg?: string | null
  uploading_img?: string | null
  /** which records can be added; nothing where none can */
  record_id?: Id | null
  record_count?: number | null
  record_name?: string | null
  mark?: number | string | null
  average?: number | string | null
  highest_mark?: number | string | null
  minimum_mark?: number | string | null
  /** rich text */
  opinion?: string | null
  score_standard?: string | null
}

export interface ArchiveRecord {
  id: Id
  name: string
  created_at: string
}
/** Some of the user's records, and which of them belong to an item. It goes back with all that it came with. */
export interface ArchiveCategory {
  id: Id
  name: string
  record?: Id[] | null
  record_names?: ArchiveRecord[] | null
}

export const assessmentApi = {
  getTree: get<MaterialLevel>('/api/teacherAssess/index'),
  /** the periods, by what they are wanted for */
  getSecondly: get<Option[]>('/sso-teacher#/teacher/teacherAssessSecondly/list_secondly_time'),
  read: get<MaterialItemDetail>('/api/teacherAssess/read'),
  addInfo: post('/sso-teacher#/teacher/teacherAssessScoreInfo/uploadFile'),
  recordList: get<ArchiveCategory[]>('/api/teacherAssess/record_list'),
  readList: get<ArchiveRecord[]>('/api/teacherAssess/record_read_list'),
  /** `type` 2 submits a period */
  submit_state: post('/api/teacherAssess/submit_state'),
}
/** Without `type` it says whether the period may be submitted. */
export const submitState = question<{ submit_state: number }>(assessmentApi.submit_state.url)
