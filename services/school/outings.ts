import dayjs from 'dayjs'
import { Refusal } from '../http.ts'
import { momentOf } from './leaves.ts'
import type { Staff } from './staff.ts'

/** Some hours outside the school, of one member of staff with companions. */
export interface Outing {
  id: number
  in_id: number
  staff: Staff
  companions: Staff[]
  location: string
  contact: string
  start: string
  end: string
  time_num: number
  content: string
  remark: string
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
}

/** Hours between two moments as the app writes them, with two decimals like the hours of a leave. */
export function hoursBetween(start: unknown, end: unknown) {
  const minutes = dayjs(momentOf(end, 'end')).diff(momentOf(start, 'start'), 'minute')
  if (minutes <= 0) throw new Refusal('结束时间不能早于开始时间')
  return Math.round(minutes / 0.6) / 100
}

/** The companions as lists and approvals name them. */
export const namesOf = ({ companions }: Outing) => companions.map(({ name }) => name).join(',')

export function makeOutings() {
  const all: Outing[] = []
  return {
    all,
    add(outing: Omit<Outing, 'id'>) {
      const added = { id: 6101 + all.length, ...outing }
      all.push(added)
      return added
    },
    of: (staff: Staff) => all.filter((outing) => outing.staff === staff).reverse(),
  }
}
