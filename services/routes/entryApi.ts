import { type Call, ok, paged, routes, same } from '../http.ts'
import type { Exam } from '../school/scores.ts'
import type { Student } from '../school/students.ts'
import { applicantOf } from '../school/workflow.ts'

export default routes((school) => {
  /** Staff know a student by the row of the roster, families by their own record. Without an exam there is nothing. */
  function ofStudent<T>({ me, params }: Call, answer: (student: Student, exam: Exam) => T) {
    const student = school.students.all.find((one) =>
      same(me.type === 2 ? one.id : one.student_id, params.student_id),
    )
    const exam = school.scores.find(params.exam_config_id)
    return ok(student && exam ? answer(student, exam) : [])
  }

  return {
    'GET dev /api/examEntering/exam_config_list': ({ params: { class_id, year_term_id } }) =>
      ok(
        school.scores
          .ofClass(class_id)
          .filter((exam) => same(exam.year_term_id, year_term_id))
          .map(({ id, name }) => ({ id, name })),
      ),
    'GET dev /api/examEntering/quality_subject_list': (call) => ofStudent(call, school.scores.of),
    'GET dev /api/examEntering/quality_list': (call) =>
      ofStudent(call, (student, exam) => school.scores.levels(student, exam, call.params.subject_id)),
    'GET dev /api/examEntering/history_list': (call) => ofStudent(call, school.scores.ranks),

    'GET dev /work/teacherExam/entry_status': ({ me }) => {
      const state = school.registrations.state(applicantOf(me))
      return ok({ ...me.applicant, ...state, school_id: school.id, school_name: school.name })
    },
    'GET sso-teacher /teacher/teacherDimission/index': ({ params }) =>
      paged(school.workflow.ofKind(3, params.teacher_name), params, ({ in_id, applicant, form }) => {
        const { name, department, post, entry_date: entry_time } = applicant.staff!
        const teacher = { name, department_name: department.name, post_name: post.name, entry_time }
        return { in_id, leave_date: form.leave_date, teacher }
      }),
    'GET sso-teacher /teacher/teacherRewardsPunishment/index': ({ params }) =>
      paged(school.rewards.about(params.teacher_name), params),
  }
})
