import { expect, test, vi } from 'vitest'
import { filePunch } from '@/common/punch/filePunch'
import { locate } from '@/common/punch/locate'
import { placeAround } from '@/common/punch/places'
import { $api } from '@/common/request'
import { pressBack } from '@/platform/pages'
import { currentPosition } from '@/platform/position'
import { openApp, path, school, sees, seesNot, tap } from '../support/app'
import { teacher } from '../support/people'
import { standAt } from '../support/phone'

const convert = '/v3/assistant/coordinate/convert'
const geocode = '/v3/geocode/regeo'
const failure = '无法获取你的位置信息'

test('a position of the phone becomes the nearest street number', async () => {
  await openApp('/pages/index/info', { as: teacher })
  const { places, positions } = school.school.map
  standAt(positions.insideSecond)
  const { position } = await locate()
  expect(position).toMatchObject({
    latitude: '30.274',
    longitude: '120.121',
    place: '浙江省杭州市西湖区湖滨路30号',
  })
  expect(placeAround(position!, places)).toBe(places[1])
  expect(placeAround(positions.insideSecond, places)).toBeUndefined()
  const { latitude, longitude } = positions.insideSecond
  expect(school.sent(convert)[0]!.params).toMatchObject({
    locations: `${longitude},${latitude}`,
    coordsys: 'gps',
  })
  expect(school.sent(geocode)[0]!.params).toMatchObject({ location: '120.121,30.274', output: 'JSON' })
})

test('without a street, or without the map service, nothing is found and nothing is said', async () => {
  await openApp('/pages/index/info', { as: teacher })
  expect(await locate()).toEqual({})
  standAt(school.school.map.positions.insideBoth)
  for (const address of [convert, geocode]) {
    school.next(address, 'drop')
    expect(await locate()).toEqual({})
    school.next(address, { body: { status: '0', info: 'invalid key' } })
    expect(await locate()).toEqual({})
  }
  expect(path()).toBe('/pages/index/info')
  await seesNot(failure)
})

test.each([
  {
    agent: 'Android 14',
    isSecure: true,
    title: '定位失败',
    text: '请打开定位服务，并在浏览器中允许本页使用位置信息',
  },
  {
    agent: 'iPhone',
    isSecure: false,
    title: failure,
    text: '浏览器只向https网址提供位置信息，当前网址无法定位',
  },
])('a browser that does not tell where it is: $text', async ({ agent, isSecure, title, text }) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  await openApp('/pages/index/info', { as: teacher })
  standAt()
  vi.stubGlobal('isSecureContext', isSecure)
  expect(await locate()).toEqual({ failed: true })
  await sees(title)
  await sees(text)
  vi.unstubAllGlobals()
  await (isSecure ? tap('确定') : pressBack())
  await seesNot(text)
  expect(path()).toBe('/pages/index/info')
})

test('a browser whose own question stays open is given up', async () => {
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {})
  vi.useFakeTimers()
  const position = currentPosition()
  await vi.advanceTimersByTimeAsync(20_000).finally(vi.useRealTimers)
  expect(await position).toBeUndefined()
})

test('a punch names no school, and is filed once although the token had to be renewed', async () => {
  await openApp('/pages/index/info', { as: teacher })
  standAt(school.school.map.positions.insideBoth)
  const { position } = await locate()
  const { data: rule } = await $api('worklogApi.punchFond', {}, { withoutSchool: true })
  school.expireTokens()
  const punch = { rule: rule!, position: position!, type: 1, state: 4, punch_way: 2 } as const
  expect(await filePunch(punch)).toMatchObject({ success: true })
  const [refused, filed, ...more] = school.sent('/teacher/teacherPunchRuleData/punch')
  expect(more).toHaveLength(0)
  expect(filed!.headers).not.toHaveProperty('school-id')
  expect(filed!.headers.authorization).not.toBe(refused!.headers.authorization)
  expect(filed!.params).toEqual({
    type: 1,
    state: 4,
    date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    rule_id: rule!.id,
    overtime: 1,
    coordinate: '30.274,120.1177',
    place: '浙江省杭州市西湖区湖滨路20号',
    punch_way: 2,
  })
})
