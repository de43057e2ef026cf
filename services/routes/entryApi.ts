import { type Call, ok, paged, routes, same } from '../http.ts'
import { applicantOf } from '../school/workflow.ts'

export default routes((school) => {
  const { scores, students } = school
  /** Staff know a student by the row of the roster, families by their own record. */
  const studentOf = ({ me, params }: Call) =>
    students.all.find((one) => same(me.type === 2 ? one.id : one.student_id, params.student_id))

  return {
    'GET dev /api/examEntering/exam_config_list': ({ params }) =>
      ok(
        scores.exams
          .filter(({ year_term_id }) => same(year_term_id, params.year_term_id))
          .map(({ id, name }) => ({ id, name })),
      ),
    'GET dev /api/examEntering/quality_subject_list': (call) => {
      const student = studentOf(call)
      return ok(student ? scores.of(student, scores.find(call.params.exam_config_id)) : [])
    },
    'GET dev /api/examEntering/quality_list': (call) => {
      const student = studentOf(call)
      const exam = scores.find(call.params.exam_config_id)
      return ok(student && exam ? [scores.levels(student, exam, call.params.subject_id) ?? []].flat() : [])
    },
    'GET dev /api/examEntering/history_list': (call) => {
      const student = studentOf(call)
      const exam = scores.find(call.params.exam_config_id)
      return ok(student && exam ? scores.ranks(student, exam) : null)
    },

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
