import { $api, type ApiKey } from '@/common/request'
import type { ApiResponse, PagedList } from '@/common/types'
import { type RowOf, usePagedList } from './usePagedList'

/**
 * A list that shows, or is chosen from, as a whole. Where a service gives it in pages all the same, the others are asked
 * for, too.
 *
 *     const classes = useAnswer((question: object) => wholeList('archivesApi.exam_detection', question), chosen)
 */
export async function wholeList<K extends ApiKey>(
  key: K,
  question: object,
): Promise<ApiResponse<RowOf<K>[]>> {
  const list = usePagedList<RowOf<K>, object>(
    ({ page }) =>
      $api(key, page > 1 ? { ...question, page } : question) as Promise<ApiResponse<PagedList<RowOf<K>>>>,
  )
  while (!list.finished && !list.failed) await list.next()
  return { code: 200, success: !list.failed, message: list.message, data: list.rows }
}
