/**
 * The open pages. The history knows which they are: each has an entry there with its key and depth, and `pages` follows.
 * Opening a page takes time (guard, code), and so does a move in the history, while people go on tapping. So:
 *
 * - `wishes` holds where each page is about to lead. A newer wish of the same page takes the place of the older one,
 *   which finds that out once its code is there, and is dropped.
 * - `moving` is the chain of our own moves in the history, one after another; every other move is the user's. Whoever is
 *   about to read or write the history waits for it.
 * - `turn` counts what has begun. A move of the user shows a page only if nothing newer has begun since.
 * - `closing` is the chain of pages that close themselves, so that a second tap on "back" finds its page closed.
 * - `covers` are dialogs and sheets. Over the first page they have an entry in the history, so that the back key closes
 *   them in place of the app.
 */
import { type Component, markRaw, shallowReactive } from 'vue'
import { forgetFrom } from './keep'
import { parseAddress, type Query, type Target, withQuery } from './address'
import type { Place, Trail } from './trail'

export interface OpenPage extends Place {
  path: string
  query: Query
  component: Component
}
/** `to` opens in a page's stead. */
export type Redirect = { to: string; replace?: boolean }
export interface StackOptions {
  trail: Trail
  /** the page that opens when the address names none */
  entry: string
  /** fetches a page's screen; nothing for a path that has none */
  screen(path: string): Promise<Component | undefined>
  /** whether a page may open: nothing lets it, false leaves the page on screen */
  guard?(target: Target): Promise<Redirect | false | void> | Redirect | false | void
  opened?(target: Target): void
  /** what opens in place of a page whose code cannot be fetched; nothing where the app is to load again */
  failed?(address: string): Promise<Redirect | undefined>
  reload?(): void
  /** back on the last page */
  leave?(): void
}
type Way = 'open' | 'replace' | 'finish' | 'relaunch'
/** Without a component the app loads again to show it. */
type Screen = Target & { component?: Component; replace: boolean }

/** All open pages, the one on screen last. */
export const pages: OpenPage[] = shallowReactive([])
export const topPage = () => pages.at(-1)

let options: StackOptions
const wishes = new Map<string | undefined, string>()
let turn = 0

const newKey = () => `${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 8)}`

/** Opens a page above the one on screen. Values of `query` are encoded here; addresses from the server go as they are. */
export const openPage = (url: string, query?: object) => navigate('open', withQuery(url, query))
/** Closes every page and opens this one. */
export const relaunch = (url: string, query?: object) => navigate('relaunch', withQuery(url, query))

/** How a page gives up its place: it closes with everything above it. Once it has closed, it moves nothing. */
export const placeOf = ({ key }: Pick<OpenPage, 'key'>) => ({
  /** Opens another page in place of this one. */
  replacePage: (url: string, query?: object) => navigate('replace', withQuery(url, query), key),
  /** What was entered here has been filed: opens what follows, also in place of the same page right below. */
  finish: (url: string, query?: object) => navigate('finish', withQuery(url, query), key),
  /** Resolves when the page below shows. */
  goBack(steps = 1) {
    const close = () => closePage(key, steps)
    return (closing = closing.then(close, close))
  },
})

let closing: Promise<void> = Promise.resolve()
async function closePage(key: string, steps: number) {
  await moving
  const page = findPage(key)
  if (!page) return
  // A link opened this page: nothing lies below it.
  if (!page.depth) return relaunch(options.entry)
  const depth = Math.max(page.depth - steps, 0)
  forgetFrom(depth + 1)
  await move(depth - here())
  await arrive()
}

/** A page is on its way: what opens by itself now would take its place. */
export const isLeading = () => wishes.has(topPage()?.key)

export async function startPages(given: StackOptions) {
  options = given
  pages.splice(0)
  backHooks.clear()
  covers.clear()
  wishes.clear()
  arrived?.()
  given.trail.onMove(() => options === given && moved())
  if (given.trail.place()?.isCover) await move(-1)
  await arrive()
}

const findPage = (key?: string) => pages.find((page) => page.key === key)
/** The depth at which the history stands; an address that was just typed lies above all pages. */
const here = () => options.trail.place()?.depth ?? (topPage()?.depth ?? -1) + 1

async function navigate(way: Way, url: string, from = topPage()?.key) {
  const wish = way + url
  // Two quick taps open one page.
  if (wishes.get(from) === wish || (way !== 'relaunch' && from && !findPage(from))) return
  if (way === 'relaunch') wishes.clear()
  wishes.set(from, wish)
  turn++
  const screen = await findScreen(url)
  await moving
  if (wishes.get(from) !== wish) return
  wishes.delete(from)
  const page = from ? findPage(from) : topPage()
  if (!screen || (from && !page && way !== 'relaunch')) return
  // Back on the entry page leaves the app, so nothing stays below it.
  const isFirst = !page || way === 'relaunch' || parseAddress(url).path === options.entry
  if (isFirst) return put(screen, 0)
  const below = pages.find(({ depth }) => depth === page.depth - 1)
  if (way === 'finish' && below?.path === screen.path) return put(screen, below.depth)
  await put(screen, page.depth + (way === 'open' && !screen.replace ? 1 : 0))
}

