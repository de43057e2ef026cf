/*
 * Checks that the app still opens when its server is gone, answers wrongly, hangs or has moved on
 * to a newer build. `moodyServer` serves the built app, but lets the current `mood` replace the
 * answer to any request that is not for the school; tests swap the mood while pages are open.
 * Other tests damage the files the browser has cached. Most of this hinges on the service worker,
 * so tests wait until it controls the page before they break something.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import type { LocalSchool } from '../../services/index'
import { isForSchool, schoolListener } from '../../services/node'
import { appFiles } from '../../services/server'
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

const list = '/pages/leave/list'
// Without the worker there would be nothing to open the app from once the server is closed.
test.use({ serviceWorkers: 'allow' })

test('pages opened before open without the server', async ({ page, signIn, top, server }) => {
  await signIn(teacher)
  await top.getByText('请假', { exact: true }).tap()
  await top.getByText('请假列表', { exact: true }).tap()
  await expect(top.getByText('家中有事').first()).toBeVisible()
  // The phone keeps the app's files from now on.
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await server.close()
  await page.reload()
  await arrive(page, '/pages/index/network')
  // Goes back through the history, newest first, so the order is the reverse of how the pages were
  // opened.
  for (const path of [list, '/pages/index/teacherCommon', '/pages/index/index']) {
    await top.getByLabel('返回').tap()
    await arrive(page, path)
  }
  await expect(top.getByText('请假', { exact: true })).toBeVisible()
})

/**
 * What a server answers in place of a file: a page, the number of a failure, or a part of it, to be kept for a year;
 * with `true` nothing ever.
 */
type Mood = (path: string, isForWorker: boolean) => string | number | Buffer | boolean

/** The built app on a server that leads from / to /index.html and whose pages are always two days old. */
async function moodyServer(school: LocalSchool) {
  const answerCall = schoolListener(school)
  const files = appFiles(process.env.APP_BUILD!)
  // `Object.assign` below returns this very object, so setting `server.mood` changes what the
  // listener reads on the next request.
  const state = { mood: (() => false) as Mood }
  const server = createServer((request, response) => {
    // Calls to the school are answered normally in every mood.
    if (isForSchool(request.url)) return void answerCall(request, response)
    response.setHeader('date', new Date(Date.now() - 2 * 24 * 60 * 60 * 1000).toUTCString())
    // Browsers send `empty` for a `fetch` and `script` for a script tag. That tells copying by
    // code from loading by the page, though a `fetch` by the page itself looks the same as one by
    // the worker.
    const answer = state.mood(request.url!, request.headers['sec-fetch-dest'] === 'empty')
    // No answer and no end: the request keeps its connection until the server closes.
    if (answer === true) return
    // An empty Buffer is still an object and thus truthy, so an empty file can be sent. Of the
    // rest, 503 becomes the status, while a page is not a number and goes out with 200.
    if (answer instanceof Buffer)
      response
        .writeHead(200, { 'content-type': 'text/javascript', 'cache-control': 'max-age=31536000, immutable' })
        .end(answer)
    else if (answer)
      response.writeHead(Number(answer) || 200, { 'content-type': 'text/html' }).end(String(answer))
    else if (request.url === '/') response.writeHead(302, { location: '/index.html' }).end()
    else void files(request, response)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return Object.assign(state, {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    async close() {
      // Connections left hanging by a mood would otherwise keep `close` from finishing.
      server.closeAllConnections()
      await new Promise((closed) => server.close(closed))
    },
  })
}

/** The newest build that the phone keeps has got an empty file. */
const spoil = (page: Page, file: string) =>
  page.evaluate(async (file) => {
    // Cache names come in the order of creation, so the last is the newest.
    const [name] = (await caches.keys()).slice(-1)
    const empty = new Response('', { headers: { 'content-type': 'text/javascript' } })
    await (await caches.open(name!)).put(file, empty)
  }, file)

test('the app opens whatever the server did since the last time', async ({ page, top, school }) => {
  // Triples the time limit, as the app is opened many times here.
  test.slow()
  const server = await moodyServer(school)
  const opens = async (address = '') => {
    await page.goto(server.url + address)
    await expect(page.getByPlaceholder('请输入手机号')).toBeVisible()
  }
  const indexPage = readFileSync(`${process.env.APP_BUILD}/index.html`, 'utf8')
  const assets = readdirSync(`${process.env.APP_BUILD}/assets`).map((file) => `assets/${file}`)

  // A phone that kept the page in place of every script, and a server that still answers so.
  server.mood = () => '<link rel="icon" href="data:,">'
  // Caches belong to an origin, so a page of this server has to be open before anything can be put
  // into them.
  await page.goto(server.url)
  await page.evaluate(async (files) => {
    const cache = await caches.open(`${location.origin}/ before`)
    const headers = { 'content-type': 'text/html' }
    for (const file of files) await cache.put(file, new Response('<!doctype html>', { headers }))
  }, assets)
  let asked = false
  // Gives the page in place of a script to `fetch` alone; script tags still get the real files.
  // The assignment in the middle notes that a copy was tried.
  const copying: Mood = (path, isForWorker) =>
    path.startsWith('/assets/') && isForWorker && (asked = true) && indexPage
  server.mood = copying
  await opens()
  await expect.poll(() => asked).toBe(true)
  // A worker that could not copy proper files must not stay registered.
  await expect
    .poll(() => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration())))
    .toBe(false)

  server.mood = () => false
  await opens()
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  // Opened once more, now with the worker in control from the start.
  await opens()

  // A kept file that came empty is fetched anew, for later openings too.
  await spoil(
    page,
    assets.find((file) => file.includes('/info-'))!,
  )
  await page.evaluate(() => void (location.hash = '/pages/info/apply?school_id=86'))
  await top.getByText('刷新页面').tap()
  await arrive(page, '/pages/info/apply')
  // The start page is in the cache again, so the reload below tests the repaired state without
  // another tap.
  await expect.poll(() => page.evaluate(async () => !!(await caches.match('./')))).toBe(true)
  await page.reload()
  await arrive(page, '/pages/info/apply')

  // Names a script that the server does not have, as "assets/index-next-" and the rest of the
  // name, like a new page whose files have not arrived.
  const nextPage = indexPage.replaceAll('assets/index-', 'assets/index-next-')
  // First everything but the icon fails with 503; then a new page is announced while its scripts
  // come as HTML.
  const moods: Mood[] = [
    (path) => path !== '/favicon.svg' && 503,
    (path, isForWorker) => (path === '/index.html' ? nextPage : copying(path, isForWorker)),
  ]
  for (const mood of moods) {
    server.mood = mood
    await opens()
  }
  await server.close()
  await opens()
  await opens('index.html')
})

