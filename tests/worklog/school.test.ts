import dayjs from 'dayjs'
import { afterEach, expect, test } from 'vitest'
import type { PunchDay, PunchMonth, PunchRule } from '@/common/request/endpoints/worklogApi'
import { createSchool } from '../../services/index.ts'
import { setClock } from '../support/clock'
import { signedIn } from '../support/signIn'

afterEach(() => setClock())

/** Asks a fresh school as one of its people. */
async function asking(phone: string) {
  const school = createSchool()
  const { tokenInfo } = await signedIn(phone, 'http://school', school.fetch)
  const headers = { Authorization: `Bearer ${tokenInfo}`, 'content-type': 'application/json' }
  return async <T>(call: string, body?: object): Promise<T> => {
    const url = `http://school/services/sso-teacher/teacher/teacherPunchRuleData/${call}`
    const request = new Request(url, { headers, ...(body && { method: 'POST', body: JSON.stringify(body) }) })
    const answer = await (await school.fetch(request)).json()
    return body ? answer : answer.data
  }
}

test('one record stands behind rule, day, month and count; a later punch replaces the earlier', async () => {
  setClock('2026-12-21 08:41')
  const ask = await asking('13800000005')
  const { id } = await ask<PunchRule>('punch_fond')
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

  setClock('2026-12-21 08:45')
  await ask('punch', { ...punch, state: 1 })
  expect(await day()).toMatchObject({ up_state_name: '正常', up_time: '08:45', is_up_reissue: 1 })
  expect(await listed()).toEqual([])
  expect(await ask('punch_abnormal')).toEqual(before)

  setClock('2026-12-22 08:00')
  expect(await ask('punch', { ...punch, state: 1 })).toMatchObject({ success: false })
  expect(await listed()).toMatchObject([{ status_name: '缺卡', type: 2 }])
})

test.each(Array.from({ length: 7 }, (_, i) => dayjs('2026-12-28').add(i, 'day').format('YYYY-MM-DD')))(
  'on %s there is something to see',
  async (today) => {
    setClock(`${today} 12:00`)
    const { attendance, staff } = createSchool().school
    const kinds = ['13800000001', '13800000002', '13800000004', '13800000005']
    expect(kinds.map((phone) => attendance.today(staff.byPhone(phone)!).kind)).toEqual([1, 2, 0, 1])

    const ask = await asking('13800000005')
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
    expect(future.filter((day) => !day.is_up_reissue || !day.is_below_reissue)).toEqual([])
  },
)
