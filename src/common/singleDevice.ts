import dayjs from 'dayjs'
import { watch } from 'vue'
import { person } from '@/common/person'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import { isNull } from '@/common/utils/text'
import { notice, sayWhenLate, toast } from '@/platform/dialogs'
import { isLeading, relaunch, topPage } from '@/platform/pages'
import { pushClientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { signOut } from './signOut'

const HERE = 1
const ELSEWHERE = 2
const UNKNOWN_PHONE = 3

/** No state when the service does not say: then its reason. */
async function askState(): Promise<{ state?: number; message?: string }> {
  const call = { device_id: storage.get('cid'), code: storage.get('codeId') }
  const { data, success, message } = await $api('archivesApi.userStateLogin', call)
  return isNull(data?.state) ? { message: success ? '' : message } : { state: Number(data!.state) }
}

/** Where the account is signed in; a phone that the service does not know is registered and asked about once more. */
async function findState(strict: boolean) {
  const isKnown = (state: number) => state === HERE || state === ELSEWHERE
  const first = await askState()
  const { state } = first
  if (state === undefined || isKnown(state) || (state !== UNKNOWN_PHONE && !strict)) return first
  storage.set('cid', await pushClientId())
  const second = await askState()
  return second.state === undefined || isKnown(second.state) ? second : {}
}

let turn = 0
/**
 * An account is used on one phone at a time: true when this one still holds the sign-in. Otherwise a notice says so
 * and leads to the sign-in page, as does a tap before anybody has signed in. Of several quick taps only the last one
 * goes on, and none once its page has been left or covered, if only for a moment.
 * @param strict a state that the app does not know is looked into, not passed
 */
export async function holdsSignIn({ strict = false } = {}): Promise<boolean> {
  const mine = ++turn
  if (!storage.get('tokenInfo')) {
    await relaunch('/pages/login/login')
    return false
  }
  const me = person()
  let isLeft = false
  const stop = watch(topPage, () => (isLeft = true), { flush: 'sync' })
  const { state, message } = await sayWhenLate(findState(strict), () => !isLeft).finally(stop)
  if (mine !== turn) return false
  if (state === ELSEWHERE) await tellAndSignOut(me)
  if (state === ELSEWHERE || isLeft || isLeading()) return false
  if (state === undefined) toast(message || '请稍后再试')
  return state !== undefined
}

/** Somebody else may go on here before the service answers, or before the notice has its turn. */
async function tellAndSignOut(me: ReturnType<typeof person>) {
  const time = dayjs().format('M-D H:mm')
  const isRead = await notice(
    '账号在其他设备登录',
    `你的Quillora账号${time}在另一台设备上登录。若非本人操作，你的账号可能已经泄露，请及时重新登录`,
    { cancel: false, stands: () => person() === me },
  )
  if (isRead) await signOut('elsewhere', { mobile: useUserStore().userInfo.mobile })
}
