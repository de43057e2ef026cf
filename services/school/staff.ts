import dayjs from 'dayjs'
import { type Params, Refusal, same } from '../http.ts'
import type { Department } from './departments.ts'
import type { School } from './index.ts'
import { identityNumber, inventedName } from './names.ts'

interface Post {
  id: number
  name: string
  /** 1 teaching, 2 administration, 3 services. */
  type: 1 | 2 | 3
}

/** A member of staff. The three ids of one person differ, so that a mix-up shows. */
export interface Staff {
  /** The record's id, as lists of staff give it. */
  id: number
  teacher_id: number
  /** The id of the system user: approvals, signatures and the people pickers go by it. 0 without an account. */
  user_id: number
  name: string
  phone: string
  sex: 1 | 2
  id_card_number: string
  birth_date: string
  entry_date: string
  /** The staff number; none in the services. */
  code: string
  /** 1 works here, 2 is leaving, 3 is on probation. */
  state: 1 | 2 | 3
  /** What is on record about their leaving. */
  resignation: Params
  /** What they may do beyond others: `is-phone` shows them phone numbers. */
  codes: string[]
  department: Department
  post: Post
  /** The subject taught; none for staff who do not teach. */
  subject: string
  /** Heads their department. */
  leads: boolean
  /** A picture address as the app saved it; empty for the default picture. */
  avatar: string
  sign_img: string
  sign_type: 1 | 2
}

export const subjects = ['语文', '数学', '英语', '科学', '音乐', '体育', '美术', '道德与法治', '书法'].map(
  (name, i) => ({
    id: 51 + i,
    name,
  }),
)

/** The people to sign in as, before sixty colleagues: phone, name, department, post, subject, head or not. */
const known: [string, string, string, string, string, boolean][] = [
  ['13800000001', '林之远', '语文组', '语文组组长', '语文', true],
  ['13800000002', '江晚晴', '校长办公室', '校长', '', true],
  ['13800000005', '叶轻舟', '语文组', '语文教师', '语文', false],
  ['13800000004', '沈见山', '数学组', '数学教师', '数学', false],
]

const places: [department: string, post: string, subject: string, count: number][] = [
  ['语文组', '语文教师', '语文', 8],
  ['数学组', '数学教师', '数学', 8],
  ['英语组', '英语教师', '英语', 7],
  ['科学组', '科学教师', '科学', 5],
  ['艺体组', '音乐教师', '音乐', 2],
  ['艺体组', '体育教师', '体育', 3],
  ['艺体组', '美术教师', '美术', 2],
  ['低年级组', '年级组长', '道德与法治', 2],
  ['高年级组', '年级组长', '道德与法治', 2],
  ['初中年级部', '年级组长', '道德与法治', 2],
  ['教务处', '教务主任', '', 2],
  ['德育处', '德育主任', '', 2],
  ['人事处', '人事专员', '', 3],
  ['食堂', '厨师', '', 4],
  ['保卫科', '保安', '', 4],
  ['校车队', '司机', '', 3],
  ['总务处', '总务主任', '', 1],
]

const withoutAccount = '13900000162'
const withoutPhoneNumbers = '13800000005'

