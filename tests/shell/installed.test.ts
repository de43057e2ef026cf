import { afterEach, expect, test, vi } from 'vitest'
import { locate } from '@/common/punch/locate'
import { $tools } from '@/common/utils/tools'
import { ask } from '@/platform/dialogs'
import { downloadFile, keepFile } from '@/platform/files'
import { sendCall, sendFile } from '@/platform/http'
import { openPage, pressBack } from '@/platform/pages'
import { requestPermission } from '@/platform/permission'
import { currentPosition } from '@/platform/position'
import { storage } from '@/platform/storage'
import {
  arrive,
  openApp,
  page,
  path,
  school,
  screen,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { photo } from '../support/files'
import { teacher } from '../support/people'
import { comeBack, standAt } from '../support/phone'
import { makeMap } from '../../services/school/map.ts'

// What only the installed app can do, on a phone that is played here.
const exitApp = vi.hoisted(() => vi.fn())
const openAndroid = vi.hoisted(() => vi.fn(async () => {}))
const clearNotices = vi.hoisted(() => vi.fn(async () => {}))
const hideSplash = vi.hoisted(() => vi.fn(async () => {}))
const handOn = vi.hoisted(() => vi.fn())
vi.mock('@/platform/handOn', () => ({ handOn }))
const locator = vi.hoisted(() => ({
  requestPermissions: vi.fn(),
  clearWatch: vi.fn(),
  getCurrentPosition: vi.fn(),
}))
vi.mock('@capacitor/geolocation', () => ({ Geolocation: locator }))
vi.mock('@capacitor/app', () => ({ App: { exitApp } }))
vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: { removeAllDeliveredNotifications: clearNotices },
}))
vi.mock('@capacitor/screen-orientation', () => ({ ScreenOrientation: { lock: async () => {} } }))
vi.mock('@capacitor/splash-screen', () => ({ SplashScreen: { hide: hideSplash } }))
vi.mock('@/platform/nativeSettings', () => ({ NativeSettings: { openAndroid } }))

const rulePath = '/teacher/teacherPunchRuleData/punch_fond'
const reason = '地理位置权限申请说明'
const install = () => vi.stubGlobal('Capacitor', { isNativePlatform: () => true })
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
  exitApp.mockClear()
  openAndroid.mockClear()
  hideSplash.mockClear()
})

test('notices that have led into the app leave the phone', async () => {
  install()
  await openApp('/pages/login/login')
  await waitFor(() => expect(clearNotices).toHaveBeenCalledOnce())
})

test('two quick presses of the back key leave the app from the sign-in page', async () => {
  await openApp('/pages/login/login')
  install()
  vi.useFakeTimers({ toFake: ['Date'] })
  await pressBack()
  await sees('再按一次退出应用')
  vi.advanceTimersByTime(1500)
  await pressBack()
  expect(exitApp).not.toHaveBeenCalled()
  vi.advanceTimersByTime(900)
  await pressBack()
  await waitFor(() => expect(exitApp).toHaveBeenCalledOnce())
  expect(path()).toBe('/pages/login/login')
})

test('a call that the phone never ends is given up', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const answer = sendCall({ url: 'https://school.example/', method: 'POST' })
  vi.advanceTimersByTime(60_000)
  expect(await answer).toEqual({ errMsg: 'too late' })
})

test('a photo of 8 MB has seven minutes for a slow line', async () => {
  const filePath = keepFile(photo('a.jpg', 8_000_000))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  vi.stubGlobal('fetch', () => new Promise((answer) => setTimeout(answer, 400_000, new Response('{}'))))
  const answer = sendFile({ url: 'https://school.example/', filePath, name: 'image' })
  vi.advanceTimersByTime(400_000)
  expect(await answer).toMatchObject({ statusCode: 200 })

  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const lost = sendFile({ url: 'https://school.example/', filePath, name: 'image' })
  vi.advanceTimersByTime(460_000)
  expect(await lost).toEqual({ errMsg: 'too late' })
})

test('a file with a Chinese name is fetched by its plain address: an iPhone knows no other', async () => {
  install()
  vi.stubGlobal('fetch', async (address: string | URL) => {
    if (!/^[!-~]+$/.test(String(address))) throw new TypeError('unsupported URL')
    return new Response('text')
  })
  await downloadFile('https://school.example/files/劳动合同 1.pdf')
  expect(handOn).toHaveBeenCalledWith(expect.any(Blob), '劳动合同 1.pdf')
})

test('a refusal counts as one for good where Android does not tell', async () => {
  install()
  const refuse = (_: unknown, failed: (error: object) => void) => failed({ code: 1, PERMISSION_DENIED: 1 })
  vi.stubGlobal('navigator', { userAgent: 'Android 14', geolocation: { getCurrentPosition: refuse } })
  expect(await requestPermission('ACCESS_FINE_LOCATION')).toBe('denied')
})

