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
  appUpload: get<AppVersion | null>('/system/appVersionsUpgrade/latest_version'),
}
