/*
 * Checks how the app asks the service whether this device still holds the sign-in, and what
 * happens to the user after each answer. The first table calls holdsSignIn directly; the tests
 * after it reach the same check by tapping tabs and menus. Many of them depend on order:
 * school.hold keeps an answer back, arrived tells that the call has come in, and the test changes
 * something before release lets the answer through. Storage is the shared state, since the token,
 * the device id and the leftovers of a session are read from it and cleared in it.
 */
import { expect, test, vi } from 'vitest'
import { holdsSignIn } from '@/common/singleDevice'
import { ask } from '@/platform/dialogs'
import { openPage, pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  inAnotherTab,
  openApp,
  path,
  put,
  school,
  screen,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head, principal } from '../support/people'
import { signedIn } from '../support/signIn'

const CHECK = '/api/Auth/user_state_login'

// Each answer is the state returned by one check. For [3, 1] from a tab, the first check sends
// old-phone and gets 3, the second sends the newly stored cid and gets 1, and the user goes on.
// State 0 is enough for a tab, while a menu asks a second time.
test.each([
  { from: 'a tab', answers: [1], goesOn: true },
  { from: 'a tab', answers: ['1'], goesOn: true },
  { from: 'a tab', answers: [0], goesOn: true },
  { from: 'a tab', answers: [3, 1], goesOn: true },
  { from: 'a tab', answers: [3, 3], goesOn: false },
  { from: 'a tab', answers: [undefined], goesOn: false },
  { from: 'a menu', answers: [1], goesOn: true },
  { from: 'a menu', answers: [0, 1], goesOn: true },
  { from: 'a menu', answers: [0, 0], goesOn: false },
])('from $from, the states $answers let the user go on: $goesOn', async ({ from, answers, goesOn }) => {
  await openApp('/pages/index/about', { as: head })
  put({ cid: 'old-phone' })
  // An undefined entry becomes an answer whose data is null, which stops the user without a second
  // check.
  for (const answer of answers) school.next(CHECK, { data: answer === undefined ? null : { state: answer } })
  expect(await holdsSignIn({ strict: from === 'a menu' })).toBe(goesOn)

  const sent = school.sent(CHECK).map(({ params }) => params)
  expect(sent).toHaveLength(answers.length)
  expect(sent[0]).toEqual({ device_id: 'old-phone', code: '1234' })
  if (sent[1]) expect(sent[1]).toEqual({ device_id: storage.get('cid'), code: '1234' })
  // The cid is replaced exactly when a second check was sent: after [1] it is still old-phone,
  // after [0, 1] from a menu it is not.
  expect(storage.get('cid') === 'old-phone').toBe(!sent[1])
})

test('a refused check says why, and the page stays', async () => {
  await openApp('/pages/index/index', { as: head })
  await sees('学生管理')
  school.next(CHECK, { refuse: '系统维护中' })
  await tap('我的')
  await sees('系统维护中')
  expect(path()).toBe('/pages/index/index')
})

test('a tap whose check takes long says so', async () => {
  await openApp('/pages/index/index', { as: head })
  await sees('学生管理')
  const check = school.hold(CHECK)
  await tap('我的')
  // Waiting for the call to come in makes sure that the hint is looked for while the check is
  // really under way.
  await check.arrived
  await sees('加载中...')
  check.release()
  await arrive('/pages/index/myself')
})

test('a tab whose page has been left meanwhile does nothing', async () => {
  await openApp('/pages/index/index', { as: head })
  await sees('学生管理')
  const check = school.hold(CHECK)
  await tap('我的')
  await check.arrived
  // After this detour the path is the same as at the time of the tap, so comparing paths alone
  // would not show that the page had been left.
  await openPage('/pages/leave/apply')
  await pressBack()
  check.release()
  await settled()
  expect(path()).toBe('/pages/index/index')
})

test('before anybody has signed in, a tab leads to the sign-in page', async () => {
  await openApp('/pages/index/indexStuNew?typeVal=3')
  await tap('通讯录')
  await arrive('/pages/login/login')
})

