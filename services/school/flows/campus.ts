/*
 * Registers five kinds of application with the workflow, lets each refuse bad forms, and files
 * example applications for them. The kinds share one base, `request`, which gives the steps and a
 * small subject holding only a state; a kind adds how its form is shown and, where needed, a
 * check. There is no separate store of bookings: the checks for cars and halls search the earlier
 * applications of the same kind for an overlap in time. A check refuses by throwing `Refusal`, and
 * the outcome of the last step is written back into the subject's state.
 */
import dayjs from 'dayjs'
import { type Params, Refusal, same } from '../../http.ts'
import type { School } from '../index.ts'
import { statusNames } from '../leaves.ts'
import type { Decision, Flow } from '../workflow.ts'
import { agree, paper, reject, signed } from './examples.ts'
import { headThenPrincipal } from './steps.ts'

/**
 * A form names a car by `id`, as `car_id`, and `checkCar` looks it up here. Name and code are
 * joined for people to read, as in 中巴车-云A·X2301.
 */
export const cars = [
  { id: 2101, name: '中巴车', code: '云A·X2301' },
  { id: 2102, name: '商务车', code: '云A·X2302' },
  { id: 2103, name: '小轿车', code: '云A·X2303' },
]
/**
 * The example forms carry `code` as `vehicle_type`, not `id`.
 */
export const carTypes = [
  { id: 2111, code: 4, name: '公务接待' },
  { id: 2112, code: 5, name: '师生活动' },
]
/**
 * `type` decides whether the price is binding: for type 1 the form must ask for exactly this
 * amount, for type 2 the price is not compared. Prices are text with two decimals, so compare them
 * as numbers.
 */
export const subsidyKinds = [
  { id: 2121, name: '电脑', type: 1, price: '3000.00' },
  { id: 2122, name: '平板电脑', type: 2, price: '1200.00' },
]
export const halls = [
  { id: 2131, name: '第一报告厅' },
  { id: 2132, name: '阶梯教室' },
]

/** What somebody applied for, with the state that the lists show. */
export interface Request {
  state: keyof typeof statusNames
}

/** Cars, subsidies, halls and visitors: all go to the head of the department, then to the principal. */
export default function campus(school: School) {
  const { workflow } = school
  // The flow's own parts are spread last, and the type admits only `check` and `shown`, so a kind
  // cannot replace the steps or the handling of the state by accident.
  const request = (flow: Pick<Flow<Request>, 'check' | 'shown'>): Flow<Request> => ({
    steps: headThenPrincipal(school),
    // A new object for each application, because `ended` changes it in place. 2 is the state while
    // it runs; it becomes 3 when agreed and 4 otherwise.
    filed: () => ({ state: 2 }),
    ended: ({ subject }, outcome) => void (subject.state = outcome === 'agreed' ? 3 : 4),
    ...flow,
  })
  // Rows that the kinds 21 and 22 have in common. They come straight from the form, so a value
  // changed there changes here too.
  const trip = ({ form }: { form: Params }) => ({
    始发地点: form.starting_place,
    目的地: form.destination,
    用车日期: form.start_time,
    返回时间: form.end_time,
    用车事由: form.content,
    备注: form.remark,
  })

  workflow.register(
    21,
    request({
      check: (_, form) => checkCar(school, form),
      // Only the first entry of `vehicle_data` counts for this kind; `checkCar` reads the same
      // one.
      shown: ({ form }) => ({
        rows: { 车辆信息: form.vehicle_data[0].type_name, 车辆类型: form.vehicle_name, ...trip({ form }) },
      }),
    }),
  )
  workflow.register(
    22,
    request({
      // These vehicles are described in words and not chosen from `cars`, so nothing can be taken
      // already and only the times are checked.
      check: (_, form) => checkTimes(form),
      // Empty parts are dropped before joining. An entry with 五座轿车, num '1' and a note becomes
      // "五座轿车 1辆 note"; entries are separated by '；', and one with no parts at all leaves no stray
      // separator.
      shown: ({ form }) => ({
        rows: {
          ...trip({ form }),
          车辆数量: form.num,
          车辆明细: form.vehicle_data
            .map((car: Params) =>
              [car.type_name, car.num && `${car.num}辆`, car.else].filter(Boolean).join(' '),
            )
            .filter(Boolean)
            .join('；'),
        },
      }),
    }),
  )
  workflow.register(
    26,
    request({
      shown: ({ form }) => ({
        rows: {
          访客名称: form.name,
          访客手机号: form.phone,
          访客单位: form.unit,
          随访人员人数: form.num,
          入校时间: form.enrol_at,
          车牌号: form.plate_number,
          备注: form.remark,
        },
      }),
    }),
  )
  workflow.register(
    29,
    request({
      // The kind is looked up first because the price rule hangs on it. Comparing as numbers lets
      // the 3000 of a form match the '3000.00' of the list.
      check(_, { type_id, price }) {
        const kind = subsidyKinds.find(({ id }) => same(id, type_id))
        if (!kind) throw new Refusal('请选择补贴类型')
        if (kind.type === 1 && Number(price) !== Number(kind.price)) throw new Refusal('补贴额度有误')
      },
      // The serial number gets a row only when the form has one: spreading an absent or empty
      // value adds nothing.
      shown: ({ form }) => ({
        rows: {
          补贴类型: form.type_name,
          申请类型: form.subsidy_type_name,
          补贴额度: form.price,
          现用电脑: '',
          ...(form.number && { 电脑序列号: form.number }),
          补贴说明: form.explain,
          备注: form.remark,
        },
        img: form.img,
      }),
    }),
  )
  workflow.register(
    32,
    request({
      // Two applications compete only for the same hall, so the same hours in the other hall are
      // no conflict. The name is passed along for the text of the refusal.
      check(_, form) {
        const isSame = (other: Params) => same(other.hall_config_id, form.hall_config_id)
        checkFree(school, 32, form, isSame, nameOf(halls, form.hall_config_id))
      },
      shown: ({ form }) => ({
        rows: {
          场所名称: nameOf(halls, form.hall_config_id),
          联系电话: form.phone,
          申请使用时间: form.start_time,
          预计结束时间: form.end_time,
          话筒数量: form.voice_tube_num,
          开启舞台主副屏幕: yesNo(form.is_screen),
          开启舞台上方横屏: yesNo(form.is_landscape),
          原因: form.cause,
          备注: form.remarks,
        },
      }),
    }),
  )
  fileExamples(school)
}