export function makeStaff({ departments }: School) {
  const all: Staff[] = []
  const posts: Post[] = []

  function postNamed(name: string) {
    let post = posts.find((one) => one.name === name)
    if (!post) {
      const type = /教师|组长/.test(name) ? 1 : /校长|主任|专员/.test(name) ? 2 : 3
      posts.push((post = { id: 121 + posts.length, name, type }))
    }
    return post
  }

  function add(
    phone: string,
    name: string,
    department: string,
    post: string,
    subject: string,
    leads: boolean,
  ) {
    const n = all.length
    const sex = n % 3 === 0 ? 1 : 2
    const birth_date = dayjs(`${1970 + (n % 28)}-03-05`)
      .add((n * 37) % 300, 'day')
      .format('YYYY-MM-DD')
    const place = postNamed(post)
    const person: Staff = {
      id: 301 + n,
      teacher_id: 1201 + n,
      user_id: phone === withoutAccount ? 0 : 5601 + n,
      name,
      phone,
      sex,
      id_card_number: identityNumber(birth_date, sex, n),
      birth_date,
      entry_date: `${2008 + (n % 16)}-08-20`,
      code: place.type === 3 ? '' : `YQ${String(n + 1).padStart(4, '0')}`,
      state: 1,
      resignation: {},
      codes: [phone === withoutPhoneNumbers ? 'is-leave' : 'is-phone'],
      department: departments.named(department),
      post: place,
      subject,
      leads,
      avatar: '',
      sign_img: '',
      sign_type: 2,
    }
    all.push(person)
    return person
  }

  for (const person of known) add(...person)
  for (const [department, post, subject, count] of places) {
    for (let i = 0; i < count; i++) {
      const n = all.length
      const led = all.some((person) => person.leads && person.department.name === department)
      add(`139000001${String(n).padStart(2, '0')}`, inventedName(n + 500), department, post, subject, !led)
    }
  }

  const byUserId = (id: unknown) => all.find((person) => same(person.user_id, id))
  const inDepartment = (department: Department) => all.filter((person) => person.department === department)
  // Two colleagues of one name.
  const [namesake, guard] = ['语文组', '保卫科'].map((name) => inDepartment(departments.named(name)).at(-1)!)
  guard.name = namesake.name

  /** One level of the staff tree: the departments and the people right below one department; 0 is the top. */
  function treeLevel(id: unknown) {
    const department = departments.find(id)
    if (!department) return [branch(departments.root)]
    return [...department.children.map(branch), ...accountsIn(department).map(leaf)]
  }
  /** Only who has an account can be picked. */
  const accountsIn = (department: Department) => inDepartment(department).filter(({ user_id }) => user_id)
  const leaf = (person: Staff) => ({
    id: person.user_id,
    name: person.name,
    type: 'user',
    avatar: person.avatar || null,
    children: [],
  })
  const branch = (department: Department): object => ({
    id: department.id,
    name: department.name,
    type: 'dept',
    avatar: null,
    children: [...department.children, ...accountsIn(department)].map(({ id, name }) => ({ id, name })),
  })

  return {
    all,
    posts,
    principal: all[1],
    /** Checks whoever joins or renews a contract. */
    personnelOfficer: inDepartment(departments.named('人事处'))[0],
    byId: (id: unknown) => all.find((person) => same(person.id, id)),
    byUserId,
    byPhone: (phone: unknown) => all.find((person) => same(person.phone, phone)),
    inDepartment,
    /** Who heads a department; where nobody does, whoever heads the one above. */
    headOf(department: Department | undefined): Staff {
      for (let at = department; at; at = departments.parentOf(at)) {
        const head = inDepartment(at).find((person) => person.leads)
        if (head) return head
      }
      return all[1]
    },
    treeLevel,

    /** Somebody new, on probation; they work where others have the same post. */
    hire(phone: string, { name, post_id, post_type }: Params) {
      const like =
        all.find(({ post }) => same(post.id, post_id)) ??
        all.find(({ post, leads }) => !leads && same(post.type, post_type))!
      const person = add(phone, name, like.department.name, like.post.name, like.subject, false)
      return Object.assign(person, { state: 3, entry_date: dayjs().format('YYYY-MM-DD') } as const)
    },

    /** Gives somebody another department and post, by their ids; every list and figure follows. */
    move(person: Staff, departmentId: unknown, postId: unknown) {
      const department = departments.find(departmentId)
      const post = posts.find(({ id }) => same(id, postId))
      if (!department) throw new Refusal('部门不存在')
      if (!post) throw new Refusal('岗位不存在')
      // Whoever led a department leaves that behind.
      person.leads &&= department === person.department && post === person.post
      Object.assign(person, { department, post })
    },
  }
}
