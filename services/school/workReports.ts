import { dayOf } from './calendar.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

interface WorkKind {
  id: number
  name: string
  unit: string
}
/** Hours that somebody reported for one kind of work. */
export interface WorkReport {
  id: number
  staff: Staff
  kind: WorkKind
  term_id: number
  created_at: string
  content: string
  man_hour: number
  remark: string | null
  /** 1 waiting, 2 agreed, 3 rejected */
  state: 1 | 2 | 3
  approver?: Staff
  /** the approver's signature or opinion */
  answer: string | null
}

const kinds = ['课后服务', '早读看护', '午餐值班', '教研活动', '监考', '社团指导'].map(
  (name, i): WorkKind => ({ id: 801 + i, name, unit: '小时' }),
)

/** Work beyond the lessons, as the teachers report it. */
export function makeWorkReports({ calendar, staff }: School) {
  const all: WorkReport[] = []
  function add(report: Omit<WorkReport, 'id'>) {
    const added = { id: 18001 + all.length, ...report }
    all.push(added)
    return added
  }
  for (const person of staff.all.filter(({ subject }) => subject)) {
    const head = staff.headOf(person.department)
    calendar.terms.slice(0, 3).forEach((term, back) => {
      // Two kinds were not reported in every term.
      kinds.forEach((kind, k) => {
        if (k && k % 3 === back) return
        for (let i = 3 + (k % 2); i >= 0; i--) {
          const state = back ? 2 : ([1, 2, 2, 3, 2] as const)[(i + k) % 5]!
          add({
            staff: person,
            kind,
            term_id: term.id,
            created_at: dayOf(term, i / 5).format('YYYY-MM-DD 16:20:00'),
            content: `${kind.name}第${i + 1}次`,
            man_hour: 1 + ((person.id + k + i + back) % 4) / 2,
            remark: i ? null : '与同组教师轮换',
            state,
            // Nobody has looked at those that wait.
            approver: state === 1 ? undefined : head === person ? staff.principal : head,
            answer: { 1: null, 2: i % 2 ? 'school/signature.svg' : '情况属实', 3: '时长与记录不符' }[state],
          })
        }
      })
    })
  }

  return { all, kinds, add }
}
