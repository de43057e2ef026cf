/*
 * Fills the school with example records for one teacher and a run of prizes for a second person.
 * Small helpers add a record, draw its picture and fill in year and term; send then puts a stored
 * record through the workflow with the decisions given. A record has to be added before it is
 * sent, because the application refers to its id. Dates are counted back from today, so the
 * examples keep their age whenever they are made.
 */
import dayjs from 'dayjs'
import type { Params } from '../http.ts'
import { dayOf } from './calendar.ts'
import { agree, paper, reject, signed } from './flows/examples.ts'
import type { School } from './index.ts'
import { type Kept, type RecordKind, recordKinds } from './records.ts'
import type { Decision } from './workflow.ts'

/**
 * The same day of the year some years back; rest is appended as it is, for fields that also hold a
 * time.
 */
const day = (yearsAgo: number, rest = '') => dayjs().subtract(yearsAgo, 'year').format('YYYY-MM-DD') + rest

/** The file of one teacher, with records at every stage of their approval. */
export function fillRecords({ records, workflow, staff, files, calendar }: School) {
  const phone = '13800000005'
  const teacher = staff.byPhone(phone)!
  // Repeated names lead to the same path. That is harmless for the patents and prizes, as each
  // repeat draws the same title and text.
  const picture = (name: string, title: string, text = teacher.name) =>
    files.add(`records/${name}.svg`, 'image/svg+xml', () => paper(title, text))
  // The number is an index into the calendar's years, and the first term listed for that year is
  // used. A year missing from the calendar would throw here.
  const yearAt = (back: number) => {
    const { id, name, terms } = calendar.years[back]!
    return { year_id: id, year_name: name, year_term_id: terms[0]!.id, year_term_name: terms[0]!.name }
  }
  const add = (kind: RecordKind, fields: Params, more?: Partial<Kept>) =>
    records.add(teacher, kind, fields, more)
  // Decisions are handed over in the order given; with none, the application is sent without any
  // decision.
  const send = ({ id, kind, school_id }: Kept, daysAgo: number, ...decisions: Decision[]) =>
    workflow.example(phone, { flow_type: recordKinds[kind], real_id: id, school_id }, daysAgo, ...decisions)

  // The patent is dated one year further back than its school year's index: back 2 means three
  // years ago.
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
  // The six patents cover the cases: one without a form, one of another school, one agreed, one
  // rejected, one sent but undecided, and one never sent.
  patent('折叠式课桌收纳架', 2, { hasForm: false })
  patent('可升降讲台', 2, { school_id: 87 })
  send(patent('磁吸式汉字拼读教具', 2), 40, signed(), agree(''))
  send(patent('防滑粉笔夹', 1), 20, reject('请补充专利证书编号'))
  send(patent('便携式朗读计时器', 0), 2)
  patent('作业本自动分拣盒', 0)

  // Both numbers are years before today, so from is the larger: 11 and 9 mean a job of two years
  // that ended nine years ago.
  const career = (company: string, department: string, post: string, from: number, to: number) =>
    add('teacherJob', { company, department, post, in_time: day(from), out_time: day(to) })
  career('云杉教育出版社', '少儿编辑部', '助理编辑', 11, 9)
  send(career('青山小学', '语文组', '语文教师', 9, 4), 200, signed(), agree(''))

  const study = (edu: string, edu_name: string, special: string, from: number, to: number) =>
    add('teacherAdu', {
      edu,
      edu_name,
      special,
      in_time: day(from),
      out_time: day(to),
      graduate: '江南师范大学',
      subject: '古代文学、教育学',
      is_teacher: '1',
    })
  send(study('3', '本科', '汉语言文学', 15, 11), 210, signed(), agree(''))
  study('4', '硕士研究生', '学科教学（语文）', 4, 1)

  // Taken over from paper, without year and level.
  add('teacherTitle', { title: '小学二级教师', get_time: day(8) })
  // Unlike the title before it, this one has a level and a year.
  add('teacherTitle', {
    title: '小学一级教师',
    title_class: '3',
    get_time: day(3, ' 00:00:00'),
    ...yearAt(2),
  })

  const themes = ['识字教学', '整本书阅读', '习作评改', '古诗诵读', '课堂提问', '口语交际']
  // Twelve papers from six themes: 11 to 6 are the first parts and 5 to 0 the second, so each
  // theme comes twice and no title repeats.
  for (let i = 11; i >= 0; i--) {
    const thesis_name = `小学语文${themes[i % themes.length]}的实践与思考（${i < 6 ? '下' : '上'}）`
    const paperRecord = add('teacherThesis', {
      thesis_name,
      author: teacher.name,
      journal: '羽桥教研',
      thesis_number: 4 + (i % 3),
      award_time: day(1, ' 10:00:00'),
      task_path: picture(`thesis-${i}`, '论文', thesis_name),
      ...yearAt(i % 3),
    })
    // Only papers 11, 10 and 9 are sent, 41, 40 and 39 days ago; the other nine stay without an
    // application.
    if (i > 8) send(paperRecord, 30 + i, signed(), agree(''))
  }

  add('teacherWork', {
    work_name: '跟着节气学写话',
    author_place: '第二作者',
    press: '云杉教育出版社',
    work_cip: '2025012345',
    work_number: '12',
    work_path: picture('book', '跟着节气学写话'),
    ...yearAt(1),
  })
  add('teacherTask', {
    task_name: '低年级识字游戏的设计与应用',
    task_code: 'YQ2025-018',
    source: '区教育局',
    compere: teacher.name,
    get_amount: '3000',
    is_end: 2,
    get_time: day(1, ' 00:00:00'),
    ...yearAt(1),
  })

  // The phone here is the relative's and hides the teacher's number of the same name.
  const relative = (name: string, relation: string, phone: string, is_sos: string) =>
    add('teacherFamily', {
      name,
      relation,
      phone,
      is_sos,
      nation: 1,
      nation_name: '汉族',
      politics: '1',
      politics_name: '群众',
      job_name: '羽桥市园林处',
    })
  relative('叶青松', '父亲', '13700000051', '1')
  relative('柳如絮', '母亲', '13700000052', '2')

  add('teacherTrain', {
    name: '新课标学习',
    train_name: '温言',
    train_at: day(1, ' 14:00:00'),
    condition: '两天集中学习，交流了各年级的教学安排',
    ...yearAt(1),
  })

  // The given fields come last, so they can replace the default time and year as well as add
  // files.
  const honour = (name: string, fields: Params, person = teacher) =>
    records.add(person, 'teacherCert', {
      name,
      type: 1,
      type_name: '证书',
      bear_type: 4,
      bear_type_name: '区级',
      awards_type: 1,
      awards_type_name: '教学成果',
      in_post: '语文教师',
      get_unit: '区教育局',
      time: day(1, ' 00:00:00'),
      ...yearAt(1),
      ...fields,
    })
  honour('优秀教案评比一等奖', { file_path: picture('award-document', '获奖通知') })
  honour('朗诵比赛优秀指导教师', {
    img_url: Array.from({ length: 9 }, (_, i) => picture(`honour-${i + 1}`, `证书第${i + 1}页`)),
  })

  // The head of the department has won a prize nearly every week of the last term.
  const head = staff.byPhone('13800000001')!
  const prizes = ['优秀教研组长', '作文竞赛指导一等奖', '课堂教学展示优胜奖', '读书活动优秀组织奖']
  // The first term gets 3 prizes and the second 14, which makes 17 in all.
  calendar.terms.slice(0, 2).forEach((term, back) => {
    const year = calendar.years.find(({ id }) => id === term.year_id)!
    // A term's name in this list begins with that of its year, which is cut off because the year
    // has its own field.
    const inTerm = {
      year_id: year.id,
      year_name: year.name,
      year_term_id: term.id,
      year_term_name: term.name.slice(year.name.length),
    }
    for (let i = 0; i < (back ? 14 : 3); i++) {
      // The second argument is a share of the term, from 0 up to 13/14, which spreads the prizes
      // evenly.
      const time = dayOf(term, i / 14).format('YYYY-MM-DD 00:00:00')
      // Every third prize, starting with the first, has four pictures; the others have an empty
      // list.
      const img_url = i % 3 ? [] : [1, 2, 3, 4].map((n) => picture(`prize-${n}`, `获奖证书${n}`, head.name))
      honour(prizes[i % prizes.length]!, { ...inTerm, time, img_url }, head)
    }
  })
}
