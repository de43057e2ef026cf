/*
 * Walks through the record pages of a teacher against a simulated school: tests fill in forms by
 * their visible labels, then compare what was sent with the table newRecords, or look at the
 * stored record itself. kept hands out stored records, and tests change their fields directly to
 * play a service with odd values or an office that corrects something meanwhile. Where a step
 * waits with settled or arrive, the next one relies on calls that have been answered by then.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import type { RecordKind } from '../../services/school/records.ts'
import {
  arrive,
  choose,
  openApp,
  openPaths,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'
import { savedOver } from '../support/savedOver'

/**
 * A date row that is chosen without an option is expected to send this day. It is worked out once,
 * when the tests are loaded.
 */
const today = dayjs().format('YYYY-MM-DD')
const start = '/work/teacherExam/start'

/**
 * Gives the records of the teacher as the school holds them. Tests rely on these being live: a
 * later look at fields shows what a save wrote, and a change made here is what the page reads
 * next.
 */
const kept = (kind: RecordKind) => school.school.records.of(school.school.staff.byPhone(teacher)!, kind)
const field = (label: string) => page().getByPlaceholderText(`请输入${label}`) as HTMLInputElement

/**
 * One row of the table below. The keys of texts are labels to which the test adds 请输入, while
 * choices and days name the row to tap in full. Without a button, the test taps 确认提交.
 */
interface NewRecord {
  kind: RecordKind
  form: string
  list: string
  button?: '保存'
  texts: Record<string, string>
  choices?: Record<string, string>
  days?: string[]
  /** beside school year and term */
  sent: object
  /** stands in the list afterwards */
  shown: string
}
/** What has to be filled in and no more: the rest is no part of what is sent. */
const newRecords: NewRecord[] = [
  {
    kind: 'teacherJob',
    form: '/pages/career/addexperience',
    list: '/pages/career/experience',
    button: '保存',
    texts: { 公司名称: '乙社', 任职部门: '丙部', 任职岗位: '校对' },
    days: ['请选择起始时间', '请选择结束时间'],
    sent: { company: '乙社', department: '丙部', post: '校对', in_time: today, out_time: today },
    shown: '丙部',
  },
  {
    kind: 'teacherFamily',
    form: '/pages/familial/addfamilial',
    list: '/pages/familial/familial',
    button: '保存',
    texts: { 姓名: '叶小满', 联系方式: '0571' },
    choices: { 请选择民族: '畲族', 请选择政治面貌: '共青团员' },
    sent: {
      name: '叶小满',
      phone: '0571',
      is_sos: '2',
      nation: 4,
      nation_name: '畲族',
      politics: '2',
      politics_name: '共青团员',
    },
    shown: '0571',
  },
  {
    kind: 'teacherTrain',
    form: '/pages/train/addtrain',
    list: '/pages/train/train',
    button: '保存',
    texts: { 培训名称: '急救', 培训人: '温言' },
    days: ['请选择培训时间'],
    sent: { name: '急救', train_name: '温言', train_at: today },
    shown: '急救',
  },
  {
    kind: 'teacherInvent',
    form: '/pages/patent/addpatent',
    list: '/pages/patent/patent',
    texts: { 专利名称: '50% & "<b>x</b>" #1?', 专利权人: '叶轻舟\n林之远\n' },
    sent: { invent_name: '50% & "<b>x</b>" #1?', invent_user: '叶轻舟 林之远', invent_path: '' },
    shown: '50% & "<b>x</b>" #1?',
  },
  {
    kind: 'teacherWork',
    form: '/pages/work/addwork',
    list: '/pages/work/work',
    texts: {
      著作名称: '雨水集',
      作者位次: '1',
      出版社名称: '云杉',
      图书核字CIP号: '7',
      '著作字数（万字）': '9.5',
    },
    sent: {
      work_name: '雨水集',
      author_place: '1',
      press: '云杉',
      work_cip: '7',
      work_number: '9.5',
      work_path: '',
    },
    shown: '雨水集',
  },
  {
    kind: 'teacherThesis',
    form: '/pages/paper/addpaper',
    list: '/pages/paper/paper',
    texts: { 论文题目: '谈朗读', 作者姓名: '叶' },
    sent: { thesis_name: '谈朗读', author: '叶', task_path: '' },
    shown: '谈朗读',
  },
  {
    kind: 'teacherTask',
    form: '/pages/task/addtask',
    list: '/pages/task/task',
    texts: { 课题名称: '晨诵' },
    days: ['请选择获奖时间'],
    sent: { task_name: '晨诵', is_end: 2, award_time: today },
    shown: '晨诵',
  },
  {
    kind: 'teacherTitle',
    form: '/pages/professional/addprofessional',
    list: '/pages/professional/professional',
    texts: { 职称名称: '高级教师' },
    choices: { 请输入职称等级: '正高级' },
    days: ['请选择获取时间'],
    sent: { title: '高级教师', title_class: '1', get_time: today },
    shown: '正高级',
  },
  {
    kind: 'teacherAdu',
    form: '/pages/archives/addeducation',
    list: '/pages/archives/education',
    button: '保存',
    texts: { 专业: '教育学', 毕业学校: '师大', 所学科目: '心理' },
    choices: { 请选择学历: '博士研究生' },
    days: ['请选择入学时间', '请选择毕业时间'],
    sent: {
      edu: '5',
      edu_name: '博士研究生',
      special: '教育学',
      graduate: '师大',
      subject: '心理',
      in_time: today,
      out_time: today,
      is_teacher: '2',
    },
    shown: '博士研究生',
  },
  {
    kind: 'teacherCert',
    form: '/pages/honor/addhonor',
    list: '/pages/honor/honor',
    texts: { 证书名称: '好评奖', 任职岗位: '教师', 发证单位: '教育局' },
    choices: { 请选择证书类型: '奖励', 请选择获奖类型: '市级', 请选择获奖类别: '论文评比' },
    sent: {
      name: '好评奖',
      in_post: '教师',
      get_unit: '教育局',
      type: 2,
      type_name: '奖励',
      bear_type: 3,
      bear_type_name: '市级',
      awards_type: 2,
      awards_type_name: '论文评比',
      img_url: [],
    },
    shown: '市级',
  },
]
/**
 * The forms of these kinds send no school year, so the test neither waits for a term nor expects
 * the four year fields.
 */
