import { onBeforeUnmount, reactive } from 'vue'
import { $api } from '@/common/request'
import type { StudentScore } from '@/common/request/endpoints/entryApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { outcomeOf } from '@/common/use/outcome'
import { toast } from '@/platform/dialogs'

/**
 * Scores that are typed into a list. Each is saved as soon as its field is left, one after the other, while the next is
 * being typed; `reload` brings the list anew after each and tells whether it is the newest one. A text that is not saved
 * yet, or was refused, stays in its field meanwhile.
 */
export function useScoreEntry(reload: () => Promise<boolean>) {
  const { school_id } = useUserStore().userInfo
  /** what was typed, by student, until the list has it */
  const texts = reactive(new Map<Id, string>())
  const refused = reactive(new Set<Id>())
  const saved = new Set<Id>()
  let queue = Promise.resolve()
  let inUse: (() => StudentScore) | undefined

  const storedText = ({ score_num }: StudentScore) => String(score_num ?? '')

  async function save(student: StudentScore, score_num: string) {
    const { student_id, exam_entering_id, exam_entering_info_id } = student
    const { success, message } = await outcomeOf(() =>
      $api('entryApi.entry', { school_id, exam_entering_id, student_id, exam_entering_info_id, score_num }),
    )
    const isStill = texts.get(student_id) === score_num
    if (!success) {
      if (isStill) refused.add(student_id)
      return message && toast(message)
    }
    toast('成绩录入成功', { icon: 'success' })
    if (isStill) saved.add(student_id)
    void $api('entryApi.exam_job_ranking', { school_id, exam_entering_id }, { quiet: true }).catch(() => {})
    void refresh()
  }
  async function refresh() {
    if (!(await reload())) return
    for (const id of saved) texts.delete(id)
    saved.clear()
  }

  /** The field in use is left, or the page is. */
  function leave() {
    const student = inUse?.()
    inUse = undefined
    const text = student && texts.get(student.student_id)
    if (text === undefined || saved.has(student!.student_id)) return
    // What nobody changed is not sent: a colleague may have entered another score meanwhile.
    if (text === storedText(student!)) texts.delete(student!.student_id)
    else queue = queue.then(() => save(student!, text)) as Promise<void>
  }
  onBeforeUnmount(leave)

  return {
    textOf: (student: StudentScore) => texts.get(student.student_id) ?? storedText(student),
    isRefused: ({ student_id }: StudentScore) => refused.has(student_id),
    /** A field is taken into use; it answers with its student as the list has it by then. */
    enter: (student: () => StudentScore) => void (inUse = student),
    type({ student_id }: StudentScore, text: string) {
      texts.set(student_id, text)
      refused.delete(student_id)
      saved.delete(student_id)
    },
    leave,
    /** Another list follows: what was refused in this one ends with it. */
    forget() {
      leave()
      texts.clear()
      refused.clear()
      saved.clear()
    },
  }
}
export type ScoreEntry = ReturnType<typeof useScoreEntry>
