import type { Option } from '@/common/types'
import { get, post, put } from '../endpoint'

export const trainApi = {
  list: get('/api/teacherTrain/index'),
  save: post('/api/teacherTrain/save'),
  read: get('/api/teacherTrain/read'),
  update: put('/api/teacherTrain/update'),
  yearList: get<Option[]>('/system/year/get_year'),
  termList: get<Option[]>('/system/year/get_year_term'),
}
