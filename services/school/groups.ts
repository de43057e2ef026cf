/*
 * Keeps the groups, the notices written for them and one copy of a notice per recipient in three
 * arrays held by the object that makeGroups returns. A notice is stored first and gets its copies
 * when it is published; confirming, receipts and the pending count then work on those copies
 * alone. Requests look up their group, notice or copy by id and throw a Refusal if the caller may
 * not act on it. The arrays start out with examples, and ids are counted from what is already
 * there, so the order of the creating calls decides them.
 */
import dayjs from 'dayjs'
import { list, type Params, Refusal, same } from '../http.ts'
import { paper } from './flows/examples.ts'
import type { School } from './index.ts'
import type { Staff } from './staff.ts'

/**
 * Roles 1 and 2 may write notices, but only role 1 may rename a group or alter its members, and a
 * change must leave at least one of them.
 */
export const roles = { 1: '群主', 2: '管理员', 3: '普通人员' }
type Role = keyof typeof roles
interface Member {
  id: number
  staff: Staff
  role: Role
  remarks: string
}
export interface Group {
  id: number
  name: string
  members: Member[]
}
export interface Notice {
  id: number
  group: Group
  /** 1 a text, 2 a file to sign */
  type: 1 | 2
  name: string
  content: string
  by: Staff
  created_at: string
  pdf: string | string[] | null
}
/** What one member has of a notice. The publisher's own is confirmed from the start. */
export interface Copy {
  id: number
  notice: Notice
  staff: Staff
  isDone: boolean
  /**
   * Empty until the copy is confirmed, and possibly afterwards too, as a text notice needs no
   * signature.
   */
  sign: string
  updated_at: string | null
}

const moment = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
const texts = [
  ['教研活动', '周三下午 3:00 在录播室集体备课，请带上第七单元教案。'],
  ['公开课安排', '下周二第二节为公开课，没有课的老师请到场听课。'],
  ['作业检查', '本周五前完成作业批改情况自查 & 互查。'],
  ['听写比赛', '听写比赛正确率达到 95% 的班级 #1 楼大厅集合领奖。'],
  ['教材征订', '请在群里确认下学期所需教辅数量。\n截止时间：周四中午。'],
  ['值日提醒', '课间在走廊值日，留意学生安全？需要请假的老师请提前联系年级组长。'],
] as const

