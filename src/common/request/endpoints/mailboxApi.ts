import type { Id, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** A letter from a family to the principal. */
export interface Letter {
  id?: Id
  name: string
  title: string
  /** 1 waiting, 2 being handled, others handled */
  state: Id
  state_name: string
  phone: string
  content: string
  /** what has come of it */
  feedback?: string | null
}

export const mailboxApi = {
  save: post('/sso-student#/student/studentSuggestionBox/save'),
  student_index: get<PagedList<Letter>>('/sso-student#/student/studentSuggestionBox/student_index'),
}
