import type { Id } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { usePage } from '@/platform/pages'

export const memberRoles = [
  { id: 1, name: '群主' },
  { id: 2, name: '管理员' },
  { id: 3, name: '普通人员' },
]

/** The group whose members a page shows; only its owner changes anything. */
export function useGroup() {
  const { id, status, name = '' } = usePage().query
  return { id: id as Id | undefined, query: { id, status, name }, name, isOwner: isSame(status, 1) }
}
