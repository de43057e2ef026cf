/*
 * Serves exam results to staff, who may see any student and publish per class, and to families,
 * who are held to their own child. Most student views go through `studentOf` for the person and
 * `examsOf` for the exams that the caller may see, and `chosen` joins the two for one exam. Scores
 * and places are not kept here but worked out by `results` and `resultOf` for each request. An
 * exam and student are also addressed by a single number, built by `resultId`.
 */
import { type Call, forStaff, ok, paged, refuse, Refusal, routes, same } from '../http.ts'
import { allSubjects, comparisons, levelChart, resultOf, results } from '../school/scoreFigures.ts'
import { type Exam, inTerm } from '../school/scores.ts'
import type { Student } from '../school/students.ts'

/** What students got: published by their teachers, read by their families. */
export default routes((school) => {
  /** Staff know a student by the row of the roster, families by their own record. */
  function studentOf({ me, params }: Call) {
    // The result may be undefined for staff, and callers have to cope with that.
    if (me.type === 2) return school.students.find(params.student_id)
    // Leaving out the id means the own child; a different id is refused, not quietly replaced.
    if (params.student_id && !same(params.student_id, me.student.student_id)) {
      throw new Refusal('只能查看自己孩子的成绩')
    }
    return me.student
  }
  // Callers other than staff pass true, the same flag with which `student_exam_list` counts on
  // every exam having a publisher for the class.
  const examsOf = (student: Student | undefined, { me }: Call) =>
    student ? school.scores.ofStudent(student, me.type !== 2) : []

  /** The exam that is asked about, when it may be seen. */
  function chosen(call: Call) {
    const student = studentOf(call)
    const exam = examsOf(student, call).find(({ id }) => same(id, call.params.exam_config_id))
    return student && exam && { student, exam }
  }
  /** One id for a student in an exam. */
  const resultId = (exam: Exam, student: Student) => exam.id * 10_000 + student.id

  return {
    'GET dev /api/examEntering/exam_student_list': forStaff(({ params }) => {
      const one = school.classes.find(params.class_id)
      const exam = school.scores.find(params.exam_config_id)
      if (!one || !exam) return paged([], params)
      // The place depends on who is let in by the filter, so the same scores are ranked twice,
      // once in the grade and once in the class. A student of the class must turn up in the
      // grade's results too, or the lookup of `level_sort` throws.
      const inGrade = results(exam, allSubjects.id, ({ grade }) => grade === one.grade)
      const inClass = results(exam, allSubjects.id, ({ id }) => id === one.id)
      // The name filter comes after the ranking, so a search for one student still shows the real
      // place, say 7, and not 1.
      return paged(
        inClass.filter(({ student }) => student.name.includes(params.name ?? '')),
        params,
        ({ student, score, place }) => ({
          id: resultId(exam, student),
          name: student.name,
          total_points: score,
          class_sort: place,
          level_sort: inGrade.find((result) => result.student === student)!.place,
          student_id: student.id,
          class_id: one.id,
        }),
      )
    }),
    'PUT dev /api/examEntering/is_issue': forStaff(({ params }) => {
      const one = school.classes.find(params.class_id)
      // 1 means published for this class; 2 also covers an unknown class or exam.
      return ok({ state: one && school.scores.find(params.exam_config_id)?.published.has(one) ? 1 : 2 })
    }),
    'PUT dev /api/examEntering/save_issue': ({ me, params }) => {
      school.scores.publish(me.staff, params.class_id, school.scores.find(params.exam_config_id))
      return ok(null, '发布成功')
    },

    'GET dev /api/examEntering/student_exam_list': (call) => {
      const { student } = call.me
      // The publisher is looked up below without a fallback, so an exam that isn't published for
      // the class of the student's result must not get into this list.
      const exams = school.scores.ofStudent(student, true).filter(inTerm(call.params))
      return paged(
        exams.filter(({ name }) => name.includes(call.params.name ?? '')),
        call.params,
        (exam) => ({
          id: resultId(exam, student),
          exam_config: { id: exam.id, name: exam.name, created_at: exam.created_at },
          teacher: { name: exam.published.get(resultOf(exam, student)!.class)!.name },
        }),
      )
    },
    'GET dev /api/examEntering/exam_student_fond': (call) => {
      const { me, params } = call
      // Undoes `resultId`: 30042 is exam 3 and student 42, as 30042 % 10000 is 42. This works only
      // while student ids stay below 10000.
      const student = school.students.find(Number(params.id) % 10_000)
      if (me.type !== 2 && student !== me.student) return refuse('只能查看自己孩子的成绩')
      // The exam is found by building the id again for each exam the caller may see, so one that
      // is hidden from families ends as not found. Without a student the list is empty and the
      // assertion is never reached.
      const exam = examsOf(student, call).find((one) => same(resultId(one, student!), params.id))
      if (!exam) return refuse('未找到该成绩单')
      return ok({ list: school.scores.of(student!, exam).map(({ name, score }) => ({ name, value: score })) })
    },

    'GET dev /api/examEntering/quality_subject_list': (call) => {
      const found = chosen(call)
      return ok(found ? school.scores.of(found.student, found.exam) : [])
    },
    /** One subject by its levels or, without one, the student in all subjects. */
    'GET dev /api/examEntering/quality_list': (call) => {
      const { subject_id } = call.params
      const found = chosen(call)
      // The empty answer keeps the shape of the full one: a list for one subject, an object for
      // all.
      if (!found) return ok(subject_id ? [] : { subject: [], statistics: [] })
      const { student, exam } = found
      // The exam came from the student's own exams, which is why a result is taken for granted.
      const own = resultOf(exam, student)!
      if (!subject_id)
        return ok({ subject: school.scores.of(student, exam), statistics: comparisons(exam, own) })
      return ok(
        levelChart(
          results(exam, subject_id, (one) => one === own.class),
          student,
        ),
      )
    },
    /** The places in the class, the oldest first: up to an exam in its school year, or in all that were asked for. */
    'GET dev /api/examEntering/history_list': (call) => {
      const student = studentOf(call)
      const { exam_config_id } = call.params
      const all = examsOf(student, call)
      // `all` runs from newest to oldest, so slicing from the asked exam keeps it and the older
      // ones. With E5, E4 and E3, where E3 belongs to the year before, asking for E4 leaves E4
      // alone.
      const from = all.findIndex(({ id }) => same(id, exam_config_id))
      // Needed before the slice: an index of -1 would otherwise pick the last exam in the list.
      if (exam_config_id && from < 0) return ok()
      const exams = exam_config_id
        ? all.slice(from).filter(({ year_id }) => year_id === all[from]!.year_id)
        : all.filter(inTerm(call.params))
      // Reverses in place, which leaves `all` as it is because `filter` has made a new array.
      exams.reverse()
      return ok({
        data: exams.map(({ name }) => name),
        value: exams.map((exam) => resultOf(exam, student!)!.place),
      })
    },

    'GET sso-teacher /teacher/evaluateConfig/student_config_list': () => ok(school.reportCards.kinds),
    'GET sso-teacher /teacher/evaluateConfig/evaluate_student_list': (call) => {
      const student = studentOf(call)
      return ok(student ? school.reportCards.of(student, call.params.id) : [])
    },
  }
})
