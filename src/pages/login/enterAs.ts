import type { LoginAnswer } from '@/common/request/endpoints/user'
import type { Id } from '@/common/types'
import { relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'

/** Goes on as the account that has just signed in; the route guard picks its home by the stored identity. */
export function enterAs({ type, app_user_id }: LoginAnswer, link: { is_menu?: Id; type?: Id }) {
  storage.set('obj', link)
  storage.set('typeVals', type)
  storage.set('typeVal', type)
  storage.set('appUserId', app_user_id)
  return relaunch('/pages/index/index')
}
