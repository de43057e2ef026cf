/*
 * Combines the record calls built for `/api/teacherTrain` with lookups for the years and terms.
 */
import type { Option } from '@/common/types'
import { get } from '../endpoint'
import { recordCalls } from './staffRecords'

export const trainApi = {
  // trainings of the staff records
  ...recordCalls('/api/teacherTrain'),
  yearList: get<Option[]>('/system/year/get_year'),
  termList: get<Option[]>('/system/year/get_year_term'),
}
