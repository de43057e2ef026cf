/*
 * Opens the app with no user given and expects the sign-in page.
 */
import { expect, test } from 'vitest'
import { openApp, path, sees } from './support/app'

test('without a token the sign-in page opens', async () => {
  await openApp()
  expect(path()).toBe('/pages/login/login')
  await sees('登录')
})
