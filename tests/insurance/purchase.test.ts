/*
 * Plays two ways of buying insurance: under `collection` the insurance service says who pays,
 * under `collection2` WeChat returns with a code. Both lead from the form through the signed
 * letter to an order and WeChat's payment. Stubs stand in for WeChat's bridge and for leaving the
 * app, so `word` decides how a payment ends and `leave` tells where the app wanted to go. Unpaid
 * entries are stored under `from111` or `from113` and the payer under `openIds`. Emptying the
 * session storage gives a new tab in the same browser, which many of these tests turn on.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openPage, pressBack, withQuery } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  choose,
  find,
  fireEvent,
  openApp,
  page,
  path,
  put,
  reload,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { mother } from '../support/people'
import { comeBack } from '../support/phone'
import { sign } from '../support/signature'

const parameters = '/insurance/payParameter'
const verify = `${parameters}/school_insurance_verify`
const insured = `${parameters}/verify_other`
const account = `${parameters}/pay_info`
const order = '/insurance/payOrder/pay_operation'
const upload = '/system/uploadImage'
const signFirst = '请家长点开致家长的一封信进行签字'
/**
 * Ends in X, the one check character that has two cases; the tests of the number field vary it.
 */
const guardianId = '99000019900207002X'

/** What WeChat says to the next payment; one that succeeds is reported to the school, also without a word here. */
let word: 'ok' | 'cancel' | 'fail' | ''
/**
 * An empty `word` reports the payment to the school but never calls `done`, like someone who
 * closes WeChat's last screen. Otherwise the answer comes after `invoke` has returned. The timer
 * reads `word` again when it fires, so a test may change it only once the answer has been seen.
 */
const invoke = vi.fn((_: string, payinfo: object, done: (result: { err_msg: string }) => void) => {
  if (word === 'ok' || !word) school.school.purchases.pay(payinfo, true, location.origin)
  if (word) setTimeout(() => done({ err_msg: `get_brand_wcpay_request:${word}` }))
})
/** The app leaves for the insurance service or WeChat, which find out who pays. */
let leave: MockInstance<typeof location.replace>
/**
 * Clears the calls after reading, so that waiting for `leave` again means a new departure. If the
 * app has not left, `new URL('undefined')` throws.
 */
const left = () => {
  const to = leave.mock.lastCall?.[0]
  leave.mockClear()
  return new URL(String(to))
}
// `invoke` is shared by all tests and would otherwise keep its calls. `replace` does nothing here,
// because really leaving would end the test page.
beforeEach(() => {
  word = 'ok'
  leave = vi.spyOn(location, 'replace').mockImplementation(() => {})
  invoke.mockClear()
  vi.stubGlobal('WeixinJSBridge', { invoke })
})
// Takes away the `?code=` that the second form puts into the address; the next test would
// otherwise start with a used code.
afterEach(() => history.replaceState(null, '', '/'))

const people = () => school.school.students.all
/**
 * Looked up at each call, so a paid purchase can change the answer. Tests that pay therefore fetch
 * the child beforehand.
 */
const uninsured = () => people().find((one) => !school.school.insurance.covering(one).length)!
const insuredOne = () => people().find((one) => school.school.insurance.of(one).length)!

