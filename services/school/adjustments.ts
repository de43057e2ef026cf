import dayjs from 'dayjs'
import type { AdjustmentField, AdjustmentKind } from '../../src/common/request/endpoints/classApi.ts'
import { list, type Params, Refusal, same } from '../http.ts'
import type { School } from './index.ts'
import { identityNumber } from './names.ts'
import type { Student } from './students.ts'

type Change = Partial<Pick<Student, 'state' | 'id_card_number' | 'class' | 'name' | 'student_number'>>
/** A request to change the state of a student, or what the school knows about them. */
interface Adjustment {
  id: number
  student: Student
  type: 1 | 2
  /** 1 waits for the first review, 2 for the second, 3 agreed, 4 rejected */
  state: number
  updated_at: string
  old_content: string[]
  new_content: string[]
  change: Change
  /** the time of the next review; nobody reviews the examples */
  due?: number
}

const PAUSE = 30_000
const moment = (at: number) => dayjs(at).format('YYYY-MM-DD HH:mm:ss')

const division = '/sso-student#/basics/classManagement'
const text = (field: string, name: string) => ({ name, field, type_id: 1, types_id: 'input', path_url: '' })
const choice = (field: string, name: string, path: string) => ({
  name,
  field,
  type_id: 2,
  types_id: 'select',
  path_url: division + path,
})
const kinds: AdjustmentKind[] = [
  { id: 3091, name: '身份证号', relevance: [text('id_card_number', '身份证号')] },
  {
    id: 3092,
    name: '级部班级',
    relevance: [
      choice('level_division_id', '级部', '/get_level_division?school_id=[school_id]'),
      choice(
        'class_id',
        '班级',
        '/getClassListNew?school_id={{school_id}}&level_division_id={{level_division_id}}',
      ),
    ],
  },
  { id: 3093, name: '姓名学号', relevance: [text('name', '姓名'), text('student_number', '学号')] },
]
/** What a request says about a student before and after. */
const shown: Record<string, (student: Student) => string> = {
  state: ({ state }) => state.name,
  id_card_number: ({ id_card_number }) => id_card_number,
  level_division_id: (student) => student.class.grade.name,
  class_id: (student) => student.class.name,
  name: ({ name }) => name,
  student_number: ({ student_number }) => student_number,
}

export function makeAdjustments({ classes, students }: School) {
  const all: Adjustment[] = []
  const add = (request: Omit<Adjustment, 'id'>) => void all.unshift({ id: 8301 + all.length, ...request })

  const enrolled = students.all.filter(({ state }) => state.name === '在读')
  const others = students.all.filter((student) => !enrolled.includes(student))
  for (let i = 0; i < 24; i++) {
    const state = (i % 4) + 1
    const type = i % 8 < 4 ? 1 : 2
    const student = type === 1 && state === 3 ? others[i] : enrolled[i * 3]
    const present = type === 1 ? student.state.name : student.id_card_number
    const another =
      type === 2
        ? identityNumber(student.birth_date, student.sex, 450 + i)
        : state === 3
          ? enrolled[0].state.name
          : '休学'
    add({
      student,
      type,
      state,
      updated_at: moment(Date.now() - (24 - i) * 7.3 * 3600_000),
      old_content: [state === 3 ? another : present],
      new_content: [state === 3 ? present : another],
      change: {},
    })
  }

  function changeOf(form: Params, fields: AdjustmentField[]): Change {
    const missing = fields.find(({ field }) => !String(form[field] ?? '').trim())
    if (missing) throw new Refusal(`请输入${missing.name}`)
    const change: Change = {}
    for (const { field } of fields) {
      if (field === 'id_card_number' || field === 'name' || field === 'student_number') {
        change[field] = String(form[field]).trim()
      } else if (field === 'class_id') {
        change.class = classes.find(form.class_id)
        if (!same(change.class?.grade.id, form.level_division_id)) throw new Refusal('该班级不属于所选级部')
      }
    }
    return change
  }

  function review(request: Adjustment) {
    const { student, change } = request
    const isTaken = students.all.some(
      (other) => other !== student && other.id_card_number === change.id_card_number,
    )
    request.state = isTaken ? 4 : request.state + 1
    request.updated_at = moment(request.due!)
    if (request.state === 3) Object.assign(student, change)
    request.due = request.state === 2 ? request.due! + PAUSE : undefined
  }

  return {
    all,
    kinds,
    /** Does every review whose time has come. */
    catchUp() {
      for (const request of all) while (request.due && request.due <= Date.now()) review(request)
    },
    file(form: Params) {
      const student = students.find(form.student_id)
      if (!student) throw new Refusal('未找到该学生')
      const type = same(form.type, 1) ? 1 : 2
      const state = students.states.find(({ code }) => same(code, form.state))
      const fields = kinds
        .filter(({ id }) => list(form.update_type).includes(String(id)))
        .flatMap(({ relevance }) => relevance)
      if (type === 1 ? !state : !fields.length) throw new Refusal('请选择要调整的内容')
      const change = type === 1 ? { state } : changeOf(form, fields)
      const texts = (about: Student) =>
        (type === 1 ? ['state'] : fields.map(({ field }) => field)).map((field) => shown[field](about))
      add({
        student,
        type,
        state: 1,
        updated_at: moment(Date.now()),
        old_content: texts(student),
        new_content: texts({ ...student, ...change } as Student),
        change,
        due: Date.now() + PAUSE,
      })
    },
  }
}
