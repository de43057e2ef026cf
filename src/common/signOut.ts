import { $api } from '@/common/request'
import { ask, toast, withMask } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { leaveIdentity, type Leaving } from './identity'

interface SignOut {
  /** fills in the phone number of the next sign-in */
  mobile?: string
  /** the WeChat link that led here */
  link?: object
}
const storedLink = () => ({ type: storage.get('obj')?.type, openid: storage.get('openid') })

/** Ends the sign-in. Whatever the service answers, the phone leaves it; a refusal is said on the sign-in page. */
export async function signOut(why: Leaving, { mobile, link = storedLink() }: SignOut = {}) {
  const call = { ...link, device_id: storage.get('deviceId'), code: storage.get('codeId') }
  const answered = $api('archivesApi.getlogout', call, { quiet: true, isLast: true }).catch(() => undefined)
  await leaveIdentity(why, mobile)
  void answered.then((answer) => answer && !answer.success && toast(answer.message))
}

export async function askToSignOut(why: Leaving, options?: SignOut) {
  if (await ask('退出提示', '您确定退出账号吗?')) await withMask('退出中...', () => signOut(why, options))
}
