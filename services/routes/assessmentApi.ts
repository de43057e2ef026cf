/*
 * Passes the signed-in staff member and the params on to `materialScores`, which holds the
 * periods, levels and records. Each handler is wrapped in `forStaff`, and nothing is kept here.
 */
import { forStaff, ok, routes, same } from '../http.ts'

/** The assessment by submitted material, for those who hand it in. */
export default routes(({ materialScores }) => ({
  'GET sso-teacher /teacher/teacherAssessSecondly/list_secondly_time': forStaff(({ me, params }) => {
    // With an `assess_type` the scored periods are the same for whoever asks; without one they
    // depend on the person and `type`.
    const periods = params.assess_type
      ? materialScores.scored
      : materialScores.periodsFor(me.staff, params.type)
    return ok(periods.map(({ id, name }) => ({ id, name })))
  }),
  'GET dev /api/teacherAssess/index': forStaff(({ me, params }) =>
    ok(materialScores.level(me.staff, params)),
  ),
  'GET dev /api/teacherAssess/read': forStaff(({ me, params }) => ok(materialScores.read(me.staff, params))),
  'GET dev /api/teacherAssess/record_list': forStaff(({ me, params }) =>
    ok(materialScores.categories(me.staff, params)),
  ),
  'GET dev /api/teacherAssess/record_read_list': forStaff(({ me, params }) =>
    ok(materialScores.recordsOf(me.staff, params.id)),
  ),
  'POST sso-teacher /teacher/teacherAssessScoreInfo/uploadFile': forStaff(({ me, params }) => {
    materialScores.handIn(me.staff, params)
    return ok(null, '提交成功')
  }),
  'POST dev /api/teacherAssess/submit_state': forStaff(({ me, params: { secondly_id, type } }) => {
    // Type 2 submits before the state is read, so the answer already reflects it. Other types only
    // ask: 1 is open, 2 is not.
    if (same(type, 2)) materialScores.submit(me.staff, secondly_id)
    return ok({ submit_state: materialScores.isOpen(me.staff, secondly_id) ? 1 : 2 })
  }),
}))
