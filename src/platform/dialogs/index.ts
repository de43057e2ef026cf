import {
  closeDialog,
  closeToast,
  showDialog,
  showFailToast,
  showLoadingToast,
  showSuccessToast,
  showToast,
} from 'vant'
import { watch } from 'vue'
import 'vant/es/toast/style'
import 'vant/es/dialog/style'
import { keepAgain } from '../pages/keep'
import { isCovered, onBackKey, type OpenPage, pages, topPage } from '../pages/stack'

interface ToastLook {
  duration?: number
  icon?: 'success' | 'fail'
  /** away from the middle, where the user goes on typing */
  position?: 'top'
}
/** Two seconds are enough for ten characters, and ten for any text. */
const readingTime = (text: string) => Math.min(Math.max(2000, 1000 + text.length * 100), 10_000)
/** A millisecond more or less: a text that is said again only begins its time anew with another duration. */
let odd = 0

/** A short text that does not block the page. */
export function toast(message: string, { duration, icon, position }: ToastLook = {}) {
  if (!message) return
  masked = false
  const show = icon === 'success' ? showSuccessToast : icon === 'fail' ? showFailToast : showToast
  // While something is being sent the page stays covered, with the mask again afterwards.
  show({
    message,
    duration: (duration ?? readingTime(message)) + (odd = 1 - odd),
    position: position ?? 'middle',
    wordBreak: 'break-word',
    onClose: resumeMask,
  })
}

/** Says that work without a mask goes on, as soon as that takes a moment, unless nobody waits for it any more. */
export function sayWhenLate<T>(work: Promise<T>, isAwaited = () => true) {
  const late = setTimeout(() => isAwaited() && toast('加载中...'), 800)
  return work.finally(() => clearTimeout(late))
}

/** What concerns one page: whoever has gone on to another one or locked the phone hears of it when they come back. */
export function tellOn(page: OpenPage, message: string) {
  if (document.visibilityState === 'hidden')
    return document.addEventListener('visibilitychange', () => tellOn(page, message), { once: true })
  if (topPage() === page) return toast(message)
  const stop = watch(topPage, (top) => {
    if (top === page || !pages.includes(page)) stop()
    if (top === page) tellOn(page, message)
  })
}

let masked = false
/** The loading mask; whatever the page, one shows at a time. */
export function showMask(message = '') {
  masked = true
  showLoadingToast({ message, forbidClick: true, duration: 0 })
}
export function hideMask() {
  if (masked) closeToast()
  masked = false
}

const running = new Set<string>()
/**
 * Does a piece of work under the loading mask. The text is also its lock: while work with the same text runs, other
 * work is left out and answers nothing, so that a second tap files nothing. Work within work needs a text of its own.
 */
export async function withMask<T>(message: string, work: () => Promise<T>): Promise<T | undefined> {
  if (running.has(message)) return
  running.add(message)
  document.body.classList.add('working')
  showMask(message)
  // The back key waits as well: the page that the work leads to would open in place of another.
  const release = onBackKey(() => true)
  try {
    return await work()
  } finally {
    release()
    running.delete(message)
    document.body.classList.toggle('working', !!running.size)
    if (!running.size) {
      hideMask()
      keepAgain()
    }
  }
}

/** Somebody waits for what they have sent or asked for. */
export const isMasked = () => !!running.size

/** Covers the page again whose work goes on. */
export const resumeMask = () => void (running.size && showMask([...running].at(-1)))

const fields =
  'input:not([readonly]):not([type=checkbox]):not([type=radio]), textarea:not([readonly]), [contenteditable=true]'
/** Somebody is typing, or answers what lies over the page. */
export const isBusy = () => isCovered() || !!document.activeElement?.matches(fields)

/**
 * All that opens by itself waits until it takes nothing out of anybody's hands, and then looks whether it still holds:
 *
 *     if (await untilFree(() => isMissing())) await ask(…)
 */
export async function untilFree(stands = () => true) {
  // A field that goes with its page tells nobody.
  while (stands() && isBusy()) await new Promise((resolve) => setTimeout(resolve, 300))
  return stands()
}

interface Question {
  confirmText?: string
  cancelText?: string
  /** false: a notice that can only be confirmed; one of a single page the back key closes, too */
  cancel?: boolean
}

let close: (answer?: boolean) => void = () => {}

/** Answers nothing when another dialog takes the place of this one. */
function show(
  title: string,
  text: string,
  { confirmText = '确定', cancelText = '取消', cancel = true }: Question,
  canGoBack = cancel,
) {
  close()
  return new Promise<boolean | undefined>((resolve) => {
    const release = onBackKey(() => {
      if (canGoBack) close(false)
      return true
    })
    close = (answer) => {
      close = () => {}
      asker = undefined
      release()
      closeDialog()
      resolve(answer)
    }
    showDialog({
      title,
      message: text,
      confirmButtonText: confirmText,
      cancelButtonText: cancelText,
      showCancelButton: cancel,
      closeOnPopstate: false,
    }).then(
      () => close(true),
      () => close(false),
    )
  })
}

/** The page that asks; its question goes with it. */
let asker: OpenPage | undefined
watch(topPage, (page) => asker && asker !== page && close(false), { flush: 'sync' })

/** Asks the user; true when confirmed. The back key cancels, and so do the next question and the next page. */
export async function ask(title: string, text = '', question: Question = {}) {
  const answer = show(title, text, question, true)
  asker = topPage()
  return (await answer) ?? false
}

interface Notice extends Question {
  /** whether it is still true; otherwise it ends with the page on screen */
  stands?(): boolean
}
/**
 * Says or asks what concerns no single page, such as a new version: it waits until nobody is busy, stays whatever page
 * opens, and comes back after a question that took its place.
 */
export async function notice(title: string, text = '', question: Notice = {}) {
  const { stands = () => true } = question
  while (await untilFree(stands)) {
    const asked = show(title, text, question)
    const stop = watch(topPage, () => stands() || close(), { flush: 'sync' })
    const answer = await asked
    stop()
    if (answer !== undefined) return answer && stands()
  }
  return false
}
