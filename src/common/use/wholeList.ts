import { $api, type ApiKey } from '@/common/request'
import type { ApiResponse, PagedList } from '@/common/types'
import { toast } from '@/platform/dialogs'
import { outcomeOf } from './outcome'
import { idOf, isFollowed, type RowOf } from './usePagedList'

/**
 * A list that shows, or is chosen from, as a whole. Where a service counts more than it has sent, the other pages are
 * asked for, too; one that fails takes nothing away.
 *
 *     const classes = useAnswer((question: object) => wholeList('archivesApi.exam_detection', question), chosen)
 */
export async function wholeList<K extends ApiKey>(
  key: K,
  question: object,
): Promise<ApiResponse<RowOf<K>[]>> {
  const ask = (page?: { page: number }) =>
    $api(key, { ...question, ...page }) as Promise<ApiResponse<PagedList<RowOf<K>>>>
  const answer = await ask()
  const { items, pageInfo } = answer.data ?? {}
  const rows = [...(items ?? [])]
  const length = rows.length
  for (let page = 1; isFollowed(pageInfo, { page, length, isNew: false, records: rows.length }); page++) {
    const { success, data, message } = await outcomeOf(() => ask({ page: page + 1 }))
    if (!success) toast(message)
    const known = new Set(rows.map(nameOf))
    const added = (data?.items ?? []).filter((row) => !known.has(nameOf(row)))
    if (!added.length) break
    rows.push(...added)
  }
  return { ...answer, data: rows }
}

const nameOf = (row: unknown) => String(idOf(row) ?? JSON.stringify(row))
