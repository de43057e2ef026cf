/*
 * Keeps the daily checks in one array in memory, which is filled with examples when the store is
 * made and grows as inspectors add results. The items that can be checked are derived from the
 * sample findings, so both share their kinds and order. Lists and lookups read that same array.
 * New ids follow its length, so removing a record would make ids repeat.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import { dayOf } from './calendar.ts'
import type { SchoolClass } from './classes.ts'
import type { Department } from './departments.ts'
import { dictionary } from './dictionaries.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/** What is checked: a lesson or the state of a class, a dormitory, or a member of staff. */
export const checkKinds = { 401: '班级检查', 402: '宿舍检查', 403: '教职工检查' }
type CheckKind = keyof typeof checkKinds

export interface DailyCheck {
  id: number
  type_id: CheckKind
  /** whom it concerns */
  staff: Staff
  department: Department
  /** only with checks of classes */
  class?: SchoolClass
  inspector: Staff
  term_id: number
  updated_at: string
  item: { id: number; name: string }
  /** a key of the dictionary "is_examine" */
  check_type: number
  mark: number
  explain: string
  remark: string
  /** stored pictures */
  img: string[]
}

const findings: Record<CheckKind, [item: string, check_type: number, mark: number, explain: string][]> = {
  401: [
    ['课堂纪律', 1, 2, '课堂秩序好，学生坐姿端正'],
    ['教室卫生', 2, 1, '地面整洁，黑板未擦净'],
    ['课前准备', 3, -0.5, '两名学生未带课本'],
    ['眼保健操', 1, 2, ''],
  ],
  402: [
    ['内务整理', 1, 2, '床铺整齐，物品摆放有序'],
    ['宿舍卫生', 2, 1, '窗台有灰尘'],
  ],
  403: [
    ['教学常规', 1, 2, '按时到岗，教案完整'],
    ['值班履职', 3, -1, '午间值班迟到五分钟'],
    ['候课情况', 2, 1, '候课及时'],
  ],
}
/**
 * Integer-like keys come in ascending order, so 401, 402 and 403 give `kind` 0, 1 and 2, and the
 * second item of 402 gets 17501 + 10 + 1 = 17512. A kind has room for ten items before its ids run
 * into those of the next.
 */
const items = Object.entries(findings).flatMap(([type_id, found], kind) =>
  found.map(([name], i) => ({ id: 17501 + kind * 10 + i, name, type_id: Number(type_id) })),
)
const itemsOf = (type_id: unknown) => items.filter((item) => same(item.type_id, type_id))

/** The daily checks of classes, dormitories and staff. */
export function makeDailyChecks({ calendar, classes, departments, files, staff }: School) {
  const all: DailyCheck[] = []
  // The first member found directly in each of the two departments inspects the examples. The cast
  // holds only while both have one.
  const [first, second] = ['教务处', '德育处'].map((name) =>
    staff.all.find(({ department }) => department.name === name),
  ) as [Staff, Staff]
  const picture = files.add('checks/place.svg', 'image/svg+xml', () => paper('检查现场', '记录照片'))

  /** Examples over each term, the last one at its end or today. */
  function check(person: Staff, type_id: CheckKind, count: number, checked?: SchoolClass) {
    const now = dayjs()
    for (const term of calendar.terms.slice(0, 2)) {
      for (let i = count - 1; i >= 0; i--) {
        // The same `n` picks the finding here and the item below, which keeps a result with its
        // own item. With i = 2, term id 1 and person id 5, a check of kind 401 gets 8 % 4 = 0, the
        // first finding.
        const n = (i + term.id + person.id) % findings[type_id].length
        const [, check_type, mark, explain] = findings[type_id][n]!
        // The fraction runs from 1 down to 0, so `count` must be at least 2: with 1 it would be 0
        // / 0, which is NaN. The minutes added lie between 480 and 959; i = 3 and person id 10
        // give 480 + 271 = 751. A time still ahead of `now` is put back by a day below.
        const time = dayOf(term, i / (count - 1)).add(8 * 60 + ((i * 47 + person.id * 13) % 480), 'minute')
        all.push({
          id: 17001 + all.length,
          type_id,
          staff: person,
          department: person.department,
          class: checked,
          inspector: i % 2 ? second : first,
          term_id: term.id,
          updated_at: time.subtract(Number(time.isAfter(now)), 'day').format('YYYY-MM-DD HH:mm:ss'),
          item: itemsOf(type_id)[n]!,
          check_type,
          mark,
          explain,
          remark: i % 4 ? '' : '已当面反馈',
          img: i % 3 ? [] : [picture],
        })
      }
    }
  }
  for (const person of staff.all.filter(({ subject }) => subject)) {
    for (const one of classes.of(person).slice(0, 3)) check(person, 401, one.teacher === person ? 12 : 3, one)
    if (classes.all.some(({ teacher }) => teacher === person)) check(person, 402, 4)
    check(person, 403, 8)
  }

  return {
    all,
    itemsOf,
    find: (id: unknown) => all.find((one) => same(one.id, id)),
    /** The newest first; of one month or about one person where that is asked for. */
    list: ({ type_id, created_at = '' }: Params, about?: Staff) =>
      all
        .filter((one) => same(one.type_id, type_id) && one.updated_at.startsWith(created_at))
        .filter((one) => !about || one.staff === about)
        .sort((a, b) => b.updated_at.localeCompare(a.updated_at) || b.id - a.id),

    // Everything is looked up and refused before the push, so a refused request leaves the list as
    // it was. The item is sought only within the kind sent, so an id from another kind counts as
    // incomplete.
    add(inspector: Staff, params: Params) {
      const { type_id, mark, explain, remark = '', img } = params
      const checked = classes.find(params.class_id)
      const person = staff.all.find(({ teacher_id }) => same(teacher_id, params.teacher_id))
      const item = itemsOf(type_id).find(({ id }) => same(id, params.charge_id))
      const result = dictionary('is_examine').find(({ key }) => same(key, params.check_type))
      const term = calendar.terms.find(({ id }) => same(id, params.year_term_id))
      if (!same(type_id, 401) && !same(type_id, 403)) throw new Refusal('检查类型不正确')
      if (same(type_id, 401) && !checked) throw new Refusal('请选择班级')
      if (!person || !item || !result || !explain) throw new Refusal('请填写完整的检查信息')
      // The negated comparison also refuses NaN, which a missing mark or one like "abc" becomes;
      // -100 itself passes.
      if (!(Number(mark) >= -100)) throw new Refusal('评分不能低于-100')
      if (!term || !same(term.year_id, params.year_id)) throw new Refusal('该学期尚未开始')
      all.push({
        id: 17001 + all.length,
        type_id: Number(type_id) as CheckKind,
        staff: person,
        department: departments.find(params.department_id) ?? person.department,
        class: same(type_id, 401) ? checked : undefined,
        inspector,
        term_id: term.id,
        updated_at: dayjs().format('YYYY-MM-DD HH:mm:ss'),
        item,
        check_type: result.key,
        mark: Number(mark),
        explain,
        remark,
        img: list(img),
      })
    },
  }
}
