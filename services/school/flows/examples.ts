import dayjs from 'dayjs'
import type { Files } from '../files.ts'
import type { StaffRoom } from '../staff.ts'
import { asApplicant, type Workflow } from '../workflow.ts'
import { lentTo, paper } from './staff.ts'

const agree = (remarks = '同意', form_data = {}) => ({ state: 1, remarks, form_data })
/** A form without a signature keeps the comment among its values. */
const fill = (remarks: string, form_data = {}) => agree('', { remarks, ...form_data })
const reject = (remarks: string) => ({ state: 2, remarks })

/** Applications at every stage, so that each list and each page has something to show. */
export function fileExamples(workflow: Workflow, staff: StaffRoom, files: Files) {
  const known = (phone: string) => asApplicant(staff.byPhone(phone)!)
  const head = known('13800000001')
  const principal = known('13800000002')
  const teacher = known('13800000005')
  const leaving = known('13800000004')
  const colleagues = staff.inDepartment(head.staff!.department).slice(2).map(asApplicant)
  const sign = files.add(
    'school/signature.svg',
    'image/svg+xml',
    () =>
      '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 90"><path fill="none" stroke="#1f2937" stroke-width="4" stroke-linecap="round" d="M20 60c20-50 30-40 24-10s20 10 30-12 16-8 10 14 24 0 34-16 20-8 12 12 30 0 44-20 26-6 20 10"/></svg>',
  )
  const signed = (remarks = '同意') => agree(remarks, { sign })

  const leave = (day: number, days: number, leave_desc: string, type = '事假') => {
    const date = (offset: number) => dayjs().add(offset, 'day').format('YYYY-MM-DD')
    return {
      flow_type: 15,
      type,
      unit: 2,
      time_num: days,
      leave_start: `${date(day)} 上午`,
      leave_end: `${date(day + Math.ceil(days) - 1)} ${days % 1 ? '上午' : '下午'}`,
      leave_desc,
    }
  }

  // A long past, so that the lists of one teacher fill more than a page.
  const reasons = ['家中有事', '陪孩子看医生', '参加亲友婚礼', '身体不适', '办理户籍手续']
  for (let i = 54; i > 0; i--) {
    const day = -i * 9
    workflow.example(teacher, leave(day, (i % 3) + 0.5, reasons[i % 5]!), -day + 3, signed(), agree(''))
  }
  workflow.example(teacher, leave(-3, 1, '家中水管维修'), 6, reject('当天有公开课，请调整时间'))
  workflow.example(teacher, leave(6, 2, '外地亲属来访'), 4, signed('注意安排好代课'), agree(''))
  workflow.example(head, leave(3, 1, '参加孩子的家长会'), 1)
  const booking = files.add('school/booking.svg', 'image/svg+xml', () =>
    paper('体检预约单', '市第二医院体检中心'),
  )
  workflow.example(
    colleagues[0]!,
    { ...leave(2, 1.5, '预约体检', '年休假'), path_img: [booking], remarks: '课已与同组老师调好' },
    1,
  )
  workflow.example(colleagues[1]!, leave(1, 1, '搬家'), 2, signed())

  const resignation = {
    flow_type: 3,
    leave_type_name: '个人原因',
    leave_date: dayjs().add(30, 'day').format('YYYY-MM-DD'),
    leave_remark: '随家人迁居外地，感谢学校多年的培养与照顾，交接工作会在离校前全部完成',
  }
  workflow.example(colleagues[2]!, resignation, 2)
  // Two approvers have agreed; what remains is the applicant's own step.
  const handedOver = lentTo(leaving.staff).map(({ back_userid, property_id }) => ({
    back_userid,
    get_userid: 80000 + staff.all[0]!.id,
    property_id,
    property_name: `${head.name}-${head.phone}`,
  }))
  workflow.example(
    leaving,
    { ...resignation, leave_type_name: '继续深造', leave_remark: '考取了研究生，九月入学' },
    8,
    fill('资产已当面清点', { assets_handover_apply: handedOver }),
    signed('祝学业顺利'),
  )

  const photo = files.add('school/applicant.svg', 'image/svg+xml', () => portrait)
  const newcomer = { user_id: 9500, name: '顾南舟', phone: '13900009500' }
  workflow.example(
    newcomer,
    {
      flow_type: 1,
      id: 9500,
      name: newcomer.name,
      phone: newcomer.phone,
      post_type: 1,
      post_type_name: '教师',
      dept_id_name: '科学组',
      entry_date: dayjs().add(20, 'day').format('YYYY-MM-DD'),
      card_type: 1,
      card_type_name: '居民身份证',
      id_card_number: '110101199003077774',
      sex: 1,
      birth_date: '1990-03-07',
      age: 36,
      nation: 1,
      nation_name: '汉族',
      native_place_name: '浙江省/杭州市/西湖区',
      email: 'gu.nanzhou@example.com',
      address: '湖滨路 18 号 3 幢 502 室',
      post_id_name: '科学教师',
      photo,
      family: [
        { label: '家庭成员一', relation: '父亲', name: '顾长河', phone: '13900009501', is_sos: 1 },
        { label: '家庭成员二', relation: '母亲', name: '南晓云', phone: '13900009502', is_sos: 2 },
      ],
    },
    3,
    fill('资料齐全', { trial: '3' }),
  )

  const batch = {
    flow_type: 27,
    id: 641,
    title: '十二月常规教学考核',
    count: 12,
    date: dayjs().format('YYYY-MM-DD'),
  }
  workflow.example(colleagues[0]!, { ...batch, is_optional: 1, optional_user: [head.user_id] }, 1)

  // A few copies for those who should know.
  for (const instance of workflow.instances.slice(-8, -4)) {
    instance.copies.push(
      { user_id: principal.user_id, date: instance.filed },
      { user_id: teacher.user_id, date: instance.filed },
    )
  }
}

const portrait =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 150 200"><rect width="150" height="200" fill="#dbe9ff"/><circle cx="75" cy="80" r="34" fill="#f2c9a5"/><path d="M41 74c0-50 68-50 68 0-14-16-50-18-68 0z" fill="#3a2d28"/><path d="M20 200c0-50 24-72 55-72s55 22 55 72z" fill="#377dff"/></svg>'