test('of two quick taps on tabs the last one counts', async () => {
  await openApp('/pages/index/index', { as: head })
  await sees('学生管理')
  // Only the check of the first tap is held. The second one is answered at once, so the older
  // answer arrives last and must not move the user away again.
  const first = school.hold(CHECK)
  await tap('学校服务')
  await first.arrived
  await tap('我的')
  await arrive('/pages/index/myself')
  first.release()
  await settled()
  expect(path()).toBe('/pages/index/myself')
})

test('a sign-in on another phone ends this one, and leaves the phone number for the next', async () => {
  await openApp('/pages/index/indexTeaStu', { as: head })
  put({ firstList: [], teacherIdMenu: 5, obj: { type: 7 }, openid: 'wx', typeId: 3 })
  // Read before the sign-out, which removes it from storage; the logout call has to carry this
  // very token.
  const token = storage.get('tokenInfo')
  await sees('班级课表')
  // Signs the same user in at the service only. The result is not put into storage, so this phone
  // goes on with its earlier token.
  await signedIn(head, location.origin, school.fetch)

  // Only Date is faked, so the timers behind sees and tap keep running. Months count from 0, hence
  // 2 is March and the notice reads 3-3 9:05.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 3, 9, 5) })
  await tap('班级课表')
  await sees('账号在其他设备登录')
  await sees(/^你的Quillora账号3-3 9:05在另一台设备上登录。/)
  expect(screen.queryByText('取消')).toBeNull()
  vi.useRealTimers()

  await tap('确定')
  await arrive('/pages/login/login')
  await waitFor(() => expect(screen.getByPlaceholderText('请输入手机号')).toHaveProperty('value', head))
  const [call] = school.sent('/api/Auth/logout')
  expect(call!.headers.authorization).toBe(`Bearer ${token}`)
  expect(call!.params).toEqual({ type: 7, openid: 'wx', device_id: 'test-phone', code: '1234' })
  const gone = ['tokenInfo', 'userInfo', 'typeVal', 'typeVals', 'codeId', 'obj', 'openid', 'typeId'] as const
  expect(gone.filter((key) => storage.get(key) !== undefined)).toEqual([])
  // These two outlive the sign-out, whereas the keys listed in gone must be absent.
  expect([storage.get('firstList'), storage.get('teacherIdMenu')]).toEqual([[], 5])
})

test.each(['the notice shows', 'the service answers', 'a question before it is answered'])(
  'the notice of a sign-in elsewhere is for nobody who signs in here when %s',
  async (when) => {
    await openApp('/pages/index/indexTeaStu', { as: head })
    await sees('班级课表')
    // Prepared ahead, because storing it later in the other tab has to happen in one step. Signing
    // head in afterwards is what makes this tab's token outdated.
    const next = await signedIn(principal, location.origin, school.fetch)
    await signedIn(head, location.origin, school.fetch)
    const check = school.hold(CHECK)
    // An open question occupies the dialog, so the notice has to wait behind it while somebody
    // else signs in.
    if (when.startsWith('a question')) void ask('提示')
    await tap('班级课表')
    await check.arrived
    // In the remaining case the answer is held until the other user is signed in, and is let
    // through further down.
    if (when !== 'the service answers') check.release()
    if (when === 'the notice shows') await sees('账号在其他设备登录')
    await settled()
    inAnotherTab(() => put(next))
    await arrive('/pages/index/index')
    check.release()
    await settled()
    // What waits for its turn looks again every now and then.
    await new Promise((later) => setTimeout(later, 400))
    await seesNot('账号在其他设备登录')
    expect(storage.get('tokenInfo')).toBe(next.tokenInfo)
  },
)

test('without tabs from the school, home and own page remain', async () => {
  await openApp('/pages/index/index', { as: head })
  school.next('/api/teacherInfo/module_bar_menu', { data: { menus: [] } })
  // Opened again with the session kept, so that the bar is built from the empty list of menus
  // queued just before.
  await openApp('/pages/index/index', { keep: true })
  await waitFor(() => {
    const bar = screen.getByRole('navigation', { name: '主导航' })
    expect([...bar.querySelectorAll('button')].map((tab) => tab.textContent!.trim())).toEqual([
      '学校服务',
      '我的',
    ])
  })
})
