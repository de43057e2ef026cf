import { same } from '../http.ts'
import { dayOf } from './calendar.ts'
import type { School } from './index.ts'
import { subjects } from './staff.ts'
import type { Student } from './students.ts'

export interface Exam {
  id: number
  name: string
  year_term_id: number
  date: string
  scores: { student: Student; subject_id: number; score: number }[]
}

const levels = [
  { name: '优秀', from: 90 },
  { name: '良好', from: 80 },
  { name: '合格', from: 60 },
  { name: '待合格', from: 0 },
]
const levelOf = (score: number) => levels.find(({ from }) => score >= from)!

/** The exams of every term with what each student got in each subject. Levels and ranks are counted from that. */
export function makeScores({ calendar, students }: School) {
  const subjectsOf = (student: Student) =>
    subjects.filter(({ name }) => student.class.lessons.some(({ subject }) => subject === name))

  /** The latest first. The present term still has one to come. */
  const exams = calendar.terms
    .flatMap((term, back) =>
      ['月考', '期中考试', '期末考试'].slice(0, back ? 3 : 2).map((name, i) => {
        const date = dayOf(term, (i + 1) / 4)
        return {
          name: `${date.format('YYYY年M月')}${name}`,
          year_term_id: term.id,
          date: date.format('YYYY-MM-DD'),
        }
      }),
    )
    .sort((a, b) => b.date.localeCompare(a.date))
    .map((exam, n): Exam => {
      const id = 8901 + n
      const scores = students.all.flatMap((student) =>
        subjectsOf(student).map(({ id: subject_id }) => {
          const talent = 64 + ((student.id * 17 + subject_id * 5) % 30)
          const luck = ((student.id * 7 + subject_id * 11 + id * 13) % 21) - 10
          return { student, subject_id, score: Math.min(100, talent + luck) }
        }),
      )
      return { ...exam, id, scores }
    })

  const total = (exam: Exam, student: Student) =>
    exam.scores.reduce((sum, one) => (one.student === student ? sum + one.score : sum), 0)

  return {
    exams,
    find: (id: unknown) => exams.find((exam) => same(exam.id, id)),

    /** What a student got in each subject. */
    of: (student: Student, exam?: Exam) =>
      subjectsOf(student).flatMap(({ id, name }) => {
        const own = exam?.scores.find((one) => one.student === student && one.subject_id === id)
        return own ? { subject_id: id, name, score: own.score } : []
      }),

    /** How many reached which level in the student's class and grade; a star marks the student's own. */
    levels(student: Student, exam: Exam, subject: unknown) {
      const scores = exam.scores.filter(({ subject_id }) => same(subject_id, subject))
      const own = scores.find((one) => one.student === student)
      if (!own) return
      const count = (within: typeof scores) =>
        levels.map((level) => within.filter(({ score }) => levelOf(score) === level).length)
      const inClass = count(scores.filter((one) => one.student.class === student.class))
      const inGrade = count(scores.filter((one) => one.student.class.grade === student.class.grade))
      const key = levelOf(own.score).name
      const height = inGrade[levels.indexOf(levelOf(own.score))]!
      return {
        subject: levels.map(({ name }) => name),
        level: [
          { name: '本班', data: inClass },
          { name: '年级', data: inGrade, subjects: [{ key, score: height }] },
        ],
      }
    },

    /** A student's place in the class, exam by exam up to this one. */
    ranks(student: Student, upTo: Exam) {
      const sat = exams.slice(exams.indexOf(upTo)).reverse()
      const classmates = students.inClass(student.class.id)
      return {
        data: sat.map(({ name }) => name),
        value: sat.map((exam) => {
          const own = total(exam, student)
          return 1 + classmates.filter((other) => total(exam, other) > own).length
        }),
      }
    },
  }
}