const withoutYear = ['teacherJob', 'teacherFamily', 'teacherAdu']

test.each(newRecords)('a new record needs no more than its required fields: $kind', async (record) => {
  const { kind, form, list, button = '确认提交', texts, choices = {}, days = [], sent, shown } = record
  await openApp(form, { as: teacher })
  const hasYear = !withoutYear.includes(kind)
  // The form fills in its year and term by itself. A tap before that could count the empty term
  // among the missing fields.
  if (hasYear) await sees('第一学期')
  await tap(button)
  const asked = await waitFor(() => {
    const messages = document.querySelectorAll('.van-field__error-message')
    expect(messages.length).toBeGreaterThan(0)
    return messages.length
  })
  // Each required field shows one message: teacherAdu has three texts, one choice and two days,
  // which makes six. The day of teacherTask is not required, so its single text is the one message
  // there.
  expect(asked).toBe(
    Object.keys({ ...texts, ...choices }).length + (kind === 'teacherTask' ? 0 : days.length),
  )

  for (const [label, text] of Object.entries(texts)) await type(`请输入${label}`, text)
  for (const [row, option] of Object.entries(choices)) await choose(row, option)
  for (const row of days) await choose(row)
  await tap(button)
  await tap(button)
  await arrive(list)
  const saved = school.sent(`/api/${kind}/save`)
  expect(saved).toHaveLength(1)
  const [year] = school.school.calendar.years
  const [term] = year!.terms
  const inYear = {
    year_id: year!.id,
    year_name: year!.name,
    year_term_id: term!.id,
    year_term_name: term!.name,
  }
  // For a kind without a year, hasYear is false, and spreading false adds nothing. toEqual also
  // fails on a value that is sent beyond those listed.
  expect(saved[0]!.params).toEqual({ ...sent, ...(hasYear && inYear) })
  await sees(shown)
})

