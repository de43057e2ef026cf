/*
 * Turns the school's leaves and outings into the rows that the reporting routes send. Totals come
 * ready from `figures`, by department, by person or by month, while lists of single applications
 * are filtered here from `leaves.all` and `outings.all` and, where the page shows it, joined with
 * the filing time from `workflow`. The helpers select and shape rows; the route table at the end
 * binds them to a kind and a set of parameters. The handlers change nothing in the school's data.
 */
import { ok, paged, type Params, routes, same } from '../http.ts'
import { inMonth, periodOf } from '../school/figures.ts'
import { type Leave, statusNames } from '../school/leaves.ts'
import { namesOf, type Outing } from '../school/outings.ts'
import type { Staff } from '../school/staff.ts'

/** A leave begins and ends with a half day here, also one that was taken in hours. */
const halfDay = (moment: string, morning: string, afternoon: string) => {
  // Times compare as text, which works because they are zero-padded. A leave from 10:30:00 to
  // 15:00:00 is shown as 09:00:00 to 18:00:00, and one ending at exactly 12:00:00 still ends with
  // the morning.
  const [date, time] = moment.split(' ')
  return `${date} ${time! <= '12:00:00' ? morning : afternoon}`
}

export default routes((school) => {
  const { figures, leaves, outings, staff, classes, workflow, calendar } = school
  // Gives undefined for an unknown id, which the caller has to handle.
  const byTeacherId = (id: unknown) => staff.all.find(({ teacher_id }) => same(teacher_id, id))
  // A missing `teacher_name` becomes empty text, which every name includes, so no filter then
  // means everybody.
  const isCalled = ({ name }: Staff, { teacher_name }: Params) => name.includes(teacher_name ?? '')
  const contact = ({ name, phone }: Staff) => ({ name, phone })

  // Taken from the signature of `figures.people`, so the kinds written in the route table are
  // checked against what it accepts.
  type Kind = Parameters<typeof figures.people>[0]
  // Takes the kind first and gives back a handler, so leaves and outings share one body. The
  // Monday is asked for inside the handler, at each request; taken outside, it would stay that of
  // the server's start.
  const departmentRows =
    (kind: Kind) =>
    ({ params }: { params: Params }) =>
      ok(figures.departments(kind, params.dept_id, periodOf(params, calendar.monday())))
  const peopleRows =
    (kind: Kind) =>
    ({ params }: { params: Params }) =>
      ok(
        figures
          .people(kind, params.dept_id, periodOf(params, calendar.monday()))
          .map(({ person, amount }) => ({ teacher: contact(person), num: amount })),
      )
  // Reads `department_id`, unlike the two handlers above, which read `dept_id`. People with an
  // amount of 0 are dropped before paging, so they don't count as rows.
  const awayInMonth = (kind: Kind, params: Params) =>
    figures
      .people(kind, params.department_id, inMonth(params.date))
      .filter(({ person, amount }) => amount > 0 && isCalled(person, params))

  // `unit` 1 means hours and anything else days. The filing time is not kept on the leave itself
  // but looked up through `in_id`.
  const leaveRow = (leave: Leave) => ({
    teacher: { card_type_name: '居民身份证', id_card_number: leave.staff.id_card_number },
    department_name: leave.staff.department.name,
    leave_desc: leave.leave_desc,
    leave_type: leave.type,
    leave_start: halfDay(leave.start, '09:00:00', '13:00:00'),
    leave_end: halfDay(leave.end, '12:00:00', '18:00:00'),
    time_num: leave.time_num,
    unit: leave.unit === 1 ? '小时' : '天',
    created_at: workflow.byId(leave.in_id).filed,
    state: statusNames[leave.status],
    remark: leave.remarks,
  })
  const outingRow = (outing: Outing) => ({
    teacher_name: outing.staff.name,
    teach_names: namesOf(outing),
    department_name: outing.staff.department.name,
    content: outing.content,
    location: outing.location,
    start_time: outing.start,
    end_time: outing.end,
  })
  // Sorts a copy, because `sort` works in place and would otherwise reorder the school's own list.
  // Starts written year first sort by time when compared as text.
  const latestFirst = <T extends { start: string }>(rows: T[]) =>
    [...rows].sort((a, b) => b.start.localeCompare(a.start))

  /** How often each person went out in each month of a year, in whatever state the applications are. */
  function outingMonths(year: unknown) {
    // Keyed by month and person together: two outings of person 7 in March 2024 meet under
    // '2024-03 7' and give one row with count 2.
    const counts = new Map<string, { staff: Staff; month: string; count: number }>()
    for (const { staff, start } of latestFirst(outings.all)) {
      const month = start.slice(0, 7)
      // The dash makes the whole year match. Without a year the prefix is 'undefined-', so no
      // outing passes and the list is empty.
      if (!month.startsWith(`${year}-`)) continue
      const row = counts.get(`${month} ${staff.id}`) ?? { staff, month, count: 0 }
      counts.set(`${month} ${staff.id}`, { ...row, count: row.count + 1 })
    }
    // The sort is stable, so within a month people stay in the order in which they were first met,
    // the one with the latest outing first.
    return [...counts.values()].sort((a, b) => b.month.localeCompare(a.month))
  }

  return {
    'GET dev /api/teacherLeaveData/leave_dept_list': departmentRows('leave'),
    'GET dev /api/teacherLeaveData/leave_dept_data': peopleRows('leave'),
    'GET dev /api/teacherLeaveData/outside_dept_list': departmentRows('goOut'),
    'GET dev /api/teacherLeaveData/outside_dept_data': peopleRows('goOut'),

    'GET sso-teacher /teacher/teacherLeaveDate/department_level_list': ({ params }) =>
      paged(awayInMonth('leave', params), params, ({ person, amount }) => ({
        teacher: contact(person),
        time_num: amount,
      })),
    'GET sso-teacher /teacher/teacherOutside/department_outside_list': ({ params }) =>
      paged(awayInMonth('goOut', params), params, ({ person }) => ({ teacher: contact(person) })),

    'GET sso-teacher /teacher/teacherLeaveDate/count_index': ({ params }) => {
      const person = byTeacherId(params.teacher_id)
      // An unknown teacher gives an empty list, and so no row for which `person!` would be read.
      // In the answer `days` carries the month and `time_sum` the number of days.
      return paged(person ? figures.leaveMonths(person, params.years) : [], params, ({ month, days }) => ({
        days: month,
        department_name: person!.department.name,
        post_title: person!.post.name,
        head_teacher_title: classes.all.some(({ teacher }) => teacher === person) ? '是' : '否',
        time_sum: days,
        teacher_id: person!.teacher_id,
      }))
    },
    'GET sso-teacher /teacher/teacherLeave/index': ({ params }) =>
      paged(
        latestFirst(leaves.all).filter(
          ({ staff, start, status }) =>
            same(staff.teacher_id, params.teacher_id) &&
            inMonth(params.leaveMonths)(start) &&
            same(status, params.approval_status),
        ),
        params,
        leaveRow,
      ),

    'GET sso-teacher /teacher/teacherOutside/index_range': ({ params }) =>
      paged(outingMonths(params.years), params, ({ staff, month, count }) => ({
        teacher_id: staff.teacher_id,
        school_id: school.id,
        teacher_name: staff.name,
        days: month,
        department_name: staff.department.name,
        post_name: staff.post.name,
        out_num: count,
      })),
    'GET sso-teacher /teacher/teacherOutside/index_month_range': ({ params }) =>
      paged(
        latestFirst(outings.all).filter(
          ({ staff, start }) => (!params.months || inMonth(params.months)(start)) && isCalled(staff, params),
        ),
        params,
        outingRow,
      ),
    'GET sso-teacher /teacher/teacherOutside/Statidetails': ({ params }) =>
      paged(
        latestFirst(outings.all).filter(
          ({ staff, start }) => same(staff.teacher_id, params.teacher_id) && inMonth(params.months)(start),
        ),
        params,
        (outing) => ({
          ...outingRow(outing),
          created_at: workflow.byId(outing.in_id).filed,
          state: statusNames[outing.status],
          remark: outing.remark,
        }),
      ),
  }
})
