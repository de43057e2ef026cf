import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { actAs, openApp, path, school, sees, seesNot, setClock, settled, waitFor } from '../support/app'
import { principal, teacher } from '../support/people'
import { comeBack, standAt } from '../support/phone'
import { makeMap } from '../../services/school/map.ts'

const page = '/pages/index/about'
const rulePath = '/teacher/teacherPunchRuleData/punch_fond'
const { positions } = makeMap()
const punchPath = '/teacher/teacherPunchRuleData/punch'

/** Opens the app at a time and a place, and waits until it has nothing more to ask. */
async function openAt(time: string, place: 'insideBoth' | 'outside' = 'insideBoth', as = teacher) {
  setClock(`2026-12-22 ${time}`)
  standAt(positions[place])
  await openApp(page, { as })
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(1))
  await settled()
}
const punches = () => school.sent(punchPath).map(({ params }) => params)

test.each([
  { time: '08:05', type: 1, state: 1, workTime: '8:05', workState: '正常' },
  { time: '16:30', type: 1, state: 2, workTime: '16:30', workState: '迟到' },
  { time: '17:31', type: 2, state: 1, workTime: undefined, workState: '正常' },
])('opened at school at $time the app punches, once', async ({ time, type, state, workTime, workState }) => {
  await openAt(time)
  await sees('打卡成功')
  expect(punches()).toEqual([
    {
      type,
      state,
      date: '2026-12-22',
      rule_id: expect.any(Number),
      overtime: 1,
      coordinate: '30.274,120.1177',
      place: '浙江省杭州市西湖区湖滨路20号',
      punch_way: 1,
    },
  ])
  expect(storage.get('workTime')).toBe(workTime)
  expect(storage.get('workState')).toBe(workState)
  comeBack()
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(2))
  await settled()
  expect(punches()).toHaveLength(1)
})

interface Idle {
  why: string
  time: string
  as?: string
  place?: 'outside'
}
test.each<Idle>([
  { why: 'somebody late is asked', time: '08:31' },
  { why: 'a day is free', time: '08:05', as: principal },
  { why: 'somebody is elsewhere', time: '08:05', place: 'outside' },
])('nothing is punched when $why', async ({ time, as, place }) => {
  await openAt(time, place, as)
  expect(punches()).toEqual([])
  // Nobody is located for nothing.
  expect(navigator.geolocation.getCurrentPosition).toHaveBeenCalledTimes(place ? 1 : 0)
})

test('a refused punch says why; a lost one says nothing', async () => {
  await openAt('08:05', 'outside')
  standAt(positions.insideBoth)
  school.next(punchPath, 'drop')
  comeBack()
  await waitFor(() => expect(punches()).toHaveLength(1))
  await settled()
  expect(path()).toBe(page)
  await seesNot('打卡成功')
  school.next(punchPath, { refuse: '打卡设备未登记' })
  comeBack()
  await sees('打卡设备未登记')
  expect(storage.get('workTime')).toBe('8:05')
  expect(storage.get('workState')).toBeUndefined()
})

test('a return to the app starts over, but leaves a punch alone that is on its way', async () => {
  await openAt('08:05', 'outside')
  standAt(positions.insideBoth)
  const rule = school.hold(rulePath)
  comeBack()
  await rule.arrived
  const punch = school.hold(punchPath)
  comeBack()
  await punch.arrived
  rule.release()
  comeBack()
  await settled()
  punch.release()
  await sees('打卡成功')
  await settled()
  expect(punches()).toHaveLength(1)
  expect(school.sent(rulePath)).toHaveLength(3)
})

test('nobody is punched by what was asked for somebody else', async () => {
  await openAt('08:05', 'outside')
  standAt(positions.insideBoth)
  const street = school.hold('/v3/geocode/regeo')
  comeBack()
  await street.arrived
  await actAs(principal)
  street.release()
  await settled()
  expect(punches()).toEqual([])
})

test('a punch for which the day ended while its place was looked up is made on neither day', async () => {
  await openAt('23:59', 'outside')
  standAt(positions.insideBoth)
  const street = school.hold('/v3/geocode/regeo')
  comeBack()
  await street.arrived
  setClock('2026-12-23 00:00')
  street.release()
  await settled()
  expect(punches()).toEqual([])
})

test('in a browser nobody is told that a punch which they have not asked for found no place', async () => {
  await openAt('08:05', 'outside')
  standAt()
  comeBack()
  await waitFor(() => expect(navigator.geolocation.getCurrentPosition).toHaveBeenCalledOnce())
  await settled()
  // What waits for a free moment looks every now and then.
  await new Promise((later) => setTimeout(later, 500))
  await seesNot('无法获取你的位置信息')
})