const editable = newRecords.filter(
  ({ kind }) => !['teacherFamily', 'teacherTrain', 'teacherCert'].includes(kind),
)

test.each(editable)(
  'a stored record loses nothing when it is saved: $kind',
  async ({ kind, list, button }) => {
    await openApp(list, { as: teacher })
    const [record] = kept(kind)
    // Leaves out empty fields and cuts the time of day, so 2025-03-05 10:00:00 and 2025-03-05
    // count as equal. It is called before and after saving and reads the same record both times.
    const texts = () =>
      Object.entries(record!.fields)
        .filter(([, value]) => value !== '')
        .map(([name, value]) => [name, String(value).replace(/ \d\d:\d\d:\d\d$/, '')])
    const before = Object.fromEntries(texts())
    // A list that comes anew has other buttons.
    await settled()
    await tap((await waitFor(() => page().getAllByText('详情信息')))[0]!)
    await settled()
    await tap(button ?? '确认提交')
    await arrive(list)
    expect(openPaths(), 'the list that it was opened from has gone').toEqual([list])
    expect(school.sent(`/api/${kind}/update`)).toHaveLength(1)
    expect(Object.fromEntries(texts())).toEqual(before)
  },
)

test('a project keeps the time of its award, which its page does not show, as long as it has one', async () => {
  await openApp('/pages/task/task', { as: teacher })
  const [project] = kept('teacherTask')
  // No row of the page stands for award_time, so this value can survive only if the save carries
  // it along. It must keep its time of day, while get_time ends up as ten characters of date.
  Object.assign(project!.fields, { award_class: '一等奖', award_time: '2025-03-05 10:00:00' })
  // Its year and term are chosen: nobody waits for others.
  school.hold('/system/year/get_year')
  await tap('详情信息')
  await tap('确认提交')
  await arrive('/pages/task/task')
  expect(project!.fields).toMatchObject({
    award_time: '2025-03-05 10:00:00',
    get_time: expect.stringMatching(/^[\d-]{10}$/),
  })

  await tap('详情信息')
  await type('请输入获奖等级', '')
  await tap('立项时间')
  await tap('清除')
  await settled()
  await tap('确认提交')
  // An emptied award class takes the hidden award_time along, although nobody could touch that
  // field on the page.
  const emptied = { award_class: '', award_time: '', get_time: '' }
  await waitFor(() => expect(project!.fields).toMatchObject(emptied))
})

// Each row puts unusual values into a record, such as null, a number in place of a text or a time
// in milliseconds. 1741140000000 falls on 2025-03-05, the day that must be shown, yet the number
// itself has to go back, and as a string where it came as one.
test.each([
  [
    'teacherThesis',
    'paper/paperInfo',
    { journal: null, thesis_number: 20, task_path: null, award_time: 1741140000000 },
  ],
  [
    'teacherInvent',
    'patent/patentInfo',
    { invent_type: 2, year_name: null, invent_path: null, get_time: '1741140000000' },
  ],
  [
    'teacherAdu',
    'archives/educationInfo',
    { honor: null, is_teacher: '1', subject: 'a\nb', in_time: 1741140000000 },
  ],
] as const)('what nobody touches goes back as the service wrote it: %s', async (kind, detail, odd) => {
  await openApp('/pages/index/about', { as: teacher })
  const [record] = kept(kind)
  Object.assign(record!.fields, odd)
  await openPage(`/pages/${detail}`, { id: record!.id })
  await sees('2025-03-05')
  await settled()
  await tap(/^(保存|确认提交)$/)
  await waitFor(() => expect(school.sent(`/api/${kind}/update`)[0]?.params).toMatchObject(odd))
})

