/*
 * Keeps which students are insured and the claims made for them, and fills both with examples when
 * the school is made. The policies of a student decide which insurances a claim may name. A claim
 * starts as a draft, is sent with change, and is then approved or rejected. No timer does that:
 * sending notes when the review is due, and the next read carries it out, so claims must be read
 * through reviewed or find, not from the array. Policies and claims belong to one school, while
 * the insurers and insurances are shared tables of the module.
 */
import dayjs from 'dayjs'
import { type Params, Refusal, same } from '../http.ts'
import { escapeText } from './files.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

interface Document {
  file_id: number
  name: string
  is_required: 0 | 1
  explain: string
  is_up: 0 | 1
}
interface ClaimType {
  id: number
  name: string
  relevance: Document[]
}
interface Insurer {
  id: number
  name: string
  types: ClaimType[]
}
interface Insurance {
  id: number
  name: string
  insurer: Insurer
}
/** What covers a student: an insurance bought through the school, or one that the family has elsewhere. */
interface Policy {
  student: Student
  /** none: outside the school, with pictures of the policy */
  insurance?: Insurance
  /**
   * Empty for an insurance through the school.
   */
  picture: string[]
  /**
   * Both dates are written YYYY-MM-DD, so comparing them as strings compares them in time. The end
   * is the last day covered.
   */
  start: string
  end: string
}

interface Claim {
  id: number
  student: Student
  insurance: Insurance
  type: ClaimType
  content: string
  danger_at: string
  remark: string
  files: { file_id: number; img: string }[]
  /**
   * 1 sent, 2 still a draft
   */
  is_submit: 1 | 2
  /** 1 waits, 2 approved, 3 rejected; 0 until it is sent */
  audit_state: 0 | 1 | 2 | 3
  audit_state_msg: string
  audit_state_at: string
  created_at: string
  updated_at: string
  /** the time of the review; nobody reviews the examples */
  due?: number
}

/**
 * Milliseconds between sending a claim and its review.
 */
const PAUSE = 30_000
const moment = (at = Date.now()) => dayjs(at).format('YYYY-MM-DD HH:mm:ss')

/**
 * Without the last two arguments a paper is required and is_up is 0, as for 5264. Note that
 * is_required comes before is_up here.
 */
const paper = (
  file_id: number,
  name: string,
  explain: string,
  is_required: 0 | 1 = 1,
  is_up: 0 | 1 = 0,
): Document => ({ file_id, name, is_required, explain, is_up })

const insurers: Insurer[] = [
  {
    id: 279,
    name: '云朵保险',
    types: [
      {
        id: 5241,
        name: '意外门诊',
        relevance: [
          paper(5261, '诊断证明', '须有医院盖章，盖章清晰可见', 1, 1),
          paper(5262, '医疗费用发票', '须为发票原件的照片，提交后请保留原件', 1, 1),
          paper(5263, '检查报告', '如拍片、化验等，没有可不上传', 0),
        ],
      },
      {
        id: 5242,
        name: '住院医疗',
        relevance: [
          paper(5264, '出院小结', '须写明入院和出院日期'),
          paper(5265, '费用清单', '医院打印的费用明细', 0),
        ],
      },
      { id: 5243, name: '住院津贴', relevance: [] },
    ],
  },
  {
    id: 283,
    name: '小伞保险',
    types: [
      {
        id: 5251,
        name: '校园意外',
        relevance: [
          paper(5271, '门诊病历', '须写明受伤经过', 1, 1),
          paper(5272, '事故说明', '由班主任或家长书写，没有可不上传', 0),
        ],
      },
      { id: 5252, name: '骨折补贴', relevance: [paper(5273, '诊断证明', '须有医院盖章')] },
    ],
  },
]
const insurances: Insurance[] = [
  { id: 5211, name: '云朵学生平安险', insurer: insurers[0] },
  { id: 5212, name: '云朵住院医疗险', insurer: insurers[0] },
  { id: 5221, name: '小伞校园意外险', insurer: insurers[1] },
]
/**
 * The gap skips the second insurance, which no example policy uses.
 */
const [safety, , accidents] = insurances

const reasons = [
  '课间奔跑摔倒，膝盖擦伤',
  '体育课扭伤脚踝',
  '发烧住院三天',
  '手指被门夹伤',
  '放学路上骑车摔倒',
]
const approval = '资料齐全，同意理赔'
const rejection = '请在备注中写明就诊医院和就诊日期'

