/**
 * Phones close pages by themselves: while a photo is taken, in another app, by an edge swipe. A page that comes back has
 * its old key in the history, and under that key what it held, as long as it is the same day and the same person.
 */
import { effectScope, isReactive, isRef, onScopeDispose, type Ref, watch } from 'vue'
import { person, storage } from '../storage'
import type { Place } from './trail'

/** A block that knows itself what there is to keep, such as the files of a field. */
export interface Keepable<T = unknown> {
  kept(): T
  putBack(kept: T): void
}
interface KeptPart {
  values: unknown
  /** the record that was being changed, as it had been loaded */
  of?: string
  isChoice?: boolean
}
export interface KeptPage {
  depth: number
  day: string
  person?: string
  parts: Record<string, KeptPart>
  /** a filing was on its way, or has found no answer */
  isSent?: boolean
}

const isOfPhone = (value: unknown) => typeof value === 'string' && value.startsWith('blob:')
/** Without the addresses of files on this phone: after a reload they mean nothing. */
const plain = (value: unknown) =>
  JSON.parse(
    JSON.stringify(value, (_, one: unknown) => {
      if (Array.isArray(one)) return one.filter((item) => !isOfPhone(item))
      return isOfPhone(one) ? undefined : one
    }),
  ) as unknown
const isField = (value: unknown): boolean =>
  Array.isArray(value) ? value.every(isField) : !isOfPhone(value) && (typeof value !== 'object' || !value)

/** What is undefined keeps its place without a value: sent as null it would be another request. */
const boxed = (value: unknown) => (value === undefined ? [] : [plain(value)])

function valuesOf(state: object): unknown {
  if (isRef(state)) return boxed(state.value)
  if ('putBack' in state) return (state as Keepable).kept()
  if (Array.isArray(state)) return plain(state)
  const entries = Object.entries(state)
  if (!isReactive(state)) return Object.fromEntries(entries.map(([name, part]) => [name, valuesOf(part)]))
  return entries.flatMap(([name, value]) => (isField(value) ? [[name, ...boxed(value)]] : []))
}
function putInto(state: object, values: unknown) {
  if (isRef(state)) (state as Ref).value = (values as unknown[])[0]
  else if ('putBack' in state) (state as Keepable).putBack(values)
  else if (Array.isArray(state)) state.splice(0, Infinity, ...(values as unknown[]))
  else if (!isReactive(state))
    for (const [name, part] of Object.entries(state)) putInto(part, (values as Record<string, unknown>)[name])
  else
    for (const [name, value] of values as [string, unknown][]) {
      const present = (state as Record<string, unknown>)[name]
      // Others may hold the same list.
      if (Array.isArray(present) && Array.isArray(value)) present.splice(0, Infinity, ...value)
      else Object.assign(state, { [name]: value })
    }
}
/** What an earlier build kept may lack a part that the page has by now. */
const fits = (state: object, values: unknown): boolean =>
  !!values &&
  (isRef(state) ||
    isReactive(state) ||
    'putBack' in state ||
    Object.entries(state).every(([name, part]) => fits(part, (values as Record<string, unknown>)[name])))
/** Then nothing comes back. */
function hasComeBack(state: object, values: unknown) {
  if (!fits(state, values)) return false
  const first = valuesOf(state)
  try {
    putInto(state, values)
    return true
  } catch {
    putInto(state, first)
    return false
  }
}

const today = () => new Date().toDateString()
const keptPages = () =>
  Object.entries(storage.get('keptPages') ?? {}).filter(([, { day }]) => day === today())
const keepPages = (pages: [string, KeptPage][]) =>
  storage.set('keptPages', pages.length ? Object.fromEntries(pages) : undefined)

/** Of a filing without an answer nobody knows whether it has been done. */
export type Fate = 'answered' | 'lost' | 'unsent'
type Keeper = ReturnType<typeof keeperOf>
const keepers = new Map<string, Keeper>()
/** While something is on its way from a page, only its choices are kept: what has arrived would be filed twice. */
const sending = new Set<Keeper>()

