import dayjs from 'dayjs'
import { dayOf } from './calendar.ts'
import type { School } from './index.ts'
import type { Exam, Subject } from './scores.ts'
import { subjects } from './staff.ts'
import type { Student } from './students.ts'

interface Plan {
  name: string
  /** its key in the dictionary "exam_type" */
  kind: number
  /** how much of the term had passed */
  at: number
  /** the grade, of which it is the only one; else all sit it */
  grade?: number
  /** fewer subjects than the class is taught */
  subjects?: number
  state?: 'open' | 'entered'
}
const past: Plan[] = [
  { name: '月考', kind: 2, at: 0.25 },
  { name: '期中考试', kind: 3, at: 0.5 },
  { name: '期末考试', kind: 4, at: 0.9 },
]
const present: Plan[] = [
  { name: '开学测评', kind: 5, at: 0.08, subjects: 3 },
  { name: '第一次月考', kind: 2, at: 0.25 },
  { name: '期中考试', kind: 3, at: 0.5 },
  { name: '一年级学业监测', kind: 5, at: 0.6, grade: 0 },
  { name: '二年级学业监测', kind: 5, at: 0.65, grade: 1 },
  { name: '第二次月考', kind: 2, at: 0.75, state: 'entered' },
  { name: '阶段测试', kind: 5, at: 0.95, state: 'open' },
]
const quizzes = ['古诗默写', '口算练习', '单词听写', '阅读小练', '计算过关']

/** How good a student is at a subject, and how the day of the exam went. */
function scored({ id, class: { grade } }: Student, subject: Subject, exam: number) {
  const talent = 54 + ((id * 37) % 41) + ((id * subject.id) % 9)
  return Math.min(100, Math.round(talent - grade.age / 2 + ((id * 7 + subject.id * 11 + exam * 5) % 17)))
}

/** The exams of every term, the oldest first, and quizzes of the present one. */
export function exampleExams({ calendar, classes }: School) {
  const exams = [...calendar.terms].reverse().flatMap((term) => {
    const isPresent = term === calendar.terms[0]
    const season = `${term.start.slice(0, 4)}${term.start.includes('-09-') ? '秋' : '春'}`
    // First-graders had no last year.
    const here = classes.all.filter(({ grade }) => grade.age - 6 >= calendar.year.id - term.year_id)
    const grades = [...new Set(here.map(({ grade }) => grade))]

    const planned = (isPresent ? present : past).map((plan) => ({
      ...plan,
      name: season + plan.name,
      classes: here.filter(({ grade }) => plan.grade === undefined || grade === grades[plan.grade]),
      subjects: subjects.slice(0, plan.subjects),
    }))
    const small = classes.all.map((one, i) => ({
      name: quizzes[i % quizzes.length]!,
      kind: 1,
      at: 0.1 + i / 20,
      state: i % 2 ? ('entered' as const) : undefined,
      classes: [one],
      subjects: [subjects[[0, 1, 2, 0, 1][i % quizzes.length]!]!],
    }))
    return [...planned, ...(isPresent ? small : [])]
      .sort((a, b) => a.at - b.at)
      .map(({ at, state, ...plan }) => {
        const day = dayOf(term, at)
        const exam: Omit<Exam, 'id' | 'sheets' | 'published'> = {
          ...plan,
          year_id: term.year_id,
          year_term_id: term.id,
          created_at: day.format('YYYY-MM-DD 09:00'),
          start: day.format('YYYY-MM-DD'),
          end: (state === 'open' ? dayjs() : day).add(7, 'day').format('YYYY-MM-DD'),
        }
        return { exam, state }
      })
  })

  return exams.map(({ exam, state }, n) => ({
    exam,
    isPublished: !state,
    /** `part` tells how far down the class a student stands. */
    scoreOf(student: Student, subject: Subject, part: number) {
      // One subject in three is half entered, one complete and one not begun.
      const entered = state === 'open' ? [0.5, 1, 0][subjects.indexOf(subject) % 3]! : 1
      return part < entered ? scored(student, subject, n) : null
    },
  }))
}
