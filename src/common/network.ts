import { watch } from 'vue'
import { tellOn, toast } from '@/platform/dialogs'
import { isLeading, openPage, pages, topPage, withQuery } from '@/platform/pages'

const page = '/pages/index/network'
const unreachable = '网络连接失败，请稍后再试'
const unanswered = '没有收到回复，重试前请先查看是否已经成功'

/** What a call was sent for, as it may matter when it fails: by then the user may have gone on. */
export interface Cause {
  /** the tap before it */
  tap: number
  /** the page that sent it, and where to */
  name: string
}
let taps = 0
/** the last tap on the way back from the help page; whatever was sent until the next one belongs to that way */
let returned = -Infinity
/** Calls that found no answer, until they find one: their pages say so themselves. */
const unheard = new Set<string>()
let opening: Promise<void> | undefined
addEventListener('click', () => taps++, true)
watch(
  topPage,
  (now, before) => {
    if (!now || !before) return
    const goesOnBack = now.depth < before.depth && taps <= returned + 1
    if (before.path === page || goesOnBack) returned = taps
  },
  { flush: 'sync' },
)

export function causeOf(url: string): Cause {
  const { path, query } = topPage() ?? {}
  return { tap: taps, name: JSON.stringify([path, query, url]) }
}

export const isHelping = () => topPage()?.path === page

/**
 * A call found no network. The help page opens for what somebody has just done. Whoever leaves it gets the page that they
 * wanted: what fails there again shows in its place.
 */
export async function onNetWork(cause?: Cause) {
  const isKnown = cause && (unheard.has(cause.name) || cause.tap <= returned)
  if (cause) unheard.add(cause.name)
  if (isHelping()) return
  // What the help page leads to lies above it.
  const isOpen = pages.some(({ path }) => path === page)
  if (!opening && (isKnown || isOpen || isLeading())) return toast(unreachable)
  await (opening ??= openPage(page).finally(() => (opening = undefined)))
}
/** What somebody filed may have arrived all the same: they hear it over the help page, and again on their form. */
export async function onLostReply(cause: Cause) {
  const form = topPage()!
  await onNetWork(cause)
  if (isHelping()) toast(unanswered)
  tellOn(form, unanswered)
}
export const onReply = ({ name }: Cause) => void unheard.delete(name)
/** The app has just been opened. */
export function forgetHelp() {
  returned = -Infinity
  unheard.clear()
}

/** The help page in place of one whose code cannot be fetched: from there that page is tried again. */
export function helpInstead(address: string) {
  if (isHelping()) toast(unreachable)
  return { to: withQuery(page, { url: address }) }
}
