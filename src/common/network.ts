import { toast } from '@/platform/dialogs'
import { isLeading, openPage, topPage, withQuery } from '@/platform/pages'

const page = '/pages/index/network'
const unreachable = '网络连接失败，请稍后再试'
let told = false
let opening = false

export const isHelping = () => topPage()?.path === page

/**
 * A call found no network. The help page opens once; until a call has succeeded again, further failures only say so.
 */
export function onNetWork() {
  if (opening || isHelping()) return
  if (told || isLeading()) return toast(unreachable)
  told = opening = true
  void openPage(page).finally(() => (opening = false))
}
export const networkIsBack = () => void (told = false)

/** The help page in place of one whose code cannot be fetched: from there that page is tried again. */
export function helpInstead(address: string) {
  if (isHelping()) toast(unreachable)
  return { to: withQuery(page, { url: address }) }
}
