/*
 * Drives the page stack through its exported functions and checks three things: the paths in
 * pages, the address and depth kept by the trail, and whether leave was called. A fresh start runs
 * before each test, and a test that needs other options or another first address calls start
 * again, which replaces trail and leave. Where two moves overlap, a promise can hold one screen
 * back until the test lets it arrive, so that the outcome does not hang on timing.
 */
import type { Component } from 'vue'
import { beforeEach, expect, type Mock, test, vi } from 'vitest'
import {
  memoryTrail,
  openPage,
  pages,
  placeOf,
  pressBack,
  relaunch,
  startPages,
  withQuery,
} from '@/platform/pages'
import { onBackKey, type StackOptions } from '@/platform/pages/stack'

const screens = new Set(['/home', '/form', '/picker', '/list', '/login'])
const component: Component = {}
let trail: ReturnType<typeof memoryTrail>
let leave: Mock<() => void>

/**
 * The given options are spread last and so win over the defaults. A non-empty address makes the
 * trail begin at that page, as if a link had opened it.
 */
async function start(options: Partial<StackOptions> = {}, address = '') {
  trail = memoryTrail(address)
  leave = vi.fn<() => void>()
  await startPages({
    trail,
    entry: '/home',
    screen: async (path) => (screens.has(path) ? component : undefined),
    leave,
    ...options,
  })
}
/** What the page on screen does with its place. */
const top = () => placeOf(pages.at(-1)!)
/**
 * Reads from the bottom of the stack to the top and leaves out queries: /home?id=1 shows as /home.
 */
const paths = () => pages.map((page) => page.path).join(' ')
const settle = () => new Promise((done) => setTimeout(done, 20))

beforeEach(() => start())

test('pages open above each other, replace the one on screen, or close all others', async () => {
  await openPage('/form?type=1', { text: '50% & "a"+b', row: { id: 7 }, none: undefined })
  expect(pages.at(-1)!.query).toEqual({ type: '1', text: '50% & "a"+b', row: '{"id":7}' })
  await openPage('/picker')
  expect(paths()).toBe('/home /form /picker')
  const form = pages[1]!.key
  await top().goBack()
  expect([paths(), pages[1]!.key]).toEqual(['/home /form', form])
  await top().replacePage('/list')
  expect(paths()).toBe('/home /list')
  await relaunch('/login')
  expect(paths()).toBe('/login')
  await pressBack()
  expect(leave).toHaveBeenCalled()
})

test('nothing stays below the entry page, and a page that a link opened goes back to it', async () => {
  await openPage('/form')
  await openPage('/picker')
  // The entry page takes the picker's place at depth 2, but /home and /form below it must go too,
  // which brings the depth to 0.
  await top().replacePage('/home?id=1')
  expect([paths(), trail.place()!.depth]).toEqual(['/home', 0])
  await start({}, '/form')
  await top().goBack()
  expect(paths()).toBe('/home')
})

test('the same address opened again, or replaced by itself, is a new page', async () => {
  await openPage('/form')
  await openPage('/form')
  expect(paths()).toBe('/home /form /form')
  const before = pages[2]!.key
  await top().replacePage('/form')
  expect(pages[2]!.key).not.toBe(before)
  await relaunch('/form')
  expect(paths()).toBe('/form')
})

test('two quick taps open one page, and a later choice overtakes a page still loading', async () => {
  let arrive = (_screen: Component) => {}
  const slow = new Promise<Component>((resolve) => (arrive = resolve))
  await start({ screen: async (path) => (path === '/list' ? slow : component) })
  await Promise.all([openPage('/form'), openPage('/form')])
  expect(paths()).toBe('/home /form')

  const overtaken = openPage('/list')
  await relaunch('/login')
  arrive(component)
  await overtaken
  expect(paths()).toBe('/login')
})

test('two quick taps on back close one page', async () => {
  await openPage('/form')
  await openPage('/picker')
  // Both calls go through the picker's own place. Once it has closed, the second call must not
  // take the form along.
  const { goBack } = top()
  await Promise.all([goBack(), goBack()])
  await settle()
  expect([paths(), trail.address()]).toEqual(['/home /form', '/form'])
})

test('a page gives up its own place with everything above it, and once it has closed it moves nothing', async () => {
  let arrive = (_screen: Component) => {}
  const slow = new Promise<Component>((resolve) => (arrive = resolve))
  await start({ screen: async (path) => (path === '/list' ? slow : component) })
  await openPage('/form')
  const form = placeOf(pages[1]!)
  await openPage('/network')
  const filed = form.replacePage('/list')
  await top().goBack()
  expect(paths(), 'the list is still on its way').toBe('/home /form')
  arrive(component)
  await filed
  expect([paths(), trail.address(), trail.place()!.depth]).toEqual(['/home /list', '/list', 1])

  // The list stands where the form was, so the form's place is out of date and neither call may
  // move anything.
  await Promise.all([form.replacePage('/form'), form.goBack()])
  expect(paths()).toBe('/home /list')
  const list = placeOf(pages[1]!)
  await openPage('/picker')
  await openPage('/picker')
  // The list lies below two pickers; going back from it closes the three together and leaves
  // /home.
  await list.goBack()
  expect([paths(), trail.address()]).toEqual(['/home', '/home'])
})

