/*
 * Checks the pages that compare classes and grades: rankings, averages, progress between two
 * exams, and the analyses reached by tapping a row. Most tests choose something at the top of a
 * page, wait for the resulting request, and then compare its parameters or the table with what is
 * expected. Others queue unusual answers before the page opens, such as pages of rows, refusals,
 * gaps, ids of 0 and very long ids. An answer must be queued or held before the step that asks for
 * it, otherwise the request gets the ordinary one.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, openApp, page, school, sees, seesNot, tap, waitFor } from '../support/app'
import { head, principal } from '../support/people'

const ranking = '/api/examEntering/entering_class_list'
const standings = '/teacher/examEntering/class_index'
const averages = '/teacher/examEntering/level_index'
const progress = '/teacher/examSubjectInfo/exam_detection'

/**
 * Throws while nothing has been sent to the path, which inside waitFor just means another try.
 */
const newest = (path: string) => school.sent(path).at(-1)!.params
const rows = () =>
  [...document.querySelectorAll('.page:not(.covered) tbody tr')].map((row) =>
    [...row.querySelectorAll('td')].map((cell) => cell.textContent!.trim()),
  )
/**
 * The comma expression throws until the table has a row and then hands back the rows, so callers
 * get cells that have really come.
 */
const rowsCome = () => waitFor(() => (expect(rows().length).toBeGreaterThan(0), rows()))
/** Figures below the rows may have the same names. */
async function pick(row: string, option: string | RegExp) {
  await tap(await waitFor(() => page().getAllByText(row)[0]!))
  await tap(option)
  await tap('确认')
}
/**
 * Looks in table cells, because a picker above the table may show the same name.
 */
const line = (text: string) => waitFor(() => page().getByText(text, { selector: 'td' }))

test('only the class teacher chooses the subject of a ranking; whoever taught a class is named in its analysis', async () => {
  await openApp('/pages/entry/class', { as: head })
  await rowsCome()
  await pick('科目', '数学')
  await waitFor(() => expect(newest(ranking)).toMatchObject({ class_id: '401', subject_id: '52' }))
  await tap(await line('一年级2班'))
  await arrive('/pages/manage/classStstistics')
  // The expected name is taken from the school's own data for class 402, the class whose row was
  // tapped, and not from the head who is signed in.
  const colleague = school.school.classes
    .find(402)!
    .lessons.find(({ subject }) => subject === '数学')!.teacher
  await sees(colleague.name)
  await sees('一年级-一年级2班')

  // Counted once the analysis is on screen, so the two further requests come from going back. The
  // ranking among them must still carry class 401 and subject 52.
  const before = school.sent().length
  await pressBack()
  await waitFor(() => expect(school.sent().length).toBe(before + 2))
  expect(newest(ranking)).toMatchObject({ class_id: '401', subject_id: '52' })

  // For the next class the service says that this person is not its class teacher. The subject
  // chosen before must then vanish from the ranking request, and choosing an exam must not bring
  // it back.
  school.next('/api/teacherInfo/getClassTeacher', { data: { is_teacher: '0' } })
  await pick('班级', '一年级2班')
  await waitFor(() => expect(newest(ranking)).toMatchObject({ class_id: '402' }))
  expect(newest(ranking)).not.toHaveProperty('subject_id')
  await pick('考试名称', '2026秋期中考试')
  await waitFor(() => expect(newest(ranking)).toMatchObject({ exam_config_id: '8923' }))
  expect(newest(ranking)).not.toHaveProperty('subject_id')
})

test.each([
  ['is shown', '一年级2班', '2026秋期中考试', { class_id: '402', exam_config_id: '8923' }],
  [
    'gives way when that class did not sit it',
    '二年级1班',
    '2026秋一年级学业监测',
    { class_id: '403', exam_config_id: '8931' },
  ],
])('an exam picked while those of another class are on their way %s', async (_, className, exam, shown) => {
  await openApp('/pages/entry/class', { as: head })
  await rowsCome()
  // Holding the exam list keeps the page in the moment between two classes, when the options on
  // screen are still those of the former one.
  const held = school.hold('/api/examEntering/exam_config_list')
  await pick('班级', className)
  await held.arrived
  await pick('考试名称', exam)
  // The midterm exam is expected in the ranking before the list arrives. In the other case nothing
  // is checked yet, as the outcome depends on the list that is still held.
  if (exam.includes('期中')) await waitFor(() => expect(newest(ranking)).toMatchObject(shown))
  held.release()
  await waitFor(() => expect(newest(ranking)).toMatchObject(shown))
})

test('all subjects together are ranked, and have no analysis', async () => {
  await openApp('/pages/entry/class', { as: head })
  await rowsCome()
  await pick('科目', '总分')
  await seesNot('统计分析')
  await tap(await line('一年级2班'))
  await sees('科目成绩分析')
})

