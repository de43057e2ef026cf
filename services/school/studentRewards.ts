import { same } from '../http.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

export interface StudentReward {
  id: number
  /** none on the oldest ones, from before there were approvals */
  in_id?: number
  student: Student
  type: (typeof types)[number]
  cause: string
  img: string[]
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
  created_at: string
}
const types = ['表扬', '奖励', '批评', '警告'].map((name, i) => ({ id: 1601 + i, name }))

/** What students were praised and punished for. */
export function makeStudentRewards({ calendar, students }: School) {
  const all: StudentReward[] = []
  function add(reward: Omit<StudentReward, 'id'>) {
    const added = { id: 16501 + all.length, ...reward }
    all.push(added)
    return added
  }
  add({
    student: students.all[5]!,
    type: types[0]!,
    cause: '运动会 50 米跑年级第一名',
    img: [],
    status: 3,
    created_at: `${calendar.year.terms.at(0)!.start} 16:20:00`,
  })

  return {
    all,
    add,
    types,
    typeOf: (id: unknown) => types.find((type) => same(type.id, id)),
    of: (name: unknown = '') => all.filter(({ student }) => student.name.includes(String(name))).reverse(),
  }
}
