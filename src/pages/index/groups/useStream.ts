import { ref, shallowRef } from 'vue'
import type { NoticeCopy } from '@/common/request/endpoints/groupIndexApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, PagedList } from '@/common/types'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { isFollowed } from '@/common/use/usePagedList'
import { isGiven, isSame } from '@/common/utils/same'

const AROUND = 0
const OLDER = 1
const NEWER = 2
const PAGE = 10

type Pages = PagedList<NoticeCopy>['pageInfo']
type Notices = Answer<PagedList<NoticeCopy> | NoticeCopy[]>
const find = (list: NoticeCopy[], { group_inform_id }: NoticeCopy) =>
  list.find((one) => isSame(one.group_inform_id, group_inform_id))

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
  function whenAsked(answer: Notices, take: (news: NoticeCopy[], pageInfo: Pages) => void) {
    answer.retry = async () => {
      if (!(await answer.load())) return
      const { data } = answer
      // Pages begin with the newest notice, what lies beside one with the oldest.
      if (Array.isArray(data)) take(data, undefined)
      else take([...(data?.items ?? [])].reverse(), data?.pageInfo)
    }
    return answer
  }

  const isShown = (row: NoticeCopy) => !!find(rows.value, row)
  const othersThan = (news: NoticeCopy[]) => rows.value.filter((row) => !find(news, row))
  const addAbove = (news: NoticeCopy[]) => (rows.value = [...news, ...othersThan(news)])
  /** Of those above, the ones stay that come before the first of the page: what it leaves out has been withdrawn. */
  function addBelow(news: NoticeCopy[]) {
    const first = rows.value.findIndex((row) => find(news.slice(0, 1), row))
    const above = news.some(isShown) ? rows.value.slice(0, Math.max(first, 0)) : rows.value
    rows.value = [...above, ...news]
  }

  const hasMore = ({ length }: NoticeCopy[], pages: Pages, isNew: boolean) =>
    isFollowed(pages, { page: reached, length, isNew, records: rows.value.length })

  const newest = whenAsked(
    page(() => 1),
    (news, pages) => {
      if (news.some(isShown)) return addBelow(news)
      // After a whole page of new ones there may be others in between.
      rows.value = news
      reached = 1
      older.clear()
      hasOlder.value = hasMore(news, pages, !!news.length)
    },
  )
  const around = whenAsked(
    beside(AROUND, () => opened),
    (news) => (rows.value = rows.value.length ? rows.value.map((row) => find(news, row) ?? row) : news),
  )
  const older = whenAsked(
    found ? beside(OLDER, () => rows.value[0]?.group_inform_id) : page(() => reached + 1),
    (news, pages) => {
      reached++
      const bringsNew = !news.every(isShown)
      addAbove(news)
      hasOlder.value = hasMore(news, pages, bringsNew)
      // After many new ones a page holds nothing older yet.
      if (hasOlder.value && !bringsNew) void older.retry()
    },
  )
  const newer = whenAsked(
    beside(NEWER, () => rows.value.at(-1)?.group_inform_id),
    addBelow,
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
      if (isGiven(id) || found) around.retry()
      if (!found) newest.retry()
    },
  }
}
