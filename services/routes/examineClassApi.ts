/*
 * Lists, shows and records daily checks, and supplies the choices for entering them: check items,
 * a class's teacher and the people of a department. Every route is wrapped in `forStaff`. `record`
 * flattens a check with its class, department, people and term into one row, and is shared by the
 * list and the single view so that both have the same fields.
 */
import { forStaff, ok, paged, refuse, routes, same } from '../http.ts'
import type { DailyCheck } from '../school/dailyChecks.ts'
import { dictionary } from '../school/dictionaries.ts'

/** The daily checks of classes, dormitories and staff. */
export default routes(({ calendar, classes, dailyChecks, departments, staff }) => {
  // Keyed by `type_id`; the two numberings don't run in the same order, since 402 gives 3 and 403
  // gives 2.
  const types = { 401: 1, 402: 3, 403: 2 }
  function record(check: DailyCheck) {
    // A check stores only its term, and the year is the one that contains this term. A check whose
    // term is missing from the calendar, or whose `check_type` is missing from the dictionary,
    // makes the row throw. The class may be absent, and its fields are then null.
    const year = calendar.years.find(({ terms }) => terms.some(({ id }) => id === check.term_id))!
    return {
      id: check.id,
      type: types[check.type_id],
      type_id: check.type_id,
      level_division_id: check.class?.grade.id ?? null,
      level_division_name: check.class?.grade.name ?? null,
      class_id: check.class?.id ?? null,
      class_name: check.class?.name ?? null,
      department_id: check.department.id,
      department_name: check.department.name,
      teacher_id: check.staff.teacher_id,
      teacher_name: check.staff.name,
      teacher: { name: check.staff.name },
      charge_id: check.item.id,
      charge_name: check.item.name,
      check_type: check.check_type,
      check_type_name: dictionary('is_examine').find(({ key }) => key === check.check_type)!.title,
      mark: check.mark,
      explain: check.explain,
      remark: check.remark,
      img: check.img,
      year_id: year.id,
      year_name: year.name,
      year_term_id: check.term_id,
      year_term_name: year.terms.find(({ id }) => id === check.term_id)!.name,
      teacher_user_name: check.inspector.name,
      updated_at: check.updated_at,
    }
  }

  // In the list, `isScope` 1 hands the caller to `dailyChecks.list`; any other value passes
  // undefined in that place.
  return {
    'GET dev /api/everydayData/index': forStaff(({ me, params }) =>
      paged(dailyChecks.list(params, same(params.isScope, 1) ? me.staff : undefined), params, record),
    ),
    'GET dev /api/everydayData/read': forStaff(({ params }) => {
      // An unknown id is refused, so `record` runs only on an existing check.
      const check = dailyChecks.find(params.id)
      return check ? ok(record(check)) : refuse('未找到该检查记录')
    }),
    'POST dev /api/everydayData/save': forStaff(({ me, params }) => {
      dailyChecks.add(me.staff, params)
      return ok(null, '保存成功')
    }),
    'GET dev /api/everydayData/charge_list': forStaff(({ params }) =>
      ok(dailyChecks.itemsOf(params.type_id).map(({ id, name }) => ({ id, name }))),
    ),
    'GET dev /api/teacherInfo/getClassTeacherName': forStaff(({ params }) => {
      // An unknown class and a class without a teacher both give a success without data.
      const teacher = classes.find(params.class_id)?.teacher
      return ok(teacher && { teacher_id: teacher.teacher_id, teacher_name: teacher.name })
    }),
    /** Everybody in a department and in those below it. */
    'GET dev /api/everydayData/getDeptByTeacherList': forStaff(({ params }) => {
      const department = departments.find(params.department_id)
      // An unknown department gives an empty list. `staff.inDepartment` is passed as a bare
      // function, so it must work without `this`, and it also receives the index from `flatMap` as
      // a second argument.
      const people = department ? departments.branch(department).flatMap(staff.inDepartment) : []
      return ok(
        people
          .filter(({ name }) => name.includes(params.teacher_name ?? ''))
          .map(({ teacher_id, name }) => ({ id: teacher_id, name })),
      )
    }),
  }
})
