import { expect, test } from 'vitest'
import { $api, $upload, RequestFailure } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import { keepFile } from '@/platform/files'
import { openPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  inAnotherTab,
  openApp,
  openPaths,
  path,
  put,
  school,
  screen,
  sees,
  seesNot,
  settled,
  type,
  waitFor,
} from '../support/app'
import { photo } from '../support/files'
import { head, mother } from '../support/people'
import { signedIn } from '../support/signIn'

const RENEWAL = '/api/Auth/accountTokenLogin'
const form = '/pages/index/changeModal'
const openForm = () => openApp(form, { as: head })
const failure = (call: Promise<unknown>) => expect(call).rejects.toBeInstanceOf(RequestFailure)

test('an expired token is renewed once, and every caller gets its answer', async () => {
  await openForm()
  await type('请输入新手机号', '13900000099')
  // What the app asks by itself comes a moment after its first page.
  await waitFor(() => expect(school.sent('/system/appVersionsUpgrade/latest_version')).toHaveLength(1))
  await settled()
  const old = storage.get('tokenInfo')
  school.expireTokens()
  const late = school.hold('/api/Auth/getAccountList')
  const before = school.sent().length

  const overtaken = $api('user.getAccountList', { page: 1 })
  const answers = await Promise.all([
    $api('user.info'),
    $api('user.studentDd', { code: 'card_type' }),
    $upload('/system/uploadImage', { filePath: keepFile(photo('a.png')), name: 'image' }),
  ])
  late.release()
  expect(answers.map(({ success }) => success)).toEqual([true, true, true])
  expect((await overtaken).success).toBe(true)

  const sent = school.sent().slice(before)
  expect(sent.filter((call) => call.path === RENEWAL)).toHaveLength(1)
  const renewed = sent.filter(({ headers }) => headers.authorization !== `Bearer ${old}`)
  expect(renewed.map((call) => call.path)).toEqual([
    '/api/teacherInfo/find',
    '/student/studentDd/select_info',
    '/system/uploadImage',
    '/api/Auth/getAccountList',
  ])
  expect(renewed[1]).toMatchObject({ service: 'sso-student', params: { code: 'card_type' } })
  expect(openPaths()).toEqual([form])
  expect(screen.getByPlaceholderText('请输入新手机号')).toHaveProperty('value', '13900000099')
})

const answer = (code: number | string, data: unknown = null) => ({
  code,
  success: code === 200,
  message: '',
  data,
})
test.each([
  ['refused', { body: answer(1001) }, '/pages/login/login', false],
  ['refused by a gateway', { status: 401, body: 'Unauthorized' }, '/pages/login/login', false],
  ['refused with a record that renews nothing', { body: answer(200, {}) }, '/pages/login/login', false],
  ['not answered', 'drop' as const, '/pages/index/network', true],
  ['met by a failure of the service', { status: 500, body: answer(501) }, '/pages/index/network', true],
  ['met by a broken gateway', { status: 502, body: answer(502) }, '/pages/index/network', true],
  ['answered with the old token', { body: answer(200, { is_token: true }) }, form, true],
  ['answered with the old token by a number', { body: answer(200, { is_token: 1 }) }, form, true],
])('a renewal that is %s', async (_, plan, page, keepsToken) => {
  await openForm()
  const token = storage.get('tokenInfo')
  school.next('/api/teacherInfo/find', { status: 401, body: answer(1001) })
  school.next('/api/Auth/getAccountList', { body: answer('1001') })
  school.next(RENEWAL, plan)
  const renewal = school.hold(RENEWAL)
  const answers = Promise.allSettled([$api('user.info'), $api('user.getAccountList')])
  await renewal.arrived
  await settled()
  renewal.release()
  const calls = await answers
  await arrive(page)
  await (page === '/pages/login/login' ? sees : seesNot)('登录已过期，请重新登录')
  expect(calls.map(({ status }) => status)).toEqual(Array(2).fill(page === form ? 'fulfilled' : 'rejected'))
  expect(storage.get('tokenInfo')).toBe(keepsToken ? token : undefined)
  expect(school.sent(RENEWAL)).toHaveLength(1)
  expect(openPaths()).toEqual(page === '/pages/index/network' ? [form, page] : [page])
})