/** The address to which the insurance service leads somebody. */
const firstForm = (user?: string, s_id = 284) => {
  // `s_id` comes after the spread and so replaces the visit's own. Base64 may contain `+`, `/` and
  // `=`, which would not survive in a query without encoding.
  const yktInfo = btoa(JSON.stringify({ ...school.school.purchases.visit(user), s_id }))
  return `/pages/insure/collection/infoKind?yktInfo=${encodeURIComponent(yktInfo)}`
}
/** Opens the first form by way of the insurance service. */
async function openFirst(options?: Parameters<typeof openApp>[1], ...visit: Parameters<typeof firstForm>) {
  await openApp('/pages/insure/collection/info', options)
  // The departure has to happen first: the second opening plays the return from the service and,
  // with `keep`, finds what the first one has noted.
  await waitFor(() => expect(leave).toHaveBeenCalled())
  await openApp(firstForm(...visit), { keep: true })
  await waitFor(() => page().getByPlaceholderText('请填写学生姓名'))
}
/** The same for the second form: WeChat leads there with a code. */
const secondForm = (user?: string) => {
  // The code belongs in the browser's own query, before the `#`, not in the page's address. Each
  // call makes a new one, since a code counts only once.
  history.replaceState(null, '', `/?code=${school.school.purchases.newCode(user)}&state=1`)
  return '/pages/insure/collection2/info2'
}
/**
 * Local storage stays, so the entries of the browser survive while those of the tab are lost.
 */
const newTab = () => sessionStorage.clear()
/** What somebody else has entered, as the addresses of the next steps hold it. */
const letter = { student_name: '别人家的孩子', school_id: 284 }
const sent = { ...letter, openId: 'osender' }
async function openSecond() {
  await openApp()
  // With the payer already known, the second form opens without a detour to WeChat.
  put({ openIds: school.school.purchases.visit().o_id })
  await openApp('/pages/insure/collection2/info2', { keep: true })
  await sees('云朵学生平安险')
}
const write = async (label: string | RegExp, text: string) => {
  await type(label, text)
  // The forms check a field when it is left, so typing alone would not show what the check says.
  await fireEvent.blur(page().getByPlaceholderText(label))
}
/** Blanks and +86 are the keyboard's and the phone's. */
async function fillFirst({ name, id_card_number } = uninsured()) {
  await write('请填写学生姓名', `${name} `)
  await write('请填写学生身份证号', `${id_card_number.slice(0, 6)} ${id_card_number.slice(6)}`)
  await choose('请选择年级', '一年级')
  await write('请填写班级', '1班')
  // The name travels in addresses and into the letter, where percent sign, ampersand or quotes
  // could break it.
  await write('请填写家长姓名', '沈 50% & "x"')
  await write('请填写家长身份证号', guardianId)
  // The order has to hold 13912345678: country code and blanks are removed.
  await write('请填写家长电话', '+86 139 1234 5678')
}
async function draw() {
  // An earlier signature may already be on the page, so waiting for just any picture would pass at
  // once. The source from before the drawing is compared with the new one.
  const shown = () => page().queryByAltText('已签名')?.getAttribute('src')
  await tap('签名')
  const before = shown()
  await sign()
  await waitFor(() => expect(shown()).not.toBe(before))
}
async function signLetter() {
  await tap('《致家长的一封信》')
  await draw()
  await tap('确定提交')
  // The ticked box on the payment page shows that the signature was accepted, not merely drawn.
  await waitFor(() => expect(page().getByRole('checkbox').getAttribute('aria-checked')).toBe('true'))
}

