import dayjs from 'dayjs'
import { same } from '../http.ts'
import type { SchoolClass } from './classes.ts'
import type { School } from './index.ts'
import { identityNumber, inventedName } from './names.ts'

export interface Student {
  /** The record's id, as lists of students give it. */
  id: number
  student_id: number
  user_id: number
  name: string
  sex: 1 | 2
  birth_date: string
  /** Kind of document: "1" is the resident identity card. */
  card_type: string
  id_card_number: string
  /** The school's own number: the year of entry, then the place in the register. */
  student_number: string
  state: (typeof states)[number]
  class: SchoolClass
  avatar: string
  guardian: { name: string; phone: string; relation: string }
}

/** Ids differ from codes, so that a mix-up shows. */
const states = ['在读', '休学', '借读', '转学', '毕业'].map((name, i) => ({
  id: 3081 + i,
  code: String(i + 1),
  name,
}))

export function makeStudents({ classes, calendar }: School) {
  const all: Student[] = []
  const [enrolled, paused, guest] = states
  for (const schoolClass of classes.all) {
    const size = 28 + (schoolClass.id % 5)
    const { age, division } = schoolClass.grade
    const entered = calendar.year.begins - age + (division === '小学' ? 6 : 12)
    for (let i = 0; i < size; i++) {
      const n = all.length
      const sex = n % 2 === 0 ? 1 : 2
      const born = calendar.year.begins - schoolClass.grade.age - 1
      const birth_date = dayjs(`${born}-09-01`)
        .add((n * 53) % 360, 'day')
        .format('YYYY-MM-DD')
      const name = inventedName(n)
      all.push({
        id: 2001 + n,
        student_id: 7001 + n,
        user_id: 9001 + n,
        name,
        sex,
        birth_date,
        card_type: '1',
        id_card_number: identityNumber(birth_date, sex, n),
        student_number: `${entered}${String(n + 1).padStart(4, '0')}`,
        state: i % 16 === 7 ? paused : i % 16 === 11 ? guest : enrolled,
        class: schoolClass,
        avatar: '',
        guardian: {
          name: name[0] + (n % 3 ? '妈妈' : '爸爸'),
          phone: `137000${String(n).padStart(5, '0')}`,
          relation: n % 3 ? '母亲' : '父亲',
        },
      })
    }
  }
  const inClass = (id: unknown) => all.filter((student) => same(student.class.id, id))

  // The children of the people to sign in as, and two whom nobody has bound yet.
  const [child, , second] = inClass(classes.all[0].id)
  const [sibling] = inClass(classes.all[4].id)
  const free = [inClass(classes.all[2].id)[3], inClass(classes.all[6].id)[4]]
  const father = { name: '林之远', phone: '13800000001', relation: '父亲' }
  Object.assign(child, { name: '林小米', guardian: father })
  Object.assign(sibling, { name: '林小麦', guardian: father })
  Object.assign(second, {
    name: '白小鹿',
    guardian: { name: '白晚秋', phone: '13800000003', relation: '母亲' },
  })
  Object.assign(free[0], { name: '田小豆' })
  Object.assign(free[1], { name: '乔小叶' })
  // Two classmates of one name.
  const namesake = inClass(classes.all[0].id).at(-1)!
  Object.assign(namesake, { name: '松向阳', guardian: { ...namesake.guardian, name: '松妈妈' } })

  return {
    all,
    states,
    /** By the id of their row in a list, which staff send as `student_id`. */
    find: (id: unknown) => all.find((student) => same(student.id, id)),
    unbound: free,
    byCard: (name: unknown, number: unknown) =>
      all.find((student) => student.name === name && student.id_card_number === String(number).toUpperCase()),
    inClass,
  }
}
