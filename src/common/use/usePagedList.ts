import { nextTick, reactive, shallowReactive } from 'vue'
import type { ApiKey } from '@/common/request'
import type { AnswerOf } from '@/common/request/registry'
import type { ApiResponse, Id, PagedList } from '@/common/types'
import { isGiven, isSame } from '@/common/utils/same'
import { joinLoads, type Load } from '@/platform/pages'
import { type Ask, outcomeOf, send } from './outcome'

interface PageRequest {
  page: number
  pageSize: number
}
interface Options<T> {
  pageSize?: number
  /** the screen's own end rule: whether another page follows */
  more?(answer: ApiResponse<PagedList<T>>, rows: T[], page: number): boolean
}
export interface PagedRows<T> extends Load {
  /** changes as a whole; the records in it may be changed where they are */
  rows: T[]
  loading: boolean
  finished: boolean
  total: number
  /** the rows are from before the last `reload`, which has not been answered yet */
  outdated: boolean
  /** just now: the rows answer other filters than those before them */
  refiltered: boolean
  reload(): Promise<void>
  /**
   * asks for the next page, one wish at a time; a failed one is asked for again
   * @param rows asks side by side for as many pages as bring this number of records
   */
  next(rows?: number): Promise<void>
  /** takes out a record that has been deleted; the others have moved up, so their pages come again */
  drop(row: T): Promise<void>
}
export type RowOf<K extends ApiKey> = NonNullable<AnswerOf<K>> extends PagedList<infer T> ? T : never

/**
 * What tells a record from others, if it has that; class posts and applications have names of their own for it. What
 * never went through an approval has the application 0.
 */
export function idOf(row: unknown) {
  const { id, class_data_id, in_id } = (row ?? {}) as Record<string, unknown>
  return [id, class_data_id, Number(in_id) === 0 ? undefined : in_id].find(isGiven) as Id | undefined
}

/**
 * Whether another page follows one that has come. Where nobody counts pages or records, one that brings nothing new is
 * the last. A whole page of new records pushes the others on: one that repeats them is no end as long as more are counted.
 */
export function isFollowed(
  pageInfo: PagedList<unknown>['pageInfo'],
  { page, length, isNew, records }: { page: number; length: number; isNew: boolean; records: number },
) {
  if (!length) return false
  if (isGiven(pageInfo?.totalPage)) return page < Number(pageInfo.totalPage)
  if (!isGiven(pageInfo?.total)) return isNew
  const total = Number(pageInfo.total)
  return records < total && (isNew || page * length < total)
}

/**
 * A list that comes page by page: page 1 replaces what shows, later pages are added with the filters of page 1. The
 * newest wish wins: an answer that a later `reload` has overtaken is dropped. A refused page 1 leaves the rows only
 * when the filters are still theirs. New records push others on to the next page: those show once. Services choose the
 * length of their pages themselves: their number of pages tells where the list ends, else that of the records, else the
 * first page that brings nothing new.
 *
 *     const leaves = usePagedList('leaveAndGout.leaveListApi', () => ({ school_id, name: name.value }))
 *     <paged-list v-slot="{ row }" :list="leaves">…</paged-list>
 *
 * A function in place of the endpoint takes the filters with `page` and `pageSize` and makes the call.
 */
