import { onBeforeUnmount, reactive, shallowReactive } from 'vue'
import { $api } from '@/common/request'
import type { StudentScore } from '@/common/request/endpoints/entryApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { outcomeOf } from '@/common/use/outcome'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { isFiled } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'

interface Question {
  type_state?: number
  exam_config_id?: Id
  subject_id?: Id
}
export interface ScoreRow extends StudentScore {
  /** what its list was asked for */
  asked: Question
}
interface Typed {
  student: ScoreRow
  text: string
  /** what stood in the field before; not known once a score got no answer, as the service may have it all the same */
  before?: string
  /** what was typed over it while it was on its way */
  next?: Typed
}
/** Tells a student's score in one exam and subject from any other. Its record may begin only when it is saved. */
const keyOf = ({ asked, student_id }: ScoreRow) =>
  [asked.exam_config_id, asked.subject_id, student_id].join('/')
const rowOf = (rows: ScoreRow[] | null | undefined, student: ScoreRow) =>
  rows?.find((row) => keyOf(row) === keyOf(student))
const isBegun = ({ exam_entering_id, exam_entering_info_id }: StudentScore) =>
  isFiled(exam_entering_id) && isFiled(exam_entering_info_id)

/**
 * Students of a class whose scores are typed into their list. Each is saved as soon as its field is left, one after the
 * other, while the next is being typed; then their scores come anew, and `onSaved` runs. A text that is not saved yet, or
 * was refused, stays in its field meanwhile. Until `students.renew()` everybody stays in place, whatever the list was asked
 * for: the next tap is on its way already.
 */
export function useScoreEntry(question: () => Question, onSaved: () => unknown) {
  const { school_id } = useUserStore().userInfo
  /** still being typed, or refused */
  const typed = shallowReactive(new Map<string, Typed>())
  const refused = reactive(new Set<string>())
  /** on the way to the service, or there, while the list does not have it yet */
  const sent = shallowReactive(new Map<string, Typed>())
  const saved = new Set<Typed>()
  let queue = Promise.resolve()

  async function list(asked: Question, quiet = false) {
    const answer = await $api('entryApi.list', asked, { quiet })
    const rows = (answer.success && answer.data) || []
    return { ...answer, data: rows.map((row): ScoreRow => ({ ...row, asked })) }
  }
  const students: Answer<ScoreRow[]> = useAnswer(async (asked: Question) => {
    const { data } = students
    if (!data?.length) return list(asked)
    const everybody = await list({ ...asked, type_state: 0 })
    return { ...everybody, data: data.map((student) => rowOf(everybody.data, student) ?? student) }
  }, question)
  const { load } = students
  /** Whatever asks for the list: it has the scores that were saved before. */
  students.load = async () => {
    const listed = [...saved]
    if (!(await load())) return false
    for (const score of listed) {
      saved.delete(score)
      const key = keyOf(score.student)
      if (sent.get(key) === score) sent.delete(key)
    }
    return true
  }

  /** The student as the newest list has them; where no record has begun there, it may have meanwhile. */
  async function newest(student: ScoreRow, quiet = false) {
    const row = rowOf(students.data, student) ?? student
    if (isBegun(row)) return { success: true, message: '', row }
    const { data, ...answer } = await outcomeOf(() => list({ ...student.asked, type_state: 0 }, quiet))
    return { ...answer, row: rowOf(data, student) ?? row }
  }

  function textOf(student: ScoreRow) {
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
    const former = sent.get(key)
    if (former) former.next = score
    sent.set(key, score)
    queue = queue.then(() => save(key, score))
  }
  /** The page is left, or its list. Not every phone takes a field out of use then. */
  const leaveAll = () => [...typed.keys()].forEach(leave)
  onBeforeUnmount(leaveAll)

  async function save(key: string, score: Typed) {
    const { row, ...listed } = await newest(score.student)
    const { exam_entering_id, student_id, exam_entering_info_id } = row
    const entry = { school_id, exam_entering_id, student_id, exam_entering_info_id, score_num: score.text }
    const { success, message } = listed.success
      ? await outcomeOf(() => $api('entryApi.entry', entry))
      : listed
    if (!success) {
      if (!message) score.before = undefined
      giveBack(key, score)
      return toast(message, { position: 'top' })
    }
    toast('成绩录入成功', { position: 'top' })
    saved.add(score)
    void rank(score.student)
    refresh()
  }
  async function rank(student: ScoreRow) {
    const { exam_entering_id } = (await newest(student, true)).row
    await $api('entryApi.exam_job_ranking', { school_id, exam_entering_id }, { quiet: true }).catch(() => {})
  }
  function giveBack(key: string, score: Typed) {
    if (!score.next) sent.delete(key)
    const correction = score.next ?? typed.get(key)
    if (correction) {
      correction.before = score.before
    } else {
      typed.set(key, score)
      refused.add(key)
    }
  }
  function refresh() {
    // Meanwhile a class without exams may have been chosen.
    if (students.data === null) return
    onSaved()
    void students.load()
  }

  return {
    students,
    textOf,
    isRefused: (student: ScoreRow) => refused.has(keyOf(student)),
    /** A field is taken into use; a refused text is sent again when it is left. */
    enter: (student: ScoreRow) => void refused.delete(keyOf(student)),
    type(student: ScoreRow, text: string) {
      const key = keyOf(student)
      const before = typed.has(key) ? typed.get(key)!.before : textOf(student)
      refused.delete(key)
      typed.set(key, { student, text, before })
    },
    leave: (student: ScoreRow) => leave(keyOf(student)),
    leaveAll,
  }
}
export type ScoreEntry = ReturnType<typeof useScoreEntry>
