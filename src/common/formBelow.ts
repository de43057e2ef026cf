import { type OpenPage, pages, topPage } from '@/platform/pages'

/**
 * How a page hands back to the form below it what was chosen there; both stay open meanwhile. After a reload another
 * form stands in its place, which has begun anew and waits for nothing.
 *
 *     const studentsForm = formBelow<Id[]>()
 *     studentsForm.wait((ids) => (form.ids = ids)) // on the form, before it opens the other page
 *     if (studentsForm.isWaiting()) studentsForm.give(ids) // on that page
 */
export function formBelow<T>() {
  let form: OpenPage | undefined
  let take: (chosen: T) => void
  return {
    wait(then: typeof take) {
      form = topPage()
      take = then
    },
    isWaiting: () => !!form && pages.includes(form),
    give: (chosen: T) => take(chosen),
  }
}
export const begunAnew = '页面已重新加载，表单需要重新填写'
