/*
 * Lists, counts and saves the signs that `countedSigns` keeps. The `dev` calls work for
 * `me.staff`, the `sso-teacher` ones for a person given by id or for figures by range, department
 * and name. `record` gives single signs the same shape in each list.
 */
import { ok, paged, routes, same } from '../http.ts'

/** The counted sign-ins and sign-outs of staff. */
export default routes(({ countedSigns, staff }) => {
  // Derived from what `of` returns, so a change there shows up in `record` when types are checked.
  type Sign = ReturnType<typeof countedSigns.of>[number]
  // Type 1 is a sign-in and any other value a sign-out. The time goes under one key only: a row of
  // type 1 has `sign_in_time` and no `sign_out_time`.
  const record = ({ staff: { name }, type, time, place }: Sign) => ({
    teacher_name: name,
    type,
    type_name: type === 1 ? '签到' : '签退',
    ...(type === 1 ? { sign_in_time: time } : { sign_out_time: time }),
    place,
  })

  return {
    'GET dev /api/teacherLabelData/sign_in_out_num': ({ me, params }) =>
      ok(countedSigns.counts(me.staff, params.date)),
    'GET dev /api/teacherLabelData/sign_in_out': ({ me, params }) =>
      ok({ items: countedSigns.of(me.staff, { date: params.date }).map(record) }),
    'POST dev /api/teacherLabelData/save': ({ me, params }) => {
      countedSigns.save(me.staff, params)
      return ok()
    },
    'GET dev /api/teacherLabelData/index': ({ me, params }) =>
      paged(countedSigns.of(me.staff, { date: params.created_at, type: params.type }), params, record),

    'GET sso-teacher /label/teacherLabelData/label_data_num': ({ params }) => {
      // The parameters are renamed to what `figures` expects. Its one `due` number is sent twice,
      // for signing in and for signing out.
      const { time_type: range, dept_id: department, teacher_name: name } = params
      return paged(countedSigns.figures({ range, department, name }), params, ({ person, due, ...made }) => ({
        teacher_id: person.teacher_id,
        teacher_name: person.name,
        dept_name: person.department.name,
        type: 1,
        ought_sign_in_num: due,
        sign_in_num: made.in,
        ought_sign_not_num: due,
        sign_out_num: made.out,
      }))
    },
    'GET sso-teacher /label/teacherLabelData/statistics_index': ({ params }) => {
      const person = staff.all.find(({ teacher_id }) => same(teacher_id, params.teacher_id))
      return paged(countedSigns.of(person, { type: params.type, range: params.time_type }), params, record)
    },
  }
})
