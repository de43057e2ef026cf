import { applicationKinds, type ApplicationNumber } from '@/applications'
import { $api, isStillValid } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { ask, toast, withMask } from '@/platform/dialogs'
import { storage } from '@/platform/storage'

type Started = ApiResponse<{ in_id?: Id } | null>
interface Application {
  /** the kind, by its number in `src/applications.ts` */
  flow_type: ApplicationNumber
  /** title and text of the question before it is filed; without it nothing is asked */
  question?: [title: string, text: string]
  /**
   * the form's own fields, and a `school_id` other than the user's where the kind wants one. A function runs once the
   * question is answered; it may upload or ask a service. When it gives nothing it has said why, and nothing is filed.
   */
  form: object | (() => object | undefined | Promise<object | undefined>)
  /** what is said after a success */
  said?: string | ((answer: Started) => string)
  /** leads on; the mask stays until the next page shows */
  then(started: { in_id?: Id }): unknown
}

let filing = false

/**
 * Files an application: asks, sends it, goes on and says so. After a refusal the form keeps what was entered. The
 * form's own checks come before; further taps do nothing until the page that follows is open.
 *
 *     const { finish } = usePage()
 *     const submit = () =>
 *       check() &&
 *       startApplication({
 *         flow_type: 16,
 *         question: ['外出提示', '您确定要提交外出申请吗?'],
 *         form,
 *         then: () => finish('/pages/goOut/list'),
 *       })
 *
 * `said: ({ message }) => message` says what the service answers, in place of "提交成功".
 */
export async function startApplication(application: Application) {
  const { question } = application
  if (filing || (question && !(await ask(...question)))) return
  filing = true
  await withMask('提交中 请稍等...', () => send(application)).finally(() => (filing = false))
}

async function send({ flow_type, form, said = '提交成功', then }: Application) {
  const token = storage.get('tokenInfo')
  const fields = typeof form === 'function' ? await form() : form
  // Nothing is filed in the name of somebody who has signed in meanwhile.
  if (!fields || (token && !isStillValid(token))) return
  const { school_id } = useUserStore().userInfo
  const answer: Started = await $api('leaveAndGout.goOutAdd', { flow_type, school_id, ...fields })
  const started = applicationKinds[flow_type]?.answersByCode ? answer.code === 200 : answer.success
  if (!started) return toast(answer.message)
  await then(answer.data ?? {})
  toast(typeof said === 'string' ? said : said(answer), { icon: 'success' })
}
