/*
 * Checks a teacher's attendance records by putting requests to a school built in memory and
 * reading the answers. A test first sets the clock, then creates the school, signs someone in and
 * asks through the function that sign-in yields. The first test follows one day through punches,
 * the table puts leaves and their cancellations into a school beforehand, and the last looks at
 * the examples a new school brings along.
 */
import dayjs from 'dayjs'
import { afterEach, expect, test } from 'vitest'
import type { PunchDay, PunchMonth, PunchRule } from '@/common/request/endpoints/worklogApi'
import { createSchool } from '../../services/index.ts'
import { agree, signed } from '../../services/school/flows/examples.ts'
import { setClock } from '../support/clock'
import { head, newAccount, principal, teacher } from '../support/people'
import { signedIn } from '../support/signIn'

afterEach(() => setClock())

/** Asks a school, a fresh one by itself, as one of its people. */
async function asking(phone: string, school = createSchool()) {
  const { tokenInfo } = await signedIn(phone, 'http://school', school.fetch)
  const headers = { Authorization: `Bearer ${tokenInfo}`, 'content-type': 'application/json' }
  // A body turns the call into a POST and returns the whole answer, so that `success` can be
  // checked. Without one it is a GET, and only `data` comes back.
  return async <T>(call: string, body?: object): Promise<T> => {
    const url = `http://school/services/sso-teacher/teacher/teacherPunchRuleData/${call}`
    const request = new Request(url, { headers, ...(body && { method: 'POST', body: JSON.stringify(body) }) })
    const answer = await (await school.fetch(request)).json()
    return body ? answer : answer.data
  }
}

test('one record stands behind rule, day, month and count; a later punch replaces the earlier', async () => {
  setClock('2026-12-21 08:41')
  const ask = await asking(teacher)
  const { id } = await ask<PunchRule>('punch_fond')
  // The new school may already count other days, so later counts are compared with this one.
  const before = await ask<{ sum: number }>('punch_abnormal')
  const punch = { type: 1, date: '2026-12-21', rule_id: id, punch_way: 2 }
  const day = () => ask<PunchDay>('date_fond?date=2026-12-21')
  const listed = async () =>
    (await ask<PunchMonth>('month_list?month=2026-12&type=3')).month_list.filter(
      ({ date }) => date === punch.date,
    )

  expect(await ask('punch', { ...punch, state: 2 })).toMatchObject({ success: true })
  expect(await ask('punch_fond')).toMatchObject({ up_state: 2, below_state: 7 })
  expect(await day()).toMatchObject({ up_state_name: '迟到', up_time: '08:41', is_up_reissue: 0 })
  expect(await listed()).toMatchObject([{ status_name: '迟到', type: 1 }])
  expect(await ask('punch_abnormal')).toEqual({ sum: before.sum + 1 })

  // The second punch is later but sends state 1, and the day turns from 迟到 to 正常: the state comes
  // from the request, not from the hour.
  setClock('2026-12-21 08:45')
  await ask('punch', { ...punch, state: 1 })
  expect(await day()).toMatchObject({ up_state_name: '正常', up_time: '08:45', is_up_reissue: 1 })
  expect(await listed()).toEqual([])
  expect(await ask('punch_abnormal')).toEqual(before)

  // Once the day is over, a punch for it is refused, and the missing second punch, not listed the
  // evening before, now appears as 缺卡.
  setClock('2026-12-22 08:00')
  expect(await ask('punch', { ...punch, state: 1 })).toMatchObject({ success: false })
  expect(await listed()).toMatchObject([{ status_name: '缺卡', type: 2 }])
})

/**
 * In `states` the first number is for the start of the day and the second for its end: 8 where a
 * leave excuses the punch, 7 where it is still due. A leave from 10:00 to 16:00 touches neither
 * end and gives [7, 7].
 */
