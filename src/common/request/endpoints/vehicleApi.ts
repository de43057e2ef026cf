import type { Id, Option, PagedList } from '@/common/types'
import { del, get, post, put, question } from '../endpoint'

/** Cars of one sort that somebody needs. */
export interface PrivateCarRow {
  type_name: string
  num: string
  else: string
}
/** A trip with a school car, or with private ones. */
export interface VehicleApplication {
  in_id: Id
  teacher?: { name: string } | null
  dept_name: string
  starting_place: string
  destination: string
  start_time: string
  end_time: string
  content: string
  remark: string
  /** how many cars */
  num: Id
  /** the school's car, or the private ones */
  data?: (Partial<PrivateCarRow> & { vehicle_id?: Id })[]
  vehicle_type_name?: string
  /** the school's car, where `data` is empty */
  type_name?: string
}

export const vehicleApi = {
  /** `type` 1: with a school car, 2: with private ones */
  list: get<PagedList<VehicleApplication>>('/api/teacherVehicle/index'),
  save: post('/api/teacherVehicle/save'),
  update: put('/api/teacherVehicle/update'),
  delete: del('/api/teacherVehicle/delete'),
  carList: get<(Option & { code: string })[]>('/api/teacherVehicleCar/list'),
  /** whether the car is free for the trip */
  verification: question('/api/teacherVehicle/verification'),
  carType: get<{ code: Id; name: string }[]>('/api/teacherVehicleType/list'),
}
