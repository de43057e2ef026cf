import type { Option } from '@/common/types'
import { get } from '../endpoint'

export const gradeResultApi = {
  getLevelDivision: get<(Option & { alias_name: string })[]>(
    '/sso-student#/basics/classManagement/get_level_division',
  ),
}
