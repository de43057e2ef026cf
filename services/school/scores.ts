import { same } from '../http.ts'
import { dayOf } from './calendar.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

export interface Exam {
  id: number
  name: string
  year_id: number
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
export function makeScores({ calendar, classDiary, students }: School) {
  const subjectsOf = (student: Student) => classDiary.subjectsOf(student.class.id)

  function score({ id, class: { grade } }: Student, subject: number, exam: number) {
    const talent = 62 + ((id * 37) % 29) + ((id * subject) % 9)
    return Math.min(100, talent - grade.age / 2 + ((id * 7 + subject * 11 + exam * 5) % 17))
  }
  /** The latest first. */
  const exams = calendar.terms
    .flatMap((term, back) => {
      const season = `${term.start.slice(0, 4)}${term.start.includes('-09-') ? '秋' : '春'}`
      return ['月考', '期中考试', back ? '期末考试' : '阶段测试'].map((name, i) => ({
        name: season + name,
        year_id: term.year_id,
        year_term_id: term.id,
        date: dayOf(term, (i + 1) / 4).format('YYYY-MM-DD'),
      }))
    })
    .sort((a, b) => b.date.localeCompare(a.date))
    .map((exam, n): Exam => {
      const id = 8901 + n
      // First-graders had no last year.
      const wasHere = ({ class: { grade } }: Student) => grade.age - 6 >= calendar.year.id - exam.year_id
      const scores = students.all.filter(wasHere).flatMap((student) =>
        subjectsOf(student).map((subject) => ({
          student,
          subject_id: subject.id,
          score: Math.round(score(student, subject.id, id)),
        })),
      )
      return { ...exam, id, scores }
    })

  const total = (exam: Exam, student: Student) =>
    exam.scores.reduce((sum, one) => (one.student === student ? sum + one.score : sum), 0)

  return {
    /** Those that a class has sat, the latest first. */
    ofClass: (id: unknown) =>
      exams.filter(({ scores }) => scores.some(({ student }) => same(student.class.id, id))),
    find: (id: unknown) => exams.find((exam) => same(exam.id, id)),

    /** What a student got in each subject. */
    of: (student: Student, exam: Exam) =>
      subjectsOf(student).flatMap(({ id, name }) => {
        const own = exam.scores.find((one) => one.student === student && one.subject_id === id)
        return own ? { subject_id: id, name, score: own.score } : []
      }),

    /** How many classmates reached which level in a subject; a star marks the student's own. */
    levels(student: Student, exam: Exam, subject: unknown) {
      const inClass = exam.scores.filter(
        (one) => same(one.subject_id, subject) && one.student.class === student.class,
      )
      const own = inClass.find((one) => one.student === student)
      if (!own) return []
      const count = (level: object) => inClass.filter(({ score }) => levelOf(score) === level).length
      const level = levelOf(own.score)
      const subjects = [{ key: level.name, score: count(level) }]
      return [
        {
          subject: levels.map(({ name }) => name),
          level: [{ name: '人', data: levels.map(count), subjects }],
        },
      ]
    },

    /** A student's places in the class in this exam and those before it in the school year. */
    ranks(student: Student, upTo: Exam) {
      const sat = exams.filter(({ year_id, date }) => year_id === upTo.year_id && date <= upTo.date).reverse()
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
