import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { ask, toast, withMask } from '@/platform/dialogs'

/** The kinds whose filing is answered by `code` 200; the others answer by `success`. */
const answeredByCode = new Set([15, 16, 17, 23, 26, 31])

interface Application {
  /** the kind: 15 leave, 16 going out, 17 leave cancellation … */
  flow_type: number
  /** title and text of the question before it is filed; without it nothing is asked */
  question?: [title: string, text: string]
  /** the form's own fields, and a `school_id` other than the user's where the kind wants one */
  form: object
  /** where to go after "提交成功"; the mask stays until that page shows */
  then(started: { in_id?: Id }): unknown
}

let filing = false

/**
 * Files an application: asks, sends it, says so and goes on. After a refusal the form keeps what was entered. The
 * form's own checks come before; further taps do nothing until the page that follows is open.
 *
 *     if (check()) await startApplication({ flow_type: 16, form, then: () => replacePage('/pages/goOut/list') })
 */
export async function startApplication(application: Application) {
  const { question } = application
  if (filing || (question && !(await ask(...question)))) return
  filing = true
  await withMask('提交中 请稍等...', () => send(application)).finally(() => (filing = false))
}

async function send({ flow_type, form, then }: Application) {
  const { school_id } = useUserStore().userInfo
  const answer: ApiResponse<{ in_id?: Id } | null> = await $api('leaveAndGout.goOutAdd', {
    flow_type,
    school_id,
    ...form,
  })
  const started = answeredByCode.has(flow_type) ? answer.code === 200 : answer.success
  if (!started) return toast(answer.message)
  toast('提交成功', { icon: 'success' })
  await then(answer.data ?? {})
}