export function usePagedList<K extends ApiKey>(
  ask: K,
  filters?: () => object,
  options?: Options<RowOf<K>>,
): PagedRows<RowOf<K>>
export function usePagedList<T, Q extends object>(
  ask: (question: PageRequest & Q) => Promise<ApiResponse<PagedList<T>>>,
  filters?: () => Q,
  options?: Options<T>,
): PagedRows<T>
export function usePagedList<T>(
  ask: Ask<PageRequest, PagedList<T>>,
  filters: () => object = () => ({}),
  { pageSize = 10, more }: Options<T> = {},
): PagedRows<T> {
  const list: PagedRows<T> = shallowReactive({
    rows: [],
    loading: false,
    finished: false,
    total: 0,
    outdated: false,
    refiltered: false,
    failed: false,
    awaited: false,
    message: '',
    notices: 0,
    reload() {
      page = 0
      list.finished = false
      list.outdated = true
      return load(1)
    },
    async next(rows = pageSize) {
      if (!list.loading && !list.finished) await load(page + 1, page ? Math.ceil(rows / pageSize) : 1)
    },
    drop(row) {
      // The list may have come anew since the tap.
      const gone = list.rows.includes(row)
        ? row
        : list.rows.find((other) => isGiven(idOf(row)) && isSame(idOf(other), idOf(row)))
      list.rows = list.rows.filter((other) => other !== gone)
      return list.reload()
    },
    retry: () => (list.failed ? list.next() : list.reload()),
  })
  /** the last page that came */
  let page = 0
  let turn = 0
  let filter = {}
  /** the filters that the rows fit */
  let answered = ''
  /** the records that there were with page 1, and those new ones of which a later page has told */
  let counted = 0
  /** what the last page said */
  let said = ''

  async function load(first: number, count = 1) {
    const mine = ++turn
    if (first === 1) {
      filter = filters()
      list.awaited ||= list.failed || JSON.stringify(filter) !== answered
    }
    list.loading = true
    list.failed = false
    const answers = Array.from({ length: count }, (_, index) =>
      outcomeOf(() => send(ask, { ...filter, page: first + index, pageSize })),
    )
    try {
      for (const [index, answer] of answers.entries()) {
        const outcome = await answer
        if (mine !== turn) return
        if (outcome.success) add(outcome as ApiResponse<PagedList<T>>, first + index)
        else if (JSON.stringify(filter) !== answered) list.rows = []
        list.failed = !outcome.success
        list.message = outcome.message
        if (list.failed || list.finished) break
      }
    } catch (unreadable) {
      console.error(unreadable)
      Object.assign(list, { failed: true, message: '' })
    } finally {
      if (mine === turn) list.loading = list.awaited = false
    }
  }

  function add(answer: ApiResponse<PagedList<T>>, wanted: number) {
    const { pageInfo } = answer.data ?? {}
    // What is no list fails here, before anything has changed.
    const items = [...(answer.data?.items ?? [])]
    page = wanted
    list.refiltered = JSON.stringify(filter) !== answered
    answered = JSON.stringify(filter)
    const rows = page === 1 ? [] : list.rows
    const total = isGiven(pageInfo?.total) ? Number(pageInfo.total) : undefined
    if (page === 1) counted = total ?? 0
    // Two records without an id may well say the same: as many are left out as new ones have come. Where nobody counts
    // them, the list repeats itself when a page says just what the last one did.
    const before = page > 1 && said
    said = JSON.stringify(items)
    const isRepeated = total === undefined && said === before
    const isKnown = () => (total ?? 0) > counted
    const nameOf = (row: unknown) => idOf(row) ?? (isKnown() ? JSON.stringify(row) : undefined)
    const shown = new Set(rows.map(nameOf))
    shown.delete(undefined)
    const added: T[] = []
    for (const item of items) {
      if (!isRepeated && !shown.has(nameOf(item)))
        added.push(item && typeof item === 'object' ? (reactive(item) as T) : item)
      else if (idOf(item) === undefined) counted++
    }
    list.rows = [...rows, ...added]
    void nextTick(() => (list.refiltered = false))
    list.total = total ?? list.rows.length
    list.outdated = false
    const isNew = !!added.length
    const hasMore = isFollowed(pageInfo, { page, length: items.length, isNew, records: list.rows.length })
    // Whatever a rule says, nothing follows an empty page, nor one that repeats what was there before.
    list.finished = more ? !((isNew || hasMore) && more(answer, list.rows, page)) : !hasMore
  }

  joinLoads(list)
  return list
}
