import type { Page } from '@playwright/test'
import { builtPages } from '../support/builtPages'
import { expect, type test as pageTest } from './support'

/** It opens when calls or screens cannot be fetched, and so never during the walk. */
const failure = 'pages/index/network'
const paths = builtPages().filter((path) => path !== failure)

/** Pages that one test opens above each other. */
const STRETCH = 25

/** Opens every page as somebody. */
export function walk(test: typeof pageTest, who: string, phone: string) {
  for (let from = 0; from < paths.length; from += STRETCH) {
    test(`${who} can open the pages from ${paths[from]}`, async ({ page, signIn, top }) => {
      const settled = watchCalls(page)
      const code: string[] = []
      // The automatic punch follows the first page by itself, whichever that is.
      const isCode = /\/(?!punch)[^/]*\.(js|css)$/
      page.on('request', (request) => void (isCode.test(request.url()) && code.push(request.url())))
      // Whoever has not been found out yet would leave the payment for WeChat.
      await page.addInitScript(() => {
        // Documents in frames may keep nothing.
        if (window.top === window && origin !== 'null') sessionStorage.setItem('openIds', '"guardian"')
      })
      await signIn(phone)
      await settled()
      for (const path of paths.slice(from, from + STRETCH)) {
        code.length = 0
        await page.evaluate((address) => void (location.hash = address), `/${path}`)
        await settled()
        expect(await top.getAttribute('data-page'), path).not.toBe(`/${failure}`)
        expect(code.length, `${path} needs ${code}`).toBeLessThanOrEqual(3)
      }
    })
  }
}

/** Gives a function that waits until all calls are answered and no other follows. */
function watchCalls(page: Page) {
  let open = 0
  let last = 0
  const count = (by: number) => () => {
    open += by
    last = Date.now()
  }
  page.on('request', count(1)).on('requestfinished', count(-1)).on('requestfailed', count(-1))
  return async () => {
    last = Date.now()
    while (open || Date.now() - last < 60) await page.waitForTimeout(10)
  }
}