/**
 * Gives a screen its place, in the history too; the pages that stood there and above are closed. One that comes back has
 * a key already, and what it held.
 */
async function put(screen: Screen, depth: number, known?: string) {
  const key = known ?? newKey()
  // At the start others may lie below that the history alone knows.
  if (!known && pages.length) forgetFrom(depth)
  const { path, query, component } = screen
  const steps = depth - here()
  if (component) {
    const kept = pages.filter((page) => page.depth < depth).length
    for (const closed of pages.slice(kept)) backHooks.delete(closed.key)
    pages.splice(kept, Infinity, { key, depth, path, query, component: markRaw(component) })
    options.opened?.({ path, query })
  }
  const write = (how: 'push' | 'replace') => options.trail[how](withQuery(path, query), { key, depth })
  if (steps < 0) await move(steps, () => write('replace'))
  else write(steps ? 'push' : 'replace')
  if (!component) options.reload?.()
}

/** Follows the guard's redirects and fetches the screen, or the one that stands in for it. */
async function findScreen(url: string): Promise<Screen | undefined> {
  let target = parseAddress(url)
  let replace = false
  for (let redirects = 0; redirects < 10; redirects++) {
    let next = await options.guard?.(target)
    if (next === false) return
    if (!next) {
      const component = await options.screen(target.path).catch(() => null)
      if (component) return { ...target, replace, component }
      if (component === undefined)
        return void console.info(`${target.path} has no screen yet, or is missing in src/pages.ts`)
      next = await options.failed?.(withQuery(target.path, target.query))
      if (!next) return { ...target, replace }
    }
    target = parseAddress(next.to)
    replace ||= next.replace ?? false
  }
}

// --- the history moves ---

let moving: Promise<void> = Promise.resolve()
let arrived: (() => void) | undefined

/** Moves in the history without showing anything, one move after another. */
const move = (steps: number, then = () => {}) => (moving = moving.then(() => step(steps)).then(then))
const step = (steps: number) =>
  new Promise<void>((resolve) => {
    const late = setTimeout(() => arrived?.(), 500)
    arrived = () => {
      clearTimeout(late)
      arrived = undefined
      resolve()
    }
    options.trail.go(steps)
  })

async function moved() {
  if (arrived) return arrived()
  const top = topPage()
  const place = options.trail.place()
  if (top && place && place.depth < top.depth && keptByPage()) return move(top.depth - place.depth)
  if (top && covers.size && place?.key === top.key) return (keptByPage(), settleCover())
  await arrive()
}

/** Shows what the history points at: an open page, one to build again after a reload, or a typed address. */
async function arrive() {
  const mine = ++turn
  wishes.delete(topPage()?.key)
  const place = options.trail.place()
  const address = options.trail.address()
  const open = findPage(place?.key)
  if (open && !(await options.guard?.(open))) {
    if (mine === turn) pages.splice(pages.indexOf(open) + 1)
    return
  }
  const screen = await findScreen(address.length > 1 ? address : options.entry)
  if (mine !== turn) return
  if (screen) return put(screen, here(), open ? undefined : place?.key)
  // The page on screen stays.
  const top = topPage()
  if (top) await move(top.depth - here())
  else if (address) await navigate('relaunch', options.entry)
}

// --- the back key ---

type BackHook = () => boolean | void
const backHooks = new Map<string | undefined, Set<BackHook>>()

/**
 * What the back key does first while a page shows, or whichever page shows: a dialog lies over all of them.
 * Answering true keeps the page. The newest hook is asked first.
 */
export function onBackKey(hook: BackHook, pageKey?: string) {
  const hooks = backHooks.get(pageKey) ?? new Set()
  backHooks.set(pageKey, hooks.add(hook))
  const uncover = pageKey ? () => {} : coverPage()
  return () => {
    hooks.delete(hook)
    uncover()
  }
}

/** What lies over the page on screen. */
const covers = new Set<symbol>()
/** A question, a sheet or the mask lies over the page. */
export const isCovered = () => !!covers.size
/**
 * Below the first page a browser leaves the app. What lies over that page has an entry of its own in the history, so
 * that the back key closes it first.
 */
export function coverPage() {
  const cover = Symbol('cover')
  covers.add(cover)
  void settleCover()
  return () => void (covers.delete(cover) && settleCover())
}
function settleCover() {
  return (moving = moving.then(() => {
    const top = topPage()
    if (!top || top.depth) return
    const place = options.trail.place()
    if (place?.key !== top.key || !!place.isCover === !!covers.size) return
    if (place.isCover) return step(-1)
    options.trail.push(options.trail.address(), { key: top.key, depth: 1, isCover: true })
  }))
}
function keptByPage() {
  const keys = new Set([topPage()?.key, undefined])
  const hooks = [...keys].flatMap((key) => [...(backHooks.get(key) ?? [])])
  return hooks.reverse().some((hook) => hook() === true)
}
export async function pressBack() {
  if (keptByPage()) return
  const top = topPage()
  if (top?.depth) await placeOf(top).goBack()
  else options.leave?.()
}
