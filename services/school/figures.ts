import dayjs from 'dayjs'
import { type Params, same } from '../http.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** Whether a date counts. An absence counts as a whole on the day on which it starts. */
export type Period = (date: string) => boolean

export const inMonth =
  (month: unknown): Period =>
  (date) =>
    date.slice(0, 7) === month

/** `time_type` 1 is this week, 2 this month, 3 a period whose missing sides are open. */
export function periodOf({ time_type, time_start, time_end }: Params, monday: string): Period {
  if (same(time_type, 2)) return inMonth(dayjs().format('YYYY-MM'))
  const [from, to] = same(time_type, 3)
    ? [time_start || '', time_end || '9999']
    : [monday, dayjs(monday).add(6, 'day').format('YYYY-MM-DD')]
  return (date) => date.slice(0, 10) >= from && date.slice(0, 10) <= to
}

interface Absence {
  staff: Staff
  start: string
  /** days of a leave, hours of an outing */
  amount: number
}
const round = (amount: number) => Math.round(amount * 100) / 100
const sum = (absences: { amount: number }[]) => round(absences.reduce((all, { amount }) => all + amount, 0))

/**
 * How long staff were away: counted, whenever it is asked for, from the agreed leaves and outings that the lists show.
 * What was cancelled of a leave is off its length already.
 */
export function makeFigures({ leaves, outings, departments, staff }: School) {
  const absences: Record<'leave' | 'goOut', () => Absence[]> = {
    leave: () =>
      leaves.all
        .filter(({ status, time_num }) => status === 3 && time_num > 0)
        .map(({ staff, start, time_num, unit }) => ({
          staff,
          start,
          amount: unit === 1 ? round(time_num / 24) : time_num,
        })),
    goOut: () =>
      outings.all
        .filter(({ status }) => status === 3)
        .map(({ staff, start, time_num }) => ({ staff, start, amount: time_num })),
  }
  type Kind = keyof typeof absences

  /** Everybody in a department and below it, those who were away longest first. */
  function people(kind: Kind, department: unknown, isIn: Period) {
    const branch = departments.branch(departments.find(department) ?? departments.root)
    const counted = absences[kind]().filter(({ start }) => isIn(start))
    return staff.all
      .filter((person) => branch.includes(person.department))
      .map((person) => ({ person, amount: sum(counted.filter(({ staff }) => staff === person)) }))
      .sort((a, b) => b.amount - a.amount)
  }

  return {
    people,
    /** The departments right below one, or itself where none are, each as the sum of its people. */
    departments(kind: Kind, department: unknown, isIn: Period) {
      const { root, find } = departments
      const above = find(department) ?? root
      const rows = above === root || above.children.length ? above.children : [above]
      return rows.map(({ id, name, children }) => ({
        id,
        name,
        type: children.length ? 1 : 2,
        num: sum(people(kind, id, isIn)),
      }))
    },
    /** The months of a year in which somebody was on leave, the latest first. */
    leaveMonths(person: Staff, year: unknown) {
      const own = absences
        .leave()
        .filter(({ staff, start }) => staff === person && start.startsWith(`${year}-`))
      const months = [...new Set(own.map(({ start }) => start.slice(0, 7)))].sort().reverse()
      return months.map((month) => ({ month, days: sum(own.filter(({ start }) => inMonth(month)(start))) }))
    },
  }
}
