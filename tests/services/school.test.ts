// @vitest-environment node
import { beforeEach, expect, it, vi } from 'vitest'
import { createSchool } from '../../services/index.ts'
import { checkMenus } from '../../services/school/menus.ts'
import { setClock, usualTime } from '../support/clock'
import * as people from '../support/people'

let school: ReturnType<typeof createSchool>
// The clock is set before the first school is created, so that whatever depends on the date starts
// from the same day in every run.
setClock(usualTime)
// Every test gets a school of its own, so accounts, tokens and queued answers do not leak from one
// to the next. `void` makes the hook return nothing, as Vitest would take a returned function for
// a clean-up.
beforeEach(() => void (school = createSchool()))

/** Calls as the app does: parameters of GET in the address, others as JSON. */
async function call(method: string, path: string, params: object = {}, token = '') {
  const url = new URL(`http://school.test/services${path}`)
  const headers: Record<string, string> = {
    'content-type': 'application/json',
    authorization: `Bearer ${token}`,
  }
  let body: string | undefined
  if (method === 'GET') {
    for (const [key, value] of Object.entries(params)) {
      // Lists and objects travel as JSON text and everything else as plain text: `[1, 2]` becomes
      // "[1,2]" and 86 becomes "86".
      url.searchParams.set(key, typeof value === 'object' ? JSON.stringify(value) : String(value))
    }
  } else body = JSON.stringify(params)
  const response = await school.fetch(new Request(url, { method, headers, body }))
  // Puts the HTTP status beside the fields of the body, so one `toMatchObject` can check both. The
  // body must be JSON, for refusals too.
  return { status: response.status, ...(await response.json()) }
}

/**
 * The phone doubles as the device id. Just `data` is returned, so a test that expects a refusal
 * uses `call` directly.
 */
async function signIn(phone: string) {
  const { data } = await call('POST', '/dev/api/Auth/login', { phone, code: '1234', device_id: phone })
  return data
}
const info = (token: string) => call('GET', '/dev/api/teacherInfo/find', {}, token)

// Kind 1 is an account that has not chosen a role, 2 is staff and 3 is family.
it.each([
  [people.head, 2],
  [people.principal, 2],
  [people.mother, 3],
  [people.newAccount, 1],
  [people.teacher, 2],
])('signs %s in as kind %i', async (phone, type) => {
  expect(await signIn(phone)).toMatchObject({ type, app_user_info: { phone } })
})

it('refuses a wrong code and an unknown phone', async () => {
  expect(await call('POST', '/dev/api/Auth/login', { phone: people.head, code: '4321' })).toMatchObject({
    success: false,
    message: '验证码错误',
  })
  expect(await call('POST', '/dev/api/Auth/login', { phone: '13811111111', code: '1234' })).toMatchObject({
    success: false,
  })
})

it('renews an expired token once, for the same person', async () => {
  const { access_token } = await signIn(people.head)
  const renew = (token: string) => call('POST', '/dev/api/Auth/accountTokenLogin', {}, token)
  // While the token is still good, renewing reports `is_token` true. After the expiry it reports
  // false and hands over a new token.
  expect((await renew(access_token)).data.is_token).toBe(true)

  school.expireTokens()
  expect(await info(access_token)).toMatchObject({ status: 401, code: 1001 })
  const { data } = await renew(access_token)
  expect(data.is_token).toBe(false)
  expect((await info(data.token)).data.mobile).toBe(people.head)
  // The old token was used up by the exchange. A second try gets the same answer as a token that
  // never existed, so it cannot give a second session.
  expect(await renew(access_token)).toMatchObject({ code: 1001, data: null })
  expect(await renew('made up')).toMatchObject({ code: 1001, data: null })
})

it('lets one phone at a time carry on, and a sign-out end only its own sign-in', async () => {
  const state = async (token: string) =>
    (await call('POST', '/dev/api/Auth/user_state_login', { device_id: 'x' }, token)).data.state
  const first = await signIn(people.head)
  expect(await state(first.access_token)).toBe(1)

  const second = await signIn(people.head)
  // State 1 means that this sign-in is the current one, 2 that a later sign-in of the same account
  // has taken its place.
  expect(await state(first.access_token)).toBe(2)
  school.expireTokens()
  const renewed = await call('POST', '/dev/api/Auth/accountTokenLogin', {}, first.access_token)
  // Renewing must not win the place back, or two phones could go on displacing each other without
  // anyone signing in.
  expect(await state(renewed.data.token)).toBe(2)

  await call('POST', '/dev/api/Auth/logout', {}, renewed.data.token)
  expect((await info(renewed.data.token)).status).toBe(401)
  // The second phone's token expired as well, but it can still be renewed after the first has
  // signed out. A sign-out that cleared the whole account would fail here.
  const carriedOn = await call('POST', '/dev/api/Auth/accountTokenLogin', {}, second.access_token)
  expect(await state(carriedOn.data.token)).toBe(1)
})

