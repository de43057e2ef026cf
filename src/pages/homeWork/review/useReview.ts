import { reactive, watch } from 'vue'
import { $api } from '@/common/request'
import type { HomeworkComment, Submission } from '@/common/request/endpoints/homeWorkApi'
import type { Id } from '@/common/types'
import type { Answer } from '@/common/use/useAnswer'
import type { PagedRows } from '@/common/use/usePagedList'
import { isSame, withId } from '@/common/utils/same'
import { onForeground } from '@/platform/app'
import { toast, withMask } from '@/platform/dialogs'
import { topPage, useOwnPage, usePage } from '@/platform/pages'
import { removeComment } from '../comments'
import { askForNewest, renew } from './corrections'

/** They leave everything as it was, or a picture that is still being saved. */
const withoutChange = ['/pages/homeWork/webView', '/pages/homeWork/correction']

/**
 * Loads when the page opens, and again when something may have changed what it shows: a page above it that has closed, or
 * the children while the phone was put away.
 */
export function onChange(load: () => unknown) {
  const { onTop } = useOwnPage()
  usePage().onOpen(load)
  let above = ''
  watch(onTop, (now) => {
    if (!now) above = topPage()?.path ?? ''
    else if (!withoutChange.includes(above)) load()
  })
  onForeground(() => (onTop.value ? load() : (above = '')))
}

/** Loads submissions again. Whoever is in the middle of them keeps the place: there, those that show are renewed. */
export function useNewest(submissions: PagedRows<Submission>, counts?: Answer<unknown>) {
  const { element } = useOwnPage()
  const firstCard = () => element.value?.querySelector('article')?.getBoundingClientRect()
  const isInTheMiddle = () => submissions.rows.length > 0 && (firstCard()?.top ?? 0) < 0
  return () => (isInTheMiddle() ? Promise.all([renew(submissions), counts?.load()]) : submissions.reload())
}

interface Outcomes {
  submissions: PagedRows<Submission>
  /** comments have gone */
  changed(): unknown
  marked?(): unknown
  passed(submission: Submission): unknown
}

/** What a teacher does with submissions, besides remarks. */
export function useReview({ submissions, changed, marked, passed }: Outcomes) {
  let answered = -Infinity
  /** What stands under the finger may have changed just now: a quick second tap was not meant for it. */
  const isSecondTap = () => performance.now() - answered < 400

  async function done(call: () => Promise<{ code: number; message: string } | undefined>) {
    const answer = await withMask('提交中 请稍等...', call)
    answered = performance.now()
    if (answer && answer.code !== 200) toast(answer.message)
    return answer?.code === 200
  }

  /** Whether its revision still stands as it shows; a colleague may have asked for another one, or the child revised it. */
  async function isAsShown(submission: Submission) {
    const { success, message, data } = await askForNewest(submission)
    if (!success) return toast(message || '加载失败，请重试')
    if (!data || isSame(data.revisal_state, submission.revisal_state)) return true
    submissions.rows = submissions.rows.map((row) => (isSame(row.id, data.id) ? reactive(data) : row))
    toast('订正状态已变化，请确认后再提交')
  }

  return reactive({
    /** the submissions whose pictures are being corrected */
    correcting: new Set<Id>(),
    async mark(submission: Submission) {
      if (isSecondTap()) return
      const { id } = submission
      const is_sign = isSame(submission.is_sign, 1) ? 2 : 1
      if (!(await done(() => $api('homeWorkApi.isSignUpdate', { id, is_sign })))) return
      // Their list may have come anew meanwhile.
      Object.assign(withId(submissions.rows, id) ?? {}, { is_sign })
      marked?.()
    },
    async pass(submission: Submission) {
      if (isSecondTap()) return
      const { id } = submission
      const isPassed = await done(async () => {
        if (await isAsShown(submission))
          return $api('homeWorkApi.revisalStateUpdate', { id, revisal_state: 3 })
      })
      if (!isPassed) return
      Object.assign(withId(submissions.rows, id) ?? {}, { revisal_state: 3 })
      passed(submission)
    },
    async removeComment(comment: HomeworkComment) {
      if (await removeComment(comment)) changed()
    },
  })
}
export type Review = ReturnType<typeof useReview>