/**
 * An id that is not among the options gives an empty text instead of an error, so rows can still
 * be shown.
 */
export const nameOf = (options: { id: number; name: string }[], id: unknown) =>
  options.find((option) => same(option.id, id))?.name ?? ''
/**
 * 1 stands for yes and other answers read as no, such as the 2 that the examples use.
 */
export const yesNo = (answer: unknown) => (same(answer, 1) ? '是' : '否')

function checkTimes({ start_time, end_time }: Params) {
  // Written as "not later" on purpose: a date that cannot be parsed compares as false and is
  // refused as well, which a plain `<=` would let through. Equal times are refused too.
  if (!(dayjs(end_time) > dayjs(start_time))) throw new Refusal('结束时间不能早于开始时间')
}
/** What a running or agreed application has taken cannot be had at that time. */
function checkFree(
  { workflow }: School,
  flow_type: number,
  form: Params,
  isSame: (other: Params) => boolean,
  what: string,
) {
  // Comes first because the overlap test below only makes sense for a range that ends after it
  // starts.
  checkTimes(form)
  // Two ranges overlap when each starts before the other ends. The comparisons are strict, so
  // 09:00 to 11:00 and 11:00 to 12:00 can both be had, while 10:00 to 12:00 clashes with the
  // first. Only a rejection frees the time; an application still waiting holds it already.
  const taken = workflow
    .ofKind(flow_type)
    .find(
      ({ state, form: other }) =>
        state !== 'rejected' &&
        isSame(other) &&
        dayjs(form.start_time) < dayjs(other.end_time) &&
        dayjs(form.end_time) > dayjs(other.start_time),
    )
  if (!taken) return
  const { start_time, end_time } = taken.form
  throw new Refusal(`${what}在${start_time}至${end_time}已被${taken.applicant.name}预约，请另选`)
}
export function checkCar(school: School, form: Params) {
  // A form without `vehicle_data`, or with an empty list, ends in the refusal below rather than in
  // a type error.
  const [chosen] = form.vehicle_data ?? []
  const car = cars.find(({ id }) => same(id, chosen?.car_id))
  if (!car) throw new Refusal('请选择车辆信息')
  // Earlier forms are compared by their first car, with the id from `cars` and not the raw value
  // sent.
  const isSame = (other: Params) => same(other.vehicle_data[0].car_id, car.id)
  checkFree(school, 21, form, isSame, `${car.name}-${car.code}`)
}