it('binds a child on file, switches to it and lets it go again', async () => {
  const { access_token } = await signIn(people.head)
  const identities = async () =>
    (await call('GET', '/dev/api/Auth/appSwitchAccount', {}, access_token)).data.items
  const [child] = school.unboundChildren
  const bind = (id_card_number: string) =>
    call('POST', '/dev/api/Auth/appSwitchAccountSave', { name: child.name, id_card_number }, access_token)
  expect(await identities()).toHaveLength(3)
  // The name is right and the card number is not, so both are needed to bind a child.
  expect((await bind('990000200001010011')).success).toBe(false)
  expect((await bind(child.id_card_number)).success).toBe(true)

  const row = (await identities()).find(
    (one: { student?: { name: string } }) => one.student?.name === child.name,
  )
  // Switching returns a new token that speaks for the child. The first token keeps its own
  // identity and is the one used for the deletion below.
  const { data } = await call('POST', '/dev/api/Auth/appSwitchAccountChop', { id: row.id }, access_token)
  expect(data.type).toBe(3)
  expect((await info(data.access_token)).data).toMatchObject({
    name: child.name,
    app_user_relevance_id: row.id,
  })

  await call('DELETE', '/dev/api/Auth/appSwitchAccountDelete', { ids: [row.id] }, access_token)
  expect(await identities()).toHaveLength(3)
})

it('lets a new account choose its role once', async () => {
  const { access_token } = await signIn(people.newAccount)
  const [child] = school.unboundChildren
  const wrong = { type: 2, name: child.name, id_card_number: '1', is_default: '1' }
  expect((await call('POST', '/dev/api/Auth/confirmLoginType', wrong, access_token)).success).toBe(false)
  // Signing in again still gives kind 1, so the refused attempt did not use up the choice.
  expect((await signIn(people.newAccount)).type).toBe(1)

  // `child` is spread last and replaces the wrong card number, while type and `is_default` stay as
  // they were.
  const { data } = await call('POST', '/dev/api/Auth/confirmLoginType', { ...wrong, ...child }, access_token)
  expect((await info(data.access_token)).data.name).toBe(child.name)
  expect((await signIn(people.newAccount)).type).toBe(3)
})

it('hands an upload out again as what it was, and refuses others', async () => {
  const { access_token } = await signIn(people.teacher)
  async function upload(file: File) {
    const body = new FormData()
    body.set('image', file)
    // No content type is set here: the request derives it from the form data together with the
    // boundary, without which the parts could not be told apart.
    const headers = { authorization: `Bearer ${access_token}` }
    const request = new Request('http://school.test/services/dev/system/uploadImage', {
      method: 'POST',
      headers,
      body,
    })
    return (await school.fetch(request)).json()
  }
  const { data } = await upload(new File(['picture'], '照片.PNG', { type: 'image/png' }))
  expect(data.origin_name).toBe('照片.PNG')
  const stored = await school.fetch(new Request(`http://school.test/files/${data.url}`))
  expect(await stored.text()).toBe('picture')
  expect(stored.headers.get('content-type')).toBe('image/png')
  // `nosniff` makes a browser keep to the declared type instead of guessing one from the content.
  expect(stored.headers.get('x-content-type-options')).toBe('nosniff')

  // Pages that set a limit see to it themselves.
  expect((await upload(new File([new Uint8Array(11 * 1024 * 1024)], 'a.jpg'))).success).toBe(true)
  expect((await upload(new File(['<script>'], 'a.html', { type: 'text/html' }))).success).toBe(false)
})

it('refuses, drops, replaces and holds the next answer of a path, and keeps what was sent', async () => {
  const path = '/system/dept/tree'
  const { access_token } = await signIn(people.principal)
  const ask = () => call('GET', `/dev${path}`, { school_ins_id: 86, ids: [1, 2] }, access_token)
  // Answers queue up per path and are used in order, one for each request: first the refusal, then
  // the lost connection, then the 500. The path is given without the `/dev` of the service.
  school.next(path, { refuse: '稍后再试' })
  school.next(path, 'drop')
  school.next(path, { status: 500, body: { code: 501 } })
  expect(await ask()).toMatchObject({ success: false, message: '稍后再试' })
  // A dropped request fails as `fetch` does when the network is gone, with a TypeError and no
  // response at all.
  await expect(ask()).rejects.toThrow(TypeError)
  expect(await ask()).toEqual({ status: 500, code: 501 })

  const held = school.hold(path)
  const waiting = vi.fn()
  // The comma expression records that the answer has come and passes it on. That way the test can
  // tell that the request has arrived while its answer is still held back.
  const answer = ask().then((result) => (waiting(), result))
  await held.arrived
  expect(waiting).not.toHaveBeenCalled()
  held.release()
  expect((await answer).data[0].children.length).toBeGreaterThan(2)

  // Refused, dropped and held requests are all recorded, which makes four. The number 86 comes
  // back as text because it travelled in the address, while the list is decoded again.
  expect(school.sent(path)).toHaveLength(4)
  expect(school.sent(path)[0].params).toEqual({ school_ins_id: '86', ids: [1, 2] })
  school.offline = true
  await expect(ask()).rejects.toThrow(TypeError)
})