test.each(['/pages/manage/gradeResult', '/pages/entry/class'])(
  'the averages of grades lead to their analysis: %s',
  async (address) => {
    await openApp(address, { as: principal })
    // On the entry page the averages lie behind a tab of their own.
    if (address.includes('entry')) await tap('年级成绩统计')
    await rowsCome()
    // Exactly one request so far, so the second one below can be put down to confirming the exam
    // again.
    expect(school.sent(averages)).toHaveLength(1)
    // The exam that is chosen already, confirmed once more, brings its newest figures.
    await pick('考试名称', '2026秋阶段测试')
    await waitFor(() => expect(school.sent(averages)).toHaveLength(2))
    await pick('教研组', '数学组')
    await tap(await line('二年级'))
    await arrive('/pages/manage/gradeStstistics')
    // The analysis must be asked for with both the group and the row: 数学组 stands for subject 52,
    // 二年级 for level 72.
    await waitFor(() =>
      expect(newest('/teacher/examEntering/level_subject_info')).toMatchObject({
        subject_id: '52',
        level_division_id: '72',
      }),
    )
    await pressBack()
    await sees('数学组')
  },
)

test('classes are ranked by the rate that heads their column', async () => {
  await openApp('/pages/manage/classResult', { as: principal })
  for (const [rate, type_rate] of [
    ['优秀率', '1'],
    ['平均率', '2'],
  ] as const) {
    // The first round picks nothing, since rate 1 is expected as soon as the page opens.
    if (type_rate === '2') await pick('排名类型', rate)
    await waitFor(() => expect(newest(standings)).toMatchObject({ type_rate }))
    // The fifth cell holds the rate. It is turned into a number because text would sort 9 above
    // 10.
    const values = (await rowsCome()).map((cells) => Number(cells[4]))
    // The copy matters: sort works in place, and sorting values itself would compare the array
    // with itself and pass in any order.
    expect(values).toEqual([...values].sort((a, b) => b - a))
    // Looks inside a header cell, as the picker shows the name of the rate too.
    await waitFor(() => page().getByText(rate, { selector: 'th *' }))
  }
})

test('another exam brings its own subjects, and the places won and lost are those between both exams', async () => {
  await openApp('/pages/manage/detectionResult', { as: principal })
  await rowsCome()
  expect(newest(progress)).not.toHaveProperty('last_config_id')
  await pick('科目', '数学')
  await pick('上次考试名称', '2026秋期中考试')
  // The place in the earlier exam stays empty until that exam's figures have come, and an empty
  // cell would count as 0 below.
  await waitFor(() => expect(rows()[0]![3]).not.toBe(''))
  for (const [, , now, before, change] of rows()) {
    // A smaller number is a better place: from 5 to 3 gives 2 and reads ↑2, from 3 to 5 gives -2
    // and reads ↓2, and an unchanged place reads 0 without an arrow.
    const won = Number(before) - Number(now)
    expect(change).toBe(`${won > 0 ? '↑' : won < 0 ? '↓' : ''}${Math.abs(won)}`)
  }
  await pick('本次考试名称', '2026秋开学测评')
  // Mathematics is kept across the change of exam, while the options must be those of the new
  // exam, which has no music.
  await waitFor(() => expect(newest(progress)).toMatchObject({ exam_config_id: '8913', subject_id: '52' }))
  await tap('科目')
  await seesNot('音乐')
})

const row = (class_name: string) => ({ class_name, level_division_name: class_name })
test.each([
  ['gradeResult', averages, { total: 3, totalPage: 2 }],
  ['detectionResult', progress, { total: 3 }],
])('a service may give the rows of %s in pages', async (name, path, pageInfo) => {
  await openApp('/pages/index/about', { as: principal })
  // A total of 3 with two rows received calls for a second page. The third answer repeats 丙, so a
  // further request, if one were made, must not add the row twice.
  for (const items of [[row('甲'), row('乙')], [row('丙')], [row('丙')]])
    school.next(path, { data: { items, pageInfo } })
  await openPage(`/pages/manage/${name}`)
  await waitFor(() => expect(rows().map((cells) => cells.join(''))).toEqual(['甲', '乙', '丙']))
  const [first, second] = school.sent(path).map(({ params }) => params)
  // The second request may differ from the first in its page alone; a lost filter would mix rows
  // of different lists.
  expect(second).toEqual({ ...first, page: '2' })
})