/** Who is insured and how, and what insurers are asked to pay. */
export function makeInsurance({ calendar, files, students }: School) {
  const policies: Policy[] = []
  const claims: Claim[] = []
  // Raised before use, so the first claim gets 5801. A counter, unlike the length of the list,
  // never hands out the id of a removed claim again.
  let lastClaim = 5800

  const year = { start: `${calendar.year.begins}-09-01`, end: `${calendar.year.begins + 1}-08-31` }
  // The title goes into the text of an SVG, so it is escaped. What files.add returns serves as the
  // picture.
  const drawn = (path: string, title: string) =>
    files.add(
      `insurance/${path}.svg`,
      'image/svg+xml',
      () =>
        `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 400"><rect width="300" height="400" fill="#fff"/><text x="150" y="60" font-size="22" text-anchor="middle">${escapeText(title)}</text><path d="M40 110h220M40 150h220M40 190h160M40 270h220M40 310h120" stroke="#c9cdd4" stroke-width="6"/></svg>`,
    )

  // Worked out on every call because today moves on. A policy that ends today still counts, and
  // the start is not looked at.
  const covering = (student: Student) => {
    const today = dayjs().format('YYYY-MM-DD')
    return policies.filter((policy) => policy.student === student && policy.end >= today)
  }
  /** The insurances through the school: only those are claimed for with its help. */
  const of = (student: Student) => covering(student).flatMap(({ insurance }) => insurance ?? [])

  /** Covers a student for a year from the next day on. */
  const insure = (student: Student, insurance: Insurance) =>
    void policies.unshift({
      student,
      insurance,
      picture: [],
      start: dayjs().add(1, 'day').format('YYYY-MM-DD'),
      end: dayjs().add(1, 'year').format('YYYY-MM-DD'),
    })

  for (const [n, student] of students.all.entries()) {
    // Every fifth family is still without insurance, and every fifth has one of its own.
    const kind = students.unbound.includes(student) ? 0 : n % 5
    if (kind === 3) continue
    // Such a student is covered but has no insurance to claim on, since the policy names none.
    if (kind === 4) {
      const picture = [drawn('policy-1', '少儿保险单'), drawn('policy-2', '保障范围')]
      policies.push({ student, picture, ...year })
    } else {
      policies.push({ student, insurance: safety, picture: [], ...year })
      // Pushed after safety, so the first insurance of any example student is safety. The example
      // claims below count on that.
      if (kind === 0) policies.push({ student, insurance: accidents, picture: [], ...year })
    }
  }

  // The claim is spread last, so the examples can replace the defaults of a draft. New claims go
  // to the front.
  function add(
    claim: Pick<Claim, 'student' | 'insurance' | 'type' | 'content' | 'danger_at' | 'remark' | 'files'> &
      Partial<Claim>,
  ) {
    const now = moment()
    claims.unshift({
      id: ++lastClaim,
      is_submit: 2,
      audit_state: 0,
      audit_state_msg: '',
      audit_state_at: '',
      created_at: now,
      updated_at: now,
      ...claim,
    })
  }

  // Both classes of the teacher to sign in as have claims of every kind, the first one more than show at a time.
  for (const [place, { id }] of [students.all[0].class, students.unbound[0].class].entries()) {
    const insured = students.inClass(id).filter((student) => of(student).length)
    // 28 claims for the first class and 4 for the second. i % 4 of 0, 1, 2, 3 gives the states 3,
    // 2, 1, 0.
    for (let i = 0; i < (place ? 4 : 28); i++) {
      const audit_state = (3 - (i % 4)) as Claim['audit_state']
      // Steps through the class by threes. At least one insured student is needed, or the
      // remainder is NaN and nobody is found.
      const student = insured[(i * 3) % insured.length]
      const [insurance] = of(student)
      // Within bounds because the insurance is safety, whose insurer has three types.
      const type = insurance.insurer.types[i % 3]
      // Later claims are newer, which matches adding at the front. The last, i = 27, is three days
      // old, so a review two days after a claim never lies in the future.
      const day = dayjs().subtract(30 - i, 'day')
      const isReviewed = audit_state > 1
      const reviewed_at = day.add(2, 'day').format('YYYY-MM-DD 10:20:00')
      add({
        student,
        insurance,
        type,
        content: reasons[i % reasons.length],
        danger_at: day.subtract(3, 'day').format('YYYY-MM-DD'),
        remark: audit_state === 2 ? '在市儿童医院就诊' : '',
        files: type.relevance
          .filter(({ is_required }) => is_required)
          .map(({ file_id, name }) => ({ file_id, img: drawn(`paper-${file_id}`, name) })),
        is_submit: audit_state ? 1 : 2,
        audit_state,
        audit_state_msg: audit_state === 2 ? approval : audit_state === 3 ? rejection : '',
        audit_state_at: isReviewed ? reviewed_at : '',
        created_at: day.format('YYYY-MM-DD 16:40:00'),
        updated_at: isReviewed ? reviewed_at : day.format('YYYY-MM-DD 16:40:00'),
      })
    }
  }

  /** What a form says about a claim; what it does not name stays. */
  function fromForm(form: Params, student: Student, before?: Claim) {
    // The insurance already on the claim stays allowed even if its policy has ended since.
    const insurances = [...of(student), ...(before ? [before.insurance] : [])]
    const insurance = insurances.find(({ id }) => same(id, form.insurance_id ?? before?.insurance.id))
    if (!insurance) throw new Refusal('该学生没有此保险')
    // Looked up within the chosen insurance. Changing from 5211 to 5221 while keeping type 5241 is
    // refused, as the other insurer has only 5251 and 5252.
    const type = insurance.insurer.types.find(({ id }) => same(id, form.type_id ?? before?.type.id))
    if (!type) throw new Refusal('该保险没有此理赔类型')
    // An empty string clears a field; only a missing or null one keeps the old text.
    const text = (key: 'content' | 'danger_at' | 'remark') => String(form[key] ?? before?.[key] ?? '')
    const files = (form.file_list as Params[] | undefined)?.map(({ file_id, img }) => ({
      file_id: Number(file_id),
      img: String(img),
    }))
    return {
      insurance,
      type,
      content: text('content'),
      danger_at: text('danger_at'),
      remark: text('remark'),
      files: files ?? before?.files ?? [],
    }
  }

  // Approves when the remark holds more than blanks. The times come from due, not from now, so
  // they are right however late the claim is read. Clearing due keeps it from being reviewed
  // twice.
  function review(claim: Claim) {
    const isApproved = !!claim.remark.trim()
    Object.assign(claim, {
      audit_state: isApproved ? 2 : 3,
      audit_state_msg: isApproved ? approval : rejection,
      audit_state_at: moment(claim.due),
      updated_at: moment(claim.due),
      due: undefined,
    })
  }
  /** All claims, once every review whose time has come is done. */
  function reviewed() {
    for (const claim of claims) if (claim.due && claim.due <= Date.now()) review(claim)
    return claims
  }
  function find(id: unknown) {
    const claim = reviewed().find((one) => same(one.id, id))
    if (!claim) throw new Refusal('未找到该理赔')
    return claim
  }

  return {
    insurers,
    insurances,
    policies,
    covering,
    of,
    insure,
    /** The family showed the teacher a policy of its own. */
    addOutside(student: Student | undefined, { picture, insurance_start_at, insurance_end_at }: Params) {
      if (!student) throw new Refusal('未找到该学生')
      // Written as a negation so that a missing date is refused too, along with equal ones.
      if (!(insurance_start_at < insurance_end_at)) throw new Refusal('结束时间应晚于开始时间')
      const [start, end] = [String(insurance_start_at), String(insurance_end_at)]
      policies.push({ student, picture: (picture as unknown[]).map(String), start, end })
    },
    claims: reviewed,
    find,
    // Makes a draft, whatever the form says about is_submit; sending takes a call of change.
    file(student: Student | undefined, form: Params) {
      if (!student) throw new Refusal('未找到该学生')
      add({ student, ...fromForm(form, student) })
    },
    /** Corrects a claim, and sends it for review with `is_submit` 1 or when it was rejected. */
    change(form: Params) {
      const claim = find(form.id)
      if (claim.is_submit === 1 && claim.audit_state !== 3) throw new Refusal('该理赔已提交，不能修改')
      // fromForm throws before anything is assigned, so a refused form leaves the claim as it was.
      Object.assign(claim, fromForm(form, claim.student, claim), { updated_at: moment() })
      if (claim.audit_state !== 3 && !same(form.is_submit, 1)) return
      Object.assign(claim, { is_submit: 1, audit_state: 1, due: Date.now() + PAUSE })
    },
    /** False when it has been sent meanwhile. */
    remove(id: unknown) {
      const claim = find(id)
      if (claim.is_submit === 2) claims.splice(claims.indexOf(claim), 1)
      return claim.is_submit === 2
    },
  }
}
