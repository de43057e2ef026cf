import dayjs from 'dayjs'
import type {
  MonthException,
  OvertimeApplication,
  OvertimeDetail,
  PunchDay,
  PunchMonth,
  PunchRule,
  ReissueApplication,
  ReissueDay,
  ReissueShift,
} from '../../src/common/request/endpoints/worklogApi.ts'
import { ok, paged, refuse, routes, same } from '../http.ts'
import { type AttendanceDay, hours, type Side, stateNames } from '../school/attendance.ts'
import { type Leave, statusNames } from '../school/leaves.ts'
import { memberNames, type Overtime } from '../school/overtimes.ts'
import type { Reissue } from '../school/reissues.ts'

/** A time of day as the app's clock values have it: no seconds, but 36 for every minute and 3600 for every hour. */
const clockValue = (time: string) => 36 * Number(time.replace(':', ''))
const windows = {
  up_class_start_time: clockValue(hours.up.from),
  up_class_end_time: clockValue(hours.up.to),
  below_class_start_time: clockValue(hours.below.from),
  below_class_end_time: clockValue(hours.below.to),
}
const ways = { 1: '自动打卡', 2: '手动打卡' }
const labels = (punch: AttendanceDay['up']) => (punch?.state === 4 ? ['校外打卡'] : [])
const sideNames = { up: '上班', below: '下班' }
const sideTypes = { up: 1, below: 2 } as const
const sides = ['up', 'below'] as const

const stateTag = (status: 2 | 3 | 4) => ({
  state_name: statusNames[status],
  state_color: status === 3 ? 'green' : 'gray',
})
const leaveIncident = ({ in_id, type, time_num, unit, start, end, status, leave_desc }: Leave) => ({
  name: type,
  num: `${time_num}${unit === 1 ? '小时' : '天'}`,
  time: `${start.slice(0, 16)} 至 ${end.slice(0, 16)}`,
  ...stateTag(status),
  // The office writes down weddings itself, without an application.
  in_id: leave_desc === '参加亲友婚礼' ? null : in_id,
})
const reissueIncident = ({ in_id, side, moment, status }: Reissue) => ({
  name: '补卡',
  num: sideNames[side],
  time: moment,
  ...stateTag(status),
  in_id,
})
const overtimeIncident = ({ in_id, hours, start, end, status }: Overtime) => ({
  name: '加班',
  num: `${hours}小时`,
  time: `${start} 至 ${end}`,
  ...stateTag(status),
  in_id,
})

