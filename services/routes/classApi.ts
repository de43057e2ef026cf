/*
 * Answers staff questions about classes: which ones they have, how many students are in them and
 * who these are. Classes come from `classes.of` for the caller or from `classes.all` for a search,
 * and students from `students.inClass`, with leave and diary state looked up per student.
 */
import { ok, routes, same } from '../http.ts'

/**
 * Class teachers are recognised by object identity, so `me.staff` must be the same object that the
 * class holds. In the student list, `course_state` appears only when a `subject_id` is given,
 * since spreading an undefined value adds nothing.
 */
export default routes(({ classDiary, classes, studentLeaves, students }) => ({
  'GET dev /api/teacherInfo/teacher_class': ({ me }) =>
    ok(
      classes.of(me.staff).map((one) => ({
        id: one.id,
        name: one.name,
        is_class_teacher: one.teacher === me.staff ? 1 : 2,
      })),
    ),
  'GET dev /api/teacherInfo/teacher_classes': ({ me }) =>
    ok(classes.of(me.staff).map(({ id, name }) => ({ id, name }))),
  'GET dev /api/teacherInfo/class_num': ({ params }) => {
    // A student whose `sex` is neither 1 nor 2 counts in `num` alone. `studentLeaves.now` is
    // handed over as a bare function and therefore must not depend on `this`.
    const all = students.inClass(params.class_id)
    return ok({
      num: all.length,
      man_num: all.filter(({ sex }) => sex === 1).length,
      woman_num: all.filter(({ sex }) => sex === 2).length,
      leave_num: all.filter(studentLeaves.now).length,
    })
  },
  'GET dev /api/teacherInfo/get_class': ({ params }) =>
    ok(
      students
        .inClass(params.class_id)
        .filter(({ name }) => name.includes(params.name ?? ''))
        .map((student) => ({
          id: student.id,
          name: student.name,
          sex: student.sex === 1 ? '男' : '女',
          student_number: student.student_number,
          state: student.state.code,
          state_name: student.state.name,
          ...(params.subject_id && { course_state: classDiary.state(student, params.subject_id) }),
        })),
    ),
  'GET sso-student /basics/classManagement/getClassListNew': ({ params }) =>
    ok(
      classes.all
        .filter(({ grade }) => !params.level_division_id || same(grade.id, params.level_division_id))
        .filter(({ name }) => name.includes(params.class_name ?? ''))
        .map(({ id, name }) => ({ id, name })),
    ),
}))
