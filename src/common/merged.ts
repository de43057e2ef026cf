import { toast } from '@/platform/dialogs'
import type { ApiResponse, Id } from './types'
import { isFiled, isSame } from './utils/same'
import { isNull } from './utils/text'

type Fields = Record<string, unknown>
const isRecord = (value: unknown): value is Fields => !!value && typeof value === 'object'

/** Like `isSame`, for lists and records as well: an empty one is as good as none. */
export function isAlike(one: unknown, other: unknown): boolean {
  if (isNull(one) || isNull(other)) return isNull(one) && isNull(other)
  // Services cut off the blanks around a text.
  if (!isRecord(one) || !isRecord(other)) return isSame(String(one).trim(), String(other).trim())
  return Object.keys({ ...one, ...other }).every((key) => isAlike(one[key], other[key]))
}
/** Records with ids are the same one whatever they say. */
const isOne = (one: unknown, other: unknown) =>
  isRecord(one) && isRecord(other) && isFiled(one.id as Id) && isFiled(other.id as Id)
    ? isSame(one.id as Id, other.id as Id)
    : isAlike(one, other)

/**
 * What goes out when a record is saved whole that somebody else may have changed since it was read: the newest version,
 * and over it only what was changed here. Of lists, what either of them added stays, and what either took out is gone. A
 * choice and its `…_name` go together. As long as nobody else has changed anything, `here` goes out as it is.
 *
 *     const before = { ...form } // when it has loaded, and again when it was saved and stays open
 *
 *     const newest = await newestOf(() => $api('evaluateApi.read', { id }))
 *     if (newest) await $api('evaluateApi.update', merged(before, newest, form))
 *
 * It has the fields of `here`. A form that names or writes them otherwise than the service turns `newest` into its own
 * shape first, and paths joined by commas into lists.
 */
export function merged<T>(before: unknown, newest: unknown, here: T): T {
  if (isAlike(newest, before) || isAlike(newest, here)) return here
  const [isList, isOther] = [newest, here].map(Array.isArray)
  if (isRecord(newest) && isRecord(here) && !isList && !isOther)
    return mergedRecord((before ?? {}) as Fields, newest, here) as T
  if (isAlike(here, before)) return newest as T
  return isList && isOther ? (mergedList((before ?? []) as T[], newest as T[], here as T[]) as T) : here
}

/**
 * Like `merged`, for a record that goes back whole, as it was read: also with what somebody has filled in that was left
 * out before.
 */
export function mergedWhole<T extends object>(before: T, newest: T, here: T): T {
  const fields = Object.fromEntries(Object.keys(newest).map((key) => [key, undefined]))
  return merged(before, newest, { ...fields, ...here })
}

/** JSON alone would leave out the fields that are undefined. */
const copyOf = <T>(value: T) => JSON.parse(JSON.stringify(value, (_, one: unknown) => one ?? null)) as T
/**
 * Like `merged`, for a form that may be sent twice, as the answer to the first try can get lost. What has arrived from
 * here is no change of somebody else's: it can be taken back.
 *
 *     const overStored = overNewest(before) // when it has loaded
 *
 *     if (newest) await $api('evaluateApi.update', overStored(newest, form))
 */
export function overNewest<T extends object>(
  before: T,
  merge: (before: T, newest: T, here: T) => T = merged,
) {
  let last: { newest: T; here: T; sent: T } | undefined
  return (newest: T, here: T) => {
    if (last) {
      const isThere = isAlike(newest, merge(last.newest, newest, last.sent))
      before = isThere ? last.here : partlyFiled(before, newest, last)
    }
    const sent = merge(before, newest, here)
    last = copyOf({ newest, here, sent })
    return sent
  }
}
/** Not all that went out last is there: somebody may have gone on from it, or the service has filed only a part. */
function partlyFiled<T extends object>(before: T, newest: T, last: { newest: T; here: T; sent: T }): T {
  if (Array.isArray(before)) return before
  const [old, now, was, here, sent] = [before, newest, last.newest, last.here, last.sent] as Fields[]
  const isThere = (key: string) => isAlike(now![key], merged(was![key], now![key], sent![key]))
  const keys = Object.keys({ ...old, ...here })
  return Object.fromEntries(keys.map((key) => [key, (isThere(key) ? here : old)![key]])) as T
}

/** Like `merged`, for lists alone: what is stored always comes first, in its order. */
export function mergedList<T>(before: T[], newest: T[], here: T[]): T[] {
  const find = (list: T[], one: T) => list.find((other) => isOne(one, other))
  const isNew = (one: T) => find(before, one) === undefined
  return [
    ...newest.flatMap((one) => {
      const own = find(here, one)
      return own === undefined ? (isNew(one) ? [one] : []) : [merged(find(before, one), one, own)]
    }),
    ...here.filter((one) => isNew(one) && find(newest, one) === undefined),
  ]
}

function mergedRecord(before: Fields, newest: Fields, here: Fields) {
  const result = Object.fromEntries(
    Object.keys(here).map((key) => [key, merged(before[key], newest[key], here[key])]),
  )
  for (const name of Object.keys(here).filter((key) => key.endsWith('_name'))) {
    const stem = name.slice(0, -'_name'.length)
    const choice = [`${stem}_id`, stem].find((key) => key in here)
    const chosenIn = choice && [here, newest].find((one) => !isAlike(one[choice], before[choice]))
    if (chosenIn) Object.assign(result, { [choice]: chosenIn[choice], [name]: chosenIn[name] })
  }
  return result
}

/** A record as it is stored at this moment; where it cannot be asked for, the page says so, and nothing is to be saved. */
export async function newestOf<T>(call: () => Promise<ApiResponse<T>>): Promise<T | undefined> {
  const { success, message, data } = await call()
  if (success && data) return data
  // An answer without the record may still say that all went well.
  toast((!success && message) || '加载失败，请重试')
}

const linesOf = (text?: string | null) => (text ? text.split('\n') : [])
/** How many lines at the start and at the end are still those of before. */
function unchanged(before: string[], now: string[]) {
  const most = Math.min(before.length, now.length)
  let start = 0
  while (start < most && now[start] === before[start]) start++
  let end = 0
  while (end < most - start && now.at(-1 - end) === before.at(-1 - end)) end++
  return { start, end }
}

/**
 * Like `merged`, for a text of which nobody may lose a line. They keep their order, and may well say the same; where
 * both changed the same ones, both versions stand there, one below the other.
 */
export function mergedText(before?: string | null, newest?: string | null, here?: string | null) {
  if (newest === here) return here ?? ''
  const [old, theirs, own] = [linesOf(before), linesOf(newest), linesOf(here)]
  const [by, mine] = [unchanged(old, theirs), unchanged(old, own)]
  const below = old.length - mine.start
  const above = old.length - mine.end
  const parts =
    below <= by.end
      ? [theirs.slice(0, theirs.length - below), own.slice(mine.start)]
      : above <= by.start
        ? [own.slice(0, own.length - mine.end), theirs.slice(above)]
        : [
            theirs.slice(0, theirs.length - Math.min(by.end, mine.end)),
            own.slice(Math.min(by.start, mine.start)),
          ]
  return parts.flat().join('\n')
}
