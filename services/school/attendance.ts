import dayjs from 'dayjs'
import type { PunchState } from '../../src/common/request/endpoints/worklogApi.ts'
import { type Params, Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import type { Reissue } from './reissues.ts'
import type { Staff } from './staff.ts'

export type Side = 'up' | 'below'
interface Punch {
  /** "HH:mm" */
  time: string
  state: PunchState
  way: 1 | 2
}

/** One day of one member of staff, with its two punches: coming is "up", going is "below". */
export interface AttendanceDay {
  /** the `rule_id` */
  id: number
  staff: Staff
  date: string
  /** 0 free of punches, 1 working day, 2 rest day */
  kind: 0 | 1 | 2
  up?: Punch
  below?: Punch
}

/** When work begins and ends, and between which times its punches lie. */
export const hours = {
  up: { due: '08:30', from: '06:30', to: '10:00' },
  below: { due: '17:30', from: '16:30', to: '22:00' },
}
export const stateNames: Record<PunchState, string> = {
  1: '正常',
  2: '迟到',
  3: '早退',
  4: '外出',
  5: '加班',
  6: '未打卡',
  7: '未打卡',
  8: '请假',
}

const isFaulty = (state: PunchState) => [2, 3, 4].includes(state)

/** Whatever the weekday, these people have a rest day or no punches today; everybody else works. */
const kindToday: Record<string, 0 | 2> = { '13800000002': 2, '13800000004': 0 }

interface Went {
  up?: [time: string, state: PunchState]
  below?: [time: string, state: PunchState]
}
const inTime: Went = { up: ['08:12', 1], below: ['17:41', 1] }
/** How the working days before today went, the last one first; then all over again. */
const past: Went[] = [
  inTime,
  { ...inTime, up: ['08:47', 2] },
  inTime,
  { ...inTime, below: ['17:06', 3] },
  { up: inTime.up },
  inTime,
  inTime,
  inTime,
  { ...inTime, up: ['08:25', 4] },
  inTime,
]

const isWeekend = (date: dayjs.Dayjs) => date.day() % 6 === 0

export function makeAttendance({ leaves, reissues }: School) {
  const days = new Map<string, AttendanceDay>()

  function dayOf(staff: Staff, date: string) {
    const key = `${staff.id} ${date}`
    if (!days.has(key)) days.set(key, begin(staff, dayjs(date)))
    return days.get(key)!
  }

  const today = (staff: Staff) => dayOf(staff, dayjs().format('YYYY-MM-DD'))

  function begin(staff: Staff, date: dayjs.Dayjs): AttendanceDay {
    const midnight = dayjs().startOf('day')
    const day: AttendanceDay = {
      id: 9101 + days.size,
      staff,
      date: date.format('YYYY-MM-DD'),
      kind: isWeekend(date) ? 2 : 1,
    }
    if (date.isSame(midnight)) day.kind = kindToday[staff.phone] ?? 1
    if (day.date < staff.entry_date) day.kind = 0
    if (!date.isBefore(midnight) || day.kind !== 1) return day
    let workingDays = 0
    for (let at = date.add(1, 'day'); at.isBefore(midnight); at = at.add(1, 'day')) {
      if (!isWeekend(at)) workingDays++
    }
    const { up, below } = past[workingDays % past.length]!
    if (up && !isExcused(day, 'up')) day.up = { time: up[0], state: up[1], way: 1 }
    if (below && !isExcused(day, 'below')) day.below = { time: below[0], state: below[1], way: 2 }
    return day
  }

  /** Whoever has cancelled a leave is there again. */
  const leavesOn = ({ staff, date }: AttendanceDay) =>
    leaves.of(staff).filter((leave) => {
      const { from, until } = leaves.timeOf(leave)
      return from < until && from < `${date} 24:00` && until > `${date} 00:00:00`
    })
  /** The leaves that take in the time when a punch is due. */
  const leavesAt = (day: AttendanceDay, side: Side) =>
    leavesOn(day).filter((leave) => {
      const { from, until } = leaves.timeOf(leave)
      const due = `${day.date} ${hours[side].due}:00`
      return side === 'up' ? from <= due && due < until : from < due && due <= until
    })
  /** Nobody on leave has to punch, once that has been agreed. */
  const isExcused = (day: AttendanceDay, side: Side) =>
    day.kind === 1 && leavesAt(day, side).some(({ status }) => status === 3)
  /** A whole day of leave is one without punches. */
  const kindOf = (day: AttendanceDay) => (isExcused(day, 'up') && isExcused(day, 'below') ? 0 : day.kind)

  const reissuesOn = ({ staff, date }: AttendanceDay) =>
    reissues.of(staff).filter((reissue) => reissue.date === date)
  /** A punch cannot be set right while that, or a leave, has been asked for or agreed. */
  const isSettled = (day: AttendanceDay, side: Side) =>
    [...leavesAt(day, side), ...reissuesOn(day)].some(({ status }) => status !== 4)

  function stateOf(day: AttendanceDay, side: Side): PunchState {
    const made = day[side]?.state
    if (isExcused(day, side) && (!made || isFaulty(made))) return 8
    return made ?? (day.kind === 2 ? 6 : 7)
  }

  /** True for a punch that is late, early, outside or overdue. */
  function isWrong(day: AttendanceDay, side: Side) {
    if (day.kind !== 1 || isExcused(day, side)) return false
    if (day[side]) return isFaulty(day[side].state)
    return dayjs().isAfter(`${day.date} ${hours[side].due}`)
  }

  /** What is wrong with a day; a punch that can still be made is not missing yet. */
  const exceptionsOf = (day: AttendanceDay) =>
    (['up', 'below'] as const).filter(
      (side) => isWrong(day, side) && (day[side] || dayjs().isAfter(day.date, 'day')),
    )

  return {
    dayOf,
    leavesOn,
    reissuesOn,
    isExcused,
    kindOf,
    isSettled,
    stateOf,
    stateName: (day: AttendanceDay, side: Side) => stateNames[stateOf(day, side)],
    isWrong,
    exceptionsOf,
    today,
    /** The days of a month, "YYYY-MM". */
    month: (staff: Staff, month: string) =>
      Array.from({ length: dayjs(month).daysInMonth() }, (_, i) =>
        dayOf(staff, `${month}-${String(i + 1).padStart(2, '0')}`),
      ),

    /** An agreed reissue: the punch counts as made in time. */
    setRight({ staff, date, side, moment }: Reissue) {
      dayOf(staff, date)[side] = { time: moment.slice(11, 16), state: 1, way: 2 }
    },

    /** A punch of today; a later one of the same side takes the place of the earlier. */
    punch(staff: Staff, { type, state, rule_id, punch_way }: Params) {
      const day = today(staff)
      if (!same(day.id, rule_id)) throw new Refusal('打卡规则已更新，请重新打开页面')
      if (kindOf(day) === 0) throw new Refusal('今日无需打卡')
      if (![1, 2].includes(Number(type)) || ![1, 2, 3, 4, 5].includes(Number(state))) {
        throw new Refusal('打卡信息有误')
      }
      day[same(type, 1) ? 'up' : 'below'] = {
        time: dayjs().format('HH:mm'),
        state: Number(state) as PunchState,
        way: same(punch_way, 1) ? 1 : 2,
      }
    },
  }
}
