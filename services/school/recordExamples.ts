import dayjs from 'dayjs'
import type { Params } from '../http.ts'
import { agree, paper, reject, signed } from './flows/examples.ts'
import type { School } from './index.ts'
import { type Kept, type RecordKind, recordKinds } from './records.ts'
import type { Decision } from './workflow.ts'

const day = (yearsAgo: number, rest = '') => dayjs().subtract(yearsAgo, 'year').format('YYYY-MM-DD') + rest

/** The file of one teacher, with records at every stage of their approval. */
export function fillRecords({ records, workflow, staff, files, calendar }: School) {
  const phone = '13800000005'
  const teacher = staff.byPhone(phone)!
  const picture = (name: string, title: string, text = teacher.name) =>
    files.add(`records/${name}.svg`, 'image/svg+xml', () => paper(title, text))
  const yearAt = (back: number) => {
    const { id, name, terms } = calendar.years[back]!
    return { year_id: id, year_name: name, year_term_id: terms[0]!.id, year_term_name: terms[0]!.name }
  }
  const add = (kind: RecordKind, fields: Params, more?: Partial<Kept>) =>
    records.add(teacher, kind, fields, more)
  const send = ({ id, kind, school_id }: Kept, daysAgo: number, ...decisions: Decision[]) =>
    workflow.example(phone, { flow_type: recordKinds[kind], real_id: id, school_id }, daysAgo, ...decisions)

  const patent = (invent_name: string, back: number, more?: Partial<Kept>) =>
    add(
      'teacherInvent',
      {
        invent_name,
        invent_user: teacher.name,
        invent_type: '实用新型',
        invent_year: '10年',
        get_time: day(back + 1, ' 09:30:00'),
        invent_path: picture('patent', '专利证书'),
        ...yearAt(back),
      },
      more,
    )
  patent('折叠式课桌收纳架', 2, { hasForm: false })
  patent('可升降讲台', 2, { school_id: 87 })
  send(patent('磁吸式汉字拼读教具', 2), 40, signed(), agree(''))
  send(patent('防滑粉笔夹', 1), 20, reject('请补充专利证书编号'))
  send(patent('便携式朗读计时器', 0), 2)
  patent('作业本自动分拣盒', 0)
}
