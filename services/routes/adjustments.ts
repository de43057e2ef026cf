/*
 * Answers the calls around student adjustments: the choices for the form, the student it concerns,
 * filing a request, and the list, counts and detail of those filed. The handlers keep nothing
 * themselves and work on the `adjustments` and `students` rooms. List and detail share one row
 * shape, to which the detail adds the old and new content.
 */
import { ok, paged, refuse, routes, same } from '../http.ts'

/**
 * Looked up with the state minus one, so state 1 reads 待初审 and state 4 审核拒绝. The order must follow
 * the state numbers.
 */
const states = ['待初审', '待复审', '审核通过', '审核拒绝']

/** Requests of teachers to change the state of a student or what the school knows about them. */
export default routes(({ id: school_id, adjustments, students }) => {
  // Type 1 is named 状态, and whatever else comes is named 信息.
  const row = ({ id, student, type, state, updated_at }: (typeof adjustments.all)[number]) => ({
    id,
    student: { name: student.name, id_card_number: student.id_card_number },
    type,
    type_name: type === 1 ? '状态' : '信息',
    state,
    state_name: states[state - 1],
    updated_at,
  })
  // Counts over all requests, whatever filter the list has at the moment.
  const count = (wanted: number) => adjustments.all.filter(({ state }) => state === wanted).length

  return {
    'GET sso-student /student/studentAdjustmentType/list': () => ok(adjustments.kinds),
    // What becomes of the others at the end of school is not for a teacher to ask.
    'GET sso-student /student/studentState/list': ({ params }) =>
      ok(students.states.filter(({ name }) => !same(params.is_adjustment, 1) || name !== '毕业')),
    'GET sso-student /student/studentAdjustment/student_fond': ({ params }) => {
      const student = students.find(params.student_id)
      if (!student) return refuse('未找到该学生')
      return ok({
        name: student.name,
        id_card_number: student.id_card_number,
        class_name: student.class.name,
        level_division_name: student.class.grade.name,
        school_id,
      })
    },
    'POST sso-student /student/studentAdjustment/save': ({ params }) => {
      // The success message is reached only if `file` does not throw; a `Refusal` from it goes
      // back as a refused answer.
      adjustments.file(params)
      return ok(null, '提交成功')
    },
    'GET sso-student /student/studentAdjustment/move_index': ({ params }) =>
      paged(
        adjustments.all
          .filter(({ state }) => !params.state || same(state, params.state))
          .filter(({ student }) => student.name.includes(params.name ?? '')),
        params,
        row,
      ),
    'GET sso-student /student/studentAdjustment/adjustment_num': () =>
      ok({
        audit_first: count(1),
        audit_recheck: count(2),
        audit_success: count(3),
        audit_error: count(4),
      }),
    'GET sso-student /student/studentAdjustment/read/': ({ params }) => {
      const found = adjustments.all.find(({ id }) => same(id, params.id))
      if (!found) return refuse('未找到该调整申请')
      return ok({ ...row(found), old_content: found.old_content, new_content: found.new_content })
    },
  }
})
