import { reactive } from 'vue'
import { RequestFailure } from '@/common/request'
import type { ApiResponse, PagedList } from '@/common/types'

export interface PageRequest {
  page: number
  pageSize: number
}
interface Options<T> {
  pageSize?: number
  /** the screen's own end rule: whether another page follows */
  more?(answer: ApiResponse<PagedList<NoInfer<T>>>, rows: NoInfer<T>[], page: number): boolean
}
export interface PagedRows<T> {
  rows: T[]
  loading: boolean
  failed: boolean
  finished: boolean
  total: number
  reload(): Promise<void>
  /** asks for the next page, one at a time; a failed one is asked for again */
  next(): Promise<void>
}

/** A row that came with an earlier page comes again when others were added before it meanwhile. */
function isNew(rows: unknown[]) {
  const idOf = (row: unknown) => (row as { id?: unknown } | null)?.id
  const known = new Set(rows.map(idOf))
  return (row: unknown) => idOf(row) === undefined || !known.has(idOf(row))
}

/**
 * A list that comes page by page: page 1 replaces what shows, later pages are added. The newest wish wins: an answer
 * that a later `reload` has overtaken is dropped.
 */
export function usePagedList<T>(
  load: (page: PageRequest) => Promise<ApiResponse<PagedList<T>>>,
  { pageSize = 10, more }: Options<T> = {},
): PagedRows<T> {
  const list = reactive({
    rows: [],
    loading: false,
    failed: false,
    finished: false,
    total: 0,
    reload: () => ask(1),
    next: async () => void (list.loading || list.finished || (await ask(page + 1))),
  }) as PagedRows<T>
  let turn = 0
  let page = 0

  async function ask(wanted: number) {
    const mine = ++turn
    list.loading = true
    list.failed = false
    // A first page that fails is asked for again, not followed by the second.
    if (wanted === 1) page = 0
    if (wanted === 1) list.finished = false
    try {
      const answer = await load({ page: wanted, pageSize })
      if (mine !== turn) return
      if (!answer.success) return void (list.failed = true)
      const { items = [], pageInfo } = answer.data ?? {}
      list.rows = wanted === 1 ? items : [...list.rows, ...items.filter(isNew(list.rows))]
      page = wanted
      list.total = pageInfo?.total ?? list.rows.length
      const last = pageInfo?.totalPage
      list.finished = more
        ? !more(answer, list.rows, wanted)
        : !items.length || (last === undefined ? items.length < pageSize : wanted >= last)
    } catch (failure) {
      if (!(failure instanceof RequestFailure)) throw failure
      if (mine === turn) list.failed = true
    } finally {
      if (mine === turn) list.loading = false
    }
  }

  return list
}
