/*
 * Serves the leave of students from the application through the confirmation to the gate, along
 * with roll calls, rewards and statistics. Leaves are fetched from `studentLeaves` by month, day
 * or id, narrowed by `filtered` and by student or class, then paged and shaped by a row function.
 * Changes to leaves and roll calls go to `studentLeaves`, whose `truancies` the attendance lists
 * count.
 */
import { ok, paged, Refusal, refuse, routes, same, type Params } from '../http.ts'
import { statusNames } from '../school/leaves.ts'
import { gate, leaveRow, type StudentLeave } from '../school/studentLeaves.ts'
import type { StudentReward } from '../school/studentRewards.ts'

/** Leave, attendance, and rewards of students. */
export default routes((school) => {
  const { classes, dynamics, studentLeaves, studentRewards, students } = school

  // Extends the row of the lists for the two calls that read a single leave.
  const whole = (leave: StudentLeave) => ({
    ...leaveRow(leave),
    student_id: leave.student.id,
    student_name: leave.student.name,
    remarks: leave.remarks,
    img: leave.img,
    sign: leave.sign,
    state_error: leave.refusal,
    created_at: leave.created_at,
  })
  // Flattens a leave together with the class, the class teacher and the guardian of its student.
  // `gate` is asked once, and its `in` and `out` become flags of 1 or 0.
  const gateRow = (leave: StudentLeave) => {
    const { name, guardian, class: schoolClass } = leave.student
    const isOpen = gate(leave)
    return {
      id: leave.id,
      student_name: name,
      level_division_name: schoolClass.grade.name,
      class_name: schoolClass.short,
      teacher_confirm: leave.confirmed ? '已确认' : '未确认',
      teacher_is_confirm: leave.confirmed ? 1 : 0,
      // Whoever applied through the approval has signed.
      parent_confirm: leave.sign ? '已确认' : '未确认',
      parent_is_confirm: leave.sign ? 1 : 0,
      teacher_name: schoolClass.teacher.name,
      teacher_phone: schoolClass.teacher.phone,
      teacher_by: schoolClass.teacher.id,
      phone: guardian.phone,
      enter_type: isOpen.in ? 1 : 0,
      out_type: isOpen.out ? 1 : 0,
    }
  }
  // A missing `in_id` goes out as null, because JSON would drop an undefined key.
  const rewardRow = ({ id, in_id, student, type, cause, status, created_at }: StudentReward) => ({
    id,
    in_id: in_id ?? null,
    student_name: student.name,
    type_name: type.name,
    level_division_name: student.class.grade.name,
    class_name: student.class.short,
    cause,
    status,
    status_name: statusNames[status],
    teacher_name: student.class.teacher.name,
    teacher_phone: student.class.teacher.phone,
    created_at,
  })

  // An absent or empty status or type matches everything, and the default empty name is contained
  // in every name. `{ status: 3 }` alone therefore keeps the leaves of status 3, whatever their
  // type and student.
  const filtered = (leaves: StudentLeave[], { status, leave_type, name = '' }: Params) =>
    leaves.filter(
      (leave) =>
        (!status || same(leave.status, status)) &&
        (!leave_type || same(leave.type, leave_type)) &&
        leave.student.name.includes(name),
    )
  // An unknown class throws instead of returning a refusal, because the callers destructure the
  // figures at once.
  const figuresOf = ({ class_id, month }: Params) => {
    const schoolClass = classes.find(class_id)
    if (!schoolClass) throw new Refusal('未找到该班级')
    return studentLeaves.figures(schoolClass, month)
  }

  return {
    'GET sso-student /student/studentLeaveNew/getStudentList': ({ params, me }) =>
      paged(
        filtered(studentLeaves.inMonth(params.date), { status: params.status }).filter(
          ({ student }) => student === me.student,
        ),
        params,
        leaveRow,
      ),
    'GET sso-student /student/studentLeaveNew/read': ({ params, me }) => {
      const leave = studentLeaves.byId(params.id)
      // Students are compared by identity. With a student signed in, an unknown id and the leave
      // of somebody else get the same refusal.
      if (leave?.student !== me.student) return refuse('未找到该请假')
      // Reading the leave also marks its entry in `dynamics` as read. This follows the check, so a
      // refused request changes nothing.
      dynamics.markRead(me.student, { type: 2, params: { id: leave.id } })
      return ok(whole(leave))
    },
    'GET sso-student /student/studentLeaveNew/getTeacherList': ({ params }) =>
      paged(
        filtered(studentLeaves.inMonth(params.date), params).filter(({ student }) =>
          same(student.class.id, params.class_id),
        ),
        params,
        leaveRow,
      ),
    'GET sso-student /student/studentLeaveNew/leave_num': ({ params, me }) => {
      // Type 3 gets the figures of the own student and `class_id` is ignored; everybody else gets
      // those of the class asked for.
      const leaves = studentLeaves
        .inMonth(params.month)
        .filter(({ student }) =>
          me.type === 3 ? student === me.student : same(student.class.id, params.class_id),
        )
      // Leaves with the statuses 2, 3, 3 and 4 give 1 in audit, 2 passed and 1 refused. Any other
      // status is in none of the three numbers.
      const count = (wanted: number) => leaves.filter(({ status }) => status === wanted).length
      return ok({ audit_in: count(2), audit_success: count(3), audit_error: count(4) })
    },
    'GET sso-student /student/studentLeaveNew/return_school': ({ params }) => {
      studentLeaves.recordReturn(params.id, params.return_at)
      return ok(null, '确认成功')
    },

    'GET sso-teacher /teacher/examCourse/student_list': ({ params }) =>
      ok(students.inClass(params.class_id).map(({ id, name }) => ({ id, name }))),
    'POST sso-student /student/Leave/studentLeave': ({ params, me }) => {
      const student = students.find(params.student_id)
      // The class of the student has to be among those that `classes.of` gives for the staff
      // member. An unknown student gets the same refusal.
      if (!student || !classes.of(me.staff).includes(student.class)) return refuse('只能为本班学生请假')
      // The comparison is negated so that a missing or non-numeric duration, which becomes NaN, is
      // refused along with 0 and below. A plain `<= 0` would let NaN through.
      if (!(Number(params.time_num) > 0)) return refuse('请假时长有误，请重新选择时间')
      studentLeaves.add(studentLeaves.fromForm(student, params))
      return ok(null, '提交成功')
    },
    'GET sso-student /student/Leave/detail': ({ params }) => {
      const leave = studentLeaves.byId(params.id)
      return leave
        ? ok({ ...whole(leave), teacher_is_confirm: leave.confirmed ? 1 : 0 })
        : refuse('未找到该请假')
    },
    'POST sso-student /student/Leave/leaveConfirm': ({ params, me }) => {
      studentLeaves.confirm(params.leave_id, me.staff)
      return ok(null, '确认成功')
    },

    'GET sso-student /student/studentLeave/leave_out': ({ params }) =>
      paged(
        filtered(studentLeaves.onDay(String(params.leave_start)), { name: params.student_name }),
        params,
        gateRow,
      ),
    'POST sso-student /student/Leave/confirmGeneral': ({ params }) => {
      // Only type 1 passes the student in; any other value counts as going out. The message below
      // has to make the same choice.
      studentLeaves.pass(params.leave_id, same(params.type, 1) ? 'in' : 'out')
      return ok(null, same(params.type, 1) ? '进校确认成功' : '出校确认成功')
    },

    'GET sso-student /attendance/type': () =>
      ok([
        { id: 1, field: 'attendance', name: '出勤' },
        { id: 2, field: 'truant', name: '旷课' },
      ]),
    'GET sso-student /attendance/student_list': ({ params }) => {
      const found = students.inClass(params.class_id).filter(({ name }) => name.includes(params.name ?? ''))
      // With nobody found the data is a bare empty array rather than an object with `list`, so a
      // caller meets two shapes.
      if (!found.length) return ok([])
      // `leave_id` is 0 for a student without a current leave. `attendance_num` counts the
      // truancies of the student with no limit in time.
      const list = found.map((student) => ({
        id: student.id,
        name: student.name,
        student_number: student.student_number,
        leave_id: studentLeaves.now(student)?.id ?? 0,
        attendance_num: studentLeaves.truancies.filter((one) => one.student === student).length,
      }))
      return ok({ list })
    },
    'POST sso-student /attendance/roll_call': ({ params }) => {
      // `student_id` is a list of objects with an `id`, and an absent list is treated as empty.
      for (const { id } of params.student_id ?? []) studentLeaves.callAbsent(id)
      return ok(null, '记录成功')
    },

    'GET sso-student /stat/attendance/students': ({ params }) => {
      const { start_date, end_date, class_id, level_division_id, student_name = '' } = params
      // Class, grade and name are each optional and narrow the students together.
      const asked = students.all.filter(
        ({ class: one, name }) =>
          (!class_id || same(one.id, class_id)) &&
          (!level_division_id || same(one.grade.id, level_division_id)) &&
          name.includes(student_name),
      )
      // Days are compared as text, which needs the year-month-day form with leading zeros; `slice`
      // cuts off the time. A leave of status 3 counts when it shares at least one day with the
      // range asked for: one from the 4th to the 6th counts for the 6th to the 10th, but not for
      // the 7th to the 10th. A truancy has a single date, which has to lie within the range, both
      // ends included.
      return paged(asked, params, (student) => ({
        level_division_name: student.class.grade.name,
        class_name: student.class.short,
        student_name: student.name,
        student_number: student.student_number,
        leave: studentLeaves
          .of(student)
          .filter(
            ({ status, start, end }) =>
              status === 3 && start.slice(0, 10) <= end_date && end.slice(0, 10) >= start_date,
          ).length,
        truant: studentLeaves.truancies.filter(
          (one) => one.student === student && start_date <= one.date && one.date <= end_date,
        ).length,
        teacher_name: student.class.teacher.name,
      }))
    },
    'GET sso-student /student/studentLeaveNew/class_leave_num': ({ params }) => {
      // The figures are read by position, the total first and then the three types, so their order
      // in `figures` must not change.
      const [num, leave_type_1, leave_type_2, leave_type_3] = figuresOf(params).leaves
      return ok({ num, leave_type_1, leave_type_2, leave_type_3 })
    },
    'GET sso-teacher /teacher/studentLeaveStatistics/level_num': ({ params }) => {
      // The positions are the same as in the call above, but the numbers come from `students`
      // instead of `leaves`.
      const [leave_num, matter_leave_num, disease_leave_num, go_out_leave_num] = figuresOf(params).students
      return ok({ leave_num, matter_leave_num, disease_leave_num, go_out_leave_num })
    },
    'GET sso-teacher /teacher/studentLeaveStatistics/index': ({ params }) =>
      paged(
        classes.all.filter(
          ({ id, teacher }) =>
            (!params.class_id || same(id, params.class_id)) &&
            teacher.name.includes(params.teacher_name ?? ''),
        ),
        params,
        (one) => {
          // Worked out in the row function, one class at a time, since `figures` takes a single
          // class and a month.
          const [leave_num, leave_type1, leave_type2, leave_type3] = studentLeaves.figures(
            one,
            params.date,
          ).students
          return {
            id: one.id,
            name: one.name,
            teacher: { name: one.teacher.name, phone: one.teacher.phone },
            class_student_num: students.inClass(one.id).length,
            leave_num,
            leave_type1,
            leave_type2,
            leave_type3,
          }
        },
      ),

    'GET sso-student /student/studentRewards/rewards_list': () => ok(studentRewards.types),
    'GET sso-student /student/studentRewards/index': ({ params }) =>
      paged(studentRewards.of(params.student_name), params, rewardRow),
  }
})
