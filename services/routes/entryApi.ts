/*
 * Reports on people's standing with the school: the state of the caller's own registration, and
 * lists of leavers and of rewards and punishments.
 */
import { ok, paged, routes } from '../http.ts'
import { applicantOf } from '../school/workflow.ts'

export default routes((school) => ({
  'GET dev /work/teacherExam/entry_status': ({ me }) => {
    const state = school.registrations.state(applicantOf(me))
    // Later spreads win, so the state overrides equal fields of the applicant, and the school's id
    // and name override both.
    return ok({ ...me.applicant, ...state, school_id: school.id, school_name: school.name })
  },
  'GET sso-teacher /teacher/teacherDimission/index': ({ params }) =>
    paged(school.workflow.ofKind(3, params.teacher_name), params, ({ in_id, applicant, form }) => {
      // Relies on applicants of kind 3 having a staff record; without one this throws.
      const { name, department, post, entry_date: entry_time } = applicant.staff!
      const teacher = { name, department_name: department.name, post_name: post.name, entry_time }
      return { in_id, leave_date: form.leave_date, teacher }
    }),
  'GET sso-teacher /teacher/teacherRewardsPunishment/index': ({ params }) =>
    paged(school.rewards.about(params.teacher_name), params),
}))