test('a title in approval shows its level by name, also when only the code comes', async () => {
  await openApp('/pages/index/about', { as: teacher })
  // This answer is used up by the next read. It has the code 2 and no name, so the page itself
  // must turn the code into 高级.
  school.next('/api/teacherTitle/read', {
    data: { id: 1, title: '高级教师', title_class: 2, is_workflow_status: 2 },
  })
  await openPage('/pages/professional/professionalInfo', { id: 1 })
  await sees('高级')
})

test('each state of a patent has its own ways on', async () => {
  await openApp('/pages/patent/patent', { as: teacher })
  await sees('折叠式课桌收纳架')
  const rows = [...document.querySelectorAll('div.columns')].map((row) =>
    [...row.querySelectorAll('span:first-child, button')].map((part) => part.textContent!.trim()),
  )
  expect(rows).toEqual([
    ['作业本自动分拣盒', '详情信息', '发起审批'],
    ['便携式朗读计时器', '详情信息', '审批详情'],
    ['防滑粉笔夹', '详情信息', '发起审批'],
    ['磁吸式汉字拼读教具', '详情信息'],
    ['可升降讲台', '详情信息', '发起审批'],
    ['折叠式课桌收纳架', '详情信息'],
  ])
})

test('an approval is started once, for the school of the record; a refusal says why', async () => {
  await openApp('/pages/patent/patent', { as: teacher })
  const starts = await waitFor(() => page().getAllByText('发起审批'))
  school.next(start, { refuse: '审批人已离职' })
  // The 发起审批 buttons stand at the first, third and fifth patent, so index 2 is the fifth patent,
  // the one taken as index 4 of the stored records further down.
  await tap(starts[2]!)
  await sees('审批人已离职')
  expect(page().getAllByText('审批详情')).toHaveLength(1)

  await tap(starts[2]!)
  await tap(starts[2]!)
  await waitFor(() => expect(page().getAllByText('审批详情')).toHaveLength(2))
  const { id } = kept('teacherInvent')[4]!
  // The refused attempt and the double tap make two requests, not three.
  expect(school.sent(start).map(({ params }) => params)).toEqual(
    Array(2).fill({ real_id: id, flow_type: 6, school_id: 87 }),
  )
})

test('a detail keeps what was typed when it shows again, until the record is in approval', async () => {
  const { records } = (await openApp('/pages/patent/patent', { as: teacher })).school
  const [record] = kept('teacherInvent')
  await openPage('/pages/patent/patentInfo', { id: record!.id })
  await sees('证件上传')
  record!.fields.invent_type = '发明'
  const leave = async () => {
    // Counting the reads first lets the end wait for the one that coming back sets off. Without
    // it, the checks could look at the page before the new answer is there.
    const reads = school.sent('/api/teacherInvent/read').length
    await openPage('/pages/index/about')
    await pressBack()
    await arrive('/pages/patent/patentInfo')
    await waitFor(() => expect(school.sent('/api/teacherInvent/read')).toHaveLength(reads + 1))
  }
  await leave()
  await waitFor(() => expect(field('专利类别').value).toBe('发明'))

  // From here on the form holds something typed, which wins over the newer value of the service
  // when the page shows again.
  await type('请输入专利类别', '外观设计')
  record!.fields.invent_type = '实用新型'
  await leave()
  expect(field('专利类别').value).toBe('外观设计')

  // In approval the stored value replaces what was typed, and the submit button goes. The school's
  // own update throws as well, so the rule does not rest on the page alone.
  record!.status = 2
  await leave()
  await sees('实用新型')
  await seesNot('确认提交')
  expect(() => records.update(record!.staff, 'teacherInvent', { id: record!.id })).toThrow('审批中')
})

