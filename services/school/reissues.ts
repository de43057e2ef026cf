import type { Side } from './attendance.ts'
import type { Staff } from './staff.ts'

/** A punch that is to count at the time asked for. */
export interface Reissue {
  id: number
  in_id: number
  staff: Staff
  /** when it was asked for */
  filed: string
  date: string
  side: Side
  /** the punch in the app's words, such as "下班-未打卡" */
  shift: string
  moment: string
  content: string
  remark: string
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
}

export function makeReissues() {
  const all: Reissue[] = []
  return {
    add(reissue: Omit<Reissue, 'id'>) {
      const added = { id: 6301 + all.length, ...reissue }
      all.push(added)
      return added
    },
    of: (staff: Staff) => all.filter((reissue) => reissue.staff === staff).reverse(),
  }
}
