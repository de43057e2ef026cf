/*
 * Registers kind 2, by which one person applies for a change to another. The subject is the
 * colleague named by `real_id`, not the applicant, and agreement moves that colleague at once. The
 * form carries the names of the old and the new post, so the rows stay true after the move.
 */
import { Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import type { Staff } from '../staff.ts'
import type { Flow } from '../workflow.ts'
import { headThenPrincipal } from './steps.ts'

/** A colleague gets another department and post. */
export default function postChange(school: School) {
  const { workflow, staff, departments } = school
  const flow: Flow<Staff> = {
    steps: headThenPrincipal(school),
    // All three ids are tested here because `filed` and `ended` use them later without asking
    // again.
    check(_, { real_id, department_id, post_id }) {
      if (!staff.byId(real_id)) throw new Refusal('未找到该教职工')
      if (!departments.find(department_id)) throw new Refusal('请选择变动后部门')
      if (!staff.posts.some(({ id }) => same(id, post_id))) throw new Refusal('请选择变动后岗位类型')
    },
    about: (_, { real_id }) => real_id,
    filed: ({ form }) => staff.byId(form.real_id)!,
    shown: ({ applicant, form }) => ({
      rows: {
        姓名: form.name,
        当前部门: form.dept_name,
        当前岗位: form.post_name,
        变动后部门: form.department_name,
        变动后岗位: form.post_id_name,
        变动原因: form.remark,
      },
      card: { title: `${applicant.name}的岗位变动申请（${form.name}）` },
    }),
    // A rejection changes nothing, as nothing was altered at filing.
    ended({ subject, form }, outcome) {
      if (outcome === 'agreed') staff.move(subject, form.department_id, form.post_id)
    },
  }
  workflow.register(2, flow)

  // Filed without a decision, so this colleague keeps the present department and post until both
  // steps agree.
  const person = staff.byPhone('13900000107')!
  const department = departments.named('教务处')
  const post = staff.posts.find(({ name }) => name === '教务主任')!
  workflow.example(
    '13800000001',
    {
      flow_type: 2,
      real_id: person.id,
      school_id: school.id,
      name: person.name,
      id_card_number: person.id_card_number,
      sex_name: person.sex === 1 ? '男' : '女',
      phone: person.phone,
      dept_name: person.department.name,
      post_name: person.post.name,
      department_id: department.id,
      department_name: department.name,
      post_id: post.id,
      post_id_name: post.name,
      remark: '协助排课',
    },
    2,
  )
}