/** Groups of the staff with their notices. */
export function makeGroups({ files, staff }: School) {
  const all: Group[] = []
  const notices: Notice[] = []
  const copies: Copy[] = []
  // One counter serves all groups, so a member id belongs to one group only and change can find
  // the group from the ids alone.
  let lastMember = 24000

  function create(name: string, members: [Staff, Role][]) {
    // The first group gets 23001. Counting by length keeps ids unique as long as no group is taken
    // out of the array.
    const group: Group = { id: 23001 + all.length, name, members: [] }
    all.push(group)
    for (const [person, role] of members) join(group, person, role)
    return group
  }
  // Does not look whether the person is already in the group; add checks that before it calls
  // this.
  const join = (group: Group, person: Staff, role: Role, remarks = '') =>
    void group.members.push({ id: ++lastMember, staff: person, role, remarks })
  const find = (id: unknown) => {
    const group = all.find((one) => same(one.id, id))
    if (!group) throw new Refusal('群组不存在')
    return group
  }
  const roleOf = (group: Group, person: Staff) => group.members.find((one) => one.staff === person)?.role
  // Somebody outside the group has no role at all and is refused in the same way as a member whose
  // role is not allowed.
  const must = (group: Group, person: Staff, ...allowed: Role[]) => {
    const role = roleOf(group, person)
    if (!role || !allowed.includes(role)) throw new Refusal('您没有该群组的操作权限')
  }
  /** A group, for those who are in it. */
  const enter = (id: unknown, person: Staff) => {
    const group = find(id)
    if (!roleOf(group, person)) throw new Refusal('您不在该群组中')
    return group
  }
  // Reads the members as they are now, so a change has to be in place before this can judge it.
  const owned = (group: Group) => {
    if (!group.members.some(({ role }) => role === 1)) throw new Refusal('群组至少需要一名群主')
  }

  /** A notice is written first, and reaches the members once it is confirmed. */
  function write(group: Group, by: Staff, fields: Partial<Notice>, created_at = moment()) {
    // The given fields are spread last and win over the defaults, which describe a text notice
    // without a file.
    const notice: Notice = {
      id: 25001 + notices.length,
      group,
      type: 1,
      name: '',
      content: '',
      by,
      created_at,
      pdf: null,
      ...fields,
    }
    notices.push(notice)
    return notice
  }
  function publish(notice: Notice) {
    // One copy is proof that the notice went out; a second run would give everybody another copy.
    if (copies.some((copy) => copy.notice === notice)) throw new Refusal('该公告已发布')
    // The recipients are the members at this moment. Whoever joins later gets no copy of an older
    // notice.
    for (const { staff: person } of notice.group.members) {
      copies.push({
        id: 27001 + copies.length,
        notice,
        staff: person,
        isDone: person === notice.by,
        sign: '',
        updated_at: null,
      })
    }
  }

  const [teacher, principal, member, outsider] = staff.all as [Staff, Staff, Staff, Staff]
  // At most seven people, the third to the ninth language teacher in the order of the staff.
  const languageTeachers = staff.all.filter(({ subject }) => subject === '语文').slice(2, 9)
  const group = create('语文教研群', [
    [teacher, 1],
    [principal, 2],
    [member, 3],
    ...languageTeachers.map((one): [Staff, Role] => [one, 3]),
  ])
  // The principal is listed apart as the owner and so filtered out of the rest. The fourth person
  // of the staff is left out on purpose of the filter, which leaves somebody who is not in this
  // group.
  const everybody = create('全体教职工', [
    [principal, 1],
    ...staff.all.filter((one) => one !== principal && one !== outsider).map((one): [Staff, Role] => [one, 3]),
  ])
  create('书法社团指导', [
    [teacher, 1],
    [member, 3],
  ])

  // All of them are members of the group, so each finds an own copy that is done from the start.
  const authors = [teacher, principal, teacher, member]
  // Counts down so that the oldest notice gets the lowest id: i = 26 lies 494 hours back and takes
  // text 2 and author 2, while i = 1 lies 19 hours back.
  for (let i = 26; i > 0; i--) {
    const [name, content] = texts[i % texts.length]!
    const at = dayjs()
      .subtract(i * 19, 'hour')
      .format('YYYY-MM-DD HH:mm:ss')
    publish(write(group, authors[i % 4]!, { name, content }, at))
  }
  const sheet = files.add('groups/safety.svg', 'image/svg+xml', () =>
    paper('安全责任书', '请仔细阅读并签名。'),
  )
  // Several pages are handed on as an array, a single file as a plain string; the pdf field takes
  // both.
  const pages = [1, 2, 3].map((n) =>
    files.add(`groups/page-${n}.svg`, 'image/svg+xml', () => paper('师德承诺书', `第${n}页`)),
  )
  const toSign = (name: string, pdf: string | string[], hours: number) =>
    publish(
      write(
        everybody,
        principal,
        { type: 2, name, pdf, content: '<p>请阅读文件后签名确认。</p>' },
        dayjs().subtract(hours, 'hour').format('YYYY-MM-DD HH:mm:ss'),
      ),
    )
  toSign('安全责任书', sheet, 50)
  toSign('师德承诺书', pages, 26)
  // Most of it has been dealt with.
  for (const copy of copies.slice(0, -100)) {
    // Files to sign stay open, because confirm would demand a signature for them, and so do copies
    // whose id divides by five, such as 27005. The last hundred copies are not visited at all.
    if (copy.isDone || copy.notice.type === 2 || copy.id % 5 === 0) continue
    Object.assign(copy, { isDone: true, updated_at: copy.notice.created_at })
  }

  const copyOf = (id: unknown, person: Staff) => {
    // The id must belong to a copy of this very person; somebody else's copy is refused just like
    // an unknown id.
    const copy = copies.find((one) => same(one.id, id) && one.staff === person)
    if (!copy) throw new Refusal('未找到该公告')
    // Copies outlive membership, so a person taken out of the group is stopped here.
    enter(copy.notice.group.id, person)
    return copy
  }

  return {
    all,
    notices,
    copies,
    enter,
    roleOf,
    of: (person: Staff) => all.filter((one) => roleOf(one, person)),
    /** What a member has in a group, the oldest first. */
    copiesOf: (one: Group, person: Staff) =>
      copies
        .filter((copy) => copy.notice.group === one && copy.staff === person)
        .sort((a, b) => a.notice.created_at.localeCompare(b.notice.created_at) || a.id - b.id),
    /** The publisher's own copy is none of the receipts. */
    receipts: (notice: Notice, isDone: boolean) =>
      copies.filter((copy) => copy.notice === notice && copy.staff !== notice.by && copy.isDone === isDone),
    // Without a group, copies from groups the person has left are not counted, since enter would
    // no longer let them be opened.
    pending(person: Staff, one?: Group) {
      return copies.filter(
        (copy) =>
          copy.staff === person &&
          !copy.isDone &&
          (one ? copy.notice.group === one : roleOf(copy.notice.group, person)),
      ).length
    },

    write(by: Staff, { group_id, name, content }: Params) {
      const one = find(group_id)
      must(one, by, 1, 2)
      if (!name || !content) throw new Refusal('请填写标题和内容')
      return write(one, by, { name: String(name), content: String(content) })
    },
    publish(by: Staff, id: unknown) {
      const notice = notices.find((one) => same(one.id, id))
      // Only the author may publish. For anybody else the notice counts as not found.
      if (!notice || notice.by !== by) throw new Refusal('未找到该公告')
      // This calls the function further up and not the method itself, as a method of an object
      // literal puts no name into scope.
      publish(notice)
    },
    confirm(person: Staff, id: unknown, sign: unknown) {
      const copy = copyOf(id, person)
      if (copy.notice.type === 2 && !sign) throw new Refusal('请签名')
      // Confirming once more is allowed and replaces both the signature and the time.
      Object.assign(copy, { isDone: true, sign: String(sign ?? ''), updated_at: moment() })
    },
    rename(by: Staff, id: unknown, name: unknown) {
      const one = find(id)
      must(one, by, 1)
      if (!String(name ?? '').trim()) throw new Refusal('请填写群组名称')
      one.name = String(name).trim()
    },
    add(by: Staff, { group_id, teacher_id, state, remarks }: Params) {
      const one = find(group_id)
      must(one, by, 1)
      const person = staff.all.find((other) => same(other.teacher_id, teacher_id))
      if (!person) throw new Refusal('请填写教职工姓名')
      // Object keys are strings, so 3 and '3' are both accepted, and Number makes either of them a
      // role below.
      if (!(String(state) in roles)) throw new Refusal('请填写人员状态')
      if (roleOf(one, person)) throw new Refusal(`${person.name}已在群组中`)
      join(one, person, Number(state) as Role, remarks ?? '')
    },
    /** Changes roles, or takes members out when no role is given. */
    change(by: Staff, ids: unknown, role?: unknown) {
      const wanted = list(ids)
      // The first group with a matching member is the one that changes; ids that belong to other
      // groups have no effect.
      const one = all.find(({ members }) => members.some(({ id }) => wanted.includes(String(id))))
      if (!one) throw new Refusal('未找到该成员')
      must(one, by, 1)
      // Both branches below build a new array and leave this one untouched, so it can be put back
      // as it was.
      const former = one.members
      const isMeant = ({ id }: Member) => wanted.includes(String(id))
      one.members = role
        ? former.map((each) => (isMeant(each) ? { ...each, role: Number(role) as Role } : each))
        : former.filter((each) => !isMeant(each))
      try {
        // If the only owner were to become role 3, this throws, and the former list returns before
        // the refusal is passed on.
        owned(one)
      } catch (refusal) {
        one.members = former
        throw refusal
      }
    },
  }
}
