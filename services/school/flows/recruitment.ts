/*
 * Registers kind 23, whose applications become recruitment records, and files a dozen agreed
 * examples. The record is built once at filing, with the names of department and post written into
 * it, and the rows are read from there. There is no handler for the end, so the outcome does not
 * touch the record.
 */
import type { RecruitmentRecord } from '../../../src/common/request/endpoints/recruitApi.ts'
import { Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import type { Flow } from '../workflow.ts'
import { agree, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/** A department asks for people. */
export default function recruitment(school: School) {
  const { workflow, staff, departments } = school
  const postOf = (id: unknown) => staff.posts.find((post) => same(post.id, id))
  // Raised before use, so the first record gets 6701. The count belongs to one call of this
  // function.
  let last = 6700
  const flow: Flow<RecruitmentRecord> = {
    steps: headThenPrincipal(school),
    check(_, { post_id, num }) {
      if (!postOf(post_id)) throw new Refusal('请选择招聘岗位')
      if (!(Number(num) > 0)) throw new Refusal('招聘人数有误，请重新填写')
    },
    // `check` has made sure of the post, but not of the department, whose name falls back to an
    // empty text.
    filed: ({ in_id, applicant, form }) => ({
      id: ++last,
      in_id,
      teacher_data: { name: applicant.name },
      dept_data: { name: departments.find(form.dept_id)?.name ?? '' },
      post_data: { name: postOf(form.post_id)!.name },
      num: form.num,
      content: form.content ?? '',
      remark: form.remark ?? '',
    }),
    shown: ({ subject }) => ({
      rows: {
        部门: subject.dept_data?.name,
        招聘岗位: subject.post_data?.name,
        招聘人数: subject.num,
        招聘描述: subject.content,
        备注: subject.remark,
      },
    }),
  }
  workflow.register(23, flow)
  fileExamples(school)
}

/** More than a page. */
function fileExamples({ workflow, staff, id }: School) {
  const heads = staff.all.filter(({ leads, phone }) => leads && phone.startsWith('139'))
  // The heads take turns. Filing dates run from 200 days ago to 35, in steps of 15, the oldest
  // first.
  for (let i = 0; i < 12; i++) {
    const { phone, teacher_id, department, post } = heads[i % heads.length]!
    const form = {
      flow_type: 23,
      school_id: id,
      teacher_id,
      dept_id: department.id,
      post_id: post.id,
      num: String((i % 3) + 1),
      content: ['有三年以上相关经验', '能承担晚间值班', '应届毕业生亦可'][i % 3],
      remark: i % 2 ? '' : '新学期开学前到岗',
    }
    workflow.example(phone, form, 200 - i * 15, signed(), agree(''))
  }
}
