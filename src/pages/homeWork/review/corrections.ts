import { computed, effectScope, reactive, ref, shallowRef, toRaw, watch } from 'vue'
import { mergedList } from '@/common/merged'
import { $api } from '@/common/request'
import type { Submission } from '@/common/request/endpoints/homeWorkApi'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { outcomeOf } from '@/common/use/outcome'
import type { PagedRows } from '@/common/use/usePagedList'
import { type UploadEntry, useUploads } from '@/common/use/useUploads'
import { wholeList } from '@/common/use/wholeList'
import { isFiled, withId } from '@/common/utils/same'
import { toast, withMask } from '@/platform/dialogs'
import { fileOf } from '@/platform/files'
import { storedPaths } from '../workFiles'

/** Saves run one after another, each with the pictures as they are by then; one that fails holds up no other. */
let queue: Promise<unknown> = Promise.resolve()

/** Counts questions and saves: what was asked for before a save knows nothing of it, however late its answer comes. */
let moment = 0
const askedAt = new WeakMap<Submission, number>()
const askedFor = (submission: Submission) => askedAt.get(toRaw(submission)) ?? 0
function note(answered: (Submission | null)[] | null | undefined, asked: number) {
  for (const submission of answered ?? []) if (submission) askedAt.set(submission, asked)
}

export async function askForSubmissions(question: object) {
  const now = ++moment
  const answer = await $api('homeWorkApi.homeStuIndex', question)
  note(answer.data?.items, now)
  return answer
}
/**
 * Brings up to date what a list shows, for whoever is in the middle of it: the list itself would begin with what has been
 * handed in since, and move everything.
 */
export async function renew(list: PagedRows<Submission>) {
  const now = ++moment
  const { homework_id } = list.rows[0]!
  const { school_id } = useUserStore().userInfo
  const { data } = await outcomeOf(() =>
    wholeList('homeWorkApi.homeStuIndex', { homework_id, school_id, pageSize: 100 }),
  )
  note(data, now)
  list.rows = list.rows.map((row) => reactive((askedFor(row) < now && withId(data, row.id)) || row))
}
/** The submission as it is stored at this moment: a child may have revised it, or a colleague corrected it. */
export async function askForNewest({ id, homework_id, student }: Submission) {
  const { school_id } = useUserStore().userInfo
  const answer = await askForSubmissions({ homework_id, school_id, student_id: student?.id })
  return { ...answer, data: withId(answer.data?.items, id) }
}
/** The pictures that a service has for it, without a record there are none. */
const storedIn = ({ correct }: Submission) => (isFiled(correct?.id) ? storedPaths(correct?.content) : [])

function makeCorrection(submission: Submission) {
  const pictures = useUploads({
    kind: 'image',
    atOnce: 1,
    asFile: true,
    anySize: true,
    max: Infinity,
    // A drawing cannot be picked again.
    keepFailed: true,
  })
  /** once there is a record of it */
  let id: Id | undefined
  /** the paths that it has */
  const saved = shallowRef<string[]>([])
  const waiting = ref(0)
  /** when it was last read or saved */
  let known = 0
  const isUnsaved = ({ status, path }: UploadEntry) => status === 'failed' || !saved.value.includes(path)

  /** Shows what is stored, and behind it what has not arrived there. */
  function show(stored: string[]) {
    const kept = pictures.entries.filter((entry) => isUnsaved(entry) && !stored.includes(entry.path))
    for (const entry of kept) pictures.entries.splice(pictures.entries.indexOf(entry), 1)
    pictures.set(stored)
    pictures.entries.push(...kept)
    saved.value = stored
  }

  /** What goes to the service takes the place of all that is there: a colleague may have changed that meanwhile. */
  async function send(own: string[]) {
    const { success, message, data: newest } = await askForNewest(submission)
    if (!success) return toast(message)
    const before = saved.value
    const stored = newest ? storedIn(newest) : before
    if (newest) id = newest.correct?.id
    const content = mergedList(before, stored, own)
    const answer = await (isFiled(id)
      ? $api('homeWorkApi.correctUpdate', { id, content })
      : $api('homeWorkApi.correctSave', {
          homework_id: submission.homework_id,
          homework_data_id: submission.id,
          content,
        }))
    if (answer.code !== 200) return toast(answer.message)
    if (!isFiled(id)) id = (answer.data as { id: Id } | null)?.id
    // Without its id the next picture would take its place: it has to be sent again.
    return isFiled(id) ? content : undefined
  }
  async function save() {
    const own = pictures.paths()
    if (String(own) === String(saved.value)) return
    const content = await withMask('上传中', () => send(own)).catch(() => undefined)
    if (!content) return
    if (String(content) === String(own)) saved.value = content
    else show(content)
    known = ++moment
    correction.marksNew = false
  }
  function change() {
    waiting.value++
    queue = queue.then(save, save).finally(() => waiting.value--)
  }

  const correction = reactive({
    pictures,
    /** until it is corrected, what came with a change is marked */
    marksNew: true,
    /** a picture has not arrived, and is not on its way either */
    unsaved: computed(() => !pictures.busy && !waiting.value && pictures.entries.some(isUnsaved)),
    retry() {
      for (const { key, status, local } of [...pictures.entries]) {
        const picture = status === 'failed' && fileOf(local!)
        if (!picture) continue
        pictures.remove(key)
        pictures.addMade(picture)
      }
      change()
    },
    /** Takes what a service says, unless something newer is on its way there; what has not arrived stays. */
    read(newer: Submission) {
      const asked = askedFor(newer)
      if (pictures.busy || waiting.value || asked <= known) return
      known = asked
      id = newer.correct?.id
      show(storedIn(newer))
      correction.marksNew = true
    },
  })
  watch(() => String(pictures.paths()), change)
  return correction
}

const corrections = new Map<string, ReturnType<typeof makeCorrection>>()

/**
 * The pictures on which a submission has been corrected; each change of them is saved. They are the same for all pages
 * that show it, also when its list loads again while one of them is still being uploaded.
 */
export function correctionOf(submission: Submission) {
  // What one teacher has not saved is nothing that the next one on this phone may send.
  const key = `${useUserStore().userInfo.teacher_id} ${submission.id}`
  // Whoever leaves the page while a picture is uploaded still wants it saved.
  const correction = corrections.get(key) ?? effectScope(true).run(() => makeCorrection(submission))!
  corrections.set(key, correction)
  correction.read(submission)
  return correction
}
