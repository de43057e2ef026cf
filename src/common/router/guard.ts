import { $api } from '@/common/request'
import { isSame } from '@/common/utils/same'
import type { Redirect, Target } from '@/platform/pages'
import { recordFrom, withQuery } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { useUserStore } from '../store/modules/user'
import { isLoginFree } from './loginFree'

const home = '/pages/index/index'
const signIn: Redirect = { to: '/pages/login/login', replace: true }

/** They do without the record of their user. Whoever has none can still sign out, or write to the maker. */
const forAnybody = new Set([home, '/pages/index/myself', '/pages/index/about', '/pages/index/feedModal'])

/** Decides before a page opens whether it may, or what opens in its stead. */
export async function guard({ path, query }: Target): Promise<Redirect | false | void> {
  if (storage.get('tokenInfo')) {
    const id = storage.get('appUserId') ?? ''
    const kind = path === home ? Number(storage.get('typeVals')) : 0
    if (kind === 1) return { to: withQuery('/pages/index/changeRole', { id }) }
    if (kind === 3) return { to: withQuery('/pages/index/indexStuNew', { typeVal: 3, id }) }
    // Somebody who registers for a post has no home here; the school's link leads them back.
    if (Number.isNaN(kind) && storage.get('applyInfo')) return signIn
    return isLoginFree(path) || forAnybody.has(path) || (await useUserStore().meet()) ? undefined : false
  }
  if (isLoginFree(path)) return void storage.set('pathUrl', path)
  if (query.openid && query.school_id) return linkFromWeChat(query)
  if (isSame(query.typeVal, 3)) return { to: withQuery('/pages/index/indexStuNew', query), replace: true }
  return signIn
}

/** A link opened inside WeChat: whoever is bound to an account goes on, others sign in first. */
async function linkFromWeChat({ openid, school_id, menu_id = '', type }: Target['query']): Promise<Redirect> {
  const answer = await $api('user.getWx', { openid, school_id, type }).catch(() => undefined)
  storage.set('openid', openid)
  storage.set('obj', { school_id, menu_id, is_menu: answer?.data?.is_menu, type })
  const bound = answer?.data && answer.data.is_wx !== '' && Number(answer.data.is_wx ?? 1) !== 0
  return bound ? { to: home } : signIn
}

const keptRoutes = {
  '/pages/insure/collection/payment': 'from111',
  '/pages/insure/collection2/payment2': 'from113',
} as const

/** The purchase forms find their entries again in the address of the payment page, unless others have sent it. */
export function afterOpening({ path, query }: Target) {
  const key = keptRoutes[path as keyof typeof keptRoutes]
  const payer = recordFrom<{ openId: string }>(query.obj)?.openId
  if (key && isSame(payer, storage.get('openIds'))) storage.set(key, { path, query })
}
