import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  openApp,
  openPaths,
  page,
  put,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head } from '../support/people'
import { comeBack } from '../support/phone'

const add = '/pages/class/studentDiary/add'
const list = '/pages/class/studentDiary/index'
const save = '/student/studentRecord/save'
const students = '/api/teacherInfo/get_class'

async function choose(row: string, option: string) {
  await tap(row)
  await tap(option)
  await tap('确认')
  await seesNot('取消')
}
/** The rows of the first card, label and value. */
const card = () =>
  [...page().getAllByRole('article')[0]!.querySelectorAll('dl > div')].map((row) => row.textContent)
const inClass = (index: number) => school.school.students.inClass(school.school.classes.all[index]!.id)

async function fillIn(kind: string) {
  await choose('班级', '一年级1班')
  await choose('学生', '白小鹿')
  await choose('类型', kind)
}

interface NewRecord {
  kind: string
  texts?: Record<string, string>
  choices?: Record<string, string>
  taps?: string[]
  sent: object
  shown: string[]
}
const now = '2026-12-22 08:05'
const newRecords: NewRecord[] = [
  {
    kind: '日常记录',
    texts: { 日常标题: '50% & "<b>x</b>" #1?', 日常内容: '借书给同学' },
    choices: { 日常类型: '批评' },
    sent: {
      title: '50% & "<b>x</b>" #1?',
      content: '借书给同学',
      everyday_type: 2,
      everyday_type_name: '批评',
    },
    shown: ['日常标题:50% & "<b>x</b>" #1?', '日常类型:批评', '日常内容:借书给同学'],
  },
  {
    kind: '大事记记录',
    texts: { 事记过程: '摔倒', 处理过程: '包扎', 处理人: '校医' },
    taps: ['处理时间', '确认'],
    sent: { memorization_process: '摔倒', treating_process: '包扎', conductor: '校医', process_time: now },
    shown: ['事记过程:摔倒', '处理过程:包扎', '处理人:校医', `处理时间:${now}`],
  },
  {
    kind: '生长记录',
    texts: { 视力: '5.1' },
    sent: { vision: '5.1' },
    shown: ['体重:', '身高:', '视力:5.1'],
  },
  {
    kind: '心理记录',
    texts: { 谈话记录: '聊新同桌', 测评记录: '稳定', 工具名称: '沙盘' },
    sent: { memcon: '聊新同桌', evaluation: '稳定', instrument_name: '沙盘', is_cure: 2, is_instrument: 1 },
    shown: ['谈话记录:聊新同桌', '测评记录:稳定', '心理治疗:否', '借助工具:是', '工具名称:沙盘'],
  },
]
test.each(newRecords)(
  'is filed once with what was filled in, and leads to the list of its kind: $kind',
  async ({ kind, texts = {}, choices = {}, taps = [], sent, shown }) => {
    setClock(now)
    await openApp(add, { as: head })
    await sees('第一学期')
    await fillIn(kind)
    for (const [label, text] of Object.entries(texts)) await type(`请输入${label}`, text)
    for (const [row, option] of Object.entries(choices)) await choose(row, option)
    for (const text of taps) await tap(text)
    if (kind === '心理记录') {
      const radios = [...document.querySelectorAll('.van-radio')]
      expect(radios.map((radio) => radio.getAttribute('aria-checked'))).toEqual(Array(4).fill('false'))
      await tap(radios[1]!)
      await tap(radios[2]!)
    }
    await tap('确认提交')
    await tap('确认提交')
    await arrive(list)
    expect(openPaths()).toEqual([list])
    const [year] = school.school.calendar.years
    const [term] = year!.terms
    const [, , student] = inClass(0)
    expect(school.sent(save).map(({ params }) => params)).toEqual([
      {
        year_id: year!.id,
        year_name: year!.name,
        year_term_id: term!.id,
        year_term_name: term!.name,
        class_id: student!.class.id,
        class_id_name: '一年级1班',
        student_id: student!.id,
        student_id_name: '白小鹿',
        type: newRecords.findIndex((one) => one.kind === kind) + 1,
        type_name: kind,
        ...sent,
      },
    ])
    await sees(`白小鹿${kind}`)
    expect(card()).toEqual(['班级:一年级1班', ...shown, expect.stringContaining(`记录时间:${now}`)])
  },
)