test('what follows a filing takes the place of the form, and of the same page right below it', async () => {
  await openPage('/list?type=1')
  await openPage('/form')
  const form = top()
  // Right below the form lies /list?type=1, the same path that follows. Both give way to one new
  // /list with type 2, so three pages become two.
  await form.finish('/list', { type: 2 })
  expect([paths(), pages[1]!.query.type, trail.address()]).toEqual(['/home /list', '2', '/list?type=2'])
  await form.finish('/list')
  expect(pages[1]!.query.type, 'a closed form moves nothing').toBe('2')

  await openPage('/picker')
  await openPage('/form')
  await top().finish('/list')
  expect(paths(), 'another page below stays').toBe('/home /list /picker /list')
  await top().goBack()
  expect(trail.address()).toBe('/picker')
})

test.each([
  { way: 'replaced', go: () => top().replacePage('/list', { id: '1&2' }), before: '/home /login' },
  { way: 'opened', go: () => openPage('/list', { id: '1&2' }), before: '/home /form /login' },
  { way: 'relaunched', go: () => relaunch('/list', { id: '1&2' }), before: '/login' },
])('a page whose code cannot be fetched has another in its place: $way', async ({ go, before }) => {
  const failed = vi.fn(async (url: string) => ({ to: withQuery('/login', { url }) }))
  // Just the first fetch of /list fails, so the later attempt, with the url kept in the query of
  // /login, succeeds. The id 1&2 has to survive being a query inside a query.
  const list = vi.fn(() => Promise.resolve(component)).mockRejectedValueOnce(Error('offline'))
  await start({ failed, screen: async (path) => (path === '/list' ? list() : component) })
  await openPage('/form')
  await go()
  expect([paths(), trail.place()!.depth]).toEqual([before, pages.length - 1])
  await top().replacePage(pages.at(-1)!.query.url!)
  expect([paths(), pages.at(-1)!.query]).toEqual([before.replace('/login', '/list'), { id: '1&2' }])
})

test('where the app has to load again for a page, it finds that page in its place', async () => {
  const reload = vi.fn()
  await start({
    reload,
    screen: async (path) => (path === '/list' ? Promise.reject(Error()) : component),
  })
  await openPage('/form')
  await openPage('/picker')
  await relaunch('/list')
  expect([trail.address(), trail.place()!.depth]).toEqual(['/list', 0])
  expect(reload).toHaveBeenCalledOnce()
})

test('a path without a screen opens nothing and changes nothing', async () => {
  vi.spyOn(console, 'info').mockImplementation(() => {})
  await openPage('/later')
  expect(paths()).toBe('/home')
  expect(trail.address()).toBe('/home')
})

test('the guard redirects, in place of the page on screen when it says so', async () => {
  let signedIn = true
  const free = new Set(['/login', '/home'])
  await start({
    guard: ({ path }) => (signedIn || free.has(path) ? undefined : { to: '/login', replace: true }),
  })
  await openPage('/form')
  await openPage('/picker')
  signedIn = false
  // The redirect replaces the picker, so /login stands above /form. Going back then puts /form
  // before the guard, which refuses it as well, and /login takes its place.
  await openPage('/list')
  expect(paths()).toBe('/home /form /login')
  await top().goBack()
  expect(paths(), 'a page below that is no longer admitted').toBe('/home /login')
  await top().goBack()
  expect(paths()).toBe('/home')
})

test('after a reload the page stands alone and those below are built again on the way back', async () => {
  await openPage('/form?id=3')
  await openPage('/picker')
  const reloaded = trail
  // A second start on the same trail acts as a reload: the pages in memory are gone while the
  // trail keeps its entries.
  await startPages({ trail: reloaded, entry: '/home', screen: async () => component, leave })
  expect(paths()).toBe('/picker')
  await top().goBack()
  expect([paths(), pages[0]!.query.id]).toEqual(['/form', '3'])
  reloaded.go(1)
  await expect.poll(paths, { message: 'the browser goes forward' }).toBe('/form /picker')
})

test('the back key first closes what lies over the page', async () => {
  await openPage('/form')
  let open = true
  // While open is true, the expression sets it to false and yields true, which uses up the key.
  // The next press gets false and closes the page.
  onBackKey(() => open && !(open = false), pages[1]!.key)
  await pressBack()
  expect([paths(), open]).toEqual(['/home /form', false])
  open = true
  // This moves the trail itself, past pressBack. The layer closes and the address has to return to
  // /form, because the page has stayed.
  trail.go(-1)
  await expect
    .poll(() => [open, trail.address()], { message: "the browser's own back button" })
    .toEqual([false, '/form'])
  expect(paths()).toBe('/home /form')
  await pressBack()
  expect(paths()).toBe('/home')
})
