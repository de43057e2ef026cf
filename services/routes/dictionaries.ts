import { ok, type Params, routes } from '../http.ts'
import { dictionary } from '../school/dictionaries.ts'

/** The services for staff and students name the parts of an entry in their own way. */
const named = ({ code }: Params) =>
  ok(dictionary(code).map(({ id, key, title }) => ({ id, code: String(key), name: title })))

export default routes(() => ({
  'GET dev /system/dataDict/list': ({ params }) => ok(dictionary(params.code)),
  'GET sso-student /student/studentDd/select_info': ({ params }) => named(params),
  'GET sso-teacher /system/teacherDd/select_info': ({ params }) => named(params),
}))
