import { randomUUID } from 'node:crypto'
import { Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

/** A phone number that may sign in. Its id is `app_user_id`. */
interface Account {
  id: number
  phone: string
  identities: Identity[]
  /** Whom a sign-in starts as; nobody until a new account has said whether it is staff or family. */
  startsAs?: Identity
  openid?: string
}

/** One of the people an account can act as. Its id is `app_user_relevance_id`. */
interface Identity {
  id: number
  type: 'staff' | 'student'
  staff?: Staff
  student?: Student
}

/** Somebody who registers for a post and has no account yet. */
export interface Applicant {
  id: number
  name: string
  phone: string
}

/** One sign-in on one phone. Renewed and switched tokens belong to the sign-in they came from. */
interface SignIn {
  account?: Account
  applicant?: Applicant
  device_id: string
  /** The account has signed in again elsewhere since. */
  replaced: boolean
}

interface Token {
  text: string
  signIn: SignIn
  identity?: Identity
  expired: boolean
  renewed: boolean
}

const smsCode = '1234'

export function makeSignIns({ staff, students }: School) {
  const accounts: Account[] = []
  const applicants: Applicant[] = []
  const tokens = new Map<string, Token>()
  let lastIdentity = 6100

  const byPhone = (phone: unknown) => accounts.find((account) => same(account.phone, phone))

  function open(phone: string) {
    const account: Account = { id: 8001 + accounts.length, phone, identities: [] }
    accounts.push(account)
    return account
  }
  function addIdentity(account: Account, identity: Omit<Identity, 'id'>) {
    const added = { id: ++lastIdentity, ...identity }
    account.identities.push(added)
    account.startsAs ??= added
    return added
  }

  /** From now on the phone number signs in as this member of staff, also that of a parent. */
  function enrol(person: Staff) {
    const account = byPhone(person.phone) ?? open(person.phone)
    account.startsAs = addIdentity(account, { type: 'staff', staff: person })
  }

  for (const person of staff.all) if (person.user_id) enrol(person)
  for (const student of students.all) {
    if (students.unbound.includes(student)) continue
    const { phone } = student.guardian
    addIdentity(byPhone(phone) ?? open(phone), { type: 'student', student })
  }
  byPhone('13800000004')!.startsAs = undefined

  function give(signIn: SignIn, identity?: Identity) {
    const token: Token = { text: randomUUID(), signIn, identity, expired: false, renewed: false }
    tokens.set(token.text, token)
    return token
  }

  /** What every sign-in and change of identity answers. */
  function answer({ text, signIn, identity }: Token) {
    return {
      access_token: text,
      type: kind(identity),
      app_user_id: signIn.account?.id,
      app_user_info: { id: signIn.account?.id, phone: signIn.account?.phone },
      is_menu: 0,
    }
  }

  function signIn(account: Account, device_id = '', identity = account.startsAs) {
    for (const { signIn } of tokens.values()) if (signIn.account === account) signIn.replaced = true
    return answer(give({ account, device_id, replaced: false }, identity))
  }

  function checkCode(code: unknown) {
    if (!same(code, smsCode)) throw new Refusal('验证码错误')
  }

  /** An applicant is known by name and phone; the first time opens their record. */
  function applicant(name: string, phone: string) {
    let known = applicants.find((one) => one.phone === phone && one.name === name)
    if (!known) applicants.push((known = { id: 9500 + applicants.length, name, phone }))
    return known
  }

  return {
    accounts,
    byPhone,
    applicant,
    checkCode,
    enrol,
    signIn,

    /** For the start-up print. */
    examples: [
      ...[
        ['13800000001', '班主任、语文组组长，也是两个孩子的家长'],
        ['13800000002', '校长，负责审批'],
        ['13800000003', '一个孩子的家长'],
        ['13800000004', '尚未选择身份的新账号'],
        ['13800000005', '语文组教师，不带班'],
        [staff.personnelOfficer!.phone, '人事专员，审核入职登记'],
      ].map(([phone, what]) => {
        const { staff, student } = byPhone(phone)!.identities[0]
        return { phone, name: staff?.name ?? student!.guardian.name, what }
      }),
    ],
    /** Children on file whom no account has bound, to try the binding with. */
    unboundChildren: students.unbound.map(({ name, id_card_number }) => ({ name, id_card_number })),

    isValid: (text: string) => tokens.has(text) && !tokens.get(text)!.expired,

    expireTokens() {
      for (const token of tokens.values()) token.expired = true
    },

    /** A new token for an expired one, once; nothing when it cannot be renewed. */
    renew(text: string) {
      const token = tokens.get(text)
      if (!token || (token.expired && token.renewed)) return undefined
      if (!token.expired) return { is_token: true, token: text }
      token.renewed = true
      return { is_token: false, token: give(token.signIn, token.identity).text }
    },

    /** The same sign-in goes on as somebody else of its account. */
    switchTo: (text: string, identity: Identity) => answer(give(tokens.get(text)!.signIn, identity)),

    signOut(text: string) {
      const ended = tokens.get(text)?.signIn
      for (const [key, { signIn }] of tokens) if (signIn === ended) tokens.delete(key)
    },

    /** 1: carry on; 2: signed in on another phone since; 3: this phone is not known yet. */
    deviceState(text: string, device_id: unknown) {
      const current = tokens.get(text)!.signIn
      if (current.replaced) return 2
      current.device_id ||= String(device_id ?? '')
      return current.device_id ? 1 : 3
    },
    rememberDevice(text: string, device_id: unknown) {
      tokens.get(text)!.signIn.device_id ||= String(device_id ?? '')
    },

    bind(account: Account, name: unknown, number: unknown, isDefault: boolean) {
      const student = students.byCard(name, number)
      if (!student) throw new Refusal('未找到该学生，请核对姓名和证件号')
      if (account.identities.some((identity) => identity.student === student)) {
        throw new Refusal('该学生已绑定，请勿重复添加')
      }
      const added = addIdentity(account, { type: 'student', student })
      // Staff go on signing in as staff, whichever child is their default.
      if (isDefault && account.startsAs?.student) account.startsAs = added
      return added
    },

    unbind(account: Account, ids: string[]) {
      account.identities = account.identities.filter(
        ({ id, student }) => !student || !ids.includes(String(id)),
      )
      if (!account.identities.includes(account.startsAs!)) account.startsAs = account.identities[0]
    },

    apply: (name: string, phone: string) =>
      give({ applicant: applicant(name, phone), device_id: '', replaced: false }).text,

    /** Who calls with this token. Asking for a role that they do not have refuses the call. */
    me(text: string) {
      const token = tokens.get(text)
      const { account } = token?.signIn ?? {}
      // Once a child is unbound, its token stands for nobody but the account.
      const identity = account?.identities.find((one) => one === token!.identity)
      return {
        /** 1: identity not chosen yet, 2: staff, 3: student or parent. */
        type: kind(identity),
        identity,
        get account() {
          return account ?? missing('请先登录')
        },
        get staff() {
          return identity?.staff ?? missing('请切换到教职工身份')
        },
        get student() {
          return identity?.student ?? missing('请先绑定学生')
        },
        get applicant() {
          return token?.signIn.applicant ?? missing('请先进行入职登记')
        },
      }
    },
  }
}

const kind = (identity?: Identity) => (!identity ? 1 : identity.type === 'staff' ? 2 : 3)

function missing(message: string): never {
  throw new Refusal(message)
}

export type SignIns = ReturnType<typeof makeSignIns>