export default routes(({ attendance, map, reissues, overtimes }) => {
  const { stateOf, stateName, kindOf, isWrong, isExcused, isSettled, exceptionsOf } = attendance
  const canBeSetRight = (day: AttendanceDay, side: Side) => isWrong(day, side) && !isSettled(day, side)
  /** Nothing is left to do about a punch whose reissue has been asked for. */
  const leftToHandle = (day: AttendanceDay) => exceptionsOf(day).filter((side) => !isSettled(day, side))
  const required = (day: AttendanceDay, side: Side) => (day.kind === 0 || isExcused(day, side) ? 2 : 1)

  const rule = (day: AttendanceDay): PunchRule => ({
    id: day.id,
    is_punch: kindOf(day),
    is_up_class: required(day, 'up'),
    is_below_class: required(day, 'below'),
    up_class_time: clockValue(hours.up.due),
    below_class_time: clockValue(hours.below.due),
    ...windows,
    up_time: hours.up.due,
    below_time: hours.below.due,
    tis_below_time: day.below?.time ?? '',
    up_state: stateOf(day, 'up'),
    below_state: stateOf(day, 'below'),
    location: map.places,
  })

  const record = (day: AttendanceDay): PunchDay => ({
    date: day.date,
    is_punch: kindOf(day),
    rule_id: day.id,
    up_state: stateOf(day, 'up'),
    below_state: stateOf(day, 'below'),
    up_state_name: stateName(day, 'up'),
    below_state_name: stateName(day, 'below'),
    up_time: day.up?.time ?? null,
    below_time: day.below?.time ?? null,
    up_class_time: hours.up.due,
    below_class_time: hours.below.due,
    ...windows,
    below_class_start_time_name: hours.below.from,
    below_class_end_time_name: hours.below.to,
    up_way: day.up?.way ?? null,
    below_way: day.below?.way ?? null,
    up_way_name: day.up ? ways[day.up.way] : '',
    below_way_name: day.below ? ways[day.below.way] : '',
    label_up_name: labels(day.up),
    label_below_name: labels(day.below),
    is_up_reissue: canBeSetRight(day, 'up') ? 0 : 1,
    is_below_reissue: canBeSetRight(day, 'below') ? 0 : 1,
    location: map.places,
    incident_data: [
      ...attendance.leavesOn(day).map(leaveIncident),
      ...attendance.reissuesOn(day).map(reissueIncident),
      ...overtimes.on(day.staff, day.date).map(overtimeIncident),
    ],
  })

  const markOf = (day: AttendanceDay) => {
    if (exceptionsOf(day).length) return 1
    if (day.kind !== 1) return 0
    return attendance.leavesOn(day).some(({ status }) => status !== 4) ? 2 : undefined
  }
  const exception = (day: AttendanceDay) => (side: Side) => ({
    date: day.date,
    status_name: day[side] ? stateNames[day[side].state] : '缺卡',
    num: 1,
    count_name: sideNames[side],
    type: sideTypes[side],
  })

  const shift =
    (day: AttendanceDay) =>
    (side: Side): ReissueShift => ({
      type: sideTypes[side],
      type_name: sideNames[side],
      state_name: stateName(day, side),
      up_time: day[side]?.time,
      time: hours[side].due,
    })
  /** The side asked for, or all that are not in order; without those that are settled. */
  const shiftsOf = (day: AttendanceDay, type: unknown) =>
    sides
      .filter((side) => (type ? same(type, sideTypes[side]) : isWrong(day, side)))
      .filter((side) => !isSettled(day, side))
      .map(shift(day))

  const reissueRow = ({ in_id, date, shift, moment, status }: Reissue): ReissueApplication => ({
    in_id,
    date,
    type_name: shift,
    date_time: moment,
    state: status,
    state_name: statusNames[status],
  })
  const overtimeRow = ({ id, in_id, start, end, staff, status }: Overtime): OvertimeApplication => ({
    id,
    in_id,
    start_time: start,
    end_time: end,
    teacher_fond: { name: staff.name },
    state: status,
    state_name: statusNames[status],
  })

  return {
    'GET sso-teacher /teacher/teacherPunchRuleData/reissue_fond': ({ me, params }) => {
      const day = attendance.dayOf(me.staff, params.date)
      const month = dayjs().format('YYYY-MM')
      const type_list = shiftsOf(day, params.type)
      return ok({
        reissue_count: reissues.of(me.staff).filter(({ filed }) => filed.startsWith(month)).length,
        date: day.date,
        is_reissue: !type_list.length && sides.some((side) => isSettled(day, side)) ? 1 : 0,
        type_list,
      } satisfies ReissueDay)
    },
    'GET dev /api/teacherPunchReissue/index': ({ me, params }) =>
      paged(reissues.of(me.staff), params, reissueRow),
    'GET dev /api/teacherOvertime/index': ({ params }) => paged(overtimes.newestFirst(), params, overtimeRow),
    'GET dev /api/teacherOvertime/read': ({ params }) => {
      const overtime = overtimes.byId(params.id)
      if (!overtime) return refuse('未找到该加班申请')
      return ok({
        teacher_name: overtime.staff.name,
        start_time: overtime.start,
        end_time: overtime.end,
        duration: overtime.hours,
        member_data: memberNames(overtime),
        content: overtime.content,
      } satisfies OvertimeDetail)
    },

    'GET sso-teacher /teacher/teacherPunchRuleData/punch_fond': ({ me }) =>
      ok(rule(attendance.today(me.staff))),
    'POST sso-teacher /teacher/teacherPunchRuleData/punch': ({ me, params }) => {
      attendance.punch(me.staff, params)
      return ok(null, '打卡成功')
    },
    'GET sso-teacher /teacher/teacherPunchRuleData/punch_abnormal': ({ me }) => {
      const month = attendance.month(me.staff, dayjs().format('YYYY-MM'))
      return ok({ sum: month.filter((day) => leftToHandle(day).length).length })
    },
    'GET sso-teacher /teacher/teacherPunchRuleData/date_fond': ({ me, params }) =>
      ok(record(attendance.dayOf(me.staff, params.date))),
    'GET sso-teacher /teacher/teacherPunchRuleData/month_list': ({ me, params }) => {
      const month = attendance.month(me.staff, params.month)
      const month_data: PunchMonth['month_data'] = {}
      for (const day of month) {
        const state = markOf(day)
        if (state !== undefined) month_data[day.date] = { date: day.date, state }
      }
      const month_list: MonthException[] = month.flatMap((day) => leftToHandle(day).map(exception(day)))
      const date_time = { moth_start: month[0]!.date, moth_end: month.at(-1)!.date }
      return ok({ month_data, month_list, date_time } satisfies PunchMonth)
    },
  }
})
