// Measures what a phone notices of the app's size against a bare page: processor slowed down four times, 9 Mbit/s,
// 150 ms to the server. The machine's other work counts in both, so ratios say more than times.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installBrowser, needBrowser } from './browser.mjs'
import { installMissing } from './install.mjs'

const RUNS = Number(process.env.RUNS) || 7
const ROWS = 1000

installMissing()
installBrowser()
const executablePath = needBrowser()

const { build, runnerImport } = await import('vite')
const { chromium } = await import('@playwright/test')
const dist = mkdtempSync(join(tmpdir(), 'quillora-'))
await build({ envDir: false, logLevel: 'error', build: { outDir: dist, emptyOutDir: true } })
writeFileSync(join(dist, 'bare.html'), '<!doctype html><title>bare</title><button class="bare">OK</button>')

const load = async (file) => (await runnerImport(file)).module
const { createSchool } = await load('./services/index.ts')
const { serveSchool } = await load('./services/server.ts')
const { signedIn } = await load('./tests/support/signIn.ts')
const school = createSchool()
const server = await serveSchool(school, { dist })
const { origin } = new URL(server.url)
const browser = await chromium.launch({ executablePath })

const times = {}
const note = (what, time) => (times[what] ??= []).push(time)
const measure = async (what, ...opening) => {
  const { page, time } = await open(...opening)
  note(what, time)
  return page
}
const menu = '.card button'
for (let run = 0; run < RUNS; run++) {
  const stranger = await newPhone()
  await measure('bare', stranger, 'bare.html', '.bare')
  await measure('sign-in', stranger, '', 'input[type=tel]')
  await stranger.close()

  const teacher = await newPhone(await signedIn('13800000001', origin, fetch))
  await idle(await measure('home', teacher, '', menu))
  // Once, the browser keeps what it has compiled; every later opening finds that.
  await idle(await measure('home again', teacher, '', menu))
  await idle(await measure('home later', teacher, '', menu))
  await measure('bare', teacher, 'bare.html', '.bare')
  const home = await measure('home later', teacher, '', menu)
  await idle(home)
  note('further page', await furtherPage(home))
  // It takes half a minute each time.
  if (run < 3) note('frame', await longestFrame(home))
  await teacher.close()
}

const median = (what) => times[what].sort((a, b) => a - b)[times[what].length >> 1]
const bare = median('bare')
const ratio = (what) =>
  `${(median(what) / bare).toFixed(1)} times a bare page (${Math.round(median(what))} ms)`
console.info(`A bare page with a button: ${Math.round(bare)} ms`)
console.info(`Sign-in page:              ${ratio('sign-in')}`)
console.info(`Home, first opening:       ${ratio('home')}`)
console.info(`Home, second opening:      ${ratio('home again')}`)
console.info(`Home, every later one:     ${ratio('home later')}`)
console.info(`A further page:            ${Math.round(median('further page'))} ms after the tap`)
console.info(`A list of ${ROWS} rows:      no frame over ${Math.round(median('frame'))} ms while it scrolls`)

await browser.close()
await server.close()
rmSync(dist, { recursive: true })

/** A phone that has never seen the app. */
async function newPhone(stored = {}) {
  const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value: JSON.stringify(value) }))
  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    storageState: { cookies: [], origins: [{ origin, localStorage }] },
  })
  await phone.addInitScript(() => {
    /** The time at which an element is there, drawn, and the page answers. */
    window.ready = async (selector) => {
      while (!document.querySelector(selector)) await new Promise(requestAnimationFrame)
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now()
    }
  })
  return phone
}

/** Somebody opens the app; gives the page with the time after which it can be used. */
async function open(phone, path, selector) {
  for (const former of phone.pages()) await former.close()
  const page = await phone.newPage()
  const devTools = await phone.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devTools.send('Network.enable')
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 9e6 / 8,
    uploadThroughput: 9e6 / 8,
  })
  await page.goto(server.url + path, { waitUntil: 'commit' })
  return { page, time: await page.evaluate((what) => window.ready(what), selector) }
}

/** The page's calls are answered, and the phone keeps the app's files. */
async function idle(page) {
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await page.waitForLoadState('networkidle')
}

function furtherPage(page) {
  return page.evaluate(async () => {
    const start = performance.now()
    const menus = [...document.querySelectorAll('.card button')]
    menus.find((menu) => menu.textContent.trim() === '请假').click()
    return (await window.ready('[data-page]:not(.covered):not([data-page="/pages/index/index"])')) - start
  })
}

/** Scrolls down through a list that loads its pages on the way, and up again. */
async function longestFrame(page) {
  const list = '/work/process/my_list'
  const title = (number) => `第${number + 1}份申请`
  const row = (number) => ({ id: number, in_id: number, title: title(number), form_name: '请假', state: 0 })
  const answer = ({ params }) => ({
    data: {
      items: Array.from({ length: 10 }, (_, index) => row((params.page - 1) * 10 + index)),
      pageInfo: { total: ROWS, currentPage: Number(params.page), totalPage: ROWS / 10 },
    },
  })
  for (let rows = 0; rows < ROWS + 20; rows += 10) school.next(list, answer)
  await page.evaluate(() => (location.hash = '/pages/workflow/list'))
  await page.getByText(title(0), { exact: true }).waitFor()
  return page.evaluate(
    async (last) => {
      const cards = document.querySelector('.page:not(.covered)').getElementsByClassName('card')
      let area = cards[0].parentElement
      while (!/auto|scroll/.test(getComputedStyle(area).overflowY)) area = area.parentElement
      let longest = 0
      let before = await new Promise(requestAnimationFrame)
      const scroll = async (step, isThere) => {
        while (!isThere()) {
          area.scrollBy(0, step)
          const now = await new Promise(requestAnimationFrame)
          longest = Math.max(longest, now - before)
          before = now
        }
      }
      await scroll(120, () => cards[cards.length - 1].textContent.includes(last))
      await scroll(-120, () => area.scrollTop <= 0)
      return longest
    },
    title(ROWS - 1),
  )
}
