import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import { openPage } from '@/platform/pages'
import { storage, type StorageKey } from '@/platform/storage'
import { settings } from '@/settings'
import {
  arrive,
  openApp,
  path,
  put,
  school,
  screen,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, mother, newAccount, teacher } from '../support/people'

const stored = (...keys: StorageKey[]) => Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
const button = () => screen.getByRole('button', { name: '登录' })

async function enter(phone: string, code = '1234') {
  await type('请输入手机号', phone)
  await type('请输入验证码', code)
  await tap('同意')
  await tap(button())
}
afterEach(() => vi.useRealTimers())

test.each([
  [head, 2, '/pages/index/index', '林之远'],
  [mother, 3, '/pages/index/indexStuNew', '白小鹿'],
  [newAccount, 1, '/pages/index/changeRole', undefined],
])('%s signs in as kind %i and lands on %s', async (phone, kind, home, name) => {
  await openApp()
  // Left by somebody whose token was refused.
  const tab = { id: 4840, pagePath: 'pages/index/index', iconPath: '', selectedIconPath: '', text: '别人的' }
  put({ userInfo: { name: '别人', school_id: 999 }, applyInfo: { school_id: 998 }, tablist: [tab] })
  useUserStore().applyInfo = { school_id: 998 }
  const tabs = school.hold('/api/teacherInfo/module_bar_menu')
  await waitFor(() => expect(storage.get('cid')).toBeTruthy())
  const answer = school.hold('/api/Auth/login')
  await enter(phone)
  await answer.arrived
  await type('请输入验证码', '9999')
  answer.release()
  await arrive(home)
  expect(screen.queryByText('别人的')).toBeNull()
  tabs.release()

  const device_id = storage.get('cid')
  const [login] = school.sent('/api/Auth/login')
  expect(login!.params).toEqual({ phone, code: '1234', device_id, client: 1 })
  expect(login!.headers).not.toHaveProperty('authorization')
  expect(storage.get('tokenInfo')).toBeTruthy()
  expect([storage.get('applyInfo'), useUserStore().applyInfo]).toEqual([undefined, {}])
  expect(stored('typeVals', 'typeVal', 'appUserId', 'deviceId', 'codeId', 'phoness')).toEqual({
    typeVals: kind,
    typeVal: kind === 1 ? undefined : kind,
    appUserId: school.school.signIns.byPhone(phone)!.id,
    deviceId: device_id,
    codeId: '1234',
    phoness: kind === 1 ? phone : undefined,
  })
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe(name))
  const registered = school.sent('/system/userDevice/save').map(({ params }) => params)
  expect(registered).toEqual(kind === 1 ? [] : [{ device_id, notify: 1, code: '1234' }])
})

test('nothing is sent before the form is complete, and a refusal keeps it', async () => {
  await openApp('/pages/login/login?mobile=13800000001')
  expect(button()).toHaveProperty('disabled', true)
  await tap('同意')
  await tap(button())
  await sees('请填写验证码')
  await seesNot('请填写手机号')
  expect(school.sent('/api/Auth/login')).toHaveLength(0)

  await type('请输入验证码', '9999')
  await tap(button())
  await tap(button())
  await sees('验证码错误')
  expect(school.sent('/api/Auth/login')).toHaveLength(1)
  expect(path()).toBe('/pages/login/login')
  expect(screen.getByPlaceholderText('请输入手机号')).toHaveProperty('value', '13800000001')
  expect(stored('tokenInfo', 'typeVals', 'codeId')).toEqual({})

  await type('请输入验证码', '1234')
  await tap(button())
  await arrive('/pages/index/index')
})

test.each([[null], [[]], [{}]])('%j in place of a sign-in signs nobody in', async (data) => {
  await openApp()
  school.next('/api/Auth/login', { body: { code: 200, success: true, message: '登录成功', data } })
  await enter(head)
  await sees('登录失败，请重试')
  expect(path()).toBe('/pages/login/login')
  expect(stored('tokenInfo', 'typeVals', 'codeId')).toEqual({})
  await settled()
  await tap(button())
  await arrive('/pages/index/index')
})