// The third value is what goes out once the picture is removed: undefined for a patent, an empty
// text for a thesis.
test.each([
  ['teacherInvent', '/pages/patent/patentInfo', undefined],
  ['teacherThesis', '/pages/paper/paperInfo', ''],
] as const)('a picture is exchanged, and removed: %s', async (kind, detail, none) => {
  const key = kind === 'teacherInvent' ? 'invent_path' : 'task_path'
  await openApp('/pages/patent/patent', { as: teacher })
  const [record] = kept(kind)
  // The first round removes the old picture and adds another; the second removes that one and adds
  // none. The file is picked before the tap that asks for it.
  for (const next of [photo('new.png'), undefined]) {
    await openPage(detail, { id: record!.id })
    await tap(/^删除/)
    if (next) {
      pick(next)
      await tap(/^添加/)
      await sees('上传成功')
    }
    await settled()
    await tap('确认提交')
    await waitFor(() => expect(path()).not.toBe(detail))
    const sent = school.sent(`/api/${kind}/update`).at(-1)!.params[key]
    expect(sent).toEqual(next ? expect.stringMatching(/^upload\/.+png$/) : none)
  }
})

test.each<[string, string, () => Promise<unknown>, string]>([
  [
    'a new one',
    '/pages/patent/addpatent',
    async () => {
      const { years } = school.school.calendar
      await choose(years[0]!.name, years[1]!.name)
      await choose('请选择学期', '第二学期')
      await type('请输入专利名称', '笔')
      await type('请输入专利权人', '叶')
      await choose('请选择批准时间', '23日')
    },
    'save',
  ],
  [
    'a stored one',
    '/pages/patent/patent',
    async () => {
      await tap((await waitFor(() => page().getAllByText('详情信息')))[0]!)
      await choose('第一学期', '第二学期')
      await type('请输入专利类别', '')
      await type('请输入备注', '50% & "<b>x</b>"')
      await tap(/^删除/)
    },
    'update',
  ],
])('%s goes out the same after the phone has closed its page', (_, address, enter, call) =>
  sentAfterReload({
    as: teacher,
    address,
    // Ends with the upload confirmed and the calls settled, so that send starts from a complete
    // form.
    async fill() {
      await enter()
      pick(photo('new.png'))
      await tap(/^添加证件/)
      await sees('上传成功')
      await settled()
    },
    async send() {
      await tap('确认提交')
      await arrive('/pages/patent/patent')
    },
    files: `/api/teacherInvent/${call}`,
  }),
)

test('what the office corrects while its owner has a record open stays, unless both changed it', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const [record] = kept('teacherInvent')
  const fields = { invent_type: undefined, remarks: '', invent_year: '20', get_time: '2025-03-04' }
  Object.assign(record!.fields, fields)
  await openPage('/pages/patent/patentInfo', { id: record!.id })
  const [year, later] = school.school.calendar.years
  await savedOver({
    async change() {
      await type('请输入备注', '已转让')
      await type('请输入专利年限', '5')
    },
    async takeBack() {
      await type('请输入备注', '')
      await type('请输入专利年限', '20')
    },
    // The first correction sets invent_year to 10 while the user has changed it from 20 to 5, so
    // both sides changed that field. The type and the school year are changed by the office alone
    // and must stay. The second correction leaves the two typed fields as they are.
    correct: (time) =>
      Object.assign(
        record!.fields,
        time === 1
          ? { invent_type: '外观设计', year_id: year!.id, year_name: year!.name, invent_year: '10' }
          : { get_time: '2025-03-05', year_id: later!.id, year_name: later!.name },
      ),
    // Splits the record into the two fields typed on this page and the rest. A missing remarks
    // counts as an empty text.
    stored() {
      const { remarks = '', invent_year, ...elsewhere } = record!.fields
      return { here: [remarks, invent_year], elsewhere }
    },
    reads: '/api/teacherInvent/read',
    saves: '/api/teacherInvent/update',
  })
})

