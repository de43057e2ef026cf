import { configure, fireEvent, getQueriesForElement, screen, waitFor } from '@testing-library/dom'
import type { App } from 'vue'
import { afterEach, expect, vi } from 'vitest'
import { closeDialog, closeToast } from 'vant'
import { showPerson } from '@/common/person'
import { type StorageKey, type Stored, storage } from '@/platform/storage'
import { memoryTrail, pages, topPage } from '@/platform/pages'
import { start } from '@/start'
import { createSchool } from '../../services/index.ts'
import { setClock, usualTime } from './clock'
import { signedIn } from './signIn'

configure({ asyncUtilTimeout: 30000, getElementError: (message) => new Error(message ?? '') })

export type School = ReturnType<typeof createSchool>
export let school: School
let app: App | undefined
/** the browser's history; `go(-1)` is an edge swipe */
export let trail: ReturnType<typeof memoryTrail>

/** Opens the real app on a page, with a fresh school behind it, signed in with a phone number when one is given. */
export async function openApp(address = '', { as, keep = false }: { as?: string; keep?: boolean } = {}) {
  await closeWhole()
  if (!keep) [localStorage, sessionStorage].forEach((store) => store.clear())
  if (!keep || !school) school = createSchool()
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) => school.fetch(new Request(url, init)))
  if (as) await actAs(as)
  trail = memoryTrail(address)
  await launch()
  return school
}
/** The phone has closed the page, and opens it again: only the history and what is stored are left. */
export async function reload() {
  await closeWhole()
  await launch()
  await settled()
}
async function launch() {
  // Toasts and dialogs keep their place in the document from one app to the next.
  document.querySelector('#app')?.remove()
  document.body.append(Object.assign(document.createElement('div'), { id: 'app' }))
  app = await start(document.querySelector('#app')!, trail)
}
async function closeWhole() {
  closeApp()
  // The last app's history may still be on its way.
  await new Promise((arrived) => setTimeout(arrived, 10))
  // Dialogs and toasts on their way out would still be found by their texts.
  const left = () => [...document.querySelectorAll('.van-dialog, .van-toast')].filter(isVisible)
  await waitFor(() => {
    // One that waited for its turn may come only now.
    closeDialog()
    expect(left()).toHaveLength(0)
  })
}
/** Goes on as the person with this phone number. */
export async function actAs(phone: string) {
  put(await signedIn(phone, location.origin, school.fetch))
  showPerson()
}
function closeApp() {
  app?.unmount()
  app = undefined
  closeToast(true)
  closeDialog()
}
setClock(usualTime)
afterEach(() => {
  closeApp()
  setClock(usualTime)
})

export function put(values: Partial<Stored>) {
  for (const [key, value] of Object.entries(values)) storage.set(key as StorageKey, value as never)
}

/** Another tab of the browser changes what is stored, and this one hears of it. */
export function inAnotherTab(change: () => void) {
  const before = { ...localStorage }
  change()
  for (const key of new Set([...Object.keys(before), ...Object.keys(localStorage)])) {
    const [oldValue, newValue] = [before[key] ?? null, localStorage.getItem(key)]
    if (newValue !== oldValue) dispatchEvent(new StorageEvent('storage', { key, oldValue, newValue }))
  }
}

const shownPage = () => document.querySelector<HTMLElement>('.page:not(.covered)')
/** The page on screen; toasts and dialogs lie beside it and are found with `screen`. */
export const page = () => {
  const shown = shownPage()
  if (!shown) throw new Error('no page is open')
  return getQueriesForElement(shown)
}
/** What a person can see: the page on screen with what lies above it. */
const shownParts = () =>
  [shownPage(), ...document.body.children].filter((part): part is HTMLElement => !!part && part.id !== 'app')
function visible(query: 'queryAllByText' | 'queryAllByPlaceholderText', text: string | RegExp) {
  return shownParts().flatMap((part) => getQueriesForElement(part)[query](text).filter(isVisible))
}
export const path = () => topPage()?.path
export const openPaths = () => pages.map((open) => open.path)
/**
 * Waits until nothing more is on its way: neither answers nor code, nor what follows from them. For what must not happen,
 * and what nothing on the screen tells of. An answer that the test holds does not count.
 */
export async function settled() {
  for (let idle = 0; idle < 4; idle++) {
    await vi.dynamicImportSettled()
    await new Promise((resolve) => setTimeout(resolve))
    if (school.answering) idle = 0
  }
}
/** Waits until this page shows. */
export const arrive = (expected: string) => waitFor(() => expect(path()).toBe(expected))

/** Controls that a screen reader knows by this name. */
const named = (text: string | RegExp) =>
  shownParts()
    .flatMap((part) => [...part.querySelectorAll<HTMLElement>('[aria-label]')])
    .filter((element) => {
      const name = element.getAttribute('aria-label')!
      return (text instanceof RegExp ? text.test(name) : name === text) && isVisible(element)
    })

/** Taps what carries this text or label, as soon as it is there and stands still. */
export async function tap(text: string | RegExp | Element) {
  const seek = async () => (text instanceof Element ? text : find(text))
  let element = await seek()
  while (element.closest('[aria-busy=true]')) {
    await new Promise((later) => setTimeout(later, 50))
    element = await seek()
  }
  await fireEvent.click(element)
}
/** The newest visible element with this text or label: a popup lies above the page. */
export async function find(text: string | RegExp) {
  return waitFor(() => {
    const found = [...visible('queryAllByText', text), ...named(text)]
    if (!found.length) throw new Error(`nothing on screen says ${text}\n${visibleText()}`)
    return found.at(-1)!
  })
}
export async function type(placeholder: string | RegExp, value: string) {
  const field = await waitFor(() => {
    const fields = visible('queryAllByPlaceholderText', placeholder)
    if (!fields.length) throw new Error(`no field ${placeholder}\n${visibleText()}`)
    return fields.at(-1)!
  })
  fireEvent.input(field, { target: { value } })
}
/** Opens the picker of a row, taps what is to be chosen and confirms it; without options the picker's own proposal. */
export async function choose(row: string, ...options: (string | RegExp)[]) {
  // The last one still has its buttons on its way down.
  const open = () => [...document.querySelectorAll('.page:not(.covered) .picker')].filter(isVisible)
  await waitFor(() => expect(open()).toHaveLength(0))
  await tap(row)
  for (const option of options) await tap(option)
  await tap('确认')
}
export const sees = (text: string | RegExp) => find(text)
export const seesNot = (text: string | RegExp) =>
  waitFor(() => expect(visible('queryAllByText', text)).toHaveLength(0))

export const isVisible = (element: Element) => {
  for (let node: Element | null = element; node; node = node.parentElement) {
    if (node.classList.contains('covered') || (node as HTMLElement).style?.display === 'none') return false
  }
  return true
}
export const visibleText = () =>
  shownParts()
    .filter(isVisible)
    .map((part) => part.innerText ?? part.textContent)
    .join('\n')
    .slice(0, 3000)

export { fireEvent, screen, setClock, waitFor }
