import type { IdentityRow } from '@/common/request/endpoints/user'
import { isSame } from '@/common/utils/same'
import { storage } from '@/platform/storage'

/** A notice about a child that a link brought, until the child's home has opened it. */
export function pendingNotice() {
  const noticeId = storage.get('noticeId')
  const noticeType = storage.get('noticeType')
  return noticeId && noticeType ? { noticeId, noticeType } : undefined
}

/** Whom it must concern where an account has a single child; of several, people choose. */
export function onlyChild(identities: IdentityRow[] = []) {
  const [first, ...others] = identities.filter(({ type }) => isSame(type, 2))
  return others.length ? undefined : first
}
