import type { Option } from '@/common/types'
import { get } from '../endpoint'

export const classApi = {
  /** the classes that the signed-in teacher leads or teaches */
  list: get<(Option & { is_class_teacher?: number })[]>('/api/teacherInfo/teacher_class'),
}
