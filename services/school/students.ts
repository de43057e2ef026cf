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
  class: SchoolClass
  avatar: string
  guardian: { name: string; phone: string; relation: string }
}

export function makeStudents({ classes, calendar }: School) {
  const all: Student[] = []
  for (const schoolClass of classes.all) {
    const size = 28 + (schoolClass.id % 5)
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

  return {
    all,
    unbound: free,
    byCard: (name: unknown, number: unknown) =>
      all.find((student) => student.name === name && student.id_card_number === String(number).toUpperCase()),
    inClass,
  }
}
