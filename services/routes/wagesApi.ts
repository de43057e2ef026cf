import { ok, paged, routes } from '../http.ts'

export default routes((school) => ({
  'GET dev /api/teacherSalaryData/index': ({ me, params }) =>
    paged(
      school.payslips.of(me.staff, params.salary_time),
      params,
      ({ id, salary_time, practical_cost }) => ({ id, salary_time, practical_cost }),
    ),
  'GET dev /api/teacherSalaryData/read': ({ me, params }) =>
    ok({ content: school.payslips.read(me.staff, params.id).content }),
}))
