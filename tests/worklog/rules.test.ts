import { describe, expect, test } from 'vitest'
import { automaticPunch } from '@/common/punch/automaticPunch'
import { clockText, clockValue } from '@/common/punch/clockValue'
import { calculateDistance, placeAround } from '@/common/punch/places'
import type { PunchRule } from '@/common/request/endpoints/worklogApi'
import { duePunch, punchMarks, punchState, switchedPunch } from '@/pages/worklog/duePunch'
import { olderDuePunch, olderPunchState } from '@/pages/worklog/olderDuePunch'

/** A working day from 08:30 to 17:30 on which nobody has punched yet, as some services write it. */
const day = {
  id: 1,
  is_punch: '1',
  is_up_class: '1',
  is_below_class: 1,
  up_class_time: String(3600 * 8.3),
  below_class_time: 3600 * 17.3,
  up_class_start_time: 3600 * 6,
  up_class_end_time: 3600 * 12,
  below_class_start_time: 3600 * 16.3,
  below_class_end_time: 3600 * 22,
  up_time: '08:30',
  below_time: '17:30',
  tis_below_time: '',
  up_state: '7',
  below_state: 7,
  location: [],
} as unknown as PunchRule
const inOnly = { is_below_class: 2 } as const
const outOnly = { is_up_class: 2 } as const
const neither = { ...inOnly, ...outOnly }
const rest = { is_punch: 2 } as const
/** Rules in which a service leaves bounds out, each in one of its ways. */
const noStart = { up_class_time: null } as unknown as Partial<PunchRule>
const noWindowStart = { below_class_start_time: null } as unknown as Partial<PunchRule>
const noEnd = {
  below_class_time: null,
  below_class_start_time: undefined,
  below_class_end_time: '',
} as unknown as Partial<PunchRule>
/** Only the in punch is asked for, with no word on until when. */
const noInEnd = { ...inOnly, up_class_end_time: null } as unknown as Partial<PunchRule>
const noWindows = { ...noEnd, up_class_start_time: null, up_class_end_time: null } as unknown as PunchRule
type Case = [time: string, rule: Partial<PunchRule>, expected: unknown]
const told = ([time, rule, expected]: Case) =>
  [`${time} ${JSON.stringify(rule)}`, time, { ...day, ...rule }, expected] as const

test.each([
  ['00:00', 0],
  ['00:59', 2124],
  ['08:05', 28980],
  ['08:30', 29880],
  ['09:00', 32400],
  ['17:40', 62640],
])('%s is the clock value %i, and back', (text, value) => {
  expect(clockValue(text)).toBe(value)
  expect(clockValue(new Date(`2024-03-05T${text}:59`))).toBe(value)
  expect(clockText(value)).toBe(text)
})

describe('places', () => {
  test.each([
    [[36.001, 117], 111],
    [[36, 117.001], 90],
    [[36, 117], 0],
  ] as const)('from 36, 117 to %j it is %i m', ([latitude, longitude], metres) =>
    expect(calculateDistance(36, 117, latitude, longitude)).toBe(metres),
  )

  const places = [
    { lat: '36.000', lng: '117.000', scope: '111', address: 'gate' },
    { lat: 36.001, lng: 117, scope: 111, address: 'hall' },
    { lat: 37, lng: 117, scope: 0, address: 'field' },
  ]
  test.each([
    ['36.001', 'hall'],
    ['35.9995', 'gate'],
    ['37.000005', 'field'],
    ['37.00001', undefined],
  ])('at latitude %s somebody stands in: %s', (latitude, address) => {
    expect(placeAround({ latitude, longitude: '117' }, places)?.address).toBe(address)
    expect(placeAround({ latitude, longitude: '117' }, [])).toBeUndefined()
  })
})

