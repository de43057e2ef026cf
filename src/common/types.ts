/** What the services and many screens share; fields are those that screens read. */
export type Id = number | string

export interface ApiResponse<T = unknown> {
  /** 200 success, 1001 the token is invalid */
  code: number
  success: boolean
  message: string
  /** null when there is nothing to tell, also after a success */
  data: T | null
}

export interface PagedList<T> {
  /** missing in an empty answer, or null, as `pageInfo` is */
  items?: T[]
  pageInfo?: { total: number; currentPage: number; totalPage: number; type?: Id }
}

export interface UploadResult {
  /** path under the object store */
  url: string
}

export interface Option {
  id: Id
  name: string
}

/** One field of a form that the server describes; `ma-form` draws it. */
export interface FormField {
  /** the key of its value */
  name_code: string
  alias_name: string
  /** the kind: input, select, date, upload … */
  select_code?: string
  is_required?: number | boolean
  is_mobile_disabled?: number | boolean
  placeholder?: string
  title?: string
  select_data?: FormOption[] | null
  /** where the options come from */
  path_url?: string | null
  /** the fields whose options depend on this one */
  cascader_item?: string[] | null
  max_num?: number
  prop_value?: unknown
  /** set by a screen that wants to hear of a choice */
  callback?(option: Partial<FormOption>): unknown
}
export interface FormOption extends Option {
  children?: FormOption[]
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
  /** what a member of staff may do: "is-phone" shows phone numbers */
  codes?: string[]
  level_division_name?: string
  class_name?: string
  id_card_number?: string
  app_user_relevance_id?: Id
  school_ins_id?: Id
  student_id?: Id
  class_id?: Id
  /** a student's class teacher, by name */
  teacher?: string | null
  teacher_class_num?: number
  class_sum?: number
}

/** Somebody who registers for a post; while they do, they are the signed-in user. */
export interface Applicant extends UserInfo {
  /** of their registration */
  id?: Id
  phone?: string
  school_name?: string
  /** 2 may register, 1 has registered, 3 may correct it after a rejection */
  is_ok?: Id
  /** the registration's approval */
  in_id?: Id | null
}

/** An entry of a menu; every menu comes from the services. */
export interface MenuItem {
  id: Id
  name: string
  /** complete address of the picture */
  bg_icon: string
  /** the picture of a selected tab */
  bg_icon2?: string | null
  /** the page to open, possibly with a query */
  route?: string | null
  /** "N": opens the page with its sub-menus */
  type?: string
  /** student side: an address that the companion mini program shows */
  url?: string | null
  /** sub-menus of a module: the screen that the module page embeds */
  conpomtent_name?: string | null
  code?: Id | null
  /** kept with a pinned entry */
  isChose?: boolean
}
export interface MenuGroup {
  name: string
  children: MenuItem[]
}
