/*
 * Answers requests for exams, score sheets and exam settings out of `school.scores`. A request
 * names an exam, a class and a subject by id; `sheetOf` turns these into one score sheet, which
 * both the counting and the listing for entry read. The ranking bypasses the sheets and comes from
 * `results`. Apart from the list of exams and the list of subjects, the calls go through
 * `forStaff`. Entering, setting up and issuing are handed on to `school.scores`, and the handlers
 * keep no state of their own.
 */
import { forStaff, list, ok, paged, type Params, refuse, routes, same } from '../http.ts'
import { allSubjects, results } from '../school/scoreFigures.ts'
import { inTerm } from '../school/scores.ts'
import type { Student } from '../school/students.ts'

/** Exams and quizzes with the entry of their scores. */
export default routes((school) => {
  const option = ({ id, name }: { id: number; name: string }) => ({ id, name })
  // Classes 1A and 1B come out as "1A/1B", and an empty list as an empty string.
  const names = (all: readonly { name: string }[]) => all.map(({ name }) => name).join('/')
  const student = ({ id, student_number, name, id_card_number }: Student) => ({
    student_id: id,
    student_number,
    name,
    id_card_number,
  })
  // Resolves the exam, asks for the sheets of the class and picks the one of the subject. The
  // result is undefined when no sheet matches, so both callers destructure it with a fallback.
  const sheetOf = ({ class_id, exam_config_id, subject_id }: Params) =>
    school.scores
      .sheetsOf(school.scores.find(exam_config_id), class_id)
      .find(({ subject }) => same(subject.id, subject_id))

  return {
    /** Of a class or of the whole school; a family sees what is published of its child. */
    'GET dev /api/examEntering/exam_config_list': ({ me, params }) => {
      const { class_id } = params
      // A function, so that the staff query runs only for type 2. For everybody else `class_id`
      // has no effect, as the exams are those of `me.student`.
      const ofStaff = () => (class_id ? school.scores.ofClass(class_id) : school.scores.ofSchool())
      const exams = me.type === 2 ? ofStaff() : school.scores.ofStudent(me.student, true)
      return ok(exams.filter(inTerm(params)).map(option))
    },
    'GET dev /api/examEntering/exam_config_class_list': forStaff(({ params }) =>
      ok(school.scores.ofClass(params.class_id).map(option)),
    ),
    'GET sso-teacher /teacher/examConfig/getList': forStaff(() =>
      ok(
        school.scores
          .ofSchool()
          .map(({ id, name, subjects }) => ({ id, name, subject_ids: subjects.map(({ id }) => id) })),
      ),
    ),
    /** What classes are taught or, with an exam, what they are examined in. */
    'GET dev /api/examEntering/class_subject': ({ params: { class_id, exam_config_id, entering_type } }) => {
      // Several classes can be asked for at once. With an exam the subjects come from its sheets,
      // without one from the class diary.
      const found = list(class_id).flatMap((id) =>
        exam_config_id
          ? school.scores.sheetsOf(school.scores.find(exam_config_id), id).map(({ subject }) => subject)
          : school.classDiary.subjectsOf(id),
      )
      // The Set compares by identity, so a subject shared by two classes is dropped once only if
      // both hold the same object.
      const subjects = [...new Set(found)].sort((a, b) => a.id - b.id)
      // Appended after the sort, so that it stays last whatever its id, and only for an exam that
      // has subjects when no `entering_type` is sent.
      return ok(exam_config_id && subjects.length && !entering_type ? [...subjects, allSubjects] : subjects)
    },

    'GET dev /api/examEntering/entering_num': forStaff(({ params }) => {
      const { subject, lines = [] } = sheetOf(params) ?? {}
      // Only null means not entered, while a score of 0 counts as entered. Of 40 lines with 3
      // nulls, 37 are entered and 3 are not.
      const entering_num = lines.filter(({ score }) => score !== null).length
      return ok({
        num: lines.length,
        entering_num,
        entering_num_not: lines.length - entering_num,
        subject_id: subject?.id,
        subject_name: subject?.name ?? '',
      })
    }),
    /** The sheet of a class for the entry, and without `type_state` the ranking of those who have a score. */
    'GET dev /api/examEntering/list': forStaff(({ params }) => {
      const exam = school.scores.find(params.exam_config_id)
      // Only an absent `type_state` asks for the ranking; a 0 is a value and leads to the whole
      // sheet below.
      if (params.type_state === undefined) {
        const ranked = exam ? results(exam, params.subject_id, ({ id }) => same(id, params.class_id)) : []
        return ok(ranked.map((result) => ({ ...student(result.student), score_num: result.score })))
      }
      const { id, lines = [] } = sheetOf(params) ?? {}
      // 0 keeps all lines, 1 those with a score and 2 those without. A line with a null score maps
      // to 2, so it passes for 2 and drops out for 1.
      const wanted = Number(params.type_state)
      return ok(
        lines
          .filter(({ score }) => !wanted || wanted === (score === null ? 2 : 1))
          .map((line) => ({
            ...student(line.student),
            score_num: line.score ?? '',
            exam_entering_id: id,
            exam_entering_info_id: line.id,
          })),
      )
    }),
    'POST dev /api/examEntering/entering_save': forStaff(({ params }) => {
      school.scores.enter(params)
      return ok(null, '成绩录入成功')
    }),
    // Places are counted whenever they are asked for.
    'POST sso-teacher /teacher/examEntering/exam_job_ranking': forStaff(() => ok()),

    'GET sso-teacher /teacher/examConfig/index': forStaff(({ params }) =>
      paged(
        school.scores.ofKind(params.exam_type),
        params,
        ({ id, name, classes, subjects, created_at }) => ({
          id,
          name,
          class_name: names(classes),
          subject_name: names(subjects),
          created_at,
        }),
      ),
    ),
    'POST sso-teacher /teacher/examConfig/read': forStaff(({ params }) => {
      const exam = school.scores.find(params.id)
      if (!exam) return refuse('未找到该考试')
      // An exam has to carry the id of a year in the calendar and of a term within that year, as
      // both names are read without a check.
      const year = school.calendar.years.find(({ id }) => id === exam.year_id)!
      return ok({
        name: exam.name,
        class_name: names(exam.classes),
        subject_name: names(exam.subjects),
        year_name: year.name,
        year_term_name: year.terms.find(({ id }) => id === exam.year_term_id)!.name,
        performance_start: exam.start,
        performance_end: exam.end,
      })
    }),
    'POST sso-teacher /teacher/examConfig/save': forStaff(({ params }) =>
      ok({ id: school.scores.setUp(params).id }, '保存成功'),
    ),
    'POST sso-teacher /teacher/examConfig/issue': forStaff(({ params }) => {
      const exam = school.scores.find(params.id)
      if (!exam) return refuse('未找到该考试')
      // `issue` takes the exam itself, so the id is resolved and an unknown one refused first.
      school.scores.issue(exam)
      return ok(null, '下发成功')
    }),
  }
})
