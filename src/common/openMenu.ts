import { openPage } from '@/platform/pages'
import type { MenuItem } from './types'

/** What a tap on a menu entry of the staff opens: its page, or the page of its module. */
export function openMenu({ id, route }: MenuItem) {
  return route ? openPage(route, { systemMenuId: id }) : openPage('/pages/index/teacherCommon', { id })
}
