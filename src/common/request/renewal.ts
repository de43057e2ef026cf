import { leaveIdentity } from '@/common/identity'
import { onNetWork } from '@/common/network'
import { isForGuests, isLoginFree } from '@/common/router/loginFree'
import { isSame } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'
import { type HttpAnswer, sendCall } from '@/platform/http'
import { relaunch, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { settings } from '@/settings'
import { type Reply, bodyOf, messageOf, RequestFailure, type UploadOptions } from './request'

const isInvalid = (answer: Reply) => isSame(bodyOf(answer)?.code, 1001)
const isRefused = (answer: Reply) => answer.statusCode === 401 || isInvalid(answer)
/** False when the service itself failed: that says nothing about the token. */
const isAnswered = (answer: HttpAnswer) =>
  answer.statusCode === 500
    ? ![501, 404, undefined].some((code) => isSame(bodyOf(answer)?.code, code))
    : // A gateway refuses without a body of the service.
      answer.statusCode === 401 || (answer.statusCode === 200 && !!bodyOf(answer))

/** False once somebody else signed in, or the account signed out or changed its identity. */
export function isStillValid(token: string | undefined) {
  const stored = storage.get('tokenInfo')
  return !!token && !!stored && [stored, storage.get('formerToken')].includes(token)
}

/** A new token for one that a service refused; nothing when there was no answer. */
async function askForToken(token: string) {
  const header = { 'content-type': 'application/json', Authorization: `Bearer ${token}` }
  const answer = await sendCall({
    url: `${settings.services.dev}/api/Auth/accountTokenLogin`,
    method: 'POST',
    header,
  })
  return isAnswered(answer)
    ? { ...(bodyOf(answer)?.data as { is_token?: unknown; token?: string }) }
    : undefined
}

type Renewal = 'done' | 'refused' | 'unanswered'
let running: Promise<Renewal> | undefined

async function renew(token: string): Promise<Renewal> {
  const data = await askForToken(token)
  // Somebody signed out or changed the identity meanwhile, or another tab of the browser was quicker.
  const isOvertaken = () => storage.get('tokenInfo') !== token
  if (isOvertaken()) return 'done'
  if (!data) return 'unanswered'
  // The token is still good: true, or 1 from older services.
  if (Number(data.is_token) === 1) return 'done'
  if (!data.token) {
    // A quicker tab may be about to store the new one.
    await new Promise((stored) => setTimeout(stored, 300))
    return isOvertaken() ? 'done' : 'refused'
  }
  storage.set('formerToken', token)
  storage.set('tokenInfo', data.token)
  return 'done'
}

/** Tabs of a browser renew one after another: the token that the first one got serves them all. */
function renewAlone(token: string): Promise<Renewal> {
  // Without https a browser has no locks.
  if (!navigator.locks) return renew(token)
  return new Promise((resolve) => {
    void navigator.locks.request('renewal', async () => {
      const renewal = storage.get('tokenInfo') === token ? renew(token) : 'done'
      resolve(renewal)
      await renewal
      // The next tab sees the new token a moment later.
      await new Promise((seen) => setTimeout(seen, 100))
    })
  })
}

/** The token that took the place of a refused one; nothing where none did, and then the user has been told. */
async function renewedToken(token: string, { custom: { quiet, isAside }, cause }: Reply['config']) {
  if (storage.get('tokenInfo') === token) {
    running ??= renewAlone(token).finally(() => (running = undefined))
    const renewal = await running
    if (renewal === 'refused' && !quiet) signOutOf(token)
    if (renewal === 'unanswered' && !quiet && !isAside) void onNetWork(cause)
    if (renewal !== 'done') return
  }
  return isStillValid(token) ? storage.get('tokenInfo') : undefined
}

/**
 * Sees to an answer that refused the call's token: renews the token once for all calls refused meanwhile and sends
 * each once more, so that its caller gets the answer it waits for.
 */
export async function withValidToken(
  answer: Reply,
  token: string | undefined,
  again: (token?: string) => Promise<Reply>,
): Promise<Reply> {
  if (!isRefused(answer)) return answer
  const { quiet, isQuestion, isLast } = answer.config.custom
  const path = topPage()?.path ?? ''
  if (!token) {
    if (!quiet && !storage.get('tokenInfo') && !isLoginFree(path)) void relaunch('/pages/login/login')
    // What could not be loaded, the page says itself.
    else if (!quiet && !isQuestion) tell(answer)
    throw new RequestFailure(answer)
  }
  const renewed = isLast ? (await askForToken(token))?.token : await renewedToken(token, answer.config)
  if (!renewed) {
    const isGuest = !quiet && !storage.get('tokenInfo') && isForGuests(path)
    if (isGuest) return withValidToken(await again(), undefined, again)
    throw new RequestFailure(answer)
  }
  const second = await again(renewed)
  if (!isRefused(second)) return second
  if (!quiet) {
    if (isInvalid(second)) signOutOf(renewed)
    if (!isInvalid(second) || isForGuests(path)) tell(second)
  }
  throw new RequestFailure(second)
}

/** The services no longer know the token: the first call that learns it leads to the sign-in page. */
function signOutOf(token: string) {
  if (storage.get('tokenInfo') === token) void leaveIdentity('refused')
}

/** Whoever has sent something waits for a word. */
function tell(answer: Reply) {
  const { say = toast, filePath } = answer.config as Partial<UploadOptions>
  say(messageOf(answer) || (filePath ? '上传失败' : '操作失败，请稍后重试'))
}
