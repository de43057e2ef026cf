import { dayOf } from './calendar.ts'
import type { SchoolClass } from './classes.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** What is checked: a lesson or the state of a class, a dormitory, or a member of staff. */
export const checkKinds = { 401: '班级检查', 402: '宿舍检查', 403: '教职工检查' }

interface DailyCheck {
  id: number
  type_id: keyof typeof checkKinds
  /** whom it concerns */
  staff: Staff
  /** only with checks of classes */
  class?: SchoolClass
  inspector: Staff
  term_id: number
  date: string
  /** a key of the dictionary "is_examine" */
  check_type: number
  mark: number
  explain: string
  /** stored pictures */
  img?: string[]
}

const findings: Record<DailyCheck['type_id'], [check_type: number, mark: number, explain: string][]> = {
  401: [
    [1, 2, '课堂秩序好，学生坐姿端正'],
    [2, 1, '地面整洁，黑板未擦净'],
    [3, -0.5, '两名学生未带课本'],
    [1, 2, ''],
  ],
  402: [
    [1, 2, '床铺整齐，物品摆放有序'],
    [2, 1, '窗台有灰尘'],
  ],
  403: [
    [1, 2, '按时到岗，教案完整'],
    [3, -1, '午间值班迟到五分钟'],
    [2, 1, '候课及时'],
  ],
}

/** The daily checks of classes, dormitories and staff. */
export function makeDailyChecks({ calendar, classes, files, staff }: School) {
  const all: DailyCheck[] = []
  const [first, second] = ['教务处', '德育处'].map((name) =>
    staff.all.find(({ department }) => department.name === name),
  ) as [Staff, Staff]
  const picture = files.add('checks/place.svg', 'image/svg+xml', () => paper('检查现场', '记录照片'))

  function check(person: Staff, type_id: DailyCheck['type_id'], count: number, checked?: SchoolClass) {
    for (const term of calendar.terms.slice(0, 2)) {
      for (let i = count - 1; i >= 0; i--) {
        const [check_type, mark, explain] = findings[type_id][(i + term.id) % findings[type_id].length]!
        all.push({
          id: 17001 + all.length,
          type_id,
          staff: person,
          class: checked,
          inspector: i % 2 ? second : first,
          term_id: term.id,
          date: dayOf(term, i / count).format('YYYY-MM-DD'),
          check_type,
          mark,
          explain,
          img: i % 3 ? undefined : [picture],
        })
      }
    }
  }
  for (const person of staff.all.filter(({ subject }) => subject)) {
    for (const one of classes.of(person).slice(0, 3)) check(person, 401, one.teacher === person ? 12 : 3, one)
    if (classes.all.some(({ teacher }) => teacher === person)) check(person, 402, 4)
    check(person, 403, 3)
  }

  return { all }
}
