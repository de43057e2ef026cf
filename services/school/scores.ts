import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import type { School } from './index.ts'
import { exampleExams } from './scoreExamples.ts'
import { type Staff, subjects } from './staff.ts'
import type { Student } from './students.ts'

export type Subject = (typeof subjects)[number]

export interface Exam {
  id: number
  name: string
  /** its key in the dictionary "exam_type" */
  kind: number
  year_id: number
  year_term_id: number
  created_at: string
  /** first and last day of its score entry; an empty one leaves it open */
  start: string
  end: string
  classes: SchoolClass[]
  subjects: Subject[]
  /** none before a quiz is issued */
  sheets: Sheet[]
  /** the classes whose results are published, and who did that */
  published: Map<SchoolClass, Staff>
}
/** The scores of one class in one subject. */
export interface Sheet {
  id: number
  class: SchoolClass
  subject: Subject
  /** in the order of student numbers */
  lines: { id: number; student: Student; score: number | null }[]
}

export const QUIZ = 1

/** Whether an exam belongs to the year and term that were asked for, if any. */
export const inTerm =
  ({ year_id, year_term_id }: Params) =>
  (exam: Exam) =>
    (!year_id || same(exam.year_id, year_id)) && (!year_term_id || same(exam.year_term_id, year_term_id))

/** The score book: every exam with the scores of each class. Whatever is shown of them is counted from here. */
export function makeScores(school: School) {
  const { calendar, classDiary, classes, students } = school
  /** The latest first. */
  const exams: Exam[] = []
  let lastSheet = 95000
  let lastLine = 300000

  function add(exam: Omit<Exam, 'id' | 'sheets' | 'published'>) {
    const added: Exam = { ...exam, id: 8901 + exams.length, sheets: [], published: new Map() }
    exams.unshift(added)
    return added
  }
  /** Opens a sheet for each class in what it is taught of the exam's subjects. */
  function issue(exam: Exam) {
    if (exam.sheets.length) return
    exam.sheets = exam.classes.flatMap((one) =>
      classDiary
        .subjectsOf(one.id)
        .filter((subject) => exam.subjects.includes(subject))
        .map((subject) => ({
          id: ++lastSheet,
          class: one,
          subject,
          lines: students.inClass(one.id).map((student) => ({ id: ++lastLine, student, score: null })),
        })),
    )
  }
  for (const { exam, scoreOf, isPublished } of exampleExams(school)) {
    const added = add(exam)
    issue(added)
    for (const sheet of added.sheets) {
      for (const [i, line] of sheet.lines.entries()) {
        line.score = scoreOf(line.student, sheet.subject, i / sheet.lines.length)
      }
      if (isPublished) added.published.set(sheet.class, sheet.class.teacher)
    }
  }

  const find = (id: unknown) => exams.find((exam) => same(exam.id, id))
  const sheetsOf = (exam: Exam | undefined, classId: unknown) =>
    exam?.sheets.filter((sheet) => same(sheet.class.id, classId)) ?? []
  /** What a student got in each subject; what is not entered is missing. */
  const of = (student: Student, exam: Exam) =>
    exam.sheets.flatMap(({ subject, lines }) => {
      const score = lines.find((line) => line.student === student)?.score
      return score == null ? [] : { subject_id: subject.id, name: subject.name, score }
    })

  return {
    find,
    sheetsOf,
    of,
    /** Quizzes stand only in the lists of their own classes. */
    ofSchool: () => exams.filter(({ kind }) => kind !== QUIZ),
    ofClass: (id: unknown) => exams.filter((exam) => sheetsOf(exam, id).length),
    /** Those with results of a student; a family knows what is published. */
    ofStudent: (student: Student, onlyPublished: boolean) =>
      exams.filter(
        (exam) =>
          of(student, exam).length &&
          (!onlyPublished ||
            exam.sheets.some(
              (sheet) =>
                exam.published.has(sheet.class) && sheet.lines.some((line) => line.student === student),
            )),
      ),
    /** Those of a school year up to one of them, the oldest first. */
    upTo: (exam: Exam) =>
      exams
        .slice(exams.indexOf(exam))
        .filter((one) => one === exam || (one.kind !== QUIZ && one.year_id === exam.year_id))
        .reverse(),
    ofKind: (kind: unknown) => exams.filter((exam) => same(exam.kind, kind)),

    /** Enters a score, or takes it back with an empty text. */
    enter({ exam_entering_id, exam_entering_info_id, student_id, score_num }: Params) {
      const exam = exams.find(({ sheets }) => sheets.some(({ id }) => same(id, exam_entering_id)))
      const line = exam?.sheets
        .find(({ id }) => same(id, exam_entering_id))!
        .lines.find(({ id, student }) => same(id, exam_entering_info_id) && same(student.id, student_id))
      if (!exam || !line) throw new Refusal('未找到该学生的成绩记录')
      const today = dayjs().format('YYYY-MM-DD')
      if (exam.start && today < exam.start) throw new Refusal(`成绩录入将于${exam.start}开启`)
      if (exam.end && today > exam.end) throw new Refusal(`成绩录入已于${exam.end}结束`)
      const text = String(score_num ?? '').trim()
      if (!/^(\d+(\.\d+)?)?$/.test(text)) throw new Refusal('请输入正确的分数')
      if (Number(text) > 100) throw new Refusal('分数不能超过100分')
      line.score = text ? Number(text) : null
    },

    /** Only who has to do with a class publishes its results. */
    publish(person: Staff, classId: unknown, exam: Exam | undefined) {
      const one = classes.of(person).find(({ id }) => same(id, classId))
      if (!one) throw new Refusal('只能发布自己班级的成绩')
      if (!exam || !sheetsOf(exam, classId).length) throw new Refusal('该班级没有参加这次考试')
      if (!exam.published.has(one)) exam.published.set(one, person)
    },

    /** Its classes see a quiz only once it is issued. */
    setUp(form: Params) {
      const chosen = <T extends { id: number }>(all: readonly T[], ids: unknown) =>
        all.filter(({ id }) => list(ids).includes(String(id)))
      const term = calendar.years.flatMap(({ terms }) => terms).find(({ id }) => same(id, form.year_term_id))
      const quiz = {
        name: String(form.name ?? '').trim(),
        kind: Number(form.exam_type) || QUIZ,
        created_at: dayjs().format('YYYY-MM-DD HH:mm'),
        start: form.performance_start ?? '',
        end: form.performance_end ?? '',
        classes: chosen(classes.all, form.class_ids),
        subjects: chosen(subjects, form.subject_ids),
      }
      if (!term || !quiz.name || !quiz.classes.length || !quiz.subjects.length) {
        throw new Refusal('请填写完整的小考信息')
      }
      return add({ ...quiz, year_id: term.year_id, year_term_id: term.id })
    },
    issue,
  }
}
