import { settings } from '@/settings'
import { isInsideWeChat, systemName } from './system'

/** Opens WeChat by its own kind of address; false when this phone does not react, since it has none. */
export function openWeChat(address = 'weixin://'): Promise<boolean> {
  if (!systemName()) return Promise.resolve(false)
  return new Promise((resolve) => {
    const done = (left: boolean) => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', hidden)
      resolve(left)
    }
    const hidden = () => document.visibilityState === 'hidden' && done(true)
    const timer = setTimeout(() => done(false), 1500)
    document.addEventListener('visibilitychange', hidden)
    location.href = address
  })
}

/** Opens a page of a mini program in its released version. */
export function openMiniProgram(id: string, path: string, query: string) {
  const place = new URLSearchParams({ appid: id, path, query, env_version: 'release' })
  return id ? openWeChat(`weixin://dl/business/?${place}`) : Promise.resolve(false)
}

/** A value that the app was opened with, before or behind the "#" of its address. */
export const openedWith = (key: string) =>
  new URLSearchParams(location.href.split(/[?#]/).slice(1).join('&')).get(key) || undefined

/**
 * Where WeChat, without asking the user, finds out who they are. It leads back to a page of ours, whose address then
 * has a `code` that the services can exchange once for the user's openid.
 */
export function signInAddress(appId: string, page: string) {
  const query = {
    appid: appId,
    redirect_uri: `${settings.webUrl}#${page}`,
    response_type: 'code',
    scope: 'snsapi_base',
    state: '1',
  }
  return `${settings.weChat.signIn}?${new URLSearchParams(query)}#wechat_redirect`
}

interface Bridge {
  invoke(name: string, parameters: object, done: (result: { err_msg: string }) => void): void
}
declare global {
  var WeixinJSBridge: Bridge | undefined
}

/** What WeChat's browser lets a page do; it may come late. Other browsers have none. */
async function findBridge() {
  if (!globalThis.WeixinJSBridge && isInsideWeChat()) {
    await new Promise<void>((resolve) => {
      document.addEventListener('WeixinJSBridgeReady', () => resolve(), { once: true })
      setTimeout(resolve, 3000)
    })
  }
  return globalThis.WeixinJSBridge
}
export const canPay = async () => !!(await findBridge())

/** Lets the user pay an order with what the service answered for it; gives WeChat's own word for what came of it. */
export async function pay(order: Record<string, string>) {
  const bridge = await findBridge()
  const names = ['appId', 'timeStamp', 'nonceStr', 'package', 'paySign', 'signType']
  const parameters = Object.fromEntries(names.map((name) => [name, order[name]]))
  return new Promise<{ err_msg: string }>((resolve) =>
    bridge!.invoke('getBrandWCPayRequest', parameters, resolve),
  )
}
