import dayjs from 'dayjs'
import { Refusal, type Params } from '../http.ts'
import type { School } from './index.ts'
import { subjects, type Staff } from './staff.ts'

/** What staff keep on file about themselves, beyond their entry in the list of staff. */
export function makeProfiles(school: School) {
  const kept = new Map<Staff, Params>()

  const example = ({ birth_date, subject, teacher_id }: Staff): Params => ({
    card_type: 1,
    card_type_name: '居民身份证',
    age: dayjs().year() - dayjs(birth_date).year(),
    nation: 1,
    nation_name: '汉族',
    native_place: [330000, 330100, 330106],
    native_place_name: '浙江省/杭州市/西湖区',
    photo: '',
    email: `t${teacher_id}@example.com`,
    address: '湖滨路 18 号 3 幢 502 室',
    teaching_subjects: subjects.filter(({ name }) => name === subject).map(({ id }) => id),
    teaching_subjects_name: subject && `${subject}/`,
    hobby: ['阅读'],
  })

  /** Names and the like change wherever the person shows; phone, department and post are the office's. */
  function change(person: Staff, { name, sex, id_card_number, birth_date, ...others }: Params) {
    if (!name) throw new Refusal('请填写姓名')
    Object.assign(person, { name, sex: Number(sex), id_card_number, birth_date })
    kept.set(person, others)
  }

  return {
    change,
    of: (person: Staff) => ({
      ...(kept.get(person) ?? example(person)),
      id: person.id,
      school_id: school.id,
      school_name: school.name,
      name: person.name,
      sex: person.sex,
      sex_name: person.sex === 1 ? '男' : '女',
      id_card_number: person.id_card_number,
      birth_date: person.birth_date,
      phone: person.phone,
      department_id: person.department.id,
      department_id_name: person.department.name,
      post_id_name: person.post.name,
      entry_date: person.entry_date,
    }),

    /** What somebody registered with, as far as a profile has it. */
    takeOver(person: Staff, registration: Params) {
      const fields = school.forms.layout(205).flatMap(({ data }) => data.map(({ name_code }) => name_code))
      const isOwn = (key: string) => fields.includes(key.replace(/_name$/, ''))
      change(person, Object.fromEntries(Object.entries(registration).filter(([key]) => isOwn(key))))
    },
  }
}