test('without a worker, too, an open app has its files when a newer build has taken them from the server', async ({
  page,
  school,
}) => {
  const server = await moodyServer(school)
  // Runs before any script of the page, so the app finds a browser without service workers.
  await page.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
  const fetched = new Set<string>()
  // Serves everything as usual and merely notes what was asked for.
  server.mood = (path) => {
    fetched.add(path)
    return false
  }
  await page.goto(server.url)
  const files = readdirSync(`${process.env.APP_BUILD}/assets`).map((file) => `/assets/${file}`)
  // The open page must fetch every built file by itself, including those of pages nobody has
  // opened.
  await expect.poll(() => files.filter((file) => !fetched.has(file))).toEqual([])
  // What the next page needs comes before the rest.
  const order = [...fetched]
  // A Set keeps the order of first insertion, so positions tell which request came earlier.
  expect(order.findIndex((path) => /shared-/.test(path))).toBeLessThan(order.indexOf('/worker.js'))
  // From here on the server has no assets, and the page opened next must do with those already
  // fetched.
  server.mood = (path) => path.startsWith('/assets/') && 404
  await page.evaluate(() => void (location.hash = '/pages/info/apply?school_id=86'))
  await arrive(page, '/pages/info/apply')
  await server.close()
})

/**
 * Tests that take the `signIn` fixture hide this locator behind their own parameter.
 */
