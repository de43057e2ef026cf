/*
 * Builds a student's report cards anew on each call from the shared score book. The published
 * exams the student has scores in, latest first and without quizzes, are cut to the number the
 * chosen kind allows; each then becomes one card with subject scores, teachers and assessments.
 */
import { same } from '../http.ts'
import type { School } from './index.ts'
import { levelOf, resultOf } from './scoreFigures.ts'
import { QUIZ } from './scores.ts'
import type { Student } from './students.ts'

/**
 * `cards` caps how many exams become cards, `assessed` how many leading subjects get an
 * assessment.
 */
const kinds = [
  { id: 8601, name: '成绩报告单', en_name: 'Academic Report', cards: 2, assessed: 2 },
  { id: 8602, name: '综合素质评价单', en_name: 'Comprehensive Report', cards: 1, assessed: 4 },
]
const items = ['课堂表现 / Participation', '作业完成 / Homework', '合作探究 / Teamwork']
const comments = [
  '学习态度端正，课堂上乐于分享自己的想法。\nKeep up the good work!',
  '基础扎实，书写工整，希望在阅读上再多花一些时间。',
  '进步明显，遇到难题能主动请教老师和同学。',
]

/** Report cards in two languages, written from the exams that a family may read. */
export function makeReportCards({ calendar, scores }: School) {
  return {
    kinds: kinds.map(({ id, name, en_name }) => ({ id, name, en_name })),

    of(student: Student, kindId: unknown) {
      const kind = kinds.find(({ id }) => same(id, kindId))
      const exams = scores.ofStudent(student, true).filter((exam) => exam.kind !== QUIZ)
      // An unknown kind slices to nothing, so the callback never runs and `kind!` holds inside it.
      return exams.slice(0, kind?.cards ?? 0).map((exam, n) => {
        const year = calendar.years.find(({ id }) => id === exam.year_id)!
        // `ofStudent` keeps only exams in which the student has a score, so a result exists here.
        const { lessons, grade } = resultOf(exam, student)!.class
        const subjects = scores.of(student, exam).map(({ name, score }) => ({
          subject_name: name,
          teacher_subject_name: lessons.find(({ subject }) => subject === name)!.teacher.name,
          final_score: score,
        }))
        // Each assessment item shifts the score by 0 to 9, capped at 100: 84 in the second subject
        // (s = 1) gives 85, 92 and 89, so 良好, 优秀, 良好.
        return {
          title: `${exam.name}${kind!.name}`,
          // Not every card has been translated.
          en_title: n ? null : kind!.en_name,
          year_name: year.name,
          year_term_name: year.terms.find(({ id }) => id === exam.year_term_id)!.name,
          end_at: exam.end,
          name: student.name,
          level_division_name: grade.name,
          subject_list: subjects,
          charge_list: subjects.slice(0, kind!.assessed).map((subject, s) => ({
            ...subject,
            charge_data: items.map((name, i) => ({
              name,
              final_score: levelOf(Math.min(100, subject.final_score + ((i * 7 + s) % 10))),
            })),
            comment: comments[(student.id + s) % comments.length],
          })),
        }
      })
    },
  }
}