describe('the app by itself', () => {
  const cases: Case[] = [
    ['08:00', {}, { type: 1, state: 1 }],
    ['08:30', {}, { type: 1, state: 1 }],
    ['08:31', {}, undefined],
    ['16:29', {}, undefined],
    ['16:30', {}, { type: 1, state: 2 }],
    ['17:30', {}, { type: 1, state: 2 }],
    ['17:31', {}, { type: 2, state: 1 }],
    ['08:00', { up_state: 1 }, undefined],
    ['17:29', { up_state: 1 }, undefined],
    ['17:30', { up_state: 1 }, { type: 2, state: 1 }],
    ['18:00', { up_state: 1, below_state: 3 }, undefined],
    ['17:00', outOnly, undefined],
    ['17:30', outOnly, { type: 2, state: 1 }],
    ['08:00', rest, undefined],
    ['08:00', { is_punch: 0 }, undefined],
    ['08:00', noEnd, { type: 1, state: 1 }],
    ['10:00', { ...noEnd, up_state: 1 }, undefined],
    ['10:00', noEnd, undefined],
    ['08:00', noStart, undefined],
    ['17:00', noStart, undefined],
    ['17:00', noWindowStart, undefined],
    ['16:45', noInEnd, undefined],
  ]
  test.each(cases.map(told))('at %s', (_, time, rule, expected) =>
    expect(automaticPunch(rule, clockValue(time))).toEqual(expected),
  )
})

describe('the clock-in page', () => {
  const offers: Case[] = [
    ['08:00', {}, { card: 'punch', type: 1 }],
    ['18:00', {}, { card: 'punch', type: 1 }],
    ['08:00', { up_state: 1 }, { card: 'done', type: 1, made: 1 }],
    ['08:00', { up_state: 4 }, { card: 'punch', type: 1, made: 4 }],
    ['08:30', { up_state: 1 }, { card: 'punch', type: 2 }],
    ['17:20', { up_state: 2, below_state: 3 }, { card: 'early', type: 2, made: 3 }],
    ['17:20', { up_state: 2, below_state: 4 }, { card: 'punch', type: 2, made: 4 }],
    ['17:30', { up_state: 2, below_state: 3 }, { card: 'complete', type: 2, made: 3 }],
    ['12:00', inOnly, { card: 'punch', type: 1, closed: false }],
    ['12:01', inOnly, { card: 'punch', type: 1, closed: true }],
    ['16:29', outOnly, { card: 'punch', type: 2, closed: true }],
    ['16:30', outOnly, { card: 'punch', type: 2, closed: false }],
    ['08:00', { ...inOnly, up_state: 1 }, { card: 'done', type: 1, made: 1, closed: false }],
    ['08:30', { ...inOnly, up_state: 2 }, { card: 'done', type: 1, made: 2, closed: true }],
    ['17:20', { ...outOnly, below_state: 3 }, { card: 'early', type: 2, made: 3, closed: false }],
    ['17:30', { ...outOnly, below_state: 1 }, { card: 'complete', type: 2, made: 1, closed: false }],
    ['08:00', neither, { card: 'free' }],
    ['08:00', { is_punch: 0 }, { card: 'free' }],
    ['08:00', { ...rest, up_state: 6 }, { card: 'rest', type: 1 }],
    ['08:00', { ...rest, up_state: 7 }, { card: 'rest', type: 1 }],
    ['08:00', { ...rest, up_state: 5 }, { card: 'rest', type: 2 }],
    ['08:00', { ...rest, ...inOnly, up_state: 5 }, { card: 'rest', type: 1 }],
    ['08:00', { ...rest, ...outOnly, up_state: 6 }, { card: 'rest', type: 2 }],
    ['08:00', { ...rest, ...neither }, { card: 'rest' }],
    ['10:00', { ...noStart, up_state: 1 }, { card: 'punch', type: 2 }],
    ['10:00', { ...noEnd, up_state: 1, below_state: 1 }, { card: 'complete', type: 2, made: 1 }],
    ['12:01', { ...noWindows, ...inOnly }, { card: 'punch', type: 1, closed: false }],
    ['10:00', { ...noWindows, ...outOnly }, { card: 'punch', type: 2, closed: false }],
    [
      '10:00',
      { ...noWindows, ...outOnly, below_state: 1 },
      { card: 'complete', type: 2, made: 1, closed: false },
    ],
  ]
  test.each(offers.map(told))('offers at %s', (_, time, rule, expected) =>
    expect(duePunch(rule, clockValue(time))).toEqual(expected),
  )

  const late = { type: 1, state: 2, filed: true }
  const home = { type: 2, state: 1, filed: false }
  const switches: Case[] = [
    ['16:29', {}, undefined],
    ['16:30', {}, late],
    ['17:30', {}, late],
    ['17:31', {}, home],
    ['17:00', { up_state: 1 }, undefined],
    ['17:00', outOnly, undefined],
    ['17:30', outOnly, home],
    ['17:00', inOnly, undefined],
    ['17:00', { ...inOnly, up_class_end_time: 3600 * 22 }, late],
    ['18:00', { ...inOnly, up_class_end_time: 3600 * 22 }, undefined],
    ['18:00', { is_punch: 0 }, undefined],
    ['18:00', { ...rest, up_state: 6 }, undefined],
    ['08:05', noWindowStart, undefined],
    ['16:45', noInEnd, undefined],
    ['17:00', noStart, undefined],
    ['10:00', noEnd, undefined],
    ['10:00', { ...noEnd, up_state: 1 }, undefined],
  ]
  test.each(switches.map(told))('switches by itself at %s', (_, time, rule, expected) =>
    expect(switchedPunch(rule, duePunch(rule, clockValue(time)), clockValue(time))).toEqual(expected),
  )

  test.each([
    [{ up_state: 7, below_state: 7 }, undefined, undefined],
    [{ up_state: 7, below_state: 1 }, 'warning', 'ok'],
    [{ up_state: 2, below_state: 8 }, 'warning', 'ok'],
    [{ up_state: 5, below_state: 4 }, 'ok', 'warning'],
  ] as const)('marks %j', (states, up, below) =>
    expect(punchMarks({ ...day, ...states })).toEqual({ up, below }),
  )
})

