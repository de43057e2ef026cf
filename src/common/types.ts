/** What the services and many screens share; fields are those that screens read. */
export type Id = number | string

export interface ApiResponse<T = unknown> {
  /** 200 success, 1001 the token is invalid */
  code: number
  success: boolean
  message: string
  data: T
}

export interface PagedList<T> {
  items: T[]
  pageInfo: { total: number; currentPage: number; totalPage: number; type?: Id }
}

export interface UploadResult {
  /** path under the object store */
  url: string
  origin_name: string
}

export interface Option {
  id: Id
  name: string
}

export interface UserInfo {
  school_id?: Id
  teacher_id?: Id
  /** the system user id, under which a signature is kept */
  user_id?: Id
  department_id?: Id
  name?: string
  mobile?: string
  avatar?: string | null
  sex?: Id
  post_id_name?: string
  level_division_name?: string
  class_name?: string
  id_card_number?: string
  app_user_relevance_id?: Id
  school_ins_id?: Id
  student_id?: Id
  class_id?: Id
  teacher?: { id?: Id; name?: string; mobile?: string } | null
  teacher_class_num?: number
  class_sum?: number
}
