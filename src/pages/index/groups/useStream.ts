import { ref, shallowRef } from 'vue'
import type { NoticeCopy } from '@/common/request/endpoints/groupIndexApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, PagedList } from '@/common/types'
import { type Answer, useAnswer } from '@/common/use/useAnswer'

const AROUND = 0
const OLDER = 1
const NEWER = 2
const PAGE = 10

type Notices = Answer<PagedList<NoticeCopy> | NoticeCopy[]>
const isSame = (a: NoticeCopy, b: NoticeCopy) => String(a.group_inform_id) === String(b.group_inform_id)

/**
 * The notices of a group, the oldest first, each once whatever the pages bring. Opened by a search, the stream begins
 * around the notice that was found; otherwise with the newest ones.
 */
export function useStream(group_id: string | undefined, found?: Id) {
  const { school_id, teacher_id } = useUserStore().userInfo
  const rows = shallowRef<NoticeCopy[]>([])
  const hasOlder = ref(!!found)
  /** the notice that was found, or opened from here */
  let opened = found
  /** the oldest page that has come; new notices push what shows on to later ones */
  let reached = 1

  const page = (number: () => number): Notices =>
    useAnswer('groupIndexApi.me_index', () => ({
      group_id,
      school_id,
      teacher_id,
      page: number(),
      pageSize: PAGE,
    }))
  const beside = (type: number, row: () => Id | undefined): Notices =>
    useAnswer('indexSearchApi.location_content_list', () => ({ type, id: row(), group_id, school_id }))
  function whenAsked(answer: Notices, take: (news: NoticeCopy[]) => void) {
    answer.retry = async () => {
      if (!(await answer.load())) return
      const { data } = answer
      take(Array.isArray(data) ? data : (data?.items ?? []))
    }
    return answer
  }

  const isShown = (row: NoticeCopy) => rows.value.some((shown) => isSame(shown, row))
  function add(news: NoticeCopy[]) {
    const others = rows.value.filter((row) => !news.some((one) => isSame(one, row)))
    rows.value = [...others, ...news].sort(
      (a, b) =>
        a.group_inform.created_at.localeCompare(b.group_inform.created_at) ||
        Number(a.group_inform_id) - Number(b.group_inform_id),
    )
  }

  const newest = whenAsked(
    page(() => 1),
    (news) => {
      // After a whole page of new ones there may be others in between.
      if (!news.some(isShown)) {
        rows.value = []
        reached = 1
        older.clear()
        hasOlder.value = news.length >= PAGE
      }
      add(news)
    },
  )
  const around = whenAsked(
    beside(AROUND, () => opened),
    (news) => add(rows.value.length ? news.filter(isShown) : news),
  )
  const older = whenAsked(
    found ? beside(OLDER, () => rows.value[0]?.group_inform_id) : page(() => reached + 1),
    (news) => {
      hasOlder.value = news.length >= (found ? 1 : PAGE)
      reached++
      const [oldest] = rows.value
      add(news)
      // After many new ones a page holds nothing older yet.
      if (!found && hasOlder.value && oldest && isSame(oldest, rows.value[0]!)) void older.retry()
    },
  )
  const newer = whenAsked(
    beside(NEWER, () => rows.value.at(-1)?.group_inform_id),
    add,
  )

  return {
    rows,
    hasOlder,
    first: found ? around : newest,
    older,
    /** One at a time: what arrives meanwhile at an end of the list asks for nothing. */
    loadOlder: () => older.loading || older.retry(),
    loadNewer: () => newer.loading || !rows.value.length || newer.retry(),
    /** Each time that the page shows: what was opened from it may have changed, and others may have come. */
    show(id: Id | undefined) {
      opened = id ?? opened
      if (id || found) around.retry()
      if (!found) newest.retry()
    },
  }
}
