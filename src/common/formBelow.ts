import { watch } from 'vue'
import { isKept, keepPage, type OpenPage, pages, topPage, useOwnPage } from '@/platform/pages'
import { merged } from './merged'

/**
 * How a page hands back to the form below it what was chosen there; both stay open meanwhile. Where the phone has closed
 * them, the form is made anew when the page closes, and takes what was chosen then.
 *
 *     const studentsForm = formBelow<Id[]>()
 *     studentsForm.wait((ids) => (form.ids = ids)) // on the form, after its `keep`
 *
 *     await studentsForm.give(ids, goBack) // on the page above it
 *
 * What the form lends that page to begin with, as a second argument of `wait`, is there in `lent()`. With it as the last
 * argument of `give` only what was changed there reaches the form, which may hold something newer by then.
 */
export function formBelow<T>(merge: (before: T, newest: T, here: T) => T = merged) {
  let form: OpenPage | undefined
  let take: (chosen: T) => void
  let lend: (() => T) | undefined
  /** what waits for a form that is made anew, and its page as soon as that shows */
  let left: { chosen: T; before?: T; page?: OpenPage } | undefined
  const isOpen = () => !!form && pages.includes(form) && form.depth + 1 === topPage()?.depth
  const hand = (chosen: T, before?: T) => take(before && lend ? merge(before, lend(), chosen) : chosen)
  return {
    /** The form waits whenever it shows: people also go forward to a page that they had left. */
    wait(then: typeof take, lends?: typeof lend) {
      const show = () => {
        form = topPage()
        take = then
        lend = lends
        if (left && (left.page ?? form) === form) hand(left.chosen, left.before)
        left = undefined
      }
      watch(useOwnPage().onTop, (onTop) => onTop && show(), { immediate: true })
    },
    isWaiting() {
      if (!isOpen()) return isKept((topPage()?.depth ?? 0) - 1)
      // It comes back with this page, though nobody may have changed it yet.
      keepPage(form!.key)
      return true
    },
    lent: () => (isOpen() ? lend?.() : undefined),
    async give(chosen: T, goBack: () => Promise<void>, before?: T) {
      // A form that begins anew holds nothing of what was there before.
      const isBack = isOpen() || isKept((topPage()?.depth ?? 0) - 1)
      left = isOpen() ? undefined : { chosen, before: isBack ? before : undefined }
      if (!left) hand(chosen, before)
      await goBack()
      if (left) left.page = topPage()
    },
  }
}
export const begunAnew = '页面已重新加载，表单需要重新填写'
