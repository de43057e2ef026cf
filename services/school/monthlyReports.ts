/*
 * Keeps the monthly work reports in one in-memory list, `all`, and answers forms, lists, cost
 * figures and chart questions from it. New reports enter through `add`, which `save` calls after
 * its checks; `update` changes a report in place. Totals and costs are worked out from the stored
 * amounts and the item prices on every call. The list is filled with examples while the object is
 * being made, oldest month first, and several readers rely on that filing order when they reverse
 * it.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import { inMonth } from './figures.ts'
import { postTypes } from './forms.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** A kind of work with its unit, its price and what a teacher usually has of it. */
interface Item {
  id: number
  name: string
  unit: string
  price: number
  /**
   * An item with 0 here is left out of `defaults`, though it can still be reported.
   */
  usual: number
  /** 2: whoever reports for themselves cannot change the amount */
  is_edit: 1 | 2
}
interface MonthlyReport {
  id: number
  /**
   * Compared by identity throughout, so it must be the very object held by the staff list.
   */
  staff: Staff
  /** "2026-11" */
  month: string
  term: Params
  report_type: 1 | 2
  /** item id to amount */
  amounts: Map<number, number>
  remarks: Params[]
  /** 1 waits for the first review, 2 for the second, 3 rejected, 4 agreed */
  audit_state: 1 | 2 | 3 | 4
  audit_msg_one: string
  audit_msg_tow: string
  created_at: string
  updated_at: string
}

const states = { 1: '待初审', 2: '待复审', 3: '已驳回', 4: '已通过' }
/** An hour, a lesson, a turn: charts ask by the key. */
const unitKeys: Record<string, string> = { 小时: 'hour', 节: 'lesson', 次: 'turn' }
const COSTS = '实际费用'
const costOfLeaveDay = 50
/**
 * Two decimals. `sum` rounds the finished total, which clears floating-point residue, and gives 0
 * for an empty list.
 */
const round = (amount: number) => Math.round(amount * 100) / 100
const sum = (amounts: number[]) => round(amounts.reduce((all, amount) => all + amount, 0))

