import type { Id } from '@/common/types'
import { get } from '../endpoint'

/** A teaching section of the day: its number and its time. */
export interface Section {
  id: Id
  name: string
}
interface CourseWeek {
  /** names the week's courses */
  id: Id
  week: string
}

export const courseShowApi = {
  getDefaultWeek: get<CourseWeek[]>('/api/classSchedule/default_week'),
  getSectionList: get<Section[]>('/api/classSchedule/section_list'),
  /** one list of course names for each day, Monday first */
  getDataList: get<string[][]>('/api/classSchedule/course_data_list'),
}