const [morning, afternoon] = ['2026-12-22 上午', '2026-12-22 下午']
test.each([
  { leave: [morning, afternoon], is_punch: 0, states: [8, 8] },
  { leave: [morning, afternoon], awaited: true, is_punch: 1, states: [7, 7] },
  { leave: [morning, morning], is_punch: 1, states: [8, 7] },
  { leave: [afternoon, afternoon], is_punch: 1, states: [7, 8] },
  { leave: ['2026-12-22 08:00', '2026-12-22 09:00'], is_punch: 1, states: [8, 7] },
  { leave: ['2026-12-22 10:00', '2026-12-22 16:00'], is_punch: 1, states: [7, 7] },
  { leave: ['2026-12-21 上午', '2026-12-23 下午'], is_punch: 0, states: [8, 8] },
  { leave: [morning, afternoon], cancelled: morning, is_punch: 1, states: [7, 7] },
  { leave: [morning, afternoon], cancelled: afternoon, is_punch: 1, states: [8, 7] },
  { leave: ['2026-12-21 上午', afternoon], cancelled: morning, is_punch: 1, states: [7, 7] },
])(
  'a leave from $leave.0 to $leave.1, awaited: $awaited, cancelled from: $cancelled, leaves the punches $states',
  async ({ leave: [leave_start, leave_end], awaited, cancelled, is_punch, states }) => {
    setClock('2026-12-22 18:00')
    const school = createSchool()
    const { workflow, leaves } = school.school
    const agreed = [signed(), agree('')]
    // Full hours end in 0, as in 08:00, and half days in 上午 or 下午. A time such as 08:45 in the
    // table would be taken for a half day.
    const unit = leave_start!.endsWith('0') ? 1 : 2
    const form = { type: '事假', unit, time_num: 1, leave_start, leave_end }
    workflow.example(teacher, { flow_type: 15, ...form }, 3, ...(awaited ? [] : agreed))
    // The leave just made is the last one, and the cancellation needs its id.
    const leave_id = leaves.all.at(-1)!.id
    if (cancelled) {
      // The new `leave_start` must follow `form` to replace the old one, while the end stays.
      // Cancelling from the afternoon keeps the morning excused: [8, 7].
      const cancellation = { flow_type: 17, ...form, leave_id, leave_start: cancelled }
      workflow.example(teacher, cancellation, 2, ...agreed)
    }
    const ask = await asking(teacher, school)
    const [up_state, below_state] = states
    expect(await ask<PunchRule>('punch_fond')).toMatchObject({
      is_punch,
      is_up_class: up_state === 7 ? 1 : 2,
      is_below_class: below_state === 7 ? 1 : 2,
      up_state,
      below_state,
    })
    expect(await ask<PunchDay>('date_fond?date=2026-12-22')).toMatchObject({
      is_punch,
      up_state,
      below_state,
      // What is asked for already cannot be set right beside that.
      is_up_reissue: up_state === 7 && !awaited ? 0 : 1,
      is_below_reissue: below_state === 7 && !awaited ? 0 : 1,
    })
  },
)

// Seven days in a row, 2026-12-28 to 2027-01-03, cover every weekday and the turn of the year.
test.each(Array.from({ length: 7 }, (_, i) => dayjs('2026-12-28').add(i, 'day').format('YYYY-MM-DD')))(
  'on %s there is something to see',
  async (today) => {
    setClock(`${today} 12:00`)
    const { attendance, staff } = createSchool().school
    const kinds = [head, principal, newAccount, teacher]
    expect(kinds.map((phone) => attendance.today(staff.byPhone(phone)!).kind)).toEqual([1, 2, 0, 1])

    const ask = await asking(teacher)
    // Early in a month few or no days have passed, so the month before is read too.
    const [month, last] = [dayjs(today), dayjs(today).subtract(1, 'month')].map((at) => at.format('YYYY-MM'))
    const [present, former] = [
      await ask<PunchMonth>(`month_list?month=${month}&type=3`),
      await ask<PunchMonth>(`month_list?month=${last}&type=3`),
    ]
    const wrong = [...former.month_list, ...present.month_list]
    expect(new Set(wrong.map(({ status_name }) => status_name))).toEqual(
      new Set(['迟到', '早退', '缺卡', '外出']),
    )
    expect(wrong.every(({ date }) => date < today)).toBe(true)
    const lastWeek = dayjs(today).subtract(7, 'day').format('YYYY-MM-DD')
    expect(wrong.some(({ date }) => date >= lastWeek)).toBe(true)

    const days = Object.keys({ ...former.month_data, ...present.month_data })
    const records = await Promise.all(days.map((date) => ask<PunchDay>(`date_fond?date=${date}`)))
    const leaves = records.flatMap(({ incident_data }) => incident_data)
    expect(leaves.some(({ in_id }) => in_id)).toBe(true)
    expect(leaves.some(({ in_id }) => !in_id)).toBe(true)
    const future = records.filter(({ date }) => date > today)
    // Comparing the filtered list with an empty one shows the offending days when it fails.
    expect(future.filter((day) => !day.is_up_reissue || !day.is_below_reissue)).toEqual([])
  },
)
