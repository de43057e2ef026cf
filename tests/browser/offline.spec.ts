import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { LocalSchool } from '../../services/index'
import { isForSchool, schoolListener } from '../../services/node'
import { appFiles } from '../../services/server'
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

const list = '/pages/leave/list'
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
  for (const path of [list, '/pages/index/teacherCommon', '/pages/index/index']) {
    await top.getByLabel('返回').tap()
    await arrive(page, path)
  }
  await expect(top.getByText('请假', { exact: true })).toBeVisible()
})

/** What a server answers in place of a file: a page or the number of a failure. */
type Mood = (path: string, isForWorker: boolean) => string | number | false

/** The built app on a server that leads from / to /index.html and whose pages are always two days old. */
async function moodyServer(school: LocalSchool) {
  const answerCall = schoolListener(school)
  const files = appFiles(process.env.APP_BUILD!)
  const state = { mood: (() => false) as Mood }
  const server = createServer((request, response) => {
    if (isForSchool(request.url)) return void answerCall(request, response)
    response.setHeader('date', new Date(Date.now() - 2 * 24 * 60 * 60 * 1000).toUTCString())
    const answer = state.mood(request.url!, request.headers['sec-fetch-dest'] === 'empty')
    if (answer) response.writeHead(Number(answer) || 200, { 'content-type': 'text/html' }).end(String(answer))
    else if (request.url === '/') response.writeHead(302, { location: '/index.html' }).end()
    else void files(request, response)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return Object.assign(state, {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    async close() {
      server.closeAllConnections()
      await new Promise((closed) => server.close(closed))
    },
  })
}

test('the app opens whatever the server did since the last time', async ({ page, top, school }) => {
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
  await page.goto(server.url)
  await page.evaluate(async (files) => {
    const cache = await caches.open(`${location.origin}/ before`)
    const headers = { 'content-type': 'text/html' }
    for (const file of files) await cache.put(file, new Response('<!doctype html>', { headers }))
  }, assets)
  let asked = false
  const copying: Mood = (path, isForWorker) =>
    path.startsWith('/assets/') && isForWorker && (asked = true) && indexPage
  server.mood = copying
  await opens()
  await expect.poll(() => asked).toBe(true)
  await expect
    .poll(() => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration())))
    .toBe(false)

  server.mood = () => false
  await opens()
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await opens()

  // A kept file that does not run is fetched anew, for later openings too.
  await page.evaluate(async (files) => {
    const [name] = (await caches.keys()).slice(-1)
    const broken = new Response('throw new Error()', { headers: { 'content-type': 'text/javascript' } })
    await (
      await caches.open(name!)
    ).put(
      files.find((file) => file.includes('/info-'))!,
      broken,
    )
  }, assets)
  await page.evaluate(() => void (location.hash = '/pages/info/apply?school_id=86'))
  await top.getByText('刷新页面').tap()
  await arrive(page, '/pages/info/apply')
  await expect.poll(() => page.evaluate(async () => !!(await caches.match('./')))).toBe(true)
  await page.reload()
  await arrive(page, '/pages/info/apply')

  const nextPage = indexPage.replaceAll('assets/index-', 'assets/index-next-')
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
  await page.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
  const fetched = new Set<string>()
  server.mood = (path) => {
    fetched.add(path)
    return false
  }
  await page.goto(server.url)
  const files = readdirSync(`${process.env.APP_BUILD}/assets`).map((file) => `/assets/${file}`)
  await expect.poll(() => files.filter((file) => !fetched.has(file))).toEqual([])
  // What the next page needs comes before the rest.
  const order = [...fetched]
  expect(order.findIndex((path) => /shared-/.test(path))).toBeLessThan(order.indexOf('/worker.js'))
  server.mood = (path) => path.startsWith('/assets/') && 404
  await page.evaluate(() => void (location.hash = '/pages/info/apply?school_id=86'))
  await arrive(page, '/pages/info/apply')
  await server.close()
})
