import { computed, shallowRef } from 'vue'
import type { NoticeCopy } from '@/common/request/endpoints/groupIndexApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'

const AROUND = 0
const OLDER = 1
const NEWER = 2

/**
 * The notices of a group, the oldest first, each once whatever the pages bring. Opened by a search, the stream begins
 * around the notice that was found; otherwise with the newest ones.
 */
export function useStream(group_id: string | undefined, found?: Id) {
  const { school_id, teacher_id } = useUserStore().userInfo
  const rows = shallowRef<NoticeCopy[]>([])
  let page = 1
  let asked: { type: number; id?: Id } = { type: AROUND }
  let busy: Promise<unknown> | undefined

  const pages = useAnswer('groupIndexApi.me_index', () => ({
    group_id,
    school_id,
    teacher_id,
    page,
    pageSize: 10,
  }))
  const near = useAnswer('indexSearchApi.location_content_list', () => ({ ...asked, group_id, school_id }))

  function add(news: NoticeCopy[]) {
    const all = new Map(rows.value.map((row) => [String(row.group_inform_id), row]))
    for (const row of news) all.set(String(row.group_inform_id), row)
    rows.value = [...all.values()].sort(
      (a, b) =>
        a.group_inform.created_at.localeCompare(b.group_inform.created_at) ||
        Number(a.group_inform_id) - Number(b.group_inform_id),
    )
  }
  async function loadPage(wanted: number) {
    page = wanted
    if (!(await pages.load())) return (page = Math.max(1, wanted - 1)) > wanted
    const { data } = pages
    add(data && 'items' in data ? (data.items ?? []) : [])
    return true
  }
  async function loadNear(type: number, id?: Id) {
    if (!id) return false
    asked = { type, id }
    if (await near.load()) add(near.data ?? [])
    return !near.failed
  }
  /** One at a time: what arrives meanwhile at an end of the list asks for nothing. */
  function alone(work: () => Promise<unknown>) {
    return (busy ??= work().finally(() => (busy = undefined)))
  }
  pages.retry = () => alone(() => loadPage(page))
  near.retry = () => alone(() => loadNear(asked.type, asked.id))

  return {
    rows,
    isLoading: computed(() => pages.loading || near.loading),
    hasFailed: computed(() => pages.failed || near.failed),
    start: () => alone(() => (found ? loadNear(AROUND, found) : loadPage(1))),
    older: () => alone(() => (found ? loadNear(OLDER, rows.value[0]?.group_inform_id) : loadPage(page + 1))),
    newer: () => alone(() => loadNear(NEWER, rows.value.at(-1)?.group_inform_id)),
    /** How far a notice is that was opened from here. */
    refresh: (id: Id) => alone(() => loadNear(AROUND, id)),
  }
}
