/*
 * Saves and lists records about students. The position of a name in the array plus 1 is the kind
 * handed to `of`: `everyday` asks for 1, `psychology` for 4, so reordering the names would change
 * what each path lists.
 */
import { ok, paged, routes } from '../http.ts'
import { dictionary } from '../school/dictionaries.ts'

/** What class teachers write down about their students, one list for each kind. */
export default routes(({ studentRecords }) => ({
  'GET sso-student /student/classType/get_list': () =>
    ok(dictionary('student_record').map(({ key, title }) => ({ id: key, name: title }))),
  'POST sso-student /student/studentRecord/save': ({ params }) => {
    studentRecords.save(params)
    return ok()
  },
  ...Object.fromEntries(
    ['everyday', 'chronicle', 'growth', 'psychology'].map((name, i) => [
      `GET sso-student /student/studentRecord/student_${name}`,
      ({ me, params }) => paged(studentRecords.of(me.staff, i + 1, params), params, studentRecords.shown),
    ]),
  ),
}))
