import { computed } from 'vue'
import type { Id, MenuItem } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { useAnswer } from './useAnswer'

/**
 * The menu entries of a module, by the id of its own entry.
 *
 *     const { menus, answer } = useModuleMenus(query.id)
 */
export function useModuleMenus(parent_id: Id | undefined) {
  const answer = useAnswer('user.module_menu', () => ({ parent_id }))
  const menus = computed(() => {
    const { module_state, data } = answer.data ?? {}
    return (isSame(module_state, 1) && (data as { menus?: MenuItem[] } | null)?.menus) || []
  })
  return { answer, menus }
}
