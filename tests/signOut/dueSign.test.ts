import { expect, test } from 'vitest'
import { dueSign, signDay } from '@/pages/signOut/dueSign'

const windows = {
  in_time_start: '07:00:00',
  in_time_end: '09:00:00',
  out_time_start: '17:00:00',
  out_time_end: '18:30:00',
}
const atAnyTime = { in_time_start: null, out_time_end: '' }

/** `due` and `made` are the counts of sign-ins and sign-outs. */
test.each([
  { due: [0, 0], made: [1, 1], at: '12:00:00', says: '打卡完成' },
  { due: [0, 0], made: [0, 0], at: '12:00:00', records: false, says: '无需打卡' },
  { due: [1, 1], made: [0, 0], at: '06:59:59', says: '无需打卡' },
  { due: [1, 1], made: ['0', '0'], at: '07:00:00', says: '签到打卡' },
  { due: [1, 1], made: [0, 0], at: '09:00:00', says: '签到打卡' },
  { due: [1, 1], made: [0, 0], at: '09:00:01', says: '无需打卡' },
  { due: [0, 1], made: [1, 0], at: '08:00:00', says: '打卡完成' },
  { due: [1, 1], made: [1, 0], at: '08:00:00', says: '打卡完成' },
  { due: [0, 1], made: [1, 0], at: '17:00:00', says: '签退打卡' },
  { due: [1, 1], made: [0, 0], at: '18:30:00', says: '签退打卡' },
  { due: [1, 0], made: [0, 1], at: '18:00:00', says: '打卡完成' },
  { due: [1, 1], made: [0, 0], at: '03:00:00', config: atAnyTime, says: '签到打卡' },
  { due: [0, 1], made: [1, 0], at: '03:00:00', config: atAnyTime, says: '签退打卡' },
  {
    due: [1, 1],
    made: [0, 0],
    at: '03:00:00',
    config: { ...windows, out_time_end: undefined },
    says: '签到打卡',
  },
  { due: [1, 1], made: [0, 0], at: '03:00:00', config: null, says: '签到打卡' },
])('at $at, $due due and $made made: $says', ({ due, made, at, config = windows, records = true, says }) => {
  const [sign_in_num, sign_out_num] = due as [number, number]
  const [tis_in_num, tis_out_num] = made as [number, number]
  expect(dueSign({ sign_in_num, sign_out_num, tis_in_num, tis_out_num, config }, at, records)).toBe(says)
})

test.each([
  { kept: undefined, now: '2027-03-01T00:10', day: '2027-03-01' },
  { kept: '2027-03-01', now: '2027-03-01T23:59', day: '2027-03-01' },
  { kept: '2027-02-28', now: '2027-03-01T00:00', day: '2027-02-28' },
  { kept: '2027-02-28', now: '2027-03-01T11:59', day: '2027-02-28' },
  { kept: '2027-02-28', now: '2027-03-01T12:00', day: '2027-03-01' },
  { kept: '2027-02-27', now: '2027-03-01T00:10', day: '2027-03-01' },
  { kept: '2027-03-02', now: '2027-03-01T00:10', day: '2027-03-01' },
])('a sign-in kept from $kept: at $now a punch counts for $day', ({ kept, now, day }) => {
  expect(signDay(kept, new Date(now))).toBe(day)
})