test('the older page offers no punch made anew and none outside a window', () => {
  const due = (time: string, rule: Partial<PunchRule> = {}) =>
    olderDuePunch({ ...day, ...rule }, clockValue(time))
  expect([due('08:00'), due('08:00', { up_state: 1 }), due('09:00', { up_state: 1 })]).toEqual([1, 1, 2])
  expect([due('17:30', { up_state: 1, below_state: 1 }), due('08:00', neither)]).toEqual([
    undefined,
    undefined,
  ])
  expect([due('12:00', inOnly), due('12:01', inOnly)]).toEqual([1, undefined])
  expect([due('16:29', outOnly), due('16:30', outOnly)]).toEqual([undefined, 2])
  expect([due('12:01', { ...noWindows, ...inOnly }), due('10:00', { ...noWindows, ...outOnly })]).toEqual([
    1, 2,
  ])
  expect([6, 7, 5].map((up_state) => due('08:00', { ...rest, up_state: up_state as 5 }))).toEqual([1, 1, 2])
})

/** Each time first on the live page, then on the older one: outside all places they disagree. */
test.each([
  { type: 1, time: '08:30', inside: [1, 1], outside: [4, 4] },
  { type: 1, time: '08:31', inside: [2, 2], outside: [4, 2] },
  { type: 2, time: '17:29', inside: [3, 3], outside: [3, 3] },
  { type: 2, time: '17:30', inside: [1, 1], outside: [4, 1] },
] as const)('a punch $type at $time', ({ type, time, inside, outside }) => {
  const states = (rule: PunchRule, isInside: boolean) => [
    punchState(rule, type, clockValue(time), isInside),
    olderPunchState(rule, type, clockValue(time), isInside),
  ]
  expect(states(day, true)).toEqual(inside)
  expect(states(day, false)).toEqual(outside)
  expect(states({ ...day, ...rest }, false)).toEqual([5, 5])
  expect(states({ ...day, ...noStart, ...noEnd }, true)).toEqual([1, 1])
})
