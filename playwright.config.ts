import { availableParallelism, tmpdir } from 'node:os'
import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { needBrowser } from './scripts/browser.mjs'
import { timeZone } from './tests/support/timeZone.ts'

/** Where this run's build of the app goes: runs beside each other have one each. */
process.env.APP_BUILD ??= join(tmpdir(), `quillora-${process.pid}`)

export default defineConfig({
  testDir: 'tests/browser',
  globalSetup: './tests/browser/build.ts',
  fullyParallel: true,
  // By itself it would count processors that this run may not use.
  workers: Math.max(2, availableParallelism() >> 1),
  retries: process.env.CI ? 1 : 0,
  reporter: 'list',
  projects: [
    { name: 'phone setup', testMatch: 'phone/projects.setup.ts' },
    { name: 'browser', testIgnore: 'phone/**' },
    { name: 'phone', testMatch: 'phone/*.spec.ts', dependencies: ['phone setup'] },
  ],
  // Only a fault takes this long, also on a busy machine.
  timeout: 120_000,
  expect: { timeout: 30_000 },
  use: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: timeZone,
    // Every phone stands far away, until `context.setGeolocation` moves it.
    permissions: ['geolocation'],
    geolocation: { latitude: 0, longitude: 0 },
    // Otherwise it answers in the server's place as soon as a page has been open for a while.
    serviceWorkers: 'block',
    launchOptions: { executablePath: needBrowser() },
  },
})
