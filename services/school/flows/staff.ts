/*
 * Registers five kinds of application with the workflow: resignation, joining, renewal of a
 * contract, and the assessment of teachers and of classes. Joining and renewal come from one
 * builder and the two assessments from another, so a change in a builder reaches both of its
 * flows. The approvers from the personnel office and the principal are looked up once, at the
 * start, so the staff must be filled before this runs. The pictures of the contract are stored
 * before the flow that shows them is built.
 */
import dayjs from 'dayjs'
import type { Params } from '../../http.ts'
import type { Files } from '../files.ts'
import { field, options } from '../forms.ts'
import type { Staff, StaffRoom } from '../staff.ts'
import type { Flow, Workflow } from '../workflow.ts'
import { agreement, notice, opinion, signature } from './steps.ts'

/** What a member of staff has been lent, in the shape in which the asset service lists it. */
export const lentTo = (person: Staff | undefined) =>
  ['笔记本电脑', '投影遥控笔', '办公桌钥匙'].map((name, i) => ({
    property_id: 3301 + i,
    name,
    num: 1,
    code: `YQ-2023-${101 + i}`,
    brand: `<p>${['青禾 14 寸', '远山 R2', '铜制'][i]}</p>`,
    sn_code: `<p>SN${88120 + i * 7}</p>`,
    back_userid: person?.user_id ?? 0,
  }))
/**
 * The `brand` is kept as markup in the full entry; this short form for reading takes the tags out.
 */
const listed = ({ name, code, brand }: ReturnType<typeof lentTo>[number]) => ({
  assets_sn_code: code,
  assets_name: name,
  assets_brand: brand.replace(/<[^>]+>/g, ''),
})

const contract = `<h3 style="text-align:center">保密与离校交接协议</h3>
<p>一、乙方在离校前完成教学资料、学生档案与固定资产的交接。</p>
<p>二、乙方对在校期间知悉的学生与家庭信息长期保密。</p>
<table><tr><th>事项</th><th>完成时间</th></tr><tr><td>资料交接</td><td>离校前三日</td></tr><tr><td>资产交接</td><td>离校当日</td></tr></table>
<p>签字：{sign_name}</p>`

/** People come, stay and go: registration for a post, renewal of a contract, resignation. */
export function staffFlows(workflow: Workflow, staff: StaffRoom, files: Files) {
  // Takes the first person in the department with exactly this name. Renaming the department would
  // leave the first step of joining and renewal without an approver.
  const office = staff.all.find(({ department }) => department.name === '人事处')!
  // Read once, so these flows keep this person even if `staff.principal` changes later.
  const principal = staff.principal!

  workflow.register(3, {
    name: '离职',
    // Only the first step depends on who leaves, through the department. `lentTo` copes with a
    // missing person by putting 0 in `back_userid`.
    steps: ({ staff: leaving }) => [
      {
        name: '部门负责人审批',
        by: [staff.headOf(leaving?.department)],
        fields: [
          opinion,
          {
            ...field('assets_table', '资产清单', 'assets'),
            view_button: 1,
            view: () => lentTo(leaving).map(listed),
          },
          {
            ...field('assets_handover_apply', '资产交接', 'assets'),
            view_button: 1,
            // The handover needs the full entries with their ids, while the field before it only
            // lists code, name and brand.
            view: () => lentTo(leaving),
          },
        ],
      },
      { name: '校长审批', by: [principal], fields: [opinion, signature] },
      {
        name: '提交资料',
        by: [],
        own: true,
        fields: [
          notice('请上传已签字的交接单，并阅读签署保密协议。'),
          {
            ...field('handover_img', '交接单', 'upload', { is_required: 1, max_num: 3 }),
            view_button: 1,
            // The uploaded value itself is handed back under the name `contract_pdf`.
            view: ({ value }) => ({ contract_pdf: value }),
          },
          agreement('secrecy', '保密协议', contract),
        ],
      },
    ],
    shown: ({ form }) => ({
      rows: { 离职类型: form.leave_type_name, 离职时间: form.leave_date, 离职原因: form.leave_remark },
      card: { leave_remark: form.leave_remark, leave_date: form.leave_date },
    }),
  } satisfies Flow)

  // The results for the two contract pages are kept because the hiring step shows both; the
  // certificate is only put under its path.
  const labour = files.add('school/contract.svg', 'image/svg+xml', () => paper('劳动合同', '第一页'))
  files.add('school/certificate.svg', 'image/svg+xml', () => paper('教师资格证书', '高级中学教师资格'))
  const annex = files.add('school/contract-2.svg', 'image/svg+xml', () => paper('劳动合同', '附件：岗位职责'))
  const agreed = (form: Params) => ({
    rows: { 姓名: form.name, 手机号: form.phone, 应聘岗位: form.post_type_name, 到岗时间: form.entry_date },
    card: { user_type_name: form.post_type_name, dept_id_name: form.dept_id_name },
  })
  // Every applicant gets the same approvers, so `steps` takes no argument. The choices for `trial`
  // get their ids by position: 1, 3 and 6 have the ids 1, 2 and 3, so an answer of 3 stands for
  // the choice named 6.
  const hiring = (name: string, page_id: number): Flow => ({
    name,
    page_id,
    steps: () => [
      {
        name: '人事审核',
        by: [office],
        fields: [
          opinion,
          field('trial', '实习期', 'select', { is_required: 1, select_data: options('1', '3', '6') }),
          {
            ...field('contract', '合同/协议', 'upload', { max_num: 2 }),
            view_button: 1,
            // Both pages travel in one string, parted by a comma.
            view: () => ({ contract_pdf: `${labour},${annex}`, content: '', signature: '' }),
          },
        ],
      },
      { name: '校长审批', by: [principal], fields: [opinion, signature] },
    ],
    shown: ({ form }) => agreed(form),
  })
  // 206 and 213 are also the page ids under which `makeForms` keeps the registration layout, the
  // same one for both, so the numbers must agree with it.
  workflow.register(1, hiring('入职登记', 206))
  workflow.register(19, hiring('续签合同', 213))

  // A single step without fields, for both kinds of assessment. The id is turned into a number for
  // the app; a form without one would give NaN.
  const batch = (name: string): Flow => ({
    name,
    canBeFree: true,
    steps: () => [{ name: '校长审批', by: [principal] }],
    shown: ({ form }) => ({
      rows: { 考核主题: form.title, 考核人数: form.count, 提交时间: form.date },
      teacher_exam_id: Number(form.id),
    }),
  })
  workflow.register(27, batch('教师考核'))
  workflow.register(28, batch('班级考核'))
}

/**
 * Draws a page of 420 by 594 with six ruled lines, 30 apart from 200 to 350, and the date of the
 * day it is drawn below them. Title and text go into the markup as they are, so they must not
 * contain `<` or `&`.
 */
export const paper = (title: string, text: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 420 594"><rect width="420" height="594" fill="#fff"/>` +
  `<text x="210" y="90" font-size="28" text-anchor="middle">${title}</text><text x="50" y="150" font-size="16">${text}</text>` +
  [200, 230, 260, 290, 320, 350].map((y) => `<path d="M50 ${y}h320" stroke="#d5d9e0"/>`).join('') +
  `<text x="50" y="520" font-size="14">${dayjs().format('YYYY年M月D日')}</text></svg>`
