/*
 * Registers kind 18, whose agreement turns a staff state of 3 into 1, and files two examples. The
 * applicant is also the person the application is about, and the rows are read from the form.
 */
import dayjs from 'dayjs'
import type { School } from '../index.ts'
import { agree, ownEntry, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/** Who is on probation asks to be kept. */
export default function confirmation(school: School) {
  const { workflow, staff } = school
  workflow.register(18, {
    steps: headThenPrincipal(school),
    about: ({ user_id }) => user_id,
    shown: ({ form }) => ({
      rows: {
        部门: form.department_name,
        岗位: form.post_id_name,
        手机号: form.phone,
        转正时间: form.regular_date,
        转正原因: form.remark,
      },
    }),
    ended({ applicant }, outcome) {
      // Who is leaving meanwhile still leaves.
      if (outcome === 'agreed' && applicant.staff!.state === 3) applicant.staff!.state = 1
    },
  })

  const newcomers: [string, number, string][] = [
    ['13900000109', 90, '试用期内完成了全部教学任务'],
    ['13900000110', 3, '已独立承担两个班的教学'],
  ]
  for (const [phone, daysAgo, remark] of newcomers) {
    // Set before filing, because agreement only changes a state of 3.
    staff.byPhone(phone)!.state = 3
    // Ten days after filing: 80 days ago for the first newcomer, a week from today for the second.
    const regular_date = dayjs()
      .add(10 - daysAgo, 'day')
      .format('YYYY-MM-DD')
    const decisions = daysAgo > 30 ? [signed(), agree('')] : [signed('表现优秀')]
    const form = { flow_type: 18, ...ownEntry(school, phone), regular_date, remark }
    workflow.example(phone, form, daysAgo, ...decisions)
  }
}