test.each([
  { answer: 'refuses', sees: /^无法获取位置/, asked: 1, later: /^无法获取位置/, askedLater: 1 },
  { answer: 'allows', sees: '打卡成功', asked: 2, later: '上班·正常', askedLater: 3 },
])('Android says what the place is for with its first question: who $answer sees $sees', async (user) => {
  install()
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 14')
  // Its web view says so in any case.
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue({ state: 'denied' } as PermissionStatus)
  const place = { coords: makeMap().positions.insideBoth } as GeolocationPosition
  const refusal = { code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError
  let decide = () => {}
  const question = vi
    .spyOn(navigator.geolocation, 'getCurrentPosition')
    .mockImplementation((found) => found(place))
    .mockImplementationOnce((found, failed) => {
      decide = () => (user.answer === 'allows' ? found(place) : failed!(refusal))
    })
  setClock('2026-12-22 08:05')
  await openApp('/pages/worklog/apply', { as: teacher })
  await sees(reason)
  expect(hideSplash).toHaveBeenCalled()
  decide()
  await sees(user.sees)
  await seesNot(reason)
  expect(question).toHaveBeenCalledTimes(user.asked)
  // From now on the phone is asked for the place alone, or for nothing.
  await openApp('/pages/worklog/outsign', { as: teacher, keep: true })
  await sees(user.later)
  await waitFor(() => expect(question).toHaveBeenCalledTimes(user.askedLater))
  // Whoever refused has been in the phone's settings.
  comeBack()
  await sees('上班·正常')
})

test('nobody who is typing is asked for their place, and an hour later they are late', async () => {
  install()
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 14')
  const question = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {})
  setClock('2026-12-22 08:05')
  await openApp('/pages/index/changeModal', { as: teacher })
  const field = await waitFor(() => page().getByPlaceholderText('请输入新手机号'))
  field.focus()
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(1))
  await settled()
  setClock('2026-12-22 09:05')
  field.blur()
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(2))
  await settled()
  expect(question).not.toHaveBeenCalled()
})

test('an iPhone finds its place although it could not before, and is given up when it never answers', async () => {
  install()
  vi.stubGlobal('navigator', { userAgent: 'iPhone' })
  vi.useFakeTimers()
  const here = { latitude: 30, longitude: 120 }
  // As the plugin does: a failure ends its answers until it is stopped.
  let isSilent = false
  locator.clearWatch.mockImplementation(() => (isSilent = false))
  const answer = (coords?: object) =>
    locator.getCurrentPosition.mockImplementationOnce(async () => {
      if (isSilent) await new Promise(() => {})
      isSilent = !coords
      return coords ? { coords } : Promise.reject(new Error('no signal'))
    })
  const found = async () => {
    const position = currentPosition()
    await vi.advanceTimersByTimeAsync(10_000)
    return position
  }
  answer()
  expect(await found()).toBeUndefined()
  answer(here)
  expect(await found()).toEqual(here)
  locator.getCurrentPosition.mockReturnValueOnce(new Promise(() => {}))
  expect(await found()).toBeUndefined()
})

/** Opens the installed app away from school, at a time at which it would punch there. */
async function openElsewhere() {
  setClock('2026-12-22 08:05')
  standAt(makeMap().positions.outside)
  await openApp('/pages/index/info', { as: teacher })
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(1))
  await settled()
  install()
  standAt()
}

test('whoever cannot be located is told once they have answered what they were asked', async () => {
  await openElsewhere()
  const answer = ask('提示', '您确定要提交请假申请吗?')
  comeBack()
  await waitFor(() => expect(school.sent(rulePath)).toHaveLength(2))
  await settled()
  await tap('确定')
  expect(await answer).toBe(true)
  await sees('无法获取你的位置信息')
})

test('whoever keeps their place to themselves is told once, and uses the app as before', async () => {
  await openElsewhere()
  comeBack()
  await sees('无法获取你的位置信息')
  comeBack()
  await waitFor(() => expect(navigator.geolocation.getCurrentPosition).toHaveBeenCalledTimes(2))
  await settled()
  await tap('取消')
  // What waits for an answer looks every now and then.
  await new Promise((later) => setTimeout(later, 500))
  await seesNot('无法获取你的位置信息')
  await openPage('/pages/leave/list')
  await arrive('/pages/leave/list')
  await seesNot('无法获取你的位置信息')
})

test.each([
  { agent: 'Android 14', title: '定位失败', text: /^无法获取位置，.*获取定位-Quillora”中打开定位权限/ },
  {
    agent: 'iPhone',
    title: '无法获取你的位置信息',
    text: /^请在iPhone的“设置-隐私-定位服务”.*允许Quillora使用定位服务$/,
  },
])('a phone that cannot tell where it is leads to its settings: $agent', async ({ agent, title, text }) => {
  await openApp('/pages/index/info', { as: teacher })
  install()
  standAt()
  storage.set('located', true)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
  locator.getCurrentPosition.mockRejectedValueOnce(new Error('off'))
  expect(await locate()).toEqual({ failed: true })
  await sees(title)
  await sees(text)
  storage.remove('located')
  await tap('设置')
  // From then on the settings decide.
  await waitFor(() => expect(storage.get('located')).toBe(true))
  if (agent !== 'iPhone') await sees(question)
})

const question = '请打开定位服务功能'
const [refused, off] = [1, 2]
test.each([
  { when: 'the app may not know the place', fault: refused, asked: false, opens: 'application_details' },
  { when: 'the phone does not look for it', fault: off, asked: true, opens: 'location' },
  { when: 'everything is on', fault: 0, asked: false, opens: undefined },
])('location is turned on where it is off: $when', async ({ fault, asked, opens }) => {
  await openApp('/pages/index/network')
  install()
  vi.stubGlobal('navigator', {
    userAgent: 'Android 14',
    geolocation: {
      getCurrentPosition: (found: (position: object) => void, failed: (error: object) => void) =>
        fault ? failed({ code: fault, PERMISSION_DENIED: refused }) : found({ coords: {} }),
    },
  })
  const done = $tools.checkOpenGPSServiceByAndroid()
  if (asked) {
    await sees(question)
    await tap(screen.getByRole('button', { name: '确定' }))
  } else await seesNot(question)
  await done
  expect(openAndroid.mock.calls).toEqual(opens ? [[{ option: opens }]] : [])
  await arrive('/pages/index/network')
})
