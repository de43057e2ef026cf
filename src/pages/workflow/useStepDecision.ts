import { nextTick, ref, shallowRef } from 'vue'
import { $api } from '@/common/request'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import type { ApprovalInstance, StepField } from '@/common/request/endpoints/workApi'
import type { Id } from '@/common/types'
import { outcomeOf } from '@/common/use/outcome'
import { isGiven, isSame } from '@/common/utils/same'
import { about, isNull } from '@/common/utils/text'
import { uploadDrawn } from '@/components/ma-form/uploadDrawn'
import { ask, toast, withMask } from '@/platform/dialogs'
import { isLocalFile } from '@/platform/files'
import { storage } from '@/platform/storage'
import { keepReceivers, receiversFor } from './assetReceivers'
import { settleSignature } from './signature'
import { type FormValues, formValues, withChosenNames } from './stepForm'

/** The step that is decided, as the approval page and a card of the list know it. */
interface PendingStep {
  in_id?: Id
  log_id: Id
  /** the applicant */
  name?: string
  form_name?: string
  /** 1: whoever agrees names who decides next */
  is_optional?: number
}

/** The step of an application that waits for the user. */
export function pendingStep(instance?: ApprovalInstance | null): PendingStep | undefined {
  const { is_my, state, log_id, name } = instance?.user_info ?? {}
  if (isSame(is_my, 1) && isSame(state, 0) && isGiven(log_id))
    return { log_id, name, form_name: instance?.form_name }
}

/** Where the approval page and the list differ. */
interface Place {
  /** who gets a copy of the decision */
  copies?: () => Id[]
  /** what is said after a rejection; the service's message unless given */
  rejected?: string
  /** shows the new state of a step that has been decided */
  reload(decided: PendingStep): unknown
}

interface StepForm {
  init(fields: StepField[], values: FormValues): void
  /** false when a picture could not be uploaded, which has been said then */
  settled(): Promise<boolean>
  submitForm(): Promise<FormValues>
}

export type Popup = 'agree' | 'form' | 'reject'
const HANDOVER = 'assets_handover_apply'

/**
 * The decision on a step: agree, with the step's own form where it has one, or reject. One popup shows at a time and
 * goes before the decision is sent; after a refusal it comes back with what was entered.
 * `DecisionPopups` draws it.
 */
export function useStepDecision(place: Place) {
  const step = ref<PendingStep>()
  const shown = ref<Popup>()
  /** the comment of an agreement or the reason of a rejection */
  const remarks = ref('')
  const nextApprovers = ref<PeopleTreeNode[]>([])
  const fields = shallowRef<StepField[]>([])
  let form: StepForm | undefined

  async function agree(pending: PendingStep) {
    const answer = await withMask('加载中', () => $api('workApi.getPrecess', { log_id: pending.log_id }))
    if (!answer?.data) {
      toast(answer?.success ? '加载失败，请重试' : (answer?.message ?? ''))
      return answer && !answer.success && lookAgain(pending)
    }
    step.value = pending
    fields.value = answer.data.add_header ?? []
    if (fields.value.length) return openForm(pending.log_id)
    remarks.value = ''
    nextApprovers.value = []
    shown.value = 'agree'
  }

  async function openForm(log_id: Id) {
    // The asset pages work on this step.
    storage.set('log_id', log_id)
    storage.set('examineId', log_id)
    storage.set('stepList', [{ id: log_id, add_header: fields.value }])
    shown.value = 'form'
    await nextTick()
    form?.init(fields.value, formValues(fields.value))
  }

  function reject(pending: PendingStep) {
    step.value = pending
    remarks.value = ''
    shown.value = 'reject'
  }

  /** Asks in place of the popup, which comes back with what was entered when the answer is no. */
  async function isSure(from: Popup, question: string) {
    shown.value = undefined
    const sure = await ask('提示', about(question, step.value?.name, step.value?.form_name))
    if (!sure) shown.value = from
    return sure
  }

  async function submitAgreement() {
    const isFree = isSame(step.value?.is_optional, 1)
    const question =
      isFree && !nextApprovers.value.length
        ? '当前流程为自定义审批人，您没有选择下一级审批人，确定同意并结束该审批吗?'
        : '您确定同意该审批吗?'
    if (!(await isSure('agree', question))) return
    const optional_user = isFree ? nextApprovers.value.map(({ id }) => id) : undefined
    await send('agree', () => ({ state: 1, remarks: remarks.value || undefined, optional_user }), '同意成功')
  }

  async function submitRejection() {
    if (!(await isSure('reject', '您确定驳回该审批吗?'))) return
    await send('reject', () => ({ state: 2, remarks: remarks.value }), place.rejected)
  }

  const submitForm = () => send('form', filledForm, '操作成功')

  /** What a filled form sends; nothing when a picture could not be stored, which has been said then. */
  async function filledForm() {
    const { log_id } = step.value!
    if (!form || !(await form.settled())) return
    const given = await form.submitForm()
    const values = await uploadDrawn(given)
    if (!values) return
    const form_data = withChosenNames(fields.value, values)
    if (fields.value.some(({ name_code }) => name_code === HANDOVER)) {
      const receivers = receiversFor(log_id) ?? form_data[HANDOVER]
      form_data[HANDOVER] = isNull(receivers) ? [] : receivers
    }
    if (!values.sign) return { state: 1, remarks: '', form_data, img_type: 1 }

    const sign = await settleSignature(String(values.sign), isLocalFile(given.sign))
    if (!sign) return
    // With a signature the comment belongs to the decision, not to the form.
    const { remarks, ...others } = form_data
    return { state: 1, remarks, form_data: { ...others, sign, img_type: 1 }, img_type: 1 }
  }

  /** A colleague may have been quicker, or the answer to an earlier tap was lost: then the new state shows. */
  async function lookAgain(refused: PendingStep) {
    const { in_id, log_id } = refused
    const { success, data } = await outcomeOf(() => $api('workApi.examInfo', { in_id }, { isAside: true }))
    if (!success || !data || isSame(pendingStep(data)?.log_id, log_id)) return
    if (isSame(step.value?.log_id, log_id)) shown.value = undefined
    await place.reload(refused)
  }

  /** Sends a decision; unless it stands, its popup comes back. */
  async function send(from: Popup, decision: () => object | Promise<object | void>, said?: string) {
    shown.value = undefined
    const decided = step.value!
    const stands = await withMask('提交中 请稍等...', async () => {
      let accepted = false
      try {
        const action = await decision()
        if (!action) return
        const { log_id } = decided
        const answer = await $api('workApi.exampleSave', { log_id, copy_user: place.copies?.(), ...action })
        accepted = answer.success
        toast(accepted && said ? said : answer.message)
        return accepted
      } finally {
        if (!accepted) shown.value = from
      }
    })
    if (!stands) return stands === false && lookAgain(decided)
    storage.remove('log_id', 'examineId', 'stepList')
    keepReceivers(decided.log_id)
    await place.reload(decided)
  }

  return {
    step,
    shown,
    remarks,
    nextApprovers,
    attachForm: (mounted: unknown) => (form = mounted as StepForm),
    agree,
    reject,
    submitAgreement,
    submitRejection,
    submitForm,
  }
}
export type StepDecision = ReturnType<typeof useStepDecision>
