import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import { ask } from '@/platform/dialogs'
import { pushClientId } from '@/platform/push'
import { storage } from '@/platform/storage'
import { signInKeys, signOut } from './signOut'

const HERE = 1
const ELSEWHERE = 2
const UNKNOWN_PHONE = 3

/** Nothing when the answer does not say. */
async function askState() {
  const call = { device_id: storage.get('cid'), code: storage.get('codeId') }
  const { data } = await $api('archivesApi.userStateLogin', call)
  return data ? Number(data.state) : undefined
}

/**
 * An account is used on one phone at a time: true when this one still holds the sign-in. Otherwise a notice says so
 * and leads to the sign-in page.
 * @param strict a state that the app does not know is looked into, not passed
 */
export async function holdsSignIn({ strict = false } = {}): Promise<boolean> {
  let state = await askState()
  if (state === undefined) return false
  const isKnown = () => state === HERE || state === ELSEWHERE
  if (state === UNKNOWN_PHONE || (strict && !isKnown())) {
    storage.set('cid', await pushClientId())
    state = await askState()
    if (!isKnown()) return false
  }
  if (state !== ELSEWHERE) return true
  await tellAndSignOut()
  return false
}

async function tellAndSignOut() {
  const now = new Date()
  const time = `${now.getMonth() + 1}-${now.getDate()} ${now.getHours()}:${String(now.getMinutes()).padStart(2, '0')}`
  await ask(
    '账号在其他设备登录',
    `你的Quillora账号${time}在另一台设备上登录。若非本人操作，你的账号可能已经泄露，请及时重新登录`,
    { cancel: false },
  )
  await signOut({ forget: signInKeys, mobile: useUserStore().userInfo.mobile })
}
