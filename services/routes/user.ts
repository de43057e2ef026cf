/*
 * Signs people in, switches between the identities of an account and serves the own file,
 * certificates and contracts. An account can hold several identities, of staff or of students.
 * Signing in finds the account first, then in most ways an identity, and hands them to `signIns`,
 * which answers for the token. The handlers wrapped in `open` do without `me`; the others start
 * from it or from their parameters.
 */
import {
  type Call,
  expired,
  list,
  ok,
  open,
  paged,
  refuse,
  Refusal,
  routes,
  same,
  type Params,
} from '../http.ts'
import { userRecord } from '../school/people.ts'

export default routes((school) => {
  const { signIns, students } = school

  /** Families sign in with the child's name and number; the account is the one that has the child. */
  function signInStudent({ name, id_card_number, openid, is_bind }: Params) {
    const student = students.byCard(name, id_card_number)
    if (!student) throw new Refusal('姓名或身份证号不正确')
    // Without the test of `openid` itself, a request that has none would match the first account
    // that has none either.
    const known = signIns.accounts.find((account) => openid && account.openid === openid)
    const account = known ?? signIns.accounts.find((one) => one.identities.some((i) => i.student === student))
    if (!account) throw new Refusal('该学生尚未绑定家长，请先用手机号登录')
    let identity = account.identities.find((one) => one.student === student)
    // This can only happen on an account found by `openid`, since the other lookup finds accounts
    // that already have the child. Without `is_bind` the request is refused below.
    if (!identity && is_bind) identity = signIns.bind(account, name, id_card_number, false)
    if (!identity) throw new Refusal('该学生未绑定到当前账号')
    // Stored after all checks, so a refused sign-in does not tie the `openid` to an account.
    if (openid) account.openid = openid
    return signIns.signIn(account, '', identity)
  }

  /** An account may change its own identities only. */
  function own(me: { account: { identities: { id: number }[] } }, id: unknown) {
    // An id that is not on the account gives -1; indexing with it yields undefined, which the
    // caller turns into a refusal.
    return me.account.identities.findIndex((identity) => same(identity.id, id))
  }

  /** Everybody has a file of their own, and sees no other. */
  function owner({ params, me }: Call) {
    // `teacher_id` goes before `id` when both are sent. A mismatch throws, so callers can pass the
    // result straight on.
    if (!same(params.teacher_id ?? params.id, me.staff.teacher_id)) throw new Refusal('只能查看本人的档案')
    return me.staff
  }

  return {
    'POST dev /api/Auth/sendCode': open(({ params: { mobile } }) =>
      /^1\d{10}$/.test(mobile) ? ok(null, '验证码已发送') : refuse('请输入正确的手机号'),
    ),

    'POST dev /api/Auth/login': open(({ params }) => {
      // A request without a phone takes the way of the families.
      if (!params.phone) return ok(signInStudent(params))
      const account = signIns.byPhone(params.phone)
      if (!account) return refuse('该手机号未登记，请联系学校')
      // The result is not looked at, so a wrong code has to throw to stop the sign-in.
      signIns.checkCode(params.code)
      return ok(signIns.signIn(account, params.device_id), '登录成功')
    }),

    // Without a body this renews a token; with one it signs in as an account of the list.
    'POST dev /api/Auth/accountTokenLogin': open(({ params, token }) => {
      if (!params.mobile) {
        const renewed = signIns.renew(token)
        return renewed ? ok(renewed) : expired
      }
      const account = signIns.byPhone(params.mobile)
      // Only identities of staff are matched by name; an account without a matching one is
      // answered like an unknown phone.
      const identity = account?.identities.find(({ staff }) => staff && staff.name === params.name)
      return account && identity ? ok(signIns.signIn(account, '', identity)) : refuse('账号不存在')
    }),

    'POST dev /api/Auth/getAccountList': ({ me }) =>
      ok(
        me.account.identities.map(({ id, staff, student }) => ({
          id,
          name: staff?.name ?? student?.name,
          phone: staff?.phone ?? '',
          id_card_number: student?.id_card_number ?? '',
          is_student: student ? 1 : 2,
          is_check: id === me.identity?.id ? 1 : 2,
          is_menu: 0,
        })),
      ),

    'POST dev /api/Auth/is_wx': open(({ params: { openid } }) =>
      ok({ is_wx: signIns.accounts.some((account) => account.openid === openid) ? 1 : 0, is_menu: 0 }),
    ),

    'POST dev /system/userDevice/save': ({ params, token }) => {
      signIns.rememberDevice(token, params.device_id)
      return ok()
    },

    'GET dev /api/teacherInfo/find': ({ me }) => ok(userRecord(school, me)),

    'POST dev /api/Auth/confirmLoginType': ({ params, me, token }) => {
      const { account } = me
      // Type 1 takes the first staff identity of the account. Any other type binds the child named
      // in the request and goes on with the identity that `bind` returns.
      const identity = same(params.type, 1)
        ? account.identities.find(({ staff }) => staff)
        : signIns.bind(account, params.name, params.id_card_number, same(params.is_default, 1))
      if (!identity) return refuse('该手机号没有教职工档案，请联系学校')
      // Kept on the account itself, whereas the switch below is made for the given token.
      account.startsAs = identity
      return ok(signIns.switchTo(token, identity))
    },

    'GET dev /api/Auth/appSwitchAccount': ({ me }) => {
      // Having `staff` decides the type. Unread entries are looked up for students only, and staff
      // get 0.
      const items = me.account.identities.map(({ id, staff, student }) => ({
        id,
        type: staff ? 1 : 2,
        avatar: (staff ?? student)?.avatar,
        teacher: staff ? { name: staff.name, phone: staff.phone } : null,
        student: student && { name: student.name, id_card_number: student.id_card_number, sex: student.sex },
        unread_num: student ? school.dynamics.unread(student).length : 0,
      }))
      // All identities are sent at once, so the page numbers are fixed at 1.
      return ok({ items, pageInfo: { total: items.length, currentPage: 1, totalPage: 1 } })
    },

    'POST dev /api/Auth/appSwitchAccountChop': ({ params, me, token }) => {
      const identity = me.account.identities[own(me, params.id)]
      return identity ? ok(signIns.switchTo(token, identity)) : refuse('该身份不存在')
    },

    'POST dev /api/Auth/appSwitchAccountSave': ({ params, me }) => {
      const { name, id_card_number, is_default } = params
      if (!name || !id_card_number) return refuse('请填写学生姓名和证件号')
      signIns.bind(me.account, name, id_card_number, same(is_default, 1))
      return ok(null, '添加成功')
    },

    'DELETE dev /api/Auth/appSwitchAccountDelete': ({ params, me }) => {
      // `ids` may be a single id or an array: 7 and [7] both become ['7'].
      signIns.unbind(me.account, [params.ids].flat().map(String))
      return ok(null, '解绑成功')
    },

    'GET dev /api/teacherInfo/add_header': ({ params }) => ok(school.forms.layout(params.page_id)),
    'GET dev /api/teacherInfo/teacher_find': (call) => ok(school.profiles.of(owner(call))),
    'PUT dev /api/teacherInfo/update': ({ params, me }) => {
      school.profiles.change(me.staff, params)
      return ok()
    },

    'GET dev /api/teacherInfo/file_list': ({ me }) => ok(school.certificates.of(me.staff)),
    'POST dev /api/teacherInfo/file_update': ({ params, me }) => {
      const { file_id, img_id, path_img } = params
      // An `img_id` means removal, and the other two fields are then ignored.
      if (img_id) school.certificates.remove(me.staff, img_id)
      else school.certificates.add(me.staff, file_id, path_img)
      return ok()
    },
    'POST dev /api/teacherInfo/file_update_whole': ({ params, me }) => {
      school.certificates.replace(me.staff, params.list)
      return ok()
    },

    'GET dev /work/contract/user_content': (call) => {
      // The first contract that has left the state 未开始 is taken, so the order in which `of`
      // returns them matters.
      const current = school.contracts.of(owner(call)).find(({ labor_state }) => labor_state !== '未开始')
      return ok(current ? { contract_pdf: current.labor_path } : null)
    },
    'GET dev /work/contract/user_contract_list': (call) => {
      const contracts = school.contracts.of(owner(call), list(call.params.labor_kind))
      // A plain list, which does not say how many pages there are.
      return ok((paged(contracts, call.params).data as { items: unknown[] }).items)
    },

    'GET dev /work/teacherExam/addHeader': ({ params }) => ok(school.forms.layout(params.page_id)),

    'POST dev /work/teacherExam/entry': open(({ params: { phone, name, code } }) => {
      if (!name || !phone) return refuse('请填写姓名和手机号')
      // Has to come before `apply`, which supplies the token; here too a wrong code must throw.
      signIns.checkCode(code)
      return ok({ token: signIns.apply(String(name), String(phone)) }, '登录成功')
    }),
  }
})
