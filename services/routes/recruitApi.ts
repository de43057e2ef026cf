/*
 * Pages the subjects that workflow.ofKind gives for kind 23 and teacher_name.
 */
import { paged, routes } from '../http.ts'

export default routes(({ workflow }) => ({
  'GET dev /api/teacherInvite/index': ({ params }) =>
    paged(workflow.ofKind(23, params.teacher_name), params, ({ subject }) => subject),
}))
