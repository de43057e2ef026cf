/*
 * Plays the insurer's shop and WeChat's side of a payment, with orders, codes and signed letters
 * kept in memory. A code from newCode is exchanged for an open id, order checks the form and
 * returns the payment data, and pay finds the order again by that data. A successful payment
 * insures the child and stores the letter with the guardian's signature, which signedLetter later
 * returns. Whether an order is still open is not stored but follows from the child having no
 * insurance yet.
 */
import { randomUUID } from 'node:crypto'
import { type Params, Refusal, same } from '../http.ts'
import { escapeText } from './files.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

interface Order {
  student: Student
  form: Params
  price: string
  /** what WeChat has to be handed, as it is */
  payinfo: Record<string, string>
}

/** How the insurer's account knows a user of WeChat. */
const openidOf = (user: string) => `o${user}`
/** For whom the purchase pages are made. */
const school_id = 284
const insurance_company_id = 279
/** The insurer's account with WeChat. */
const account = { id: 5301, app_id: 'wx2840000000000279' }
const channels = [
  { id: 5401, name: '微信支付', code: 'WeChat', color: '#07c160' },
  { id: 5402, name: '微信亲属卡', code: 'Family', color: '#f59505' },
]
/**
 * The id is the insurance's id with one more digit, so insurance 12 has premium 120 for 60.00 and
 * 121 for 100.00. More than ten prices would run into the ids of the next insurance.
 */
const premiums = (insurance: { id: number }) =>
  [60, 100].map((price, i) => ({ id: insurance.id * 10 + i, price: price.toFixed(2) }))

const input = (name_code: string, name: string) => ({
  ...{ name, name_code, types_id: 'input', is_required: 1, placeholder: `请填写${name}` },
  ...{ select: [], path_url: '' },
})
/**
 * Starts as an input and replaces what differs. Both school placeholders in the path are sent as
 * literal text; only the list's name is filled in here.
 */
const select = (name_code: string, name: string, list: string) => ({
  ...input(name_code, name),
  types_id: 'select',
  placeholder: `请选择${name}`,
  path_url: `/sso-insure#/insurance/payParameter/${list}?school_id=[school_id]&school_ins_id={{school_id}}`,
})
const fields = [
  select('insurance_id', '保险名称', 'school_insurance_list'),
  input('student_name', '学生姓名'),
  input('student_id_card', '学生身份证号'),
  select('level_id', '年级', 'level_list'),
  input('student_class', '班级'),
  input('guardian_name', '家长姓名'),
  input('guardian_id_card', '家长身份证号'),
  input('guardian_phone', '家长电话'),
]

