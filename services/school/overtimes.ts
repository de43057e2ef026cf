import { same } from '../http.ts'
import type { Staff } from './staff.ts'

/** Hours of work beyond the usual, of one member of staff with colleagues. */
export interface Overtime {
  id: number
  in_id: number
  staff: Staff
  members: Staff[]
  start: string
  end: string
  hours: string
  content: string
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
}

export const memberNames = ({ members }: Overtime) => members.map(({ name }) => name).join('、')

export function makeOvertimes() {
  const all: Overtime[] = []
  return {
    add(overtime: Omit<Overtime, 'id'>) {
      const added = { id: 6501 + all.length, ...overtime }
      all.push(added)
      return added
    },
    newestFirst: () => [...all].reverse(),
    byId: (id: unknown) => all.find((overtime) => same(overtime.id, id)),
    /** Those that touch a day, as applicant or as member. */
    on: (staff: Staff, date: string) =>
      all.filter(
        ({ start, end, ...overtime }) =>
          [overtime.staff, ...overtime.members].includes(staff) &&
          start.slice(0, 10) <= date &&
          date <= end.slice(0, 10),
      ),
  }
}
