import dayjs from 'dayjs'
import { Refusal, same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import type { School } from './index.ts'
import { momentOf, statusNames } from './leaves.ts'
import type { Staff } from './staff.ts'
import type { Student } from './students.ts'

export const leaveTypes = { 1: '事假', 2: '病假', 3: '外出假' }

/** A leave of a student, applied for by the family or filed by a teacher of the class. */
export interface StudentLeave {
  id: number
  /** 0 when it was filed directly */
  in_id: number
  student: Student
  type: keyof typeof leaveTypes
  start: string
  end: string
  reason: string
  remarks: string
  img: string[]
  /** The signature of the parent; a leave filed directly has none. */
  sign: string
  /** 2 running, 3 agreed, 4 rejected */
  status: 2 | 3 | 4
  refusal: string
  /** by the class teacher */
  confirmed: boolean
  created_at: string
  /** When the gate let the student out and in. */
  out: string
  in: string
  /** When the student was back, as the class teacher recorded it. */
  returned: string
}
interface Truancy {
  student: Student
  date: string
}

const moment = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
const sick = ['发烧，需要在家休息', '咳嗽，去医院复查', '肚子不舒服', '换牙后牙疼', '长水痘，医生建议隔离']

/** The leaves of all students, and the truancies that stand beside them in the attendance. */
export function makeStudentLeaves({ classes, students }: School) {
  const all: StudentLeave[] = []
  const truancies: Truancy[] = []

  function add(
    leave: Pick<StudentLeave, 'student' | 'type' | 'start' | 'end' | 'reason'> & Partial<StudentLeave>,
  ) {
    const added: StudentLeave = {
      id: 3701 + all.length,
      in_id: 0,
      remarks: '',
      img: [],
      sign: '',
      status: 3,
      refusal: '',
      confirmed: false,
      created_at: moment(),
      out: '',
      in: '',
      returned: '',
      ...leave,
    }
    all.push(added)
    return added
  }

  /** What both forms send, in the words of the school. */
  function fromForm(student: Student, form: Record<string, unknown>) {
    const type = Number(form.leave_type) as keyof typeof leaveTypes
    if (!(type in leaveTypes)) throw new Refusal('请选择请假类型')
    const start = momentOf(form.leave_start, 'start').slice(0, 16)
    const end = momentOf(form.leave_end, 'end').slice(0, 16)
    if (start >= end) throw new Refusal('结束时间不能早于开始时间')
    const reason = String(form.leave_desc ?? '').trim()
    if (!reason) throw new Refusal('请填写请假原因')
    return { student, type, start, end, reason, remarks: String(form.remarks ?? '') }
  }

  // The past month was a flu season in the first class; its teacher filed what parents told her on the phone.
  const today = dayjs().startOf('day')
  const lastMonth = today.subtract(1, 'month').startOf('month')
  for (const one of classes.all) {
    const isFirst = one === classes.all[0]
    const group = students.inClass(one.id)
    for (let i = 0; i < (isFirst ? 56 : 4); i++) {
      const day = lastMonth.add((i * 3) % 27, 'day')
      add({
        student: group[(i * 5 + 1) % group.length]!,
        type: i % 6 === 1 ? 1 : i % 9 === 4 ? 3 : 2,
        start: day.format('YYYY-MM-DD 08:00'),
        end: day.add(i % 3, 'day').format('YYYY-MM-DD 17:00'),
        reason: i % 6 === 1 ? '参加亲戚婚礼' : i % 9 === 4 ? '参加市里的围棋比赛' : sick[i % sick.length]!,
        confirmed: true,
        created_at: day.format('YYYY-MM-DD 07:30:00'),
        returned: day.add((i % 3) + 1, 'day').format('YYYY-MM-DD 08:00'),
      })
    }
    add({
      student: group[6]!,
      type: 2,
      start: today.format('YYYY-MM-DD 07:00'),
      end: today.add(1, 'day').format('YYYY-MM-DD 17:00'),
      reason: '发烧，家长来电请假',
      created_at: today.format('YYYY-MM-DD 06:50:00'),
    })
    for (const back of [4, 11]) {
      truancies.push({ student: group[8]!, date: today.subtract(back, 'day').format('YYYY-MM-DD') })
    }
  }

  const covers = (leave: StudentLeave, day: string) =>
    leave.start.slice(0, 10) <= day && day <= leave.end.slice(0, 10)

  return {
    all,
    add,
    fromForm,
    truancies,
    byId: (id: unknown) => all.find((leave) => same(leave.id, id)),
    of: (student: Student) => all.filter((leave) => leave.student === student),
    /** A leave belongs to the month in which it starts; the latest stands first. */
    inMonth: (month: unknown) =>
      all
        .filter(({ start }) => !month || start.startsWith(String(month)))
        .sort((a, b) => b.start.localeCompare(a.start) || b.id - a.id),
    /** The agreed leaves of a day, whether or not somebody is back already. */
    onDay: (day: string) => all.filter((leave) => leave.status === 3 && covers(leave, day)),
    /** The leave that a student is on right now. */
    now: (student: Student) => {
      const now = moment().slice(0, 16)
      return all.find(
        (leave) =>
          leave.student === student &&
          leave.status === 3 &&
          !leave.returned &&
          leave.start <= now &&
          now <= leave.end,
      )
    },
    /** The agreed leaves of a class in a month, and the students who had them: all, then those of each type. */
    figures(one: SchoolClass, month: unknown) {
      const agreed = this.inMonth(month).filter(
        ({ status, student }) => status === 3 && student.class === one,
      )
      const groups = [agreed, ...[1, 2, 3].map((type) => agreed.filter((leave) => leave.type === type))]
      return {
        leaves: groups.map(({ length }) => length),
        students: groups.map((group) => new Set(group.map(({ student }) => student)).size),
      }
    },

    confirm(id: unknown, by: Staff) {
      const leave = this.byId(id)
      if (!leave) throw new Refusal('未找到该请假')
      if (leave.student.class.teacher !== by) throw new Refusal('只有班主任可以确认')
      leave.confirmed = true
    },
    /** The gate lets a student out once the class teacher has confirmed, and in again after that. */
    pass(id: unknown, way: 'out' | 'in') {
      const leave = this.byId(id)
      if (!leave || !gate(leave)[way]) throw new Refusal(way === 'out' ? '该学生不能出校' : '该学生不能进校')
      leave[way] = moment()
    },
    recordReturn(id: unknown, at: unknown) {
      const leave = this.byId(id)
      if (leave?.status !== 3) throw new Refusal('请假通过后才能确认归校')
      leave.returned = momentOf(at, 'end').slice(0, 16)
    },
    callAbsent(id: unknown) {
      const student = students.find(id)
      if (!student) throw new Refusal('未找到该学生')
      if (this.now(student)) throw new Refusal(`${student.name}正在请假，不能记录旷课`)
      truancies.push({ student, date: moment().slice(0, 10) })
    },
  }
}

/** Which way the gate may let somebody pass now. */
export const gate = (leave: StudentLeave) => ({
  out: leave.confirmed && !leave.out,
  in: !!leave.out && !leave.in,
})

/** How the answers about one leave or many show it. */
export const leaveRow = (leave: StudentLeave) => ({
  id: leave.id,
  leave_id: leave.id,
  in_id: leave.in_id,
  student: { name: leave.student.name, id_card_number: leave.student.id_card_number },
  class_id: leave.student.class.id,
  class_name: leave.student.class.name,
  leave_type: leave.type,
  leave_type_name: leaveTypes[leave.type],
  leave_start: leave.start,
  leave_end: leave.end,
  leave_desc: leave.reason,
  return_at: leave.returned || null,
  is_affirm: leave.returned ? 1 : 0,
  status: leave.status,
  status_name: statusNames[leave.status],
})
