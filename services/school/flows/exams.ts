/*
 * Registers the kinds 27 and 28, which share one flow and differ in name only: a single step by
 * the principal, with rows read from the form. One example of kind 27 is filed without a decision.
 */
import dayjs from 'dayjs'
import type { School } from '../index.ts'
import type { Flow } from '../workflow.ts'

/** Batches of assessments, of staff and of classes. */
export default function exams({ workflow, staff }: School) {
  const flow = (name: string): Flow => ({
    name,
    canBeFree: true,
    // A function, so the principal is looked up when steps are asked for, not at registration.
    steps: () => [{ name: '校长审批', by: [staff.principal!] }],
    shown: ({ form }) => ({
      rows: { 考核主题: form.title, 考核人数: form.count, 提交时间: form.date },
      teacher_exam_id: Number(form.id),
    }),
  })
  workflow.register(27, flow('教师考核'))
  workflow.register(28, flow('班级考核'))

  const batch = {
    flow_type: 27,
    id: 641,
    title: '十二月常规教学考核',
    count: 12,
    date: dayjs().format('YYYY-MM-DD'),
  }
  const optional_user = [staff.byPhone('13800000001')!.user_id]
  workflow.example('13900000104', { ...batch, is_optional: 1, optional_user }, 1)
}