/** What the staff report for each month: one report a person and month, from which every figure is counted. */
export function makeMonthlyReports({ calendar, departments, figures, staff, workReports }: School) {
  const items: Item[] = [
    ...workReports.kinds.map(({ id, name, unit }, i): Item => {
      // Price and usual amount follow the position of the kind: the first costs 40 with a usual 8,
      // the third 50 with a usual 4. Reordering the kinds therefore changes both.
      return { id, name, unit, price: 40 + i * 5, usual: [8, 0, 4, 0, 0, 2][i]!, is_edit: 1 }
    }),
    { id: 807, name: '代课', unit: '节', price: 45, usual: 0, is_edit: 1 },
    { id: 808, name: '周末值班', unit: '次', price: 120, usual: 1, is_edit: 2 },
  ]
  const all: MonthlyReport[] = []
  // The previous month and the current one, the only months `save` accepts. The closing time is
  // the last day of the following month, so 2026-11 gets 2026-12-31 18:00.
  const months = [1, 0].map((back) => {
    const month = dayjs().startOf('month').subtract(back, 'month')
    return {
      ids: Number(month.format('YYYYMM')),
      name: month.format('YYYY-MM'),
      abort_time: month.add(1, 'month').endOf('month').format('YYYY-MM-DD 18:00'),
    }
  })

  const reported = (person: Staff, month: unknown) =>
    all.find((report) => report.staff === person && report.month === month)
  /** Some amounts are larger in every second month. */
  const defaults = (month: unknown, ids: unknown) => {
    // An empty selection means no filter. An odd month adds one to each amount: a usual 8 becomes
    // 9 for "2026-11" and stays 8 for "2026-12".
    const wanted = list(ids)
    return items
      .filter(({ id, usual }) => usual && (!wanted.length || wanted.includes(String(id))))
      .map(({ id, usual }) => ({ id, num: usual + (Number(String(month).slice(5)) % 2) }))
  }

  // Turns the rows of a form into the stored map. One unknown item or bad amount refuses the whole
  // form; when an item is repeated, the last amount above zero counts.
  function amountsIn(chargeList: Params[] = []) {
    const amounts = new Map<number, number>()
    for (const { id, man_hour } of chargeList) {
      const item = items.find((one) => same(one.id, id))
      if (!item) throw new Refusal('工作项已变更，请重新打开')
      const amount = Number(man_hour || 0)
      // Negated on purpose: text that is no number becomes NaN, which `amount < 0` would let
      // through.
      if (!(amount >= 0)) throw new Refusal(`${item.name}的工作量有误`)
      // Zero and blank amounts are not stored, so having a key in the map means that something was
      // reported; `entries` depends on this.
      if (amount) amounts.set(item.id, amount)
    }
    return amounts
  }
  // Picks just the four term fields, because `shown` spreads them into its answer and other form
  // fields must not come along.
  const termIn = ({ year_id, year_name, year_term_id, year_term_name }: Params) => ({
    year_id,
    year_name,
    year_term_id,
    year_term_name,
  })

  // Checks neither month nor duplicates, which is the caller's part. All reports are built before
  // the first is filed, so a refusal from `amountsIn` leaves the list untouched.
  function add(people: Staff[], form: Params, now = dayjs()) {
    const time = now.format('YYYY-MM-DD HH:mm:ss')
    const added = people.map((person): MonthlyReport => ({
      id: 0,
      staff: person,
      month: form.work_time,
      term: termIn(form),
      report_type: same(form.report_type, 2) ? 2 : 1,
      amounts: amountsIn(form.chargeList),
      remarks: form.remark_data ?? [],
      audit_state: 1,
      audit_msg_one: '',
      audit_msg_tow: '',
      created_at: time,
      updated_at: time,
    }))
    for (const report of added) {
      // The id comes from the length before the push, starting at 19001. It stays unique only as
      // long as reports are never removed from the list.
      report.id = 19001 + all.length
      all.push(report)
    }
    return added
  }

  /** A report for oneself, or one for each of the people whom a department names. */
  function save(me: Staff, form: Params) {
    if (!months.some(({ name }) => name === form.work_time)) throw new Refusal('该月份未开放上报')
    const people = same(form.report_type, 2)
      ? list(form.teacher_ids).flatMap((id) => staff.byUserId(id) ?? [])
      : [me]
    if (!people.length) throw new Refusal('请选择上报人')
    // All or nothing: if one person has a report for the month already, nobody's is filed, and the
    // refusal names those concerned.
    const before = people.filter((person) => reported(person, form.work_time))
    if (before.length) {
      throw new Refusal(`${before.map(({ name }) => name).join('、')}已上报${form.work_time}的工作量`)
    }
    add(people, form)
  }

  const byId = (id: unknown) => all.find((report) => same(report.id, id))

  function update(me: Staff, form: Params) {
    const report = byId(form.id)
    // An unknown id and somebody else's report get the same refusal.
    if (report?.staff !== me) throw new Refusal('未找到该工作量上报')
    if (report.audit_state === 4) throw new Refusal('该工作量已审核通过，不能修改')
    // Any accepted change sends the report back to the first review and clears both review
    // messages. Id, month, type and creation time stay, whatever the form says.
    Object.assign(report, {
      amounts: amountsIn(form.chargeList),
      remarks: form.remark_data ?? [],
      term: termIn(form),
      audit_state: 1,
      audit_msg_one: '',
      audit_msg_tow: '',
      updated_at: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    })
  }

  // Lists every item, with `man_hour` undefined where nothing was reported.
  const filled = (amounts?: Map<number, number>) =>
    items.map(({ id, name, unit, is_edit }) => {
      return { id, name, unit, is_default_type: 1, is_edit, man_hour: amounts?.get(id) }
    })
  /** A report as it is read by its id. */
  const shown = (report: MonthlyReport) => {
    const { id, staff, month, term, report_type, amounts, remarks, audit_state } = report
    const { audit_msg_one, audit_msg_tow, created_at, updated_at } = report
    return {
      id,
      report_type,
      teacher_id: staff.teacher_id,
      teacher_name: staff.name,
      ...term,
      work_time: month,
      chargeList: filled(amounts),
      remark_data: remarks,
      audit_state,
      audit_state_name: states[audit_state],
      audit_msg_one,
      audit_msg_tow,
      created_at,
      updated_at,
    }
  }

  // The lookup cannot miss for stored amounts, since `amountsIn` takes its keys from `items`.
  const priceOf = (id: number) => items.find((item) => item.id === id)!.price
  function costs({ staff, month, amounts }: MonthlyReport) {
    const sum_cost = sum([...amounts].map(([id, amount]) => amount * priceOf(id)))
    const away = figures.people('leave', staff.department.id, inMonth(month))
    const days = away.find(({ person }) => person === staff)?.amount ?? 0
    // The deduction is capped at the earnings, so the practical cost never falls below 0. With 440
    // earned, 2 days of leave cost 100 and leave 340; 10 days would cost 500 but are cut to 440,
    // leaving 0.
    const leave_cost = Math.min(sum_cost, round(days * costOfLeaveDay))
    return { sum_cost, leave_cost, practical_cost: round(sum_cost - leave_cost) }
  }

  // An unknown department gives nobody.
  const peopleOf = (department: unknown) => {
    const top = departments.find(department)
    const branch = top ? departments.branch(top) : []
    return staff.all.filter((person) => branch.includes(person.department))
  }
  /** The reports of a month that a chart is about: somebody's own, or those of one type of post in a department. */
  function ofMonth({ work_time, teacher_id, dept_id, post_type }: Params) {
    // A `teacher_id` takes precedence; department and post type are then ignored.
    const people = teacher_id
      ? staff.all.filter((person) => same(person.teacher_id, teacher_id))
      : peopleOf(dept_id).filter(({ post }) => same(post.type, post_type))
    return all.filter((report) => report.month === work_time && people.includes(report.staff))
  }
  const amountOf = (reports: MonthlyReport[], { id }: Item) =>
    sum(reports.map(({ amounts }) => amounts.get(id) ?? 0))
  const inUnit = (key: unknown) => items.filter(({ unit }) => unitKeys[unit] === key)

  // The function is hoisted, but the constants it uses are not: called any higher than their
  // definitions, it would throw.
  fileExamples()
  function fileExamples() {
    const teacher = staff.byPhone('13800000005')!
    const late = staff.all.filter(({ department }) => department === teacher.department).slice(2, 6)
    // The 15th stands for the whole month. A month whose 15th lies in no term gives undefined and
    // gets no examples.
    const termOf = (month: string) => {
      const term = calendar.terms.find(({ start, end }) => `${month}-15` >= start && `${month}-15` <= end)
      const year = calendar.years.find(({ id }) => id === term?.year_id)
      const year_term_name = year?.terms.find(({ id }) => id === term?.id)?.name
      return year && { year_id: year.id, year_name: year.name, year_term_id: term!.id, year_term_name }
    }
    // Counts down so that older months are filed first. Beyond three months back only one teacher
    // reports, then everybody for two months; last month lacks that teacher and up to four
    // colleagues.
    for (let back = 14; back > 0; back--) {
      const first = dayjs().startOf('month').subtract(back, 'month')
      const month = first.format('YYYY-MM')
      const term = termOf(month)
      if (!term) continue
      const people =
        back > 3 ? [teacher] : staff.all.filter((one) => back > 1 || (one !== teacher && !late.includes(one)))
      for (const person of people) {
        const usual = defaults(month, '').map(({ id, num }) => ({ id, man_hour: num + (person.id % 3) }))
        // Item 807 has no usual amount, so this row does not collide with the defaults. Person 7
        // two months back gets (7 + 2) % 4 = 1.
        const extra = { id: 807, man_hour: (person.id + back) % 4 }
        const form = {
          ...term,
          work_time: month,
          report_type: 1,
          chargeList: [...usual, extra],
          remark_data: person.id % 5 ? [] : [{ name: '与同组教师轮换', man_hour: '', unit: '' }],
        }
        const [report] = add(
          [person],
          form,
          first
            .add(1, 'month')
            .add(person.id % 5, 'day')
            .hour(16),
        )
        Object.assign(report!, { audit_state: 4, audit_msg_one: '情况属实', audit_msg_tow: '同意' })
      }
    }
    // Reversing the filtered copy puts this teacher's two newest reports first; both must exist,
    // or `Object.assign` throws.
    const [latest, rejected] = all.filter((report) => report.staff === teacher).reverse()
    Object.assign(latest!, { audit_state: 2, audit_msg_one: '情况属实', audit_msg_tow: '' })
    Object.assign(rejected!, {
      audit_state: 3,
      audit_msg_one: '课后服务与排班表一致',
      audit_msg_tow: '代课节数与教务处记录不符，请核对',
    })
  }

  return {
    months,
    defaults,
    save,
    update,
    // Undefined for an unknown id.
    read: (id: unknown) => {
      const report = byId(id)
      return report && shown(report)
    },
    /** The items of a month, with what somebody has reported for it already. */
    monthOf(person: Staff, month: unknown) {
      const report = reported(person, month)
      return report
        ? { id: report.id, chargeList: filled(report.amounts), remark_data: report.remarks }
        : { chargeList: filled() }
    },
    // Sorting works on the filtered copy, so the filing order of `all` survives.
    listOf: (person: Staff) =>
      all
        .filter((report) => report.staff === person)
        .sort((a, b) => b.month.localeCompare(a.month))
        .map(({ id, staff: { name, phone }, report_type, month, audit_state, updated_at }) => ({
          id,
          report_type,
          teacher: { name, phone },
          work_time: month,
          audit_state_name: states[audit_state],
          updated_at,
          state: 1,
        })),
    costsOf({ dept_id, teacher_name = '', work_time }: Params) {
      const people = peopleOf(dept_id).filter(({ name }) => name.includes(teacher_name))
      return all
        .filter((report) => report.month === work_time && people.includes(report.staff))
        .reverse()
        .map((report) => ({
          id: report.id,
          teacher: { name: report.staff.name },
          department_name: report.staff.department.name,
          ...costs(report),
        }))
    },
    postTypesOf(department: unknown) {
      const types = new Set(peopleOf(department).map(({ post }) => post.type))
      return postTypes.filter(({ id }) => types.has(id as 1))
    },
    // Units with nothing reported are dropped, while the cost row, net of leave, is present
    // whenever there are reports.
    totals(question: Params) {
      const reports = ofMonth(question)
      if (!reports.length) return []
      const units = Object.entries(unitKeys).map(([unit_name, unit]) => {
        const count = sum(inUnit(unit).map((item) => amountOf(reports, item)))
        return { unit, unit_name, group_name: `按${unit_name}计`, count }
      })
      const count = sum(reports.map((report) => costs(report).practical_cost))
      return [
        ...units.filter(({ count }) => count),
        { unit: COSTS, unit_name: '元', group_name: COSTS, count },
      ]
    },
    charts(question: Params) {
      const reports = ofMonth(question)
      const counted = inUnit(question.unit)
        .map((item) => ({ name: item.name, amount: amountOf(reports, item) }))
        .filter(({ amount }) => amount)
      const total = sum(counted.map(({ amount }) => amount))
      // Also keeps the shares below from dividing by zero. Amounts of 9 and 3 give 75 and 25;
      // rounded shares need not add up to exactly 100.
      if (!total) return null
      return {
        column: {
          data: counted.map(({ name }) => name),
          series: [{ data: counted.map(({ amount }) => amount) }],
        },
        cake: counted.map(({ name, amount }) => ({ name, value: round((amount / total) * 100) })),
      }
    },
    entries: (question: Params) =>
      ofMonth(question)
        .reverse()
        .flatMap(({ amounts, created_at }) =>
          inUnit(question.unit)
            .filter(({ id }) => amounts.has(id))
            .map(({ id, name, unit }) => {
              return { charge_name: name, man_hour: amounts.get(id)!, unit_name: unit, created_at }
            }),
        ),
  }
}
