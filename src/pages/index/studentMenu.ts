import type { Id, MenuItem } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { openPage, relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { openMiniProgram } from '@/platform/wechat'
import { settings } from '@/settings'
import { menuMore } from '@/static/img'

/** What a tap on a menu of students and parents opens. */
export function openStudentMenu({ id, type, url, route }: MenuItem) {
  if (!storage.get('tokenInfo')) return relaunch('/pages/login/login')
  if (type === 'N') return openPage('/pages/entry/index', { id })
  // The companion mini program shows these addresses.
  if (url) return openMiniProgram(settings.weChat.miniProgram, 'index/webvieews/webvieews', `url=${url}`)
  if (route) return openPage(route)
}

/** What the school offers students and parents; in state 1 the answer holds another menu. */
export const offered = <T>(answer: { module_state: Id; data: unknown } | null | undefined) =>
  isSame(answer?.module_state, 1) ? [] : ((answer?.data ?? []) as T[])

/** The home's last entry: it leads to all the others. */
export const withMore = (menus: MenuItem[] | null | undefined): MenuItem[] =>
  menus?.length
    ? [
        ...menus,
        {
          id: 4753,
          name: '查看更多',
          code: 'files',
          type: 'M',
          route: '/pages/index/studentMore',
          bg_icon: menuMore,
        },
      ]
    : []