/** Browsers end the calls of a page that goes, and let it hear of that: their fate is as open as before. */
export let isGone = false
addEventListener('pagehide', () => (isGone = true))
addEventListener('pageshow', () => (isGone = false))

/** Keeps what an open page holds; made while its frame is. */
export function keeperOf({ key, depth }: Place) {
  const owner = person()
  const found = keptPages().find(([one, kept]) => one === key && kept.person === owner)?.[1]
  let former = found?.parts ?? {}
  let isSent = !!found?.isSent
  let isOver = false
  const parts = new Map<string, () => KeptPart>()
  const watched = new Map<string, () => void>()
  const scope = effectScope()

  const lasting = (all: typeof former) =>
    Object.fromEntries(Object.entries(all).filter(([, { isChoice }]) => isChoice))
  function save() {
    if (isOver || isGone) return
    const held = { ...former, ...Object.fromEntries([...parts].map(([name, part]) => [name, part()])) }
    const page = {
      depth,
      day: today(),
      person: owner,
      parts: sending.has(keeper) ? lasting(held) : held,
      isSent,
    }
    const others = keptPages().filter(([one]) => one !== key)
    keepPages(isSent || Object.keys(page.parts).length ? [...others, [key, page]] : others)
  }

  function keepPart(name: string, state: object, isChoice: boolean, record?: unknown) {
    if (isOver) return false
    const of = record === undefined ? undefined : JSON.stringify(record)
    const kept = former[name]
    delete former[name]
    const isBack = !!kept && kept.of === of && hasComeBack(state, kept.values)
    parts.set(name, () => ({ values: valuesOf(state), of, isChoice }))
    watched.get(name)?.()
    scope.run(() =>
      watched.set(
        name,
        watch(() => JSON.stringify(valuesOf(state)), save),
      ),
    )
    return isBack
  }

  const keeper = {
    depth,
    wasSent: isSent,
    save,
    keep: (name: string, state: object, of?: unknown) => keepPart(name, state, false, of),
    keepChoice: (name: string, state: object) => keepPart(name, state, true),
    /** A filing leaves; gives back what is to hear of its fate. */
    send() {
      const wasSent = isSent
      sending.add(keeper)
      former = lasting(former)
      isSent = true
      save()
      return (fate: Fate) => {
        // Only entries that come back could be filed again.
        const isOpen = fate === 'lost' && [...parts.values()].some((part) => !part().isChoice)
        isSent = isOpen || (fate === 'unsent' && wasSent)
        save()
      }
    },
    settle() {
      isSent = false
      save()
    },
    close: () => void (isOver = true),
  }
  keepers.set(key, keeper)
  onScopeDispose(() => {
    keeper.close()
    if (keepers.get(key) === keeper) keepers.delete(key)
  })
  return keeper
}

/** Something that cannot be asked twice goes out from a page; what comes back is to be called with its fate. */
export const sendFrom = (key?: string) => keepers.get(key ?? '')?.send()
/** The work is over: a page that has stayed open keeps again what it holds. */
export function keepAgain() {
  const all = [...sending]
  sending.clear()
  for (const keeper of all) keeper.save()
}
/** Keeps what a page holds though nobody has changed it yet: the one above it then knows that it comes back. */
export const keepPage = (key?: string) => keepers.get(key ?? '')?.save()
/** Whether the page at this depth comes back with what it held. */
export const isKept = (depth: number) =>
  keptPages().some(([, kept]) => kept.depth === depth && kept.person === person())
/** Pages from this depth on are left for good. */
export function forgetFrom(depth: number) {
  for (const keeper of keepers.values()) if (keeper.depth >= depth) keeper.close()
  keepPages(keptPages().filter(([, kept]) => kept.depth < depth))
}
