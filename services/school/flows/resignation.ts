/*
 * Takes a member of staff out of the school in three steps: the head of the department goes
 * through what was lent, the principal signs, and the person leaving hands in the signed papers.
 * Nothing about the staff entry changes until the whole flow is agreed, which sets its state to 2.
 * The list of lent things is computed anew from the person wherever it is needed, so the views and
 * the example answers carry the same property ids.
 */
import dayjs from 'dayjs'
import { same } from '../../http.ts'
import { field } from '../forms.ts'
import type { School } from '../index.ts'
import type { Staff } from '../staff.ts'
import type { Decision } from '../workflow.ts'
import { agree, fill, ownEntry, paper, reject, signed } from './examples.ts'
import { agreement, notice, opinion, signature } from './steps.ts'

/** What a member of staff has been lent, in the shape in which the asset service lists it. */
const lentTo = (person: Staff | undefined) =>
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
 * Made from the entry used for the handover, without the tags around the brand: `<p>铜制</p>`
 * becomes 铜制.
 */
const listed = ({ name, code, brand }: ReturnType<typeof lentTo>[number]) => ({
  assets_sn_code: code,
  assets_name: name,
  assets_brand: brand.replace(/<[^>]+>/g, ''),
})

/**
 * `{sign_name}` has no dollar sign, so the template string leaves it in the text as it stands.
 */
const contract = `<h3 style="text-align:center">保密与离校交接协议</h3>
<p>一、乙方在离校前完成教学资料、学生档案与固定资产的交接。</p>
<p>二、乙方对在校期间知悉的学生与家庭信息长期保密。</p>
<table><tr><th>事项</th><th>完成时间</th></tr><tr><td>资料交接</td><td>离校前三日</td></tr><tr><td>资产交接</td><td>离校当日</td></tr></table>
<p>签字：{sign_name}</p>`

export default function resignation(school: School) {
  const { workflow, staff } = school
  workflow.register(3, {
    // Built for each applicant, because the first approver depends on the department. The person
    // is renamed since `staff` already means the whole staff here, and may be undefined, hence the
    // optional chaining.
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
            // Gives the full entries, unlike the list above, because the answer to this field
            // names `property_id` and `back_userid`.
            view: () => lentTo(leaving),
          },
        ],
      },
      { name: '校长审批', by: [staff.principal!], fields: [opinion, signature] },
      {
        name: '提交资料',
        by: [],
        own: true,
        fields: [
          notice('请上传已签字的交接单，并阅读签署保密协议。'),
          {
            ...field('handover_img', '交接单', 'upload', { is_required: 1, max_num: 3 }),
            view_button: 1,
            view: ({ value }) => ({ contract_pdf: value }),
          },
          agreement('secrecy', '保密协议', contract),
        ],
      },
    ],
    about: ({ user_id }) => user_id,
    // This flow stores no entry of its own, so what is shown comes straight from the form.
    shown: ({ form }) => ({
      rows: {
        部门: form.department_name,
        岗位: form.post_id_name,
        离职时间: form.leave_date,
        离职原因: form.remark,
        手机号: form.phone,
        子女在本校就读: same(form.is_child_attend, 1) ? '是' : '否',
        公寓类型: form.apartment_type_name,
      },
      card: { leave_remark: form.remark, leave_date: form.leave_date },
    }),
    ended({ applicant }, outcome) {
      if (outcome === 'agreed') applicant.staff!.state = 2
    },
  })
  fileExamples(school)
}

/** Of many only one has left: the school could keep the others, or is still about to decide. */
function fileExamples(school: School) {
  const { workflow, staff, files } = school
  // The leave date lies 30 days after filing: filed 45 days ago it is 15 days past, filed 8 days
  // ago it is still 22 days ahead.
  const resign = (phone: string, daysAgo: number, remark: string, ...decisions: Decision[]) =>
    workflow.example(
      phone,
      {
        flow_type: 3,
        ...ownEntry(school, phone),
        is_child_attend: 2,
        apartment_type: 1,
        apartment_type_name: '未申请',
        leave_date: dayjs()
          .add(30 - daysAgo, 'day')
          .format('YYYY-MM-DD'),
        remark,
      },
      daysAgo,
      ...decisions,
    )
  // Builds the answer of the head of the department, who takes back everything lent to this
  // person. The ids are 3301 to 3303, as in the view of the first step.
  const handedOver = (phone: string) => {
    const head = staff.headOf(staff.byPhone(phone)!.department)
    const assets_handover_apply = lentTo(staff.byPhone(phone)).map(({ back_userid, property_id }) => ({
      back_userid,
      get_userid: 80000 + head.id,
      property_id,
      property_name: `${head.name}-${head.phone}`,
    }))
    return fill('资产已当面清点', { assets_handover_apply })
  }

  const reasons = ['离家太远，往返不便', '想换一份白天的工作', '回老家照顾父母']
  // Post type 3 is 后勤 in `postTypes`; people without a user id are left out.
  const kept = staff.all.filter(({ post, user_id }) => post.type === 3 && user_id)
  // Each application is 30 days younger than the one before: 400, 370, 340 days ago. The reasons
  // start again after the third.
  for (const [index, { phone }] of kept.entries()) {
    resign(phone, 400 - index * 30, reasons[index % 3]!, reject('已面谈，本人决定留任'))
  }
  const handover_img = files.add('school/handover.svg', 'image/svg+xml', () => paper('交接单', '双方已签字'))
  const papers = agree('', { handover_img, secrecy: 'school/signature.svg' })
  const left = '13900000126'
  // One decision for each of the three steps, the last by the applicant, so this application runs
  // to its end.
  resign(left, 45, '随家人迁居外地', handedOver(left), signed('感谢多年的付出'), papers)
  // Two approvers have agreed; what remains is the applicant's own step.
  resign('13800000004', 8, '考取了研究生，九月入学', handedOver('13800000004'), signed('祝学业顺利'))
  // Without decisions it still waits for the head of the department.
  resign('13900000106', 2, '随家人迁居外地，感谢学校多年的培养与照顾。\n交接工作会在离校前全部完成。')
}