test('another class has students of its own, and a search asks for them by name', async () => {
  await openApp(add, { as: head })
  await tap('确认提交')
  await sees('请填写班级')
  await fillIn('生长记录')
  await type('请输入身高', '121')
  school.next(students, { refuse: '名单维护中' })
  await choose('班级', '二年级1班')
  await sees('请选择学生')
  await tap(/点击重试/)
  await tap('确认提交')
  await sees('请填写学生')
  expect(school.sent(save)).toHaveLength(0)

  const [first, second] = inClass(2)
  await tap('请选择学生')
  await sees(first!.name)
  await seesNot('白小鹿')
  await type('请输入搜索内容', second!.name)
  await seesNot(first!.name)
  await tap(second!.name)
  await tap('确认')
  expect(school.sent(students).map(({ params }) => params.name)).toContain(second!.name)

  // What was typed for one kind stays while another is looked at.
  await choose('类型', '大事记记录')
  await seesNot('身高')
  await tap('处理时间')
  await tap('确认')
  await tap('处理时间')
  await tap('清除')
  await seesNot('取消')
  await choose('类型', '日常记录')
  await choose('日常类型', '表扬')
  await choose('日常类型', '表扬')
  school.next(save, { refuse: '本学期已归档' })
  await tap('确认提交')
  await sees('本学期已归档')
  const { params } = school.sent(save)[0]!
  expect(params).toMatchObject({ student_id: second!.id, type: 1, stature: '121' })
  for (const taken of ['process_time', 'everyday_type', 'everyday_type_name'])
    expect(params).not.toHaveProperty(taken)
})

test('a picker says that its list is on the way, and that it is empty only then', async () => {
  await openApp(add, { as: head })
  const late = school.hold(students)
  await choose('班级', '一年级1班')
  await tap('学生')
  await sees('加载中')
  late.release()
  await sees('白小鹿')
  await type('请输入搜索内容', '没有这个人')
  await sees('暂无数据')
})

test('another school year brings its first term, and the list opens on the term of the record', async () => {
  await openApp(add, { as: head })
  const [, former] = school.school.calendar.years
  await choose('学期', '第二学期')
  await choose('学年', former!.name)
  await sees('第一学期')
  await choose('学期', '第二学期')
  await fillIn('生长记录')
  await tap('确认提交')
  await arrive(list)
  expect(school.sent(save)[0]!.params).toMatchObject({
    year_id: former!.id,
    year_term_id: former!.terms[1]!.id,
  })
  await sees(former!.name)
  await sees('第二学期')
  await sees('白小鹿生长记录')
})

test('the list opens on the kind filed last until a tab is tapped, and always on the present term', async () => {
  await openApp('/pages/index/about', { as: head })
  put({ typeId: 3 })
  const [, former] = school.school.calendar.years
  const again = async () => {
    await pressBack()
    await openPage(list)
  }
  await openPage(list)
  await sees(/生长记录$/)
  await find('体重:')
  await again()
  await find('体重:')
  await tap('心理记录')
  await find('谈话记录:')
  await again()
  await find('日常标题:')

  await choose('学年', former!.name)
  await waitFor(() =>
    expect(school.sent('/student/studentRecord/student_everyday').at(-1)!.params).toMatchObject({
      page: '1',
      pageSize: '10',
      school_id: '86',
      year_id: String(former!.id),
      year_term_id: String(former!.terms[0]!.id),
    }),
  )

  // A call answered in between changes nothing, another page does.
  comeBack()
  await tap('心理记录')
  await find('谈话记录:')
  await sees(former!.name)
  await openPage('/pages/index/about')
  await pressBack()
  await sees(school.school.calendar.years[0]!.name)
  await find('日常标题:')
})

test('records of the former year are gone when the terms of the new one cannot be loaded', async () => {
  await openApp(list, { as: head })
  await find('日常标题:')
  const [, former] = school.school.calendar.years
  school.next('/system/year/get_year_term', { refuse: '学期维护中' })
  await choose('学年', former!.name)
  await sees('学期维护中')
  await seesNot('日常标题:')
  await tap(/点击重试/)
  await find('日常标题:')
})
