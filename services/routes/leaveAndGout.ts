/*
 * Answers read requests about leave, cancellations of leave and outings, and changes nothing.
 * Handlers pick records from leaves and outings, then paged cuts them to a page while one of the
 * three row functions gives each record its outgoing field names. The lists of leave and outings
 * start from the signed-in staff member; the length calculations need only params.
 */
import dayjs from 'dayjs'
import { ok, paged, routes, same } from '../http.ts'
import { type Cancellation, daysBetween, type Leave, statusNames } from '../school/leaves.ts'
import { hoursBetween, namesOf, type Outing } from '../school/outings.ts'

export default routes(({ staff, leaves, outings }) => {
  // unit 1 reads as hours and anything else as days, and an empty image list goes out as null.
  // cancel_status is 1 while a cancellation of this same leave object has a status other than 4.
  // time_status is worked out per request: 1 while the end lies ahead, 2 once it has passed.
  const leaveRow = (leave: Leave) => ({
    id: leave.id,
    in_id: leave.in_id,
    leave_type: leave.type,
    leave_start: leave.start,
    leave_end: leave.end,
    time_num: leave.time_num,
    unit: leave.unit,
    unit_name: leave.unit === 1 ? '小时' : '天',
    leave_desc: leave.leave_desc,
    remarks: leave.remarks,
    path_img: leave.images.length ? leave.images.map((img) => ({ img })) : null,
    approval_status: leave.status,
    approval_status_name: statusNames[leave.status],
    cancel_status: leaves.cancellations.some((one) => one.leave === leave && one.status !== 4) ? 1 : 0,
    time_status: dayjs(leave.end).isAfter(dayjs()) ? 1 : 2,
  })
  // approval_status carries the label here, while leaveRow puts the raw status under that name.
  // Times keep 16 characters, so '2024-03-05 08:30:00' becomes '2024-03-05 08:30'.
  const cancellationRow = (cancellation: Cancellation) => ({
    id: cancellation.id,
    leave_id: cancellation.leave.id,
    in_id: cancellation.in_id,
    leave_start: cancellation.start.slice(0, 16),
    leave_end: cancellation.end.slice(0, 16),
    time_num: cancellation.time_num,
    remarks: cancellation.remarks,
    approval_status: statusNames[cancellation.status],
  })
  const outingRow = (outing: Outing) => ({
    id: outing.id,
    in_id: outing.in_id,
    teacher: { name: outing.staff.name },
    location: outing.location,
    contact: outing.contact,
    start_time: outing.start,
    end_time: outing.end,
    teach_names: namesOf(outing),
    content: outing.content,
    remark: outing.remark,
    time_num: outing.time_num,
  })

  return {
    'GET dev /work/work/index': ({ params }) => ok(staff.treeLevel(params.deptId)),

    'GET dev /api/teacherLeave/type_list': () => ok(leaves.types),
    'GET dev /api/teacherLeave/school_type': () =>
      ok([
        { type: 2, type_name: '天' },
        { type: 1, type_name: '小时' },
      ]),
    'GET dev /api/teacherLeave/get_week': ({ params }) =>
      ok({ num: daysBetween(params.start_time, params.start_type, params.end_time, params.end_type) }),
    'GET dev /system/diffDateForHour': ({ params }) =>
      ok({ hours: hoursBetween(params.start_time, params.end_time) }),
    'GET dev /api/teacherOutside/index': ({ me, params }) => {
      // An id is looked for within the person's own outings, so the id of somebody else's gives an
      // empty page.
      const own = outings.of(me.staff)
      return paged(params.id ? own.filter(({ id }) => same(id, params.id)) : own, params, outingRow)
    },
    'GET dev /api/teacherLeave/index': ({ me, params }) => {
      const own = leaves.of(me.staff)
      return paged(params.id ? own.filter(({ id }) => same(id, params.id)) : own, params, leaveRow)
    },
    'GET dev /api/teacherLeaveCancel/index': ({ params }) =>
      paged(
        leaves.cancellations.filter(({ leave }) => same(leave.id, params.leave_id)).reverse(),
        params,
        cancellationRow,
      ),
  }
})
