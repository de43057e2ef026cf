import { tellOn, toast } from '@/platform/dialogs'
import { isLeading, openPage, topPage, withQuery } from '@/platform/pages'

const page = '/pages/index/network'
const unreachable = '网络连接失败，请稍后再试'
const unanswered = '没有收到回复，重试前请先查看是否已经成功'
let told = false
let opening: Promise<void> | undefined

export const isHelping = () => topPage()?.path === page

/**
 * A call found no network. The help page opens once; until a call has succeeded again, further failures only say so.
 */
export async function onNetWork() {
  if (isHelping()) return
  if (!opening && (told || isLeading())) return toast(unreachable)
  told = true
  await (opening ??= openPage(page).finally(() => (opening = undefined)))
}
/** What somebody filed may have arrived all the same: they hear it over the help page, and again on their form. */
export async function onLostReply() {
  const form = topPage()!
  await onNetWork()
  if (isHelping()) toast(unanswered)
  tellOn(form, unanswered)
}
export const networkIsBack = () => void (told = false)

/** The help page in place of one whose code cannot be fetched: from there that page is tried again. */
export function helpInstead(address: string) {
  if (isHelping()) toast(unreachable)
  return { to: withQuery(page, { url: address }) }
}
