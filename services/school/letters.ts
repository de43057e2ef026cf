/*
 * Keeps letters in memory for one run: each student starts with the three examples, and `write`
 * adds further ones through the same checks. `of` filters that shared list for one student and
 * turns it round, so the newest letter comes first. The example already dealt with is written
 * first and therefore shows last.
 */
import { type Params, Refusal } from '../http.ts'
import type { School } from './index.ts'
import type { Student } from './students.ts'

const states = { 1: '待处理', 2: '处理中', 3: '已处理' }

interface Letter {
  id: number
  student: Student
  name: string
  phone: string
  email: string
  title: string
  content: string
  state: keyof typeof states
  feedback: string
}

const examples: [Letter['state'], string, string, string][] = [
  [
    3,
    '校门口停车',
    '放学时校门口车辆较多，建议增设临时停车区。',
    '已与交警部门协调，下周起在东门设置临时停车区。感谢您的建议！',
  ],
  [2, '增加课后社团', '希望高年级也能报名书法和编程社团。', '已转教务处研究。'],
  [1, '图书馆开放时间', '周五下午图书馆能否晚一小时关门？', ''],
]

/** What families write to the principal, the oldest first. */
export function makeLetters({ students }: School) {
  const all: Letter[] = []

  function write(student: Student, form: Params, state: Letter['state'] = 1, feedback = '') {
    const { name = '', phone = '', email = '', title, content } = form
    if (!String(title ?? '').trim() || !String(content ?? '').trim()) throw new Refusal('请填写主题和内容')
    // Letters are never taken out, so the length gives a fresh number: the first student's
    // examples get 29001 to 29003, the second's start at 29004.
    all.push({ id: 29001 + all.length, student, name, phone, email, title, content, state, feedback })
  }
  for (const student of students.all) {
    const from = { name: student.guardian.name, phone: student.guardian.phone }
    for (const [state, title, content, feedback] of examples)
      write(student, { ...from, title, content }, state, feedback)
  }

  return {
    write,
    of: (student: Student) =>
      all
        .filter((letter) => letter.student === student)
        .reverse()
        .map(({ student: _, ...letter }) => ({ ...letter, state_name: states[letter.state] })),
  }
}
