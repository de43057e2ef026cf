import type { ApplicationNumber } from '@/applications'
import type { Id, Option, PagedList } from '@/common/types'
import { get, post, put } from '../endpoint'

/** A record that a member of staff keeps in the own file: what all kinds share beside the fields of each. */
export interface StaffRecord {
  id: Id
  school_id: Id
  /** its approval, once started */
  in_id?: Id | null
  /** 1 not sent yet, 2 in approval, 3 agreed, 4 rejected */
  is_workflow_status?: number
  /** 1: its approval can be started */
  is_workflow_form?: number
  /** the `flow_type` of its approval */
  is_workflow_type?: ApplicationNumber | null
  year_id?: Id | null
  year_name?: string
  year_term_id?: Id | null
  year_term_name?: string
  year?: Option | null
  [field: string]: unknown
}

/** The four calls that every kind of record has. */
export const recordCalls = (path: string) => ({
  list: get<PagedList<StaffRecord>>(`${path}/index`),
  save: post(`${path}/save`),
  read: get<StaffRecord>(`${path}/read`),
  update: put(`${path}/update`),
})

export const experienceApi = recordCalls('/api/teacherJob')
export const familialApi = {
  ...recordCalls('/api/teacherFamily'),
  nationList: get<Option[]>('/sso-teacher#/teacher/teacherInfo/nation_list'),
}
export const patentApi = recordCalls('/api/teacherInvent')
export const paperApi = recordCalls('/api/teacherThesis')
export const taskApi = recordCalls('/api/teacherTask')
export const professionalApi = recordCalls('/api/teacherTitle')
export const honorApi = {
  ...recordCalls('/api/teacherCert'),
  awardsType: get<PagedList<Option>>('/sso-teacher#/system/awardsType/index'),
  awardsCate: get<PagedList<Option>>('/sso-teacher#/system/awardsCate/index'),
  cerType: get<PagedList<Option>>('/sso-teacher#/system/cerType/index'),
}