/** Guardians buy insurance inside WeChat, without an account at the school. */
export function makePurchases({ files, insurance, students }: School) {
  const orders: Order[] = []
  /** WeChat's codes, with the user for whom each can be exchanged once */
  const codes = new Map<string, string>()
  /** the signed letters of those who are insured */
  const letters = new Map<Student, string>()

  // Worked out once, so an insurance added to the list afterwards is not on sale here.
  const sold = insurance.insurances.filter(({ insurer }) => insurer.id === insurance_company_id)
  const picture = (path: string, viewBox: string, content: string) =>
    files.add(
      path,
      'image/svg+xml',
      () => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${content}</svg>`,
    )
  // The colour only serves to draw the icon and is left out of what is sent.
  const ways = channels.map(({ color, ...way }) => ({
    ...way,
    pay_code: way.code.toLowerCase(),
    is_pay: 1,
    icon: picture(
      `pay/${way.id}.svg`,
      '0 0 24 24',
      `<rect width="24" height="24" rx="6" fill="${color}"/><path d="M7 12.5l3.5 3.5L17 9" fill="none" stroke="#fff" stroke-width="2.2" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  }))

  // Leaves {sign_name} in the text, so the same letter can be shown before signing and completed
  // by signed afterwards.
  function letter({ student_name, student_class, guardian_name, insurance_id }: Params) {
    // These texts come from a form and end up in HTML, hence the escaping; a missing one becomes
    // empty.
    const [child, place, guardian] = [student_name, student_class, guardian_name].map((text) =>
      escapeText(String(text ?? '')),
    )
    const name = sold.find(({ id }) => same(id, insurance_id))?.name ?? '学生保险'
    return `<h3>致家长的一封信</h3><p>尊敬的${guardian}：</p>
<p>为了让孩子在校期间多一份保障，学校组织自愿参加的学生保险。您为${place}的${child}选择了“${name}”。</p>
<p>请您仔细阅读保险条款，了解保障范围、免责内容和理赔流程。保险自交费次日起生效，为期一年。</p>
<p>家长签名：{sign_name}</p>`
  }
  const signed = (text: string, address: string) =>
    text.replace('{sign_name}', `<span id="sign_name"><img src="${address}" alt="签名"></span>`)

  // Payment data must match in full: six entries, each equal to the order's. The count rules out
  // extra entries, and an insured child closes all orders for that child, so a second payment
  // finds none.
  const open = (payinfo: Params) =>
    orders.find(
      (order) =>
        !insurance.of(order.student).length &&
        Object.keys(payinfo).length === 6 &&
        Object.entries(order.payinfo).every(([name, value]) => payinfo[name] === value),
    )

  return {
    fields,
    sold,
    ways,
    premiums,
    letter,
    /** Whether the pages may ask for this school and insurer. */
    accepts: (params: Params) =>
      same(params.school_id, school_id) &&
      [undefined, String(insurance_company_id)].includes(params.insurance_company_id?.toString()),
    account,

    /** Who comes from WeChat, as the first form gets to know them. */
    visit: (user = 'guardian') => ({ s_id: school_id, in_id: insurance_company_id, o_id: openidOf(user) }),
    newCode(user = 'guardian') {
      const code = randomUUID()
      codes.set(code, user)
      return code
    },
    // The code is deleted before the answer, so a second exchange of it is refused.
    exchange(code: string) {
      const user = codes.get(code)
      if (!user) throw new Refusal('授权码无效或已使用')
      codes.delete(code)
      return openidOf(user)
    },

    /** The signed letter of a child who is insured through the school. */
    signedLetter({ student_name, student_id_card }: Params, origin: string) {
      // The check character of an identity number may be typed as a small x, so the input is put
      // in capitals first.
      const student = students.all.find(
        ({ id_card_number }) => id_card_number === String(student_id_card).toUpperCase(),
      )
      // The name is optional, but has to match when given. Without an insured child the result is
      // undefined, not a refusal.
      if (!student || (student_name && student.name !== student_name) || !insurance.of(student).length) return
      const { name, guardian } = student
      const form = { student_name: name, student_class: student.class.name, guardian_name: guardian.name }
      const drawn = `<text x="8" y="34" font-size="28" font-style="italic">${guardian.name}</text>`
      // A letter signed at purchase comes first. Other insured children get one made on the spot,
      // with the guardian's name drawn as the signature.
      return (
        letters.get(student) ??
        signed(letter(form), `${origin}/files/${picture(`signed/${student.id}.svg`, '0 0 140 48', drawn)}`)
      )
    },

    // Every check comes before the order is stored, so a refused form leaves nothing behind.
    order(form: Params) {
      const student = students.byCard(form.student_name, form.student_id_card)
      if (!student) throw new Refusal('未找到该学生，请核对姓名和身份证号')
      if (insurance.of(student).length) throw new Refusal('该学生已投保，请勿重复购买')
      if (!form.open_id) throw new Refusal('请在微信中重新打开本页')
      const bought = sold.find(({ id }) => same(id, form.insurance_id))
      // The premium is looked up among those of the chosen insurance only, so a premium id of
      // another one is refused. The price is taken from here and never from the form.
      const premium = bought && premiums(bought).find(({ id }) => same(id, form.insurance_money_id))
      if (!premium || !ways.some(({ id }) => same(id, form.pay_company_id))) throw new Refusal('订单信息有误')
      if (!files.has(form.signature)) throw new Refusal('请家长签字')
      // open compares against exactly these six entries; adding or removing one means changing the
      // count there too.
      const payinfo = {
        appId: account.app_id,
        timeStamp: String(Math.floor(Date.now() / 1000)),
        nonceStr: randomUUID().replaceAll('-', ''),
        package: `prepay_id=wx${orders.length + 1}`,
        signType: 'RSA',
        paySign: Buffer.from(randomUUID()).toString('base64'),
      }
      orders.push({ student, form, price: premium.price, payinfo })
      return payinfo
    },

    /** What WeChat is asked to pay; once it tells that the guardian has paid, the child is insured. */
    pay(payinfo: Params, isPaid: boolean, origin: string, user = 'guardian') {
      const order = open(payinfo)
      if (!order) throw new Refusal('订单不存在或已关闭')
      // The payer has to be the user whose open id was on the order form.
      if (order.form.open_id !== openidOf(user)) throw new Refusal('支付账号与下单账号不一致')
      const { student, form, price } = order
      // An unpaid call only returns the price and leaves the order open for another try.
      if (isPaid) {
        insurance.insure(
          student,
          sold.find(({ id }) => same(id, form.insurance_id))!,
        )
        // The letter is written from the order form, so it shows the names and class as the
        // guardian typed them.
        letters.set(student, signed(letter(form), `${origin}/files/${form.signature}`))
      }
      return { price }
    },
  }
}
