import { same } from '../http.ts'
import type { School } from './index.ts'
import { subjects, type Staff } from './staff.ts'

interface Grade {
  /** `level_id` in most answers. */
  id: number
  name: string
  division: '小学' | '初中'
  /** Age at which children enter it. */
  age: number
}

export interface SchoolClass {
  id: number
  /** With its grade, as "一年级1班". */
  name: string
  /** Beside the grade's name, as "1班". */
  short: string
  grade: Grade
  /** The class teacher. */
  teacher: Staff
  /** Who teaches what here, the class teacher included. */
  lessons: { subject: string; teacher: Staff }[]
}

export function makeClasses({ staff }: School) {
  const grades: Grade[] = ['一年级', '二年级', '三年级', '四年级', '七年级', '八年级'].map((name, i) => ({
    id: 71 + i,
    name,
    division: i < 4 ? '小学' : '初中',
    age: i < 4 ? 6 + i : 8 + i,
  }))

  // 13800000001 leads the first and the third class and teaches in the first three; 13800000005 and 13800000004 have none.
  const [first, , withoutClass, undecided] = staff.all
  const teachers = staff.all.filter(
    (person) => person.subject && ![first, withoutClass, undecided].includes(person),
  )
  const main = teachers.filter((person) => ['语文', '数学', '英语'].includes(person.subject))
  const teaching = (subject: string, n: number) => {
    // Calligraphy is in the hands of those who teach art.
    const able = teachers.filter((person) => person.subject === (subject === '书法' ? '美术' : subject))
    return able[n % able.length]
  }

  const all = grades.flatMap((grade, g) =>
    [1, 2].map((number): SchoolClass => {
      const n = g * 2 + number - 1
      const teacher = n === 0 || n === 2 ? first : main[n + 7]
      // First-graders do not write with a brush yet.
      const taught = subjects.filter(({ name }) => name !== '书法' || g > 0)
      const lessons = taught.map(({ name: subject }) => ({
        subject,
        teacher: subject === teacher.subject ? teacher : teaching(subject, n),
      }))
      if (n < 3) lessons[0].teacher = first
      return { id: 401 + n, name: `${grade.name}${number}班`, short: `${number}班`, grade, teacher, lessons }
    }),
  )

  return {
    all,
    find: (id: unknown) => all.find((one) => same(one.id, id)),
    /** The classes a member of staff leads or teaches, their own first. */
    of: (person: Staff) =>
      all
        .filter((one) => one.teacher === person || one.lessons.some((lesson) => lesson.teacher === person))
        .sort((a, b) => Number(b.teacher === person) - Number(a.teacher === person)),
  }
}