test.each<[string, RecordKind, string, string[]]>([
  ['a year', 'teacherCert', '/pages/honor/honorInfo', ['year_id', 'year_name', 'year_term_id']],
  ['a level', 'teacherTitle', '/pages/professional/professionalInfo', ['title_class']],
])('%s that was sent without an answer can be taken back', async (_, kind, address, codes) => {
  await openApp('/pages/index/about', { as: teacher })
  const record = kept(kind).find(({ fields }) => codes.every((code) => fields[code]))!
  Object.assign(record.fields, { get_time: '2025-03-04', time: '2025-03-04' })
  const { years, terms } = school.school.calendar
  // For false the search finds the record's own year, for true the first other one. So year is
  // where the change starts and other is where it leads.
  const [year, other] = [false, true].map(
    (isOther) => years.find(({ id }) => (id !== record.fields.year_id) === isOther)!.name,
  )
  // The term is chosen by its name without the year, so as many characters as the year's name has
  // are cut from the front. This needs term names that begin with their year.
  const term = terms.find(({ id }) => id === record.fields.year_term_id)!.name.slice(year!.length)
  const [level, otherLevel] = ['中级', '高级']
  await openPage(address, { id: record.id })
  await settled()
  const chooseYear = async (from: string, to: string) => {
    await choose(from, to)
    await choose('请选择学期', to === year ? term : '第一学期')
  }
  await savedOver({
    change: () => (kind === 'teacherCert' ? chooseYear(year!, other!) : choose(level!, otherLevel!)),
    takeBack: () => (kind === 'teacherCert' ? chooseYear(other!, year!) : choose(otherLevel!, level!)),
    correct: (time) => Object.assign(record.fields, { remarks: `第${time}次核对` }),
    stored: () => ({
      here: codes.map((code) => String(record.fields[code])),
      elsewhere: record.fields.remarks,
    }),
    reads: `/api/${kind}/read`,
    saves: `/api/${kind}/update`,
  })
})

test('another school year asks for a term of its own', async () => {
  await openApp('/pages/patent/addpatent', { as: teacher })
  await sees('第一学期')
  await type('请输入专利名称', '笔')
  await type('请输入专利权人', '叶')
  // The new year leaves the term empty, so the submit ends at 请填写学期 and no request goes out.
  await choose(school.school.calendar.years[0]!.name, school.school.calendar.years[1]!.name)
  await tap('确认提交')
  await sees('请填写学期')
  expect(school.sent('/api/teacherInvent/save')).toHaveLength(0)
  await choose('请选择学期', '第二学期')
  school.next('/api/teacherInvent/save', { refuse: '专利已登记' })
  await tap('确认提交')
  await sees('专利已登记')
  expect(field('专利名称').value).toBe('笔')
})

test('an honour may be of a type that its service tells on a later page', async () => {
  await openApp('/pages/index/about', { as: teacher })
  // Two answers are queued with one type each and a total of 2, so 国际级 can be chosen only if the
  // page asks a second time.
  for (const name of ['校级', '国际级'])
    school.next('/system/awardsType/index', { data: { items: [{ id: name, name }], pageInfo: { total: 2 } } })
  await openPage('/pages/honor/addhonor')
  await choose('请选择获奖类型', '国际级')
  await sees('国际级')
})

test('a corrected honour keeps the pictures that the page does not show; names follow their ids', async () => {
  await openApp('/pages/index/about', { as: teacher })
  // This record has nine pictures, of which the page shows one. After that one is deleted, the
  // other eight have to remain in their order.
  const honour = kept('teacherCert').find(({ fields }) => fields.img_url?.length === 9)!
  const pictures = honour.fields.img_url as string[]
  await openPage('/pages/honor/honorInfo', { id: honour.id })
  await tap('奖励')
  await tap(/^删除/)
  await seesNot(/^查看/)
  const { years } = school.school.calendar
  await choose(years[1]!.name, years[0]!.name)
  await choose('请选择学期', '第一学期')
  await tap('确认提交')
  await arrive('/pages/honor/honor')
  expect(honour.fields).toMatchObject({ type: 2, type_name: '奖励', img_url: pictures.slice(1) })
  expect(honour.fields).toMatchObject({ year_id: years[0]!.id, year_name: years[0]!.name })
  expect(honour.fields).not.toHaveProperty('year')
})
