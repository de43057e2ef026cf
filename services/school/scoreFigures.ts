import { same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import type { Exam } from './scores.ts'
import { average, grouped, tenths } from './standings.ts'
import type { Student } from './students.ts'

/** All subjects together, which lists of an exam's subjects offer last. */
export const allSubjects = { id: 99999999, name: '总分' }

/** What a student got in a subject, or in all together. */
export interface Result {
  student: Student
  class: SchoolClass
  score: number
  /** of the points that there were, in percent */
  percent: number
  /** equal scores share a place, and the next one is skipped */
  place: number
}
type IsIn = (one: SchoolClass) => boolean

/** Everybody who has a score, best first. */
export function results(exam: Exam, subject: unknown, isIn: IsIn = () => true): Result[] {
  const sheets = exam.sheets.filter(
    (sheet) => isIn(sheet.class) && (same(subject, allSubjects.id) || same(subject, sheet.subject.id)),
  )
  const rows = grouped(sheets, (sheet) => sheet.class).flatMap(([inClass, own]) => {
    const entered = own.flatMap(({ lines }) => lines.filter(({ score }) => score !== null))
    return grouped(entered, ({ student }) => student).map(([student, lines]) => {
      const score = tenths(lines.reduce((sum, line) => sum + line.score!, 0))
      return { student, class: inClass, score, percent: score / own.length }
    })
  })
  return placed(rows, ({ score }) => score)
}

/** A student's total, with the place in the class. */
export function resultOf(exam: Exam, student: Student) {
  const sheet = exam.sheets.find(({ lines }) => lines.some((line) => line.student === student))
  return results(exam, allSubjects.id, (one) => one === sheet?.class).find((one) => one.student === student)
}

function placed<T>(rows: T[], valueOf: (row: T) => number) {
  const sorted = rows.sort((a, b) => valueOf(b) - valueOf(a))
  return sorted.map((row) => ({
    ...row,
    place: 1 + sorted.findIndex((one) => valueOf(one) === valueOf(row)),
  }))
}

const levels = [
  { name: '优秀', from: 90 },
  { name: '良好', from: 80 },
  { name: '合格', from: 60 },
  { name: '待合格', from: 0 },
]
export const levelOf = (percent: number) => levels.find(({ from }) => percent >= from)!.name

/** How many reached each level, and their share in percent. */
export const inLevels = (all: Result[]) =>
  levels.map(({ name }) => {
    const num = all.filter(({ percent }) => levelOf(percent) === name).length
    return { name, num, share: tenths((100 * num) / (all.length || 1)) }
  })

export const rates = (all: Result[]) => ({
  average_rate: average(all.map(({ percent }) => percent)),
  excellent_rate: inLevels(all)[0]!.share,
})

/** Classes, or grades, by one of their rates. */
export const compared = <T>(
  all: Result[],
  unitOf: (one: SchoolClass) => T,
  by: 'average_rate' | 'excellent_rate' = 'average_rate',
) =>
  placed(
    grouped(all, (result) => unitOf(result.class)).map(([unit, own]) => ({ unit, ...rates(own) })),
    (row) => row[by],
  )

/** A student beside class and grade, three subjects to a chart. */
export function comparisons(exam: Exam, { student, class: inClass }: Result) {
  const columns = exam.sheets
    .filter((sheet) => sheet.class === inClass)
    .flatMap(({ subject }) => {
      const all = results(exam, subject.id, ({ grade }) => grade === inClass.grade)
      const own = all.find((one) => one.student === student)
      const ofClass = all.filter((one) => one.class === inClass)
      return own ? { name: subject.name, values: [own.score, mean(ofClass), mean(all)] } : []
    })
  return Array.from({ length: Math.ceil(columns.length / 3) }, (_, i) => {
    const three = columns.slice(i * 3, i * 3 + 3)
    return {
      subject: three.map(({ name }) => name),
      level: ['本人', '班级平均', '年级平均'].map((name, n) => ({
        name,
        data: three.map(({ values }) => values[n]!),
      })),
    }
  })
}
const mean = (all: Result[]) => average(all.map(({ score }) => score))

/** How many classmates reached which level in a subject; a star marks the student's own. */
export function levelChart(inClass: Result[], student: Student) {
  const own = inClass.find((one) => one.student === student)
  if (!own) return []
  const counts = inLevels(inClass)
  const key = levelOf(own.percent)
  return [
    {
      subject: counts.map(({ name }) => name),
      level: [
        {
          name: '人',
          data: counts.map(({ num }) => num),
          subjects: [{ key, score: counts.find(({ name }) => name === key)!.num }],
        },
      ],
    },
  ]
}
