import type { Id } from '@/common/types'

/** Who or what a check is about: a class with its class teacher, or a member of staff with the department. */
export interface Checked {
  level_division_id?: Id
  level_division_name?: string
  class_id?: Id
  class_name?: string
  department_id?: Id
  department_name?: string
  teacher_id?: Id
  teacher_name?: string
}
/** What a form says about a row, see `useRequired`. */
export type FieldOf = (name: keyof Checked) => object
