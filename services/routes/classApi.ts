import { ok, routes } from '../http.ts'

export default routes(({ classes }) => ({
  'GET dev /api/teacherInfo/teacher_class': ({ me }) =>
    ok(
      classes.of(me.staff).map((one) => ({
        id: one.id,
        name: one.name,
        is_class_teacher: one.teacher === me.staff ? 1 : 2,
      })),
    ),
}))