/**
 * Returns a function instead of registering at once, because `toThrow` has to make the call itself
 * to catch the error.
 */
const register = (number: number) => () =>
  school.school.workflow.register(number, { steps: () => [], shown: () => ({ rows: {} }) })
const addMenu = (id: number, icon: string) => () =>
  checkMenus([
    { id: 9000, name: '资产', icon: 'asset' },
    { id, name: '钥匙', icon },
  ])
// Each case breaks one rule: a number already taken, a number without a kind, an icon that does
// not exist, an id used twice. The message must name the entry, so that the slip can be found in
// the table.
it.each([
  [register(32), 'two applications have number 32, 报告厅'],
  [register(99), 'no kind of application with number 99'],
  [addMenu(9001, 'kye'), 'menu 9001 钥匙: icons.ts has no menu icon "kye"'],
  [addMenu(9000, 'asset'), 'two menus have id 9000: 资产 and 钥匙'],
])('does not start with a slip in its tables (%#), and names it', (add, message) => {
  expect(add).toThrow(message)
})

it('names a call that nothing answers', async () => {
  // The complaint is expected here, so it is caught instead of cluttering the output, and the
  // console is restored afterwards.
  const complaint = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect((await call('GET', '/sso-student/student/nothing')).status).toBe(404)
  expect(school.unanswered).toEqual(['GET sso-student /student/nothing'])
  expect(complaint).toHaveBeenCalledWith('no answer for GET sso-student /student/nothing')
  complaint.mockRestore()
})

it('passes a leave from the head of the department to the principal, who agrees', async () => {
  // Signs in once and binds the token to `get` and `post`, so three people can act in turn without
  // signing in again.
  const person = async (phone: string) => {
    const { access_token } = await signIn(phone)
    return {
      get: (path: string, params = {}) => call('GET', `/dev${path}`, params, access_token),
      post: (path: string, params = {}) => call('POST', `/dev${path}`, params, access_token),
    }
  }
  const teacher = await person(people.teacher)
  const head = await person(people.head)
  const principal = await person(people.principal)
  const leave = {
    flow_type: 15,
    type: '事假',
    unit: 2,
    time_num: 1,
    leave_start: '2027-03-05 上午',
    leave_end: '2027-03-05下午',
    leave_desc: '50% & "事假"',
  }
  const { in_id } = (await teacher.post('/work/teacherExam/start', leave)).data

  const state = async () => (await teacher.get('/api/teacherLeave/index')).data.items[0]
  // The end was sent without a space before 下午 and is stored as 18:00:00 of that day. Status 2
  // means that the leave is still being decided.
  expect(await state()).toMatchObject({ in_id, approval_status: 2, leave_end: '2027-03-05 18:00:00' })
  const [card] = (await head.get('/work/process/my_list')).data.items
  expect(card).toMatchObject({ in_id, state: 0, title: '叶轻舟的请假申请' })

  const decide = { log_id: card.log_id, state: 1, remarks: '同意' }
  // The refusals come in the order of the checks: not the approver of this step, no form at all, a
  // form without a signature. None of them may use up the step, as the signed attempt still has to
  // succeed, and it does so just once.
  expect((await teacher.post('/work/process/example', decide)).message).toBe('您不是该步骤的审批人')
  expect((await head.post('/work/process/example', decide)).message).toBe('请在“审批”中填写签名')
  const unsigned = { ...decide, form_data: {} }
  expect((await head.post('/work/process/example', unsigned)).message).toBe('请填写签名')
  const signed = { ...decide, form_data: { sign: 'a.png' } }
  expect((await head.post('/work/process/example', signed)).success).toBe(true)
  expect((await head.post('/work/process/example', signed)).message).toBe('该审批已处理，请勿重复操作')

  const seen = (await principal.get('/work/process/index', { in_id })).data
  expect(seen.user_info).toMatchObject({ is_my: 1, state: 0, is_type: 15 })
  // After the first entry with 5, the head's step has 1 for agreed and the principal's has 0 for
  // waiting.
  expect(seen.data.map((step: { state: number }) => step.state)).toEqual([5, 1, 0])
  // The principal sends neither form nor signature: unlike the head's, this step does not ask for
  // one. As it is the last, the leave goes from status 2 to 3.
  await principal.post('/work/process/example', { log_id: seen.user_info.log_id, state: 1 })
  expect(await state()).toMatchObject({ approval_status: 3, cancel_status: 0, time_status: 1 })
})