test('a call refused again after the renewal says why, or leads to the sign-in page', async () => {
  await openForm()
  const refuse = (code: number) =>
    school.next('/api/teacherInfo/find', { status: 401, body: { ...answer(code), message: '没有权限' } })
  refuse(401)
  refuse(401)
  await failure($api('user.info'))
  await sees('没有权限')
  expect(path()).toBe(form)

  for (const url of ['/api/teacherInfo/find', '/system/uploadImage']) {
    for (let calls = 0; calls < 2; calls++) school.next(url, { status: 401, body: answer(401) })
  }
  await failure($api('user.info'))
  await sees('操作失败，请稍后重试')
  await failure($upload('/system/uploadImage', { filePath: keepFile(photo('a.png')), name: 'image' }))
  await sees('上传失败')

  refuse(1001)
  refuse(1001)
  await failure($api('user.info'))
  await arrive('/pages/login/login')
})

test('a renewal in which another tab of the browser was quicker goes on with its token', async () => {
  await openForm()
  const formerToken = storage.get('tokenInfo')!
  school.expireTokens()
  const { token: tokenInfo } = school.school.signIns.renew(formerToken)!
  const call = $api('user.info')
  await waitFor(() => expect(school.sent(RENEWAL)).toHaveLength(1))
  put({ formerToken, tokenInfo })
  expect(await call).toMatchObject({ success: true })
  expect(path()).toBe(form)
})

test('after a sign-out during the renewal nothing is stored', async () => {
  await openForm()
  school.expireTokens()
  const renewal = school.hold(RENEWAL)
  const call = failure($api('user.info'))
  await renewal.arrived
  useUserStore().loginOut()
  renewal.release()
  await call
  expect(storage.get('tokenInfo')).toBeUndefined()
  expect(storage.get('userInfo')).toBeUndefined()
})

test('where nobody has to sign in, a guest goes on without a dead token and keeps what was entered', async () => {
  await openApp('/pages/visitor/addVistor', { as: head })
  await type('请输入访客姓名', '谷雨生')
  school.next('/sso/safetyGuest/save', { status: 401, body: answer(1001) })
  school.next(RENEWAL, { body: answer(1001) })
  await $api('visitorApi.save')
  expect(school.sent('/sso/safetyGuest/save')[1]!.headers.authorization?.trim()).toBe('Bearer')
  expect(storage.get('tokenInfo')).toBeUndefined()
  expect(path()).toBe('/pages/visitor/addVistor')
  expect(screen.getByPlaceholderText('请输入访客姓名')).toHaveProperty('value', '谷雨生')

  await openApp('/pages/index/about', { as: mother })
  school.school.signIns.signOut(storage.get('tokenInfo')!)
  await openPage('/pages/index/indexStuNew')
  await sees('去登录')
  await settled()
  await seesNot('加载失败，点击重试')
})

test.each(['their home', 'the sign-in page'])(
  'parents who sign in again in another tab need not do so here, on %s',
  async (where) => {
    await openApp('/pages/index/about', { as: mother })
    if (where === 'their home') {
      school.school.signIns.signOut(storage.get('tokenInfo')!)
      await openPage('/pages/index/indexStuNew')
      await sees('去登录')
    } else {
      inAnotherTab(() => storage.remove('tokenInfo'))
      await arrive('/pages/login/login')
    }
    await settled()
    const next = await signedIn(mother, location.origin, school.fetch)
    inAnotherTab(() => put({ ...next, signIns: 1 }))
    await arrive('/pages/index/indexStuNew')
    await sees('一年级1班')
    await seesNot('去登录')
  },
)

test('a newcomer who signs in in another tab has no home: the sign-in page opens here, once', async () => {
  await openApp(form, { as: head })
  inAnotherTab(() => {
    storage.remove('typeVals')
    put({ tokenInfo: 'newcomer', signIns: 1, applyInfo: { school_id: 86 } })
  })
  await arrive('/pages/login/login')
  await type('请输入手机号', '13900000099')
  await settled()
  expect(screen.getByPlaceholderText('请输入手机号')).toHaveProperty('value', '13900000099')
})

test('without a token the sign-in page opens, except from a page that needs none', async () => {
  await openApp('/pages/login/userModal?status=1')
  await failure($api('user.info'))
  expect(path()).toBe('/pages/login/userModal')

  await openForm()
  storage.remove('tokenInfo')
  await Promise.all([failure($api('user.info')), failure($api('user.getAccountList'))])
  await arrive('/pages/login/login')
  expect(school.sent(RENEWAL)).toHaveLength(0)
})

test.each([200, 401, 500])('a sign-in answered by %d and code 1001 is an ordinary answer', async (status) => {
  await openForm()
  school.next('/api/Auth/login', { status, body: answer(1001) })
  expect(await $api('user.login', {})).toMatchObject({ code: 1001, success: false })
  expect(school.sent(RENEWAL)).toHaveLength(0)
  await waitFor(() => expect(path()).toBe(form))
})
