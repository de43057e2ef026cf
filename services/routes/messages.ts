/*
 * Lists push messages and letters, and records reading and writing. Messages go by the user_id
 * that applicantOf finds for the caller, letters by me.student; type and search are split off, so
 * paged gets only the other params.
 */
import { ok, paged, routes } from '../http.ts'
import { applicantOf } from '../school/workflow.ts'

/** What is pushed to people, and what families write to the principal. */
export default routes(({ letters, messages }) => ({
  'GET dev /api/systemUniPushMessage/index': ({ me, params: { type, search = '', ...params } }) =>
    paged(
      messages.of(applicantOf(me).user_id, type).filter(({ message }) => message.includes(search)),
      params,
    ),
  'GET dev /api/systemUniPushMessage/update': ({ me, params }) => {
    messages.read(applicantOf(me).user_id, params.id)
    return ok()
  },

  'GET sso-student /student/studentSuggestionBox/student_index': ({ me, params }) =>
    paged(letters.of(me.student), params),
  'POST sso-student /student/studentSuggestionBox/save': ({ me, params }) => {
    letters.write(me.student, params)
    return ok(null, '发送成功')
  },
}))
