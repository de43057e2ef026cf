/*
 * Takes a WeChat user from opening the insurance page to paying. op_id redirects to that page with
 * the visitor's data, authorize hands out a code made for the WeChat user, and pay_open_id
 * exchanges such a code for an openid. pay_operation then places the order, and the wechat pay
 * route passes its outcome to purchases. The lists, prices and letters needed in between come from
 * purchases too.
 */
import { type Handler, ok, open, refuse, routes, same } from '../http.ts'
import { openInWeChat, weChatUser } from '../weChat.ts'

/** Insurance for families, sold inside WeChat; nobody signs in for it. */
export default routes(({ classes, purchases }) => {
  // Asks purchases whether it accepts the params before the handler runs, so a refused call never
  // reaches the handler and wrapped routes need not repeat the question.
  const forBuyers = (handler: Handler) =>
    open((call) => (purchases.accepts(call.params) ? handler(call) : refuse('该学校未开通保险交费')))

  return {
    'GET sso-insure /in/pay/op_id': open(({ params, origin, headers }) => {
      // json_data is base64 around JSON. Without it the decoded text falls back to '{}', so
      // parsing still works and school_id is undefined.
      const { school_id } = JSON.parse(Buffer.from(params.json_data ?? '', 'base64').toString() || '{}')
      // Asked by hand because school_id sits inside json_data and not in params itself, where
      // forBuyers looks.
      if (!purchases.accepts({ school_id })) return refuse('该学校未开通保险交费')
      // Base64 can hold +, / and =, which have a meaning in a URL, so the text is also URI-encoded
      // below.
      const yktInfo = Buffer.from(JSON.stringify(purchases.visit(weChatUser(headers)))).toString('base64')
      return openInWeChat(
        `${origin}/#/pages/insure/collection/infoKind?yktInfo=${encodeURIComponent(yktInfo)}`,
      )
    }),
    'GET wechat /connect/oauth2/authorize': open(({ params, headers }) =>
      same(params.appid, purchases.account.app_id) && params.scope === 'snsapi_base'
        ? openInWeChat(params.redirect_uri, {
            code: purchases.newCode(weChatUser(headers)),
            state: params.state,
          })
        : refuse('公众号参数错误'),
    ),
    'POST wechat /pay': open(({ params, origin, headers }) =>
      ok(purchases.pay(params.order, params.isPaid, origin, weChatUser(headers))),
    ),

    'GET sso-insure /insurance/payParameter/level_list': forBuyers(() =>
      ok(
        [...new Set(classes.all.map(({ grade }) => grade))].map(({ id, name }) => ({ id, alias_name: name })),
      ),
    ),
    'GET sso-insure /insurance/payParameter/school_insurance_list': forBuyers(() =>
      ok(purchases.sold.map(({ id, name }) => ({ id, name }))),
    ),
    'GET sso-insure /insurance/payParameter/insurance_price': open(({ params }) =>
      ok(purchases.sold.filter(({ id }) => same(id, params.insurance_id)).flatMap(purchases.premiums)),
    ),
    'GET sso-insure /insurance/payParameter/school_pay_company': forBuyers(() => ok(purchases.ways)),
    'GET sso-insure /insurance/payParameter/pay_info': forBuyers(() => ok(purchases.account)),
    'GET sso-insure /insurance/payParameter/pay_open_id': open(({ params }) =>
      same(params.account_id, purchases.account.id)
        ? ok({ openid: purchases.exchange(params.code) })
        : refuse('支付账户不存在'),
    ),
    'GET sso-insure /insurance/payParameter/dictionaries_list': open(() => ok(purchases.fields)),
    'GET sso-insure /insurance/payParameter/school_insurance_verify': forBuyers(({ params }) =>
      purchases.sold.some(({ id }) => same(id, params.insurance_id))
        ? ok()
        : refuse('请选择本校可投保的保险'),
    ),
    'GET sso-insure /insurance/payParameter/school_insurance_template': forBuyers(({ params }) =>
      ok({ template: purchases.letter(params) }),
    ),
    'GET sso-insure /insurance/payParameter/verify_other': open(({ params, origin }) => {
      // Having no signed letter is an ordinary answer here: state 2 instead of 1, and no refusal.
      const template = purchases.signedLetter(params, origin)
      return ok({ state: template ? 1 : 2, template: template ?? '' })
    }),
    'POST sso-insure /insurance/payOrder/pay_operation': forBuyers(({ params }) =>
      ok({ payinfo: purchases.order(params) }),
    ),
  }
})
