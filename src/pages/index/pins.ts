import type { Id, MenuItem } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { storage } from '@/platform/storage'

export const MOST_PINS = 7

/** The home's menus: the pinned entries, then the school's first ones, as many as make seven. */
export function composeMenus(offered: MenuItem[], pins: MenuItem[]) {
  if (!pins.length || pins.length > MOST_PINS) return offered.slice(0, MOST_PINS)
  return [...pins, ...offered.slice(0, MOST_PINS - pins.length)]
}

/** Pins belong to a person: on a shared phone another one's do not count. */
export function pinsOf(teacher_id: Id | undefined): MenuItem[] {
  const owner = storage.get('teacherIdMenu')
  return owner !== undefined && isSame(owner, teacher_id) ? (storage.get('firstList') ?? []) : []
}
