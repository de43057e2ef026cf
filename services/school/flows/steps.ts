import { Refusal } from '../../http.ts'
import { field } from '../forms.ts'
import type { School } from '../index.ts'
import type { Applicant, StepField, StepPlan } from '../workflow.ts'

/** What most steps ask for. */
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

/** The way of most applications of staff: the head of the department, who signs, then the principal. */
export const headThenPrincipal =
  ({ staff }: School) =>
  (applicant: Applicant): StepPlan[] => {
    if (!applicant.staff) throw new Refusal('请切换到教职工身份')
    const head = staff.headOf(applicant.staff.department)
    return [
      { name: '部门负责人审批', by: [head], fields: [opinion, signature] },
      { name: '校长审批', by: [staff.principal!] },
    ]
  }
