import type { Id, MenuItem } from '@/common/types'
import { get } from '../endpoint'

interface AppVersion {
  version_name?: string
  version_code?: Id
  url?: string
  content?: string
}

export const common = {
  getMemus: get<{ name: string; menus: MenuItem[] }>('/api/teacherInfo/find_menus'),
  /** one of the school's lists of choices, by its `code`; `choicesOf` makes options of it */
  choices: get<{ key: Id; title: string }[]>('/system/dataDict/list'),
  appUpload: get<AppVersion | null>('/system/appVersionsUpgrade/latest_version'),
}
