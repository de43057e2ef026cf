/*
 * Checks what the back key does when something lies over the page: it waits while a form is being
 * sent, and it closes a notice before it leaves a page.
 */
import { expect, test } from 'vitest'
import { notice, withMask } from '@/platform/dialogs'
import { openPage, placeOf, pressBack, topPage } from '@/platform/pages'
import { openApp, openPaths } from '../support/app'
import { teacher } from '../support/people'

const [home, form, list] = ['/pages/index/index', '/pages/leave/apply', '/pages/leave/list']

test('while a form is being sent, the back key waits like every other tap', async () => {
  await openApp(home, { as: teacher })
  await openPage(form)
  let answer = () => {}
  const sent = withMask('提交中', async () => {
    // Hands `resolve` out as `answer`, so the sending lasts until the test ends it.
    await new Promise<void>((resolve) => (answer = resolve))
    await placeOf(topPage()!).replacePage(list)
  })
  await pressBack()
  expect(openPaths()).toEqual([home, form])
  answer()
  await sent
  expect(openPaths()).toEqual([home, list])
  // The list took the place of the form, so one step leads home.
  await pressBack()
  expect(openPaths()).toEqual([home])
})

test('the back key first closes a notice, whichever page shows by then', async () => {
  await openApp(home, { as: teacher })
  const answer = notice('发现新版本')
  await openPage(form)
  await pressBack()
  // Closing by the back key answers the notice with `false` and leaves the pages alone.
  expect([await answer, openPaths()]).toEqual([false, [home, form]])
  await pressBack()
  expect(openPaths()).toEqual([home])
})
