/*
 * Keeps what teachers note about students in one in-memory list, seeded with examples when the
 * maker runs. Seeding and `save` both go through `add`, which trims the input to the fields of its
 * kind; `of` then filters the list by kind, term and the teacher's classes, and `shown` flattens a
 * record for the answer. The seeding needs the staff, classes, students and calendar to be built
 * already.
 */
import dayjs from 'dayjs'
import { type Params, Refusal, same } from '../http.ts'
import { dayOf } from './calendar.ts'
import type { SchoolClass } from './classes.ts'
import { dictionary } from './dictionaries.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

interface StudentRecord {
  id: number
  /** 1 daily record, 2 major event, 3 growth, 4 psychology */
  kind: number
  student: Student
  /** at the time of filing */
  class: SchoolClass
  term_id: number
  /**
   * Holds each key that `fieldsOf` lists for the kind. A value not given is null, while an empty
   * string stays as it is.
   */
  fields: Params
  created_at: string
}

/** The fields of each kind: a record keeps no others. */
const fieldsOf: Record<number, string[]> = {
  1: ['title', 'everyday_type', 'content'],
  2: ['memorization_process', 'treating_process', 'conductor', 'process_time'],
  3: ['stature', 'weight', 'vision'],
  4: ['memcon', 'evaluation', 'is_cure', 'is_instrument', 'instrument_name'],
}
/**
 * Labels of coded fields, by code minus one: `is_cure` 2 gives '否'.
 */
const names: Record<string, [string, string]> = {
  everyday_type: ['表扬', '批评'],
  is_cure: ['是', '否'],
  is_instrument: ['是', '否'],
}

const daily: [type: number, title: string, content: string][] = [
  [1, '主动打扫教室', '放学后留下来和值日生一起整理图书角。'],
  [1, '作业进步', '连续一周作业全对，书写比上个月工整得多。'],
  [2, '课间追逐', '在走廊追逐打闹，撞倒了同学的水杯，已向同学道歉，并和老师约定课间在操场活动。'],
  [1, '拾金不昧', '在操场捡到一把钥匙，立即交到了门卫室。'],
  [2, '忘带学具', '美术课两次没有带彩笔，已提醒家长前一天晚上一起整理书包。'],
]

/** What class teachers write down about their students. */
export function makeStudentRecords({ calendar, classes, staff, students }: School) {
  const all: StudentRecord[] = []
  // `class` is stored beside the student because `of` filters by it: a record stays with the class
  // it was filed in, even if the student changes class later.
  const add = (
    student: Student,
    kind: number,
    term_id: number,
    given: Params,
    created_at = dayjs().format('YYYY-MM-DD HH:mm:ss'),
  ) =>
    all.push({
      id: 17001 + all.length,
      kind,
      student,
      class: student.class,
      term_id,
      fields: Object.fromEntries(fieldsOf[kind]!.map((key) => [key, given[key] ?? null])),
      created_at,
    })

  const teacher = staff.byPhone('13800000001')!
  // Must not end up empty, since the examples pick from it by remainder.
  const own = classes.of(teacher).flatMap(({ id }) => students.inClass(id).slice(0, 8))
  const examples = (
    kind: number,
    term: (typeof calendar.terms)[number],
    count: number,
    make: (n: number) => Params,
  ) => {
    for (let n = 0; n < count; n++) {
      const day = dayOf(term, n / count)
      const given = make(n)
      // Steps of five spread the records over the students: for kind 1, n = 0, 1, 2 start from
      // places 1, 6, 11, wrapped at the length of `own`.
      add(own[(n * 5 + kind) % own.length]!, kind, term.id, given, day.format('YYYY-MM-DD 16:20:00'))
    }
  }
  // Reversed, so with three terms `back` 2 is the first in the calendar's list; it gets the most
  // records and the highest ids.
  for (const [back, term] of calendar.terms.slice(0, 3).reverse().entries()) {
    const many = back === 2
    examples(1, term, many ? 13 : 4, (n) => {
      const [everyday_type, title, content] = daily[n % daily.length]!
      return { everyday_type, title, content }
    })
    examples(2, term, many ? 2 : 1, () => ({
      memorization_process: '体育课跑步时摔倒，右膝擦伤。',
      treating_process: '校医清洗伤口并包扎，当天电话告知家长，第二天复查无碍。',
      conductor: teacher.name,
      process_time: dayOf(term, 0.4).format('YYYY-MM-DD 10:35'),
    }))
    // Nobody weighed the last one.
    examples(3, term, 6, (n) => ({
      stature: `${118 + n * 2.5}`,
      weight: n === 5 ? '' : `${21.5 + n}`,
      vision: n % 3 ? '5.0' : '4.9',
    }))
    examples(4, term, 2, (n) => ({
      memcon: '谈到换了新同桌以后不太习惯，愿意先试一周。',
      evaluation: '情绪稳定，人际关系一项略低于同龄人。',
      is_cure: 2,
      is_instrument: n ? 2 : 1,
      instrument_name: n ? '' : '沙盘',
    }))
  }

  // A null or unknown code yields an empty label; kinds without the field get no `_name` key at
  // all.
  const named = (fields: Params) =>
    Object.entries(names).flatMap(([key, options]) =>
      key in fields ? [[`${key}_name`, options[Number(fields[key]) - 1] ?? '']] : [],
    )

  return {
    all,
    /** The records of a teacher's classes, the newest first. */
    of: (person: Staff, kind: number, { year_term_id }: Params) =>
      all
        .filter((one) => one.kind === kind && same(one.term_id, year_term_id))
        .filter((one) => classes.of(person).includes(one.class))
        .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id),
    shown: ({ id, student, fields, created_at, ...record }: StudentRecord) => ({
      id,
      student: { name: student.name },
      class_name: record.class.name,
      ...fields,
      ...Object.fromEntries(named(fields)),
      created_at,
    }),
    save(params: Params) {
      const student = students.find(params.student_id)
      if (!student || !same(student.class.id, params.class_id)) throw new Refusal('该班级没有这名学生')
      const year = calendar.years.find(({ id }) => same(id, params.year_id))
      // Searched only within the chosen year, so a term of another year is refused.
      const term = year?.terms.find(({ id }) => same(id, params.year_term_id))
      if (!term) throw new Refusal('请选择学年和学期')
      const kind = dictionary('student_record').find(({ key }) => same(key, params.type))
      if (!kind) throw new Refusal('请选择类型')
      // Reached only after all checks, so a refused form leaves nothing behind.
      add(student, kind.key, term.id, params)
    },
  }
}