test('the link for a code rests for 20 seconds after each code', async () => {
  await openApp()
  const link = () => tap(screen.getByRole('button', { name: '验证码' }))
  await link()
  await sees('请输入手机号')
  await type('请输入手机号', '+86 138-0000 0001')
  school.next('/api/Auth/sendCode', { refuse: '发送过于频繁' })
  await link()
  await sees('发送过于频繁')

  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await link()
  await sees('验证码获取成功')
  await link()
  expect(school.sent('/api/Auth/sendCode').map(({ params }) => params.mobile)).toEqual(
    Array(2).fill('13800000001'),
  )
  vi.advanceTimersByTime(1000)
  await sees('19秒后重新获取')
  vi.advanceTimersByTime(18000)
  await sees('1秒后重新获取')
  vi.advanceTimersByTime(1000)
  await waitFor(() => expect(screen.queryByRole('button', { name: '验证码' })).toBeTruthy())

  // The phone stops the timer while the user looks for the message.
  await link()
  await sees('验证码获取成功')
  setClock(dayjs().add(1, 'minute').format())
  vi.advanceTimersByTime(1000)
  await waitFor(() => expect(screen.queryByRole('button', { name: '验证码' })).toBeTruthy())
})

test('a link for reviewers fills in their account', async () => {
  const { review } = settings
  settings.review = { phone: teacher, code: '1234' }
  await openApp('/pages/login/login?text=2')
  settings.review = review
  expect(storage.get('teaPhone')).toBe(teacher)
  await tap(button())
  await arrive('/pages/index/index')
})

test('an agreement opens from the form and leads back to it', async () => {
  await openApp()
  await type('请输入手机号', '13800000001')
  await tap('《儿童隐私政策》')
  await arrive('/pages/login/userModal')
  await sees(/未成年|监护人/)
  expect(school.sent('/api/Auth/details')[0]!.params).toEqual({ status: '3' })
  await tap('关闭')
  await arrive('/pages/login/login')
  expect(screen.getByPlaceholderText('请输入手机号')).toHaveProperty('value', '13800000001')
})

test('whoever has a staff record chooses to be staff; others are told why not', async () => {
  await openApp('/pages/index/index', { as: newAccount })
  expect(path()).toBe('/pages/index/changeRole')
  school.next('/api/Auth/confirmLoginType', { refuse: '没有教职工档案' })
  await tap('教职工')
  await sees('没有教职工档案')
  expect(stored('typeVals', 'typeVal')).toEqual({ typeVals: 1 })

  // Without the account's id nobody could bind a child to it later.
  const appUserId = school.school.signIns.byPhone(newAccount)!.id
  school.next('/api/Auth/confirmLoginType', { data: { access_token: storage.get('tokenInfo'), type: 2 } })
  await tap('教职工')
  await arrive('/pages/index/index')
  expect(stored('typeVals', 'typeVal', 'appUserId')).toEqual({ typeVals: 2, typeVal: 2, appUserId })
})

test('a page that names its user opens with their record, which is asked for until it is there', async () => {
  const form = '/pages/leave/apply'
  await openApp('/pages/index/about', { as: head })
  put({ userInfo: undefined })
  useUserStore().USER_INFO({})
  school.next('/api/teacherInfo/find', { refuse: '档案维护中' })
  await openPage(form)
  await sees('档案维护中')
  school.next('/api/teacherInfo/find', { data: {} })
  await openPage(form)
  await sees('个人信息加载失败，请重试')
  expect(path()).toBe('/pages/index/about')

  const record = school.hold('/api/teacherInfo/find')
  void openPage(form)
  await record.arrived
  await sees('加载中...')
  record.release()
  await arrive(form)
  await waitFor(() => expect(school.sent('/api/teacherLeave/school_type')).toHaveLength(1))
  const { school_id } = useUserStore().userInfo
  expect(school.sent('/api/teacherLeave/school_type')[0]!.params).toEqual({ school_id: String(school_id) })

  // This tab of the browser was refused what another one got.
  useUserStore().USER_INFO({})
  await openPage('/pages/leave/list')
  expect(useUserStore().userInfo).toMatchObject({ school_id })
})
