import { isKept, keepPage, type OpenPage, pages, topPage } from '@/platform/pages'

/**
 * How a page hands back to the form below it what was chosen there; both stay open meanwhile. Where the phone has closed
 * them, the form is made anew when the page closes, and takes what was chosen then.
 *
 *     const studentsForm = formBelow<Id[]>()
 *     studentsForm.wait((ids) => (form.ids = ids)) // on the form, before it opens the other page
 *     studentsForm.resume((ids) => (form.ids = ids)) // on the form, after its `keep`
 *
 *     await studentsForm.give(ids, goBack) // on that page
 */
export function formBelow<T>() {
  let form: OpenPage | undefined
  let take: (chosen: T) => void
  /** what waits for a form that is made anew, and its page as soon as that shows */
  let left: { chosen: T; page?: OpenPage } | undefined
  const isOpen = () => !!form && pages.includes(form)
  return {
    wait(then: typeof take) {
      form = topPage()
      keepPage(form?.key)
      take = then
    },
    resume(then: typeof take) {
      if (left && (left.page ?? topPage()) === topPage()) then(left.chosen)
      left = undefined
    },
    isWaiting: () => isOpen() || isKept((topPage()?.depth ?? 0) - 1),
    async give(chosen: T, goBack: () => Promise<void>) {
      left = isOpen() ? undefined : { chosen }
      if (!left) take(chosen)
      await goBack()
      if (left) left.page = topPage()
    },
  }
}
export const begunAnew = '页面已重新加载，表单需要重新填写'