test('an order names child, premium, way to pay and signature; once it is paid the form is empty', async () => {
  // Signed in on purpose: the last check is that the purchase requests carry no authorization all
  // the same.
  await openFirst({ as: mother })
  const child = uninsured()
  await choose('云朵学生平安险', '云朵住院医疗险')
  await fillFirst()
  await tap('下一步')
  await sees('投保基本信息')
  await tap('确认交费')
  await sees(signFirst)

  await signLetter()
  await tap('100.00')
  await tap('微信亲属卡')
  // With the order refused there is nothing to pay, so WeChat must not be called.
  school.next(order, { refuse: '保险公司系统维护中' })
  await tap('确认交费')
  await sees('保险公司系统维护中')
  expect(invoke).not.toHaveBeenCalled()

  word = 'cancel'
  await tap('确认交费')
  await sees('取消支付')
  word = 'fail'
  await tap('确认交费')
  await sees('支付失败')
  // Neither cancelling nor failing discards the entries; only the paid order does.
  expect(storage.get('from111')).toBeDefined()

  word = 'ok'
  const confirm = await find('确认交费')
  // Two taps at once may make one order only. The four counted below are the refused, the
  // cancelled, the failed and the paid one.
  await Promise.all([tap(confirm), tap(confirm)])
  await sees('微信支付成功')
  expect(storage.get('from111')).toBeUndefined()
  await arrive('/pages/insure/collection/infoKind')
  await sees('云朵学生平安险')
  expect(page().getByPlaceholderText<HTMLInputElement>('请填写学生姓名').value).toBe('')

  const orders = school.sent(order)
  expect(orders).toHaveLength(4)
  expect(orders[3]!.params).toEqual({
    school_id: 284,
    insurance_company_id: 279,
    open_id: storage.get('openIds'),
    insurance_id: 5212,
    insurance_money_id: 52121,
    pay_company_id: 5402,
    student_name: child.name,
    student_id_card: child.id_card_number,
    student_class: '1班',
    guardian_name: '沈 50% & "x"',
    guardian_id_card: guardianId,
    guardian_phone: '13912345678',
    level_id: 71,
    signature: expect.stringMatching(/^upload\//),
  })
  // Sorting both sides makes this a comparison of the whole set: WeChat gets these six fields and
  // nothing else from the order's answer.
  expect(Object.keys(invoke.mock.lastCall![1]).sort()).toEqual(
    ['appId', 'nonceStr', 'package', 'paySign', 'signType', 'timeStamp'].sort(),
  )
  // Whoever is signed in: a purchase is nobody's account's affair.
  for (const { headers } of [...orders, ...school.sent(insured)])
    expect(headers).not.toHaveProperty('authorization')
})

test('the dearer insurance and premium stay chosen when the phone closes the pages; once paid the form is empty', async () => {
  await openFirst()
  const { name: student_name } = uninsured()
  await choose('云朵学生平安险', '云朵住院医疗险')
  await fillFirst()
  // One reload after the form and another after the choice of premium, since each page has choices
  // of its own to keep.
  await reload()
  await sees('一年级')
  await tap('下一步')
  await tap('100.00')
  await tap('微信亲属卡')
  await reload()
  await signLetter()
  await tap('确认交费')
  await sees('微信支付成功')
  // Matching a list also compares its length, so this proves a single order as well.
  expect(school.sent(order).map(({ params }) => params)).toMatchObject([
    { insurance_id: 5212, insurance_money_id: 52121, pay_company_id: 5402, student_name },
  ])
  await arrive('/pages/insure/collection/infoKind')
  await sees('云朵学生平安险')
  expect(page().getByPlaceholderText<HTMLInputElement>('请填写学生姓名').value).toBe('')
})

test('outside WeChat nothing is ordered; inside, its bridge may come late', async () => {
  await openFirst()
  await fillFirst()
  await tap('下一步')
  await signLetter()
  vi.stubGlobal('WeixinJSBridge', undefined)
  await tap('确认交费')
  await sees('请在微信中打开')
  expect(school.sent(order)).toHaveLength(0)

  // Now the browser counts as WeChat while the bridge is still absent, so the page waits instead
  // of refusing.
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android micromessenger/8')
  await tap('确认交费')
  // Nothing is ordered for a page that has been left meanwhile.
  await pressBack()
  // Going back during the wait leaves the payment page where it is.
  expect(path()).toBe('/pages/insure/collection/payment')
  // The bridge has to exist before the event is sent, because the page uses it as soon as it hears
  // of it.
  vi.stubGlobal('WeixinJSBridge', { invoke })
  document.dispatchEvent(new Event('WeixinJSBridgeReady'))
  await sees('微信支付成功')
})

test('the insurer accepts the insurance first; then what is required is asked for', async () => {
  await openFirst()
  // The insurer's refusal comes before the checks of the empty form, so no field may complain yet.
  school.next(verify, { refuse: '该保险已停售' })
  await tap('下一步')
  await sees('该保险已停售')
  await seesNot('请输入正确的身份证号')
  await tap('下一步')
  // Two messages, one for the child's number and one for the guardian's.
  await waitFor(() => expect(page().getAllByText('请输入正确的身份证号')).toHaveLength(2))
  await sees('请填写正确的手机号')
})

// The first form takes the final X only as a capital, the second in either case, but not a wrong
// check character. Old numbers of 15 digits hold the birthday as six: 900207 is a date, 901307
// would need a thirteenth month.
test.each([
  ['first', guardianId, true],
  ['first', guardianId.toLowerCase(), false],
  ['second', guardianId.toLowerCase(), true],
  ['second', guardianId.replace('X', '1'), false],
  ['second', '990000900207007', true],
  ['second', '990000901307007', false],
] as const)('the %s form takes the identity number %s: %s', async (which, number, isRight) => {
  await (which === 'first' ? openFirst() : openSecond())
  const place = which === 'first' ? '请填写家长身份证号' : '请输入身份证号'
  // In the second form child and guardian share this placeholder, so the last field is the
  // guardian's.
  const field = page().getAllByPlaceholderText(place).at(-1)!
  // A wrong number brings up the message first. The real number is then typed without leaving the
  // field, which shows that the message follows the typing.
  fireEvent.input(field, { target: { value: '1' } })
  fireEvent.blur(field)
  const wrong = which === 'first' ? '请输入正确的身份证号' : '请填写正确家长身份证号码'
  await sees(wrong)
  fireEvent.input(field, { target: { value: number } })
  // The message from before is still on the page. Without this tick a wrong number would pass on
  // the old message, not on its own check.
  await nextTick()
  if (isRight) await seesNot(wrong)
  else await sees(wrong)
})

test('what was not paid for comes back to whoever has entered it, for the same school', async () => {
  const child = () => page().getByPlaceholderText<HTMLInputElement>('请填写学生姓名').value
  await openFirst()
  await choose('云朵学生平安险', '云朵住院医疗险')
  await fillFirst()
  await tap('下一步')
  await sees('投保基本信息')

  // The same browser with another payer, then with another school: the stored entries fit neither
  // and must not be shown.
  newTab()
  await openFirst({ keep: true }, 'father')
  expect(child()).toBe('')
  newTab()
  await openFirst({ keep: true }, undefined, 285)
  expect(child()).toBe('')

  newTab()
  await openFirst({ keep: true })
  expect(child()).toBe(uninsured().name)
  await sees('云朵住院医疗险')
  // The entries are back in the form, but `from111` is filled only by going on to the payment, as
  // the last lines show.
  expect(storage.get('from111')).toBeUndefined()
  await sees('一年级')
  await tap('下一步')
  await arrive('/pages/insure/collection/payment')
  const { obj } = storage.get('from111')!.query
  expect(JSON.parse(obj!)).toMatchObject({ insurance_id: 5212, student_class: '1班' })
})

const service = '/services/sso-insure/in/pay/op_id'
const weChat = '/services/wechat/connect/oauth2/authorize'
test.each([
  ['first form', () => firstForm('sender'), service],
  ['first payment', () => withQuery('/pages/insure/collection/payment', { obj: sent }), service],
  ['first letter', () => withQuery('/pages/insure/collection/agreement', { obj: letter }), service],
  ['second form, with its code', () => '/pages/insure/collection2/info2', weChat],
  ['second payment', () => withQuery('/pages/insure/collection2/payment2', { obj: sent }), weChat],
  ['second letter', () => withQuery('/pages/insure/collection2/agreement2', { obj: letter }), weChat],
])('who is forwarded the %s pays in their own name, with their own entries', async (_, address, asks) => {
  // The payer's own unfinished entries, already in this browser before the forwarded address is
  // opened.
  const own = { student_name: '田小豆', openId: 'oguardian', school_id: 284 }
  const [entered, form] =
    asks === service ? (['from111', firstForm] as const) : (['from113', secondForm] as const)
  await openApp()
  put({ [entered]: { path: '', query: { obj: JSON.stringify(own) } } })
  // A forwarded link may carry the sender's code as well, and that must not make the sender the
  // payer.
  history.replaceState(null, '', `/?code=${school.school.purchases.newCode('sender')}&state=1`)

  await openApp(address(), { keep: true })
  // Whoever the address names, the app asks for itself who is paying, and shows nothing of the
  // sender's meanwhile.
  await waitFor(() => expect(leave).toHaveBeenCalled())
  expect(left().pathname).toBe(asks)
  await seesNot('别人家的孩子')
  await openApp(form(), { keep: true })
  await waitFor(() => page().getByDisplayValue('田小豆'))
  expect(storage.get('openIds')).toBe('oguardian')
})

test.each([
  ['first', '/pages/insure/collection/info', firstForm],
  ['second', '/pages/insure/collection2/info2', secondForm],
])('a browser whose tab forgets what it has asked comes to the %s form, too', async (_, start, form) => {
  await openApp(start)
  // Each return meets a tab that no longer knows it has asked. After the fourth the form has to
  // appear, or the app would go round in circles.
  for (let answer = 1; answer <= 4; answer++) {
    await waitFor(() => expect(leave).toHaveBeenCalled())
    leave.mockClear()
    newTab()
    await openApp(form(), { keep: true })
  }
  await sees('云朵学生平安险')
  await waitFor(() => expect(storage.get('openIds')).toBe('oguardian'))
})

test('who pays is asked again where the answer did not arrive, and nothing is typed twice', async () => {
  const fill = (place: string, value: string, at = 0) =>
    fireEvent.input(page().getAllByPlaceholderText(place)[at]!, { target: { value } })
  await openApp('/pages/insure/collection2/info2')
  await waitFor(() => expect(leave).toHaveBeenCalled())
  // The question who pays fails, yet the form is shown and can be filled in. Only the next step
  // needs the payer.
  school.next(`${parameters}/pay_open_id`, { refuse: '系统繁忙' })
  await openApp(secondForm(), { keep: true })
  await sees('云朵学生平安险')
  const { name, id_card_number } = uninsured()
  fill('请输入学生姓名', name)
  fill('请输入身份证号', id_card_number)
  await choose('请选择年级名称', '一年级')
  fill('请输入班级名称', '1班')
  fill('请输入家长姓名', '沈知秋')
  fill('请输入身份证号', guardianId, 1)
  fill('请输入联系电话', '13912345678')
  leave.mockClear()
  await tap('下一步')
  // Going on without a known payer leads to WeChat once more; the return with a new code must find
  // the form as it was filled.
  await waitFor(() => expect(leave).toHaveBeenCalled())
  await openApp(secondForm(), { keep: true })
  await waitFor(() => page().getByDisplayValue(name))
  await tap('下一步')
  await sees('投保基本信息')
})

// Four ways to carry on after a payment that the school knows of but the page has not heard about.
test.each([
  ['pays again on the same page', () => (comeBack(), tap('确认交费'))],
  ['goes back to the form', pressBack],
  ['opens the link once more', () => (newTab(), openFirst({ keep: true }))],
  [
    'opens it twice, as the phone closes the page,',
    async () => {
      newTab()
      // The check whether the child is insured is held until it has arrived, so the reload falls
      // in the middle of it and the second opening has to ask again.
      const check = school.hold(insured)
      await openFirst({ keep: true })
      await check.arrived
      await reload()
    },
  ],
])('who leaves the last screen of WeChat early and %s hears that the child is insured', async (_, goOn) => {
  await openFirst()
  const { name } = uninsured()
  await fillFirst()
  await tap('下一步')
  await signLetter()
  word = ''
  await tap('确认交费')
  await waitFor(() => expect(invoke).toHaveBeenCalled())
  await goOn()
  await sees(`${name}已完成投保，点击查看致家长的一封信`)
  // The child is paid for already, so none of these ways may lead to a second order.
  expect(school.sent(order)).toHaveLength(1)

  // Also after the letter has been read.
  await tap('查看')
  await sees(/家长签名/)
  await pressBack()
  // Having read the letter does not open the way to another purchase: the form still says that the
  // child is insured.
  await tap('下一步')
  await sees('投保成功')
  await tap('取消')
})

test('a letter that cannot be loaded is not signed; the signature confirmed shows again', async () => {
  await openFirst()
  await fillFirst()
  await tap('下一步')
  school.next(`${parameters}/school_insurance_template`, { refuse: '暂无信件模板' })
  await tap('《致家长的一封信》')
  await sees('暂无信件模板')
  // Without its text the letter offers neither signing nor confirming.
  expect(page().queryByText('签名')).toBeNull()
  expect(page().queryByText('确定提交')).toBeNull()
  await tap('加载失败，点击重试')
  await sees('尊敬的沈 50% & "x"：')

  await draw()
  // The picture is refused, so the letter counts as unsigned and the payment still asks for a
  // signature.
  school.next(upload, { refuse: '图片无法识别' })
  await tap('确定提交')
  await sees('图片无法识别')
  await tap('确认交费')
  await sees(signFirst)

  const data = { template: '<p>{sign_name}</p>', state: 0 }
  school.next(`${parameters}/school_insurance_template`, { data })
  await tap('《致家长的一封信》')
  // The drawing outlives the refused upload, so it can be confirmed without signing again.
  await waitFor(() => expect(page().getAllByRole('img')).toHaveLength(2))
  await tap('确定提交')
  await waitFor(() => expect(page().getByRole('checkbox').getAttribute('aria-checked')).toBe('true'))
  // The refused upload and the accepted one. The count stays the same below, because a new drawing
  // that is left unconfirmed is not uploaded.
  expect(school.sent(upload)).toHaveLength(2)

  // Drawn again, but not confirmed: the first one stays.
  await tap('《致家长的一封信》')
  await draw()
  await pressBack()
  await tap('确认交费')
  await sees('微信支付成功')
  expect(school.sent(upload)).toHaveLength(2)
})

test.each([
  ['first', '请填写学生姓名', '请填写学生身份证号'],
  ['second', '请输入学生姓名', '请输入身份证号'],
])('the %s form offers the letter of a child who is insured', async (which, nameField, numberField) => {
  await (which === 'first' ? openFirst() : openSecond())
  const { name, id_card_number } = insuredOne()
  // The first of the fields is the child's; the second form uses the same placeholder for the
  // guardian's number.
  const field = (place: string) => page().getAllByPlaceholderText<HTMLInputElement>(place)[0]!
  const enter = () => {
    fireEvent.input(field(nameField), { target: { value: name } })
    fireEvent.input(field(numberField), { target: { value: id_card_number } })
    // Leaving the number field starts the question whether the child is insured, so both values
    // have to be there before.
    fireEvent.blur(field(numberField))
  }
  enter()
  await sees(`${name}已完成投保，点击查看致家长的一封信`)
  await tap('查看')
  await arrive('/pages/insure/collection/agreement')
  await sees(/家长签名/)
  // The letter of an insured child is there to be read, not to be signed again.
  expect(page().queryByText('确定提交')).toBeNull()

  await pressBack()
  // Back from the letter, the first form keeps the child but stays silent until the number is
  // entered again. The second one speaks up by itself.
  if (which === 'first') {
    await seesNot('投保成功')
    expect(field(nameField).value).toBe(name)
    enter()
  }
  await sees('投保成功')
  await tap('取消')
  // Joined, the two values are empty only if both fields are.
  await waitFor(() => expect(field(nameField).value + field(numberField).value).toBe(''))
})

test('WeChat says who pays, once for each code', async () => {
  await openApp()
  school.next(account, { refuse: '支付账户未开通' })
  await openApp('/pages/insure/collection2/info2', { keep: true })
  await sees('支付账户未开通')
  await tap('加载失败，点击重试')
  await waitFor(() => expect(leave).toHaveBeenCalled())
  // Encoded as a whole, because its own `#` would otherwise cut off the rest of the query and
  // collide with `#wechat_redirect`.
  const back = encodeURIComponent(`${location.origin}/#/pages/insure/collection2/info2`)
  expect(leave.mock.lastCall![0]).toBe(
    `${location.origin}/services/wechat/connect/oauth2/authorize?appid=wx2840000000000279&redirect_uri=${back}` +
      '&response_type=code&scope=snsapi_base&state=1#wechat_redirect',
  )

  const code = school.school.purchases.newCode()
  history.replaceState(null, '', `/?code=${code}&state=1`)
  // The code is spent although its answer failed. Opening the page again with the same code must
  // therefore lead to WeChat for a new one.
  school.next(`${parameters}/pay_open_id`, { refuse: '系统繁忙' })
  await openApp('/pages/insure/collection2/info2', { keep: true })
  await sees('参数获取失败，请刷新重试')
  await sees('基本信息')

  leave.mockClear()
  await openApp('/pages/insure/collection2/info2', { keep: true })
  await waitFor(() => expect(leave).toHaveBeenCalled())

  history.replaceState(null, '', `/?code=${school.school.purchases.newCode()}&state=1`)
  await openApp('/pages/insure/collection2/info2', { keep: true })
  await waitFor(() => expect(storage.get('openIds')).toMatch(/^o/))
})

test('the first way begins at the insurance service, and only with its word on the guardian', async () => {
  await openApp('/pages/insure/collection/info')
  await waitFor(() => expect(leave).toHaveBeenCalled())
  const { pathname, searchParams } = left()
  expect(pathname).toBe('/services/sso-insure/in/pay/op_id')
  // The school travels as a string inside base64-coded JSON, not as a plain parameter.
  expect(atob(searchParams.get('json_data')!)).toBe('{"school_id":"284"}')

  // Something that cannot be decoded is reported as a bad link instead of opening an empty form.
  await openApp('/pages/insure/collection/infoKind?yktInfo=damaged')
  await sees('链接无效，请重新打开')
})

test('the second payment tests the fields of the child once more', async () => {
  // The child's name is absent and the identity number is wrong, as in a form that was never
  // checked.
  const form = {
    school_id: 284,
    insurance_id: 5211,
    student_id_card: '1',
    student_class: '1班',
    level_id: 71,
  }
  for (const way of ['collection/payment', 'collection2/payment2']) {
    await openApp()
    put({ openIds: 'guardian' })
    await openPage(`/pages/insure/${way}`, { obj: form })
    await signLetter()
    await tap('确认交费')
    // The first way orders with these fields all the same; the second stops at the missing name.
    if (way === 'collection/payment') await waitFor(() => expect(school.sent(order)).toHaveLength(1))
    else await sees('请填写学生姓名')
  }
  // Opening the app without `keep` starts a new school, so both counts concern only the second
  // way.
  expect(school.sent(order)).toHaveLength(0)
  expect(school.sent(insured)).toHaveLength(0)
})

test('developers try each step of a payment', async () => {
  await openApp('/pages/insure/testH5Pay')
  expect(school.sent()).toHaveLength(0)
  await tap('测试生成订单')
  await waitFor(() => expect(school.sent(order)[0]?.params).toMatchObject({ open_id: '', level_id: 1084 }))
  // The page shows what the order answers in full, with the extra field that a real payment would
  // not pass on to WeChat.
  school.next(order, { data: { payinfo: { appId: 'wx1', more: 'x' } } })
  await tap('测试生成订单')
  await sees('订单支付参数:{"appId":"wx1","more":"x"}')
  word = 'cancel'
  await tap('测试支付')
  await sees('支付响应:{"err_msg":"get_brand_wcpay_request:cancel"}')
})
