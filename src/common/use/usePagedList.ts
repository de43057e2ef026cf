import { reactive } from 'vue'
import { RequestFailure } from '@/common/request'
import type { ApiResponse, PagedList } from '@/common/types'

interface PageRequest {
  page: number
  pageSize: number
}
interface Options<T> {
  pageSize?: number
  /** the screen's own end rule: whether another page follows */
  more?(answer: ApiResponse<PagedList<T>>, rows: T[], page: number): boolean
}
export interface PagedRows<T> {
  rows: T[]
  loading: boolean
  failed: boolean
  finished: boolean
  total: number
  /** the rows are from before the last `reload`, which has not been answered yet */
  outdated: boolean
  reload(): Promise<void>
  /** asks for the next page, one at a time; a failed one is asked for again */
  next(): Promise<void>
}

/**
 * A list that comes page by page: page 1 replaces what shows, later pages are added. The newest wish wins: an answer
 * that a later `reload` has overtaken is dropped.
 *
 *     const leaves = usePagedList((page) => $api('leaveAndGout.leaveListApi', { ...page, school_id }))
 *     <paged-list v-slot="{ row }" :list="leaves">…</paged-list>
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
    outdated: false,
    reload() {
      page = 0
      list.finished = false
      list.outdated = true
      return ask(1)
    },
    next: async () => void (list.loading || list.finished || (await ask(page + 1))),
  }) as PagedRows<T>
  /** the last page that came */
  let page = 0
  let turn = 0

  async function ask(wanted: number) {
    const mine = ++turn
    list.loading = true
    list.failed = false
    try {
      const answer = await load({ page: wanted, pageSize })
      if (mine !== turn) return
      if (answer.success) add(answer, wanted)
      else list.failed = true
    } catch (failure) {
      if (mine === turn) list.failed = true
      if (!(failure instanceof RequestFailure)) throw failure
    } finally {
      if (mine === turn) list.loading = false
    }
  }

  function add(answer: ApiResponse<PagedList<T>>, answered: number) {
    const { items = [], pageInfo } = answer.data ?? {}
    page = answered
    list.rows = page === 1 ? items : [...list.rows, ...items]
    list.total = pageInfo?.total ?? list.rows.length
    list.outdated = false
    const follows = more
      ? more(answer, list.rows, page)
      : pageInfo?.totalPage === undefined
        ? items.length >= pageSize
        : page < pageInfo.totalPage
    // Whatever a rule says, nothing follows an empty page.
    list.finished = !items.length || !follows
  }

  return list
}
