import { watch } from 'vue'
import { isBusy, isMasked, tellOn, toast } from '@/platform/dialogs'
import { isLeading, type OpenPage, openPage, pages, topPage, withQuery } from '@/platform/pages'

const page = '/pages/index/network'
const unreachable = '网络连接失败，请稍后再试'
const unanswered = '没有收到回复，重试前请先查看是否已经成功'

/** What a call was sent for, as it may matter when it fails: by then the user may have gone on. */
export interface Cause {
  /** the tap before it */
  tap: number
  /** what had been typed by then */
  entry: number
  /** somebody waits for it behind the mask */
  isMasked: boolean
  page?: OpenPage
  /** the page that sent it, and where to */
  name: string
}
let taps = 0
let entries = 0
/**
 * The last tap on the way back from the help page, or before the phone was locked; whatever was sent until the next one
 * belongs to that way, or to nobody.
 */
let returned = -Infinity
/** Calls that found no answer, until they find one: their pages say so themselves. */
const unheard = new Set<string>()
let opening: Promise<void> | undefined
addEventListener('click', () => taps++, true)
addEventListener('input', () => entries++, true)
document.addEventListener('visibilitychange', () => (returned = taps))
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
  const page = topPage()
  const name = JSON.stringify([page?.path, page?.query, url])
  return { tap: taps, entry: entries, isMasked: isMasked(), page, name }
}
/** Whether somebody does nothing but wait for this call. */
function isAwaited({ tap, entry, isMasked: wasMasked, page }: Cause) {
  if (wasMasked) return isMasked()
  return page === topPage() && tap === taps && entry === entries && !isBusy()
}

export const isHelping = () => topPage()?.path === page

/**
 * A call found no network. The help page opens for whoever waits for it; others hear of it and go on. Whoever leaves it
 * gets the page that they wanted: what fails there again shows in its place.
 */
export async function onNetWork(cause?: Cause) {
  const isAside = cause && (unheard.has(cause.name) || cause.tap <= returned || !isAwaited(cause))
  if (cause) unheard.add(cause.name)
  if (isHelping()) return
  // What the help page leads to lies above it.
  const isOpen = pages.some(({ path }) => path === page)
  if (!opening && (isAside || isOpen || isLeading()))
    // Whoever has waited behind the mask may have put the phone away.
    return cause?.isMasked ? tellOn(topPage()!, unreachable) : toast(unreachable)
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