const signIn = (page: Page) => page.getByPlaceholder('请输入手机号')
for (const { sent, file, size, times, opens } of [
  { sent: 'an empty file', file: /\/index-/, size: 0, times: 1, opens: true },
  { sent: 'half a file each time', file: /\/libraries-/, size: 9999, times: Infinity, opens: false },
]) {
  test(`a server that has sent ${sent}: the page starts once more and ${opens ? 'opens' : 'says what helps'}`, async ({
    context,
    school,
  }) => {
    const server = await moodyServer(school)
    let [openings, parts] = [0, 0]
    server.mood = (path) => {
      // The address `/` merely redirects, so counting this path counts each opening once.
      if (path === '/index.html') openings++
      // With `times` 1 the first request gets the cut file and the next the whole one; with
      // Infinity each gets the first 9999 bytes.
      return (
        file.test(path) && parts++ < times && readFileSync(process.env.APP_BUILD + path).subarray(0, size)
      )
    }
    const page = await context.newPage()
    await page.goto(server.url)
    await expect(opens ? signIn(page) : page.getByText('应用还没有打开')).toBeVisible()
    // Exactly one new start: without it the first case would stay broken, and with more the second
    // could reload for ever.
    expect(openings).toBe(2)
    await server.close()
  })
}

test('the app opens by itself when the phone has kept half of its code', async ({ context, server }) => {
  const page = await context.newPage()
  await page.goto(server.url)
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await page.evaluate(async () => {
    const [name] = await caches.keys()
    const { src } = document.querySelector<HTMLScriptElement>('script[type=module]')!
    // The open brace makes the script fail to parse, so none of it runs.
    const half = new Response('function start() {', { headers: { 'content-type': 'text/javascript' } })
    await (await caches.open(name!)).put(src, half)
  })
  await page.reload()
  await expect(signIn(page)).toBeVisible()
})

test('the app punches by itself again when the phone has kept half of that code', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(teacher)
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  const punch = readdirSync(`${process.env.APP_BUILD}/assets`).find((file) => file.startsWith('punch-'))!
  await page.evaluate(async (file) => {
    const [name] = await caches.keys()
    const half = new Response('function punch() {', { headers: { 'content-type': 'text/javascript' } })
    await (await caches.open(name!)).put(`assets/${file}`, half)
  }, punch)
  const rule = '/teacher/teacherPunchRuleData/punch_fond'
  // Signing in may have asked for the rule already, so later requests are counted from here.
  const before = school.sent(rule).length
  await page.reload()
  // On meeting the broken code the app drops the kept start page, which is the sign to wait for.
  // This load has sent no request for the rule; the next one does.
  await expect.poll(() => page.evaluate(async () => !!(await caches.match('./')))).toBe(false)
  expect(school.sent(rule)).toHaveLength(before)
  await page.reload()
  await expect.poll(() => school.sent(rule).length).toBeGreaterThan(before)
})

for (const isKept of [false, true])
  test(`after a new build a tap leads on though old files never come, ${isKept ? 'also those kept' : 'none kept'}`, async ({
    context,
    school,
  }) => {
    const server = await moodyServer(school)
    const page = await context.newPage()
    // The same journey without a worker, where nothing is kept that could be spoiled.
    if (!isKept)
      await page.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
    await page.goto(server.url)
    await expect(signIn(page)).toBeVisible()
    if (isKept) {
      await page.waitForFunction(() => navigator.serviceWorker.controller)
      const assets = readdirSync(`${process.env.APP_BUILD}/assets`)
      await spoil(page, `assets/${assets.find((file) => file.startsWith('info-'))}`)
    }
    const newer = readFileSync(`${process.env.APP_BUILD}/index.html`, 'utf8').replaceAll(
      '/index-',
      '/index-next-',
    )
    // Once to see whether there is a new build, and once to open it.
    let openings = 0
    // Set after the first load, so counting starts at zero. The first request for the page gets
    // the newer one; from the second on all answers are normal, and until then files asked for by
    // code hang.
    server.mood = (path, isAsked) => {
      if (path === '/index.html') openings++
      if (openings > 1) return false
      if (path === '/index.html') return newer
      // They take every connection that a browser has.
      return (isAsked && path.startsWith('/assets/')) || (/info-/.test(path) && 404)
    }
    await page.evaluate(() => void (location.hash = '/pages/info/apply?school_id=86'))
    await arrive(page, '/pages/info/apply')
    // The tap must have led to a real new start, not just to a look at the page.
    expect(openings).toBeGreaterThan(1)
    await server.close()
  })
