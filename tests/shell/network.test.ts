import { closeToast } from 'vant'
import { expect, test, vi } from 'vitest'
import { $api } from '@/common/request'
import { ask, withMask } from '@/platform/dialogs'
import { openPage, pressBack, relaunch } from '@/platform/pages'
import {
  arrive,
  openApp,
  openPaths,
  path,
  put,
  school,
  screen,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, mother } from '../support/people'
import { comeBack } from '../support/phone'

const network = '/pages/index/network'
const form = '/pages/index/changeModal'
const call = () => $api('user.info').catch(() => {})

test('without a network the help page opens once, and leads back to what was typed', async () => {
  await openApp(form, { as: head })
  await type('请输入新手机号', '13900000099')
  school.offline = true
  await Promise.all([call(), call(), call()])
  await arrive(network)
  await call()
  expect(openPaths()).toEqual([form, network])

  await tap('刷新页面')
  await arrive(form)
  expect(screen.getByPlaceholderText('请输入新手机号')).toHaveProperty('value', '13900000099')
  await call()
  await sees('网络连接失败，请稍后再试')
  expect(path()).toBe(form)

  school.offline = false
  await call()
  school.offline = true
  await tap('更改信息')
  await call()
  await arrive(network)
})

test.each<[string, () => unknown, () => unknown]>([
  ['types', () => type('请输入新手机号', '139'), () => {}],
  ['has tapped something', () => tap('更改信息'), () => {}],
  ['is in a field', () => screen.getByPlaceholderText('请输入新手机号').focus(), () => {}],
  ['answers a question', () => void ask('提示', '您确定更改手机号吗?'), () => sees('您确定更改手机号吗?')],
  ['has gone on', () => openPage('/pages/index/about'), () => arrive('/pages/index/about')],
  ['takes the phone up again', comeBack, () => {}],
])('no help page covers whoever %s while a call is lost', async (_, goOn, isThere) => {
  await openApp(form, { as: head })
  await settled()
  const held = school.hold('/api/teacherInfo/find')
  const lost = call()
  await held.arrived
  const before = await Promise.resolve(goOn()).then(path)
  school.next('/api/teacherInfo/find', 'drop')
  held.release()
  await lost
  await sees('网络连接失败，请稍后再试')
  await settled()
  expect(path()).toBe(before)
  await isThere()
})

test('whoever puts the phone away while they wait hears of a lost call when they take it up again', async () => {
  await openApp(form, { as: head })
  await settled()
  const held = school.hold('/api/teacherInfo/find')
  const lost = withMask('加载中', call)
  await held.arrived
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  document.dispatchEvent(new Event('visibilitychange'))
  school.next('/api/teacherInfo/find', 'drop')
  held.release()
  await lost
  closeToast()
  await seesNot('网络连接失败，请稍后再试')
  comeBack()
  await sees('网络连接失败，请稍后再试')
  expect(path()).toBe(form)
})

const staffHome = '/pages/index/index'
const familyHome = '/pages/index/indexStuNew'
test.each([
  ['the news', head, staffHome, '/system/schoolConsult/index', '想搜什么就搜一搜~', true],
  ['the record of the user', head, staffHome, '/api/teacherInfo/find', '关于寒假放假安排的通知', true],
  ['the dot of the bell', head, staffHome, '/api/systemUniPushMessage/index', '想搜什么就搜一搜~', false],
  ['the menus', mother, familyHome, '/api/teacherInfo/module_student_menu', '最新动态', true],
  [
    'what staff do for students',
    head,
    '/pages/index/indexTeaStu',
    '/api/teacherInfo/module_menu',
    '常用功能',
    true,
  ],
  ['a record that shows as on file', head, '/pages/index/myself', '/api/teacherInfo/find', '审批列表', false],
] as const)(
  '%s that cannot be reached take only themselves away',
  async (_, as, home, service, rest, opens) => {
    await openApp('/pages/index/about', { as })
    for (let calls = 0; calls < 20; calls++) school.next(service, { status: 502, body: '' })
    await relaunch(home)
    if (opens) {
      await arrive(network)
      await tap('刷新页面')
    }
    await arrive(home)
    await settled()
    await sees(rest)
    expect(openPaths()).toEqual([home])
    if (!opens) return
    await tap(/加载失败/)
    await settled()
    expect(path()).toBe(home)
  },
)

const unanswered = '没有收到回复，重试前请先查看是否已经成功'
test.each([
  ['what was filed', 'archivesApi.feedbackSave', form, true],
  ['what was deleted', 'user.appSwitchAccountDelete', form, true],
  ['what a service takes as a GET', 'stuLeaveApi.returnSchool', form, true],
  ['a question', 'user.getAccountList', form, false],
  ['what a guest entered', 'visitorApi.save', '/pages/visitor/addVistor', true],
  ['the sign-in of an applicant', 'user.applyLogin', '/pages/info/apply', false],
] as const)('%s gets no answer: it may have arrived all the same', async (_, filing, page, isTold) => {
  await openApp(page, { as: page === form ? head : undefined })
  school.offline = true
  await withMask('提交中', () => $api(filing).catch(() => {}))
  await arrive(network)
  const hears = () => (isTold ? sees(unanswered) : seesNot(unanswered))
  await hears()
  closeToast()
  await seesNot(unanswered)
  await tap('刷新页面')
  await arrive(page)
  await hears()
})

test.each([
  ['pages/index/index', '/pages/index/index'],
  ['pages/index/myself', '/pages/index/myself'],
  [undefined, '/pages/index/index'],
  ['pages/index/groupModal', '/pages/index/groupModal'],
  // a tab that has no screen yet
  ['pages/insure/info', '/pages/index/myself'],
  ['/pages/index/network', '/pages/login/login'],
  ['pages/telBook/deptList', '/pages/index/myself'],
])('over a tab page, with %s to reopen, a refresh leads to %s', async (pathUrl, next) => {
  await openApp('/pages/index/myself', { as: head })
  await openPage(network)
  put({ pathUrl })
  await tap('刷新页面')
  await arrive(next)
  expect(openPaths()).toEqual([next])
})

test.each([
  ['where no tab is known', undefined],
  ['of the tab that was tapped', 'pages/studentContact/index'],
])('a refresh brings what a tab page could not get, also %s', async (_, pathUrl) => {
  await openApp('/pages/index/about', { as: mother })
  school.offline = true
  put({ pathUrl })
  await relaunch('/pages/studentContact/index')
  await arrive(network)
  school.offline = false
  await tap('刷新页面')
  await sees(/^老师\d+人$/)
  expect(openPaths()).toEqual(['/pages/studentContact/index'])
})

test('an app that starts with the help page goes on to the home', async () => {
  await openApp(network, { as: head })
  put({ pathUrl: 'pages/telBook/deptList' })
  await tap('刷新页面')
  await arrive('/pages/index/index')
})

test('an iPhone gets a text that helps, other phones their settings', async () => {
  await openApp(form, { as: head })
  await openPage(network)
  await tap('网络检测')
  await sees('请在手机设置中检查网络')
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('iPhone')
  await tap('网络检测')
  await arrive('/pages/login/solution')
  await sees('2.检测本地网络状况')
  school.offline = true
  await call()
  await sees('网络连接失败，请稍后再试')
  expect(path()).toBe('/pages/login/solution')
  await pressBack()
  await waitFor(() => expect(path()).toBe(network))
})
