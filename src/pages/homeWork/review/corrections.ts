import { effectScope, reactive, watch } from 'vue'
import { $api } from '@/common/request'
import type { Submission } from '@/common/request/endpoints/homeWorkApi'
import type { Id } from '@/common/types'
import { useUploads } from '@/common/use/useUploads'
import { toast, withMask } from '@/platform/dialogs'
import { storedPaths } from '../workFiles'

/** Saves run one after another, each with the pictures as they are by then. */
let queue: Promise<unknown> = Promise.resolve()

function makeCorrection({ id: homework_data_id, homework_id }: Submission) {
  const pictures = useUploads({ kind: 'image', atOnce: 1, asFile: true, anySize: true, max: Infinity })
  /** once there is a record of it */
  let id: Id | undefined
  let saved = ''
  let waiting = 0

  async function save() {
    const content = pictures.paths()
    if (String(content) === saved) return
    const answer = await withMask('上传中', () =>
      id
        ? $api('homeWorkApi.correctUpdate', { id, content })
        : $api('homeWorkApi.correctSave', { homework_id, homework_data_id, content }),
    )
    if (answer?.code !== 200) return answer && toast(answer.message)
    id ??= (answer.data as { id: Id }).id
    saved = String(content)
    correction.marksNew = false
  }
  function change() {
    waiting++
    const next = () => save().finally(() => waiting--)
    queue = queue.then(next, next)
  }

  const correction = reactive({
    pictures,
    /** until it is corrected, what came with a change is marked */
    marksNew: true,
    /** Takes what a service says, unless something newer is on its way there. */
    read({ correct }: Submission) {
      if (pictures.busy || waiting) return
      id = correct?.id
      pictures.set(id ? storedPaths(correct?.content) : [])
      saved = String(pictures.paths())
      correction.marksNew = true
    },
  })
  watch(() => String(pictures.paths()), change)
  return correction
}

const corrections = new Map<string, ReturnType<typeof makeCorrection>>()
const known = new WeakSet<Submission>()

/**
 * The pictures on which a submission has been corrected; each change of them is saved. They are the same for all pages
 * that show it, also when its list loads again while one of them is still being uploaded.
 */
export function correctionOf(submission: Submission) {
  const key = String(submission.id)
  // Whoever leaves the page while a picture is uploaded still wants it saved.
  const correction = corrections.get(key) ?? effectScope(true).run(() => makeCorrection(submission))!
  corrections.set(key, correction)
  if (!known.has(submission)) correction.read(submission)
  known.add(submission)
  return correction
}