const refused = { code: 500, success: false, message: '没有更多数据', data: null }
// Two rows without a count are taken as the whole list, hence one call. With a total of 3 a second
// call follows, and neither its refusal nor the same two rows in reverse may change what is shown.
test.each([
  ['refuses a page behind them', undefined, refused, 1],
  ['refuses a page that it has counted', { total: 3 }, refused, 2],
  ['sends them again in another order', { total: 3 }, { data: { items: [row('乙'), row('甲')] } }, 2],
])('classes that have come stay when the service %s', async (_, pageInfo, next, calls) => {
  await openApp('/pages/index/about', { as: principal })
  school.next(progress, { data: { items: [row('甲'), row('乙')], pageInfo } })
  // Queued only where a second request is expected.
  if (calls > 1) school.next(progress, next)
  await openPage('/pages/manage/detectionResult')
  await waitFor(() => expect(rows().map((cells) => cells[1])).toEqual(['甲', '乙']))
  expect(school.sent(progress)).toHaveLength(calls)
})

// Missing, null and empty rates all read --, while 10 and '62.5' get a percent sign. The figures
// are spread last into the answer, so the third case also replaces both nested objects with null.
test.each([
  { average_rate: null, excellent_rate: '', shown: ['--', '--'] },
  { average_rate: '62.5', excellent_rate: 10, shown: ['62.5%', '10%'] },
  { exam_rate: null, history_ranking: null, shown: ['--', '--'] },
])('an analysis without levels or places is still one: $shown', async ({ shown, ...figures }) => {
  await openApp('/pages/index/about', { as: principal })
  school.next('/teacher/examEntering/class_subject_info', {
    data: {
      subject_name: '语文',
      examination_num: 0,
      exam_rate: { name: ['优秀', '良好'], data: [50] },
      history_ranking: { name: [], data: [] },
      ...figures,
    },
  })
  // The name is passed in double quotes and must appear without them, with its % and & intact.
  await openPage('/pages/manage/classStstistics', { teacher: 'null', name: '"50% & 1班"', level: '一年级' })
  await sees('一年级-50% & 1班')
  await sees('暂无名次')
  // Picks the counters by their form, a text ending in % or a bare --, so exactly two must match.
  const counters = page().getAllByText(/%$|^--$/, { selector: 'strong' })
  expect(counters.map(({ textContent }) => textContent)).toEqual(shown)
})

const first = { class_id: '0', exam_config_id: '0', subject_id: '0' }
/** classes, exams, subjects and groups */
const choices = [
  '/api/teacherInfo/teacher_class',
  '/api/teacherInfo/teacher_classes',
  '/api/examEntering/exam_config_list',
  '/api/examEntering/exam_config_class_list',
  '/teacher/examConfig/getList',
  '/api/examEntering/class_subject',
  '/basics/examSubject/getList',
  '/teacher/teacherTeachingType/index_list',
]
test.each([
  ['entry/entry', '/api/examEntering/list', first],
  ['entry/find', '/api/examEntering/entering_data', first],
  ['entry/grade', '/api/examEntering/entering_level_list', first],
  ['entry/class', ranking, first],
  ['entry/classGrade', '/api/examEntering/exam_student_list', { class_id: '0', exam_config_id: '0' }],
  ['manage/gradeResult', averages, { exam_config_id: '0', teaching_id: '0' }],
  ['manage/detectionResult', progress, { exam_config_id: '0', subject_id: '0' }],
])('what has the id 0 is a choice on %s', async (address, path, asked) => {
  await openApp('/pages/index/about', { as: head })
  // Whichever of these lists a page asks for, its single entry has the id 0. A check for
  // truthiness would take that for no choice and leave the parameter out.
  for (const list of choices) school.next(list, { data: [{ id: 0, name: '甲' }] })
  // Being class teacher is what lets the class ranking carry a subject, as an earlier test shows.
  school.next('/api/teacherInfo/getClassTeacher', { data: { is_teacher: 1 } })
  await openPage(`/pages/${address}`)
  await waitFor(() => expect(newest(path)).toMatchObject(asked))
})

const subject = { subject_id: '1790000000000000002', subject_name: '数学' }
test.each([
  ['entry/find', '/api/examEntering/entering_data', subject],
  ['class/evaluate', '/api/examCourse/list', { pageInfo: subject }],
])(
  'the subject that the service answers for is the choice on %s, however long its id',
  async (address, path, data) => {
    await openApp('/pages/index/about', { as: head })
    // These ids exceed what a number holds exactly: ending in 1 and in 2, both would round to
    // 1790000000000000000 and the first subject would match. They have to be compared as text.
    const subjects = ['语文', '数学'].map((name, i) => ({ id: `179000000000000000${i + 1}`, name }))
    school.next('/api/examEntering/class_subject', { data: subjects })
    school.next(path, { data })
    await openPage(`/pages/${address}`)
    await waitFor(() => page().getByRole('button', { name: /^科目\s*数学/ }))
  },
)
