/*
 * Registers the two kinds of application that lead to a contract. `hiring` builds what they share:
 * the check of the registration form, a step for personnel with trial period and contract, and a
 * signed step for the principal. They part at the end: onboarding hires a new person and sets up
 * profile and sign-in, while renewal extends the contract of somebody already on the staff. The
 * example applicant is not on the staff yet and waits for the second step.
 */
import { ONBOARDING, RENEWAL } from '../../../src/applications.ts'
import { Refusal } from '../../http.ts'
import { field, options } from '../forms.ts'
import type { School } from '../index.ts'
import type { Flow } from '../workflow.ts'
import { fill, paper } from './examples.ts'
import { opinion, signature } from './steps.ts'

/** Registration for a post, and renewal of a contract. */
export default function posts(school: School) {
  const { workflow, staff, files, profiles, signIns, registrations } = school
  const labour = files.add('school/contract.svg', 'image/svg+xml', () => paper('劳动合同', '第一页'))
  const annex = files.add('school/contract-2.svg', 'image/svg+xml', () => paper('劳动合同', '附件：岗位职责'))
  const hiring = (page_id: number): Flow => ({
    page_id,
    about: ({ user_id }) => user_id,
    check: (_, form) => registrations.check(form),
    // Built on demand, so the people in charge are those at the time of asking.
    steps: () => [
      {
        name: '人事审核',
        by: [staff.personnelOfficer!],
        fields: [
          opinion,
          field('trial', '实习期', 'select', { is_required: 1, select_data: options('1', '3', '6') }),
          {
            ...field('contract', '合同/协议', 'upload', { max_num: 2 }),
            view_button: 1,
            // Both pages go into one text, separated by a comma.
            view: () => ({ contract_pdf: `${labour},${annex}`, content: '', signature: '' }),
          },
        ],
      },
      { name: '校长审批', by: [staff.principal!], fields: [opinion, signature] },
    ],
    shown: ({ form }) => ({
      rows: {
        姓名: form.name,
        手机号: form.phone,
        岗位类型: form.post_type_name,
        应聘岗位: form.post_id_name,
      },
      card: { user_type_name: form.post_type_name, dept_id_name: '待分配' },
    }),
  })
  workflow.register(ONBOARDING, {
    ...hiring(206),
    // Whoever signs in again under a corrected name is still the same person.
    about: ({ phone }) => phone,
    // This replaces the check from `hiring` instead of adding to it, so the registration check has
    // to be called again. Somebody already on the staff is turned away before the form is looked
    // at.
    check({ phone }, form) {
      if (staff.byPhone(phone)) throw new Refusal('该手机号已是教职工，请直接登录')
      registrations.check(form)
    },
    ended({ applicant, form }, outcome) {
      if (outcome !== 'agreed') return
      // Rooms that are made from now on would give the newcomer a past, too.
      Object.values(school)
      // The line above reads each property of the school only for the effect of reading it, and
      // must stay ahead of this one. Hiring comes before the other two calls because both need the
      // person it returns.
      const person = staff.hire(applicant.phone, form)
      profiles.takeOver(person, form)
      signIns.enrol(person)
    },
  })
  workflow.register(RENEWAL, {
    ...hiring(213),
    // Unlike at onboarding, the applicant must have a staff entry already. `void` drops the value,
    // as an ending returns nothing.
    ended: ({ applicant }, outcome) =>
      void (outcome === 'agreed' && school.contracts.renew(applicant.staff!)),
  })

  const photo = files.add('school/applicant.svg', 'image/svg+xml', () => portrait)
  const { id, name, phone } = signIns.applicant('顾南舟', '13900009500')
  // The applicant is passed as an object because there is no staff entry to find by phone. The
  // single decision picks a trial of '3', one of the options offered in the first step.
  workflow.example(
    { user_id: id, name, phone },
    {
      flow_type: ONBOARDING,
      id,
      name,
      phone,
      post_type: 1,
      post_type_name: '教师',
      post_id: staff.posts.find((post) => post.name === '科学教师')!.id,
      post_id_name: '科学教师',
      card_type: 1,
      card_type_name: '居民身份证',
      id_card_number: '110101199003077774',
      sex: 1,
      birth_date: '1990-03-07',
      age: 36,
      nation: 1,
      nation_name: '汉族',
      native_place: [330000, 330100, 330106],
      native_place_name: '浙江省/杭州市/西湖区',
      email: 'gu.nanzhou@example.com',
      address: '湖滨路 18 号 3 幢 502 室',
      photo,
      family: [
        { label: '家庭成员一', relation: '父亲', name: '顾长河', phone: '13900009501', is_sos: 1 },
        { label: '家庭成员二', relation: '母亲', name: '南晓云', phone: '13900009502', is_sos: 2 },
      ],
      attachment: [{ type_name: '教师资格证', path_img: ['school/certificate.svg'] }],
    },
    3,
    fill('资料齐全', { trial: '3' }),
  )
}

/**
 * Read only when the picture is asked for, so it may stand below the function that uses it.
 */
const portrait =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 200"><rect width="150" height="200" fill="#dbe9ff"/><circle cx="75" cy="80" r="34" fill="#f2c9a5"/><path d="M41 74c0-50 68-50 68 0-14-16-50-18-68 0z" fill="#3a2d28"/><path d="M20 200c0-50 24-72 55-72s55 22 55 72z" fill="#377dff"/></svg>'
