import { field } from '../forms.ts'
import type { StepField } from '../workflow.ts'

/** The fields that most step forms have. */
export const opinion: StepField = field('remarks', '审批意见', 'textarea', { title: '审批意见' })
export const signature: StepField = {
  ...field('sign', '签名', 'signature', { is_required: 1 }),
  view_button: 3,
}
export const notice = (text: string): StepField =>
  field('attention_matter', '注意事项', 'attention_matter', { placeholder: text })

/** An agreement to read and sign; `{sign_name}` in the text is where the signature goes. */
export const agreement = (name_code: string, name: string, content: string): StepField => ({
  ...field(name_code, name, 'agreement', { is_required: 1 }),
  view_button: 1,
  view: ({ value, fileUrl }) => ({ content, signature: value ? fileUrl(String(value)) : '' }),
})
