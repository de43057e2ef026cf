import type { Id, PagedList } from '@/common/types'
import { get, post } from '../endpoint'

/** Somebody from outside who comes to see a member of staff. */
export interface GuestRecord {
  id: Id
  name: string
  /** whom the guest comes to see */
  appointment?: string
  appointment_phone?: string
  date: string
  user_num: Id
  phone: string
  car_number: string
  matter: string
  remarks?: string
  school_id?: Id
}

export const visitorApi = {
  list: get<PagedList<GuestRecord>>('/sso/safetyGuest/index'),
  save: post('/sso/safetyGuest/save'),
}
