import { type OpenPage, pages, topPage } from '@/platform/pages'

/**
 * How a page hands back to the form below it what was chosen there; both stay open meanwhile. After a reload another
 * form stands in its place, which has begun anew and waits for nothing.
 */
export function formBelow<T>() {
  let form: OpenPage | undefined
  let take: (chosen: T) => void
  return {
    /** Called on the form, before the page above it opens. */
    wait(then: typeof take) {
      form = topPage()
      take = then
    },
    isWaiting: () => !!form && pages.includes(form),
    give: (chosen: T) => take(chosen),
  }
}
export const begunAnew = '页面已重新加载，作业需要重新填写'
