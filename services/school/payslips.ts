/*
 * Computes twelve payslips for each member of staff when makePayslips is called and keeps them in
 * one list. The lines of a slip come from linesOf, which derives the amounts from the person's id
 * and the month, so nothing is random. Both lookups compare the Staff object itself, so callers
 * must pass the one from the staff list.
 */
import dayjs from 'dayjs'
import type { Payslip, PayslipLine } from '../../src/common/request/endpoints/wagesApi.ts'
import { Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

interface KeptPayslip extends Payslip {
  staff: Staff
  content: PayslipLine[]
}

/** Everybody's payslips of the past twelve months, the newest first; this month has none yet. */
export function makePayslips({ staff }: School) {
  const all = staff.all.flatMap((person, n) =>
    Array.from({ length: 12 }, (_, back): KeptPayslip => {
      // The total below adds up the rounded prices of these lines, so a slip agrees with what it
      // shows.
      const content = linesOf(person, back)
      return {
        id: 15001 + n * 12 + back,
        staff: person,
        salary_time: dayjs()
          .startOf('month')
          .subtract(back + 1, 'month')
          .format('YYYY-MM'),
        practical_cost: money(content.reduce((sum, { price }) => sum + Number(price), 0)),
        content,
      }
    }),
  )

  return {
    of: (person: Staff, month?: unknown) =>
      all.filter((slip) => slip.staff === person && (!month || slip.salary_time === month)),
    read(person: Staff, id: unknown) {
      // Somebody else's slip and an unknown id end in the same refusal.
      const slip = all.find((one) => same(one.id, id) && one.staff === person)
      if (!slip) throw new Refusal('只能查看本人的工资条')
      return slip
    },
  }
}

const money = (amount: number) => amount.toFixed(2)

/** Plain lines have an empty colour. What changes from month to month and what is deducted stands out. */
function linesOf({ id, subject }: Staff, back: number): PayslipLine[] {
  // Id 10 gives 4200 + 1 × 150 = 4350.00, from which 456.75 and 522.00 are deducted.
  const basic = 4200 + (id % 9) * 150
  // Only staff with a subject have lessons, 52 to 60 a month; zero leaves the line out altogether.
  const lessons = subject ? 52 + ((id + back) % 9) : 0
  return [
    { name: '基本工资', price: money(basic), color: '' },
    { name: '岗位津贴', price: money(1200), color: '' },
    ...(lessons ? [{ name: `课时津贴（${lessons}节）`, price: money(lessons * 24.5) }] : []),
    { name: '月度绩效', price: money(900 + ((id * 7 + back * 3) % 8) * 50) },
    { name: '社会保险', price: money(-basic * 0.105), color: 'red' },
    { name: '住房公积金', price: money(-basic * 0.12), color: 'red' },
  ]
}