/** More than a page of each, from several people and in all states; one car and one hall are taken tomorrow. */
function fileExamples({ workflow, staff, files, id }: School) {
  const applicants = ['13800000001', '13900000113', '13800000005', '13900000104', '13900000121']
  const invoice = files.add('school/invoice.svg', 'image/svg+xml', () => paper('购买发票', '笔记本电脑 1台'))

  // Files `count` applications, the oldest first, as `i` counts down. From 3 upwards the event
  // lies 4 × i days back and the application was filed one day before it: i = 3 is about 12 days
  // ago and was filed 13 days ago.
  function file(count: number, form: (i: number, at: (hour: number) => string) => Params) {
    for (let i = count; i > 0; i--) {
      const phone = applicants[i % applicants.length]!
      const { teacher_id, department } = staff.byPhone(phone)!
      // The newest ones are about tomorrow.
      const day = i < 3 ? 1 : -i * 4
      const at = (hour: number) => `${dayjs().add(day, 'day').hour(hour).format('YYYY-MM-DD HH')}:00`
      // i = 1 has no decision yet and i = 2 has only the first one, so both still wait. For i = 5,
      // 11, 17 and 23 the first step rejects; the others pass both steps.
      const decisions: Decision[] =
        i === 1 ? [] : i === 2 ? [signed()] : i % 6 === 5 ? [reject('当天另有安排')] : [signed(), agree('')]
      const common = { school_id: id, teacher_id, dept_id: department.id }
      workflow.example(phone, { ...common, ...form(i, at) }, i < 3 ? i : i * 4 + 1, ...decisions)
    }
  }

  const places = ['区教育局', '市图书馆', '体育中心', '青山小学']
  const reasons = ['送交材料', '接送评委', '学生比赛']
  const trip = (i: number, at: (hour: number) => string) => ({
    starting_place: '学校东门',
    destination: places[i % 4],
    start_time: at(13),
    end_time: at(15 + (i % 3)),
    content: reasons[i % 3],
    remark: i % 4 ? '' : '请提前十分钟到校门口',
  })
  // i = 1 and i = 2 fall on tomorrow and hold the cars 2102 (13:00 to 16:00) and 2103 (13:00 to
  // 17:00), which leaves 2101 free to apply for.
  file(23, (i, at) => {
    const { id: car_id, name, code } = cars[i % 3]!
    const type = carTypes[i % 2]!
    const vehicle_data = [{ car_id, type_name: `${name}-${code}` }]
    const about = { vehicle_data, vehicle_type: type.code, vehicle_name: type.name }
    return { flow_type: 21, type: 1, ...about, ...trip(i, at) }
  })
  // When `i` is divisible by 3 there is a second vehicle, and `num` is then '2', counted from the
  // list so that both agree.
  file(23, (i, at) => {
    const vehicle_data = [{ type_name: '五座轿车', num: '1', else: i % 2 ? '' : '后备箱能放展板' }]
    if (i % 3 === 0) vehicle_data.push({ type_name: '七座商务车', num: '1', else: '' })
    return { flow_type: 22, type: 2, vehicle_data, num: String(vehicle_data.length), ...trip(i, at) }
  })
  const guests = ['柳工程师', '温老师', '江摄影师', '沈教练']
  file(23, (i, at) => ({
    flow_type: 26,
    name: guests[i % 4],
    phone: `1370000${String(2000 + i)}`,
    unit: ['青禾科技', '区教师进修学校', '远山影像', '市体育中心'][i % 4],
    num: String(i % 4),
    enrol_at: at(9),
    plate_number: i % 2 ? `云A${20000 + i * 113}` : '',
    remark: i % 5 ? '' : '携带设备',
  }))
  // Returns fall on multiples of 4, hence on even `i`, so they are about the first kind, the
  // computer, and only they carry a serial number.
  file(13, (i) => {
    const kind = subsidyKinds[i % 2]!
    const returns = i % 4 === 0
    return {
      flow_type: 29,
      type_id: kind.id,
      type_name: kind.name,
      price: Number(kind.price),
      subsidy_type: returns ? 3 : 1,
      subsidy_type_name: returns ? '退还申请' : '自购申请',
      img: [invoice],
      ...(returns && { number: `SN${90000 + i}` }),
      explain: '备课与线上教研使用',
      sign: 'school/signature.svg',
    }
  })
  // Tomorrow from 09:00 to 11:00 both halls are held: i = 1 takes 2132 and i = 2 takes 2131.
  file(13, (i, at) => ({
    flow_type: 32,
    hall_config_id: halls[i % 2]!.id,
    phone: applicants[i % applicants.length],
    start_time: at(9),
    end_time: at(11),
    voice_tube_num: 1 + (i % 3),
    is_screen: 1 + (i % 2),
    is_landscape: 2,
    cause: ['家长学校', '教研沙龙', '年级大会'][i % 3],
  }))
}
