import { onBeforeUnmount, reactive, shallowReactive } from 'vue'
import { $api } from '@/common/request'
import type { StudentScore } from '@/common/request/endpoints/entryApi'
import { useUserStore } from '@/common/store/modules/user'
import { outcomeOf } from '@/common/use/outcome'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { toast } from '@/platform/dialogs'

interface Typed {
  student: StudentScore
  text: string
  /** what stood in the field before */
  before: string
}
/** Tells a student's score in one exam and subject from any other. */
const keyOf = ({ exam_entering_id, student_id }: StudentScore) => `${exam_entering_id}/${student_id}`

/**
 * Students of a class whose scores are typed into their list. Each is saved as soon as its field is left, one after the
 * other, while the next is being typed; then the list comes anew, and `onSaved` runs. A text that is not saved yet, or was
 * refused, stays in its field meanwhile.
 */
export function useScoreEntry(question: () => object, onSaved: () => unknown) {
  const { school_id } = useUserStore().userInfo
  /** still being typed, or refused */
  const typed = shallowReactive(new Map<string, Typed>())
  const refused = reactive(new Set<string>())
  /** on the way to the service, or there, while the list does not have it yet */
  const sent = shallowReactive(new Map<string, Typed>())
  const saved = new Set<Typed>()
  let queue = Promise.resolve()

  const students: Answer<StudentScore[]> = useAnswer(async (asked: object) => {
    const answer = await $api('entryApi.list', asked)
    return { ...answer, data: withUnsaved(answer.data ?? []) }
  }, question)

  /** A list that comes anew may leave out who has been entered by somebody else, though not under one's fingers. */
  function withUnsaved(rows: StudentScore[]) {
    const placeOf = (student: StudentScore) => rows.findIndex((row) => keyOf(row) === keyOf(student))
    const former = students.data ?? []
    for (const [i, student] of former.entries()) {
      const key = keyOf(student)
      const isUnsaved = typed.has(key) || (sent.has(key) && !saved.has(sent.get(key)!))
      if (!isUnsaved || placeOf(student) >= 0) continue
      const next = former.slice(i + 1).find((one) => placeOf(one) >= 0)
      rows.splice(next ? placeOf(next) : rows.length, 0, student)
    }
    return rows
  }

  function textOf(student: StudentScore) {
    const key = keyOf(student)
    return (typed.get(key) ?? sent.get(key))?.text ?? String(student.score_num ?? '')
  }

  /** A field is left. */
  function leave(key: string) {
    const score = typed.get(key)
    if (!score || refused.has(key)) return
    typed.delete(key)
    // What nobody changed is not sent: a colleague may have entered another score meanwhile.
    if (score.text === score.before) return
    sent.set(key, score)
    queue = queue.then(() => save(key, score))
  }
  /** The page is left, or its list. Not every phone takes a field out of use then. */
  const leaveAll = () => [...typed.keys()].forEach(leave)
  onBeforeUnmount(leaveAll)

  async function save(key: string, score: Typed) {
    const { exam_entering_id, student_id, exam_entering_info_id } = score.student
    const { success, message } = await outcomeOf(() =>
      $api('entryApi.entry', {
        school_id,
        exam_entering_id,
        student_id,
        exam_entering_info_id,
        score_num: score.text,
      }),
    )
    if (!success) {
      if (sent.get(key) === score) giveBack(key, score)
      return toast(message, { position: 'top' })
    }
    toast('成绩录入成功', { position: 'top' })
    saved.add(score)
    void $api('entryApi.exam_job_ranking', { school_id, exam_entering_id }, { quiet: true }).catch(() => {})
    void refresh()
  }
  function giveBack(key: string, score: Typed) {
    sent.delete(key)
    const correction = typed.get(key)
    if (correction) correction.before = score.before
    else typed.set(key, score)
    if (!correction) refused.add(key)
  }
  async function refresh() {
    onSaved()
    const listed = [...saved]
    if (!(await students.load())) return
    for (const score of listed) {
      saved.delete(score)
      const key = keyOf(score.student)
      if (sent.get(key) === score) sent.delete(key)
    }
  }

  return {
    students,
    textOf,
    isRefused: (student: StudentScore) => refused.has(keyOf(student)),
    /** A field is taken into use; a refused text is sent again when it is left. */
    enter: (student: StudentScore) => void refused.delete(keyOf(student)),
    type(student: StudentScore, text: string) {
      const key = keyOf(student)
      const before = typed.get(key)?.before ?? textOf(student)
      refused.delete(key)
      typed.set(key, { student, text, before })
    },
    leave: (student: StudentScore) => leave(keyOf(student)),
    leaveAll,
  }
}
export type ScoreEntry = ReturnType<typeof useScoreEntry>
