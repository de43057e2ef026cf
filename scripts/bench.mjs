// Measures what a phone notices of the app's size, in a browser whose processor is slowed down four times.
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { installBrowser, needBrowser } from './browser.mjs'
import { installMissing } from './install.mjs'

const RUNS = 5

installMissing()
installBrowser()
const executablePath = needBrowser()

const { build, runnerImport } = await import('vite')
const { chromium } = await import('@playwright/test')
const dist = mkdtempSync(join(tmpdir(), 'quillora-'))
await build({ envDir: false, logLevel: 'error', build: { outDir: dist, emptyOutDir: true } })
const { createSchool } = (await runnerImport('./services/index.ts')).module
const { serveSchool } = (await runnerImport('./services/server.ts')).module
const server = await serveSchool(createSchool(), { dist })
const browser = await chromium.launch({ executablePath })

const runs = []
for (let run = 0; run < RUNS; run++) runs.push(await openTwoPages())
const median = (key) => runs.map((run) => run[key]).sort((a, b) => a - b)[RUNS >> 1]
console.info(
  `Sign-in page, first opening: ${Math.round(median('bytes') / 1000)} kB in ${median('requests')} requests`,
)
console.info(`Its form can be used after ${Math.round(median('form'))} ms`)
console.info(`A further page shows after ${Math.round(median('further'))} ms`)

await browser.close()
await server.close()
rmSync(dist, { recursive: true })

/** On a phone that has never seen the app. */
async function openTwoPages() {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await devTools.send('Network.enable')
  let bytes = 0
  let requests = 0
  devTools.on('Network.loadingFinished', ({ encodedDataLength }) => {
    bytes += encodedDataLength
    requests++
  })
  await page.addInitScript(() => {
    /** The time at which an element is there, drawn, and the page answers. */
    window.ready = async (selector) => {
      while (!document.querySelector(selector)) await new Promise(requestAnimationFrame)
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now()
    }
  })

  await page.goto(server.url)
  const form = await page.evaluate(() => window.ready('input[type=tel]'))
  await page.waitForLoadState('networkidle')
  const first = { bytes, requests, form }
  const further = await page.evaluate(async () => {
    const start = performance.now()
    location.hash = '/pages/login/userModal?status=2'
    return (await window.ready('[data-page="/pages/login/userModal"]')) - start
  })
  await context.close()
  return { ...first, further }
}
