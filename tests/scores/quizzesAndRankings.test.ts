/*
 * Drives the pages for quizzes, score tables, rankings and report cards as a user would, and
 * checks both what the page shows and what it sent. A test opens a page as `head` or `mother`,
 * works it by its visible texts, and reads the recorded requests through `school.sent`. Special
 * answers are set with `school.next` or `school.hold` before the tap that causes the request,
 * because they apply to the coming call on that path. Requests follow a tap with some delay, so
 * checks on them mostly stand inside `waitFor` or after a text has appeared.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  path,
  put,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, mother } from '../support/people'

const save = '/teacher/examConfig/save'
const issue = '/teacher/examConfig/issue'
const list = '/pages/entry/examinationList'
const form = '/pages/entry/addExamination'
/**
 * Percent sign, ampersand, quotes and Chinese characters would come out changed if the name were
 * put into an address or a body without proper encoding. The quiz test looks for it unchanged in
 * the request, the list and the detail page.
 */
const name = '50% & "口算"'

async function fillIn() {
  await choose('科目', '语文')
  await type('请输入考试名称', name)
}

test('a quiz for two classes is saved, issued and opens from the list', async () => {
  await openApp('/pages/index/about', { as: head })
  await openPage(list)
  await tap('添加小考信息')
  await arrive(form)
  await sees('平时小考')
  await choose('班级', '二年级1班')
  // One class is already chosen when the form opens, so picking the second adds to it. That is why
  // the save below carries both 401 and 403.
  await sees('一年级1班/二年级1班/')
  await fillIn()
  // The hold must be in place before the tap. Waiting for `held.arrived` then proves that the save
  // is through and the issue is under way, so the missing success message is checked at the one
  // moment where it could appear too early.
  const held = school.hold(issue)
  await tap('确认提交')
  await held.arrived
  await seesNot('提交成功')
  held.release()
  await sees('提交成功')
  await arrive(list)

  expect(school.sent(save)[0]!.params).toMatchObject({
    class_ids: [401, 403],
    class_name: '一年级1班/二年级1班/',
    subject_ids: [51],
    subject_name: '语文/',
    name,
    exam_type: 1,
    move: 1,
    school_id: 86,
  })
  await tap(`一年级1班/二年级1班-${name}-语文`)
  await arrive('/pages/entry/examinationDetail')
  await sees(name)
  // Two steps back lead from the detail over the list to the start page. If the submitted form
  // were still in the history, the second step would land on it and invite a second save.
  await pressBack()
  await pressBack()
  expect(path()).toBe('/pages/index/about')
})

test.each([
  ['refused', { refuse: '下发失败，请联系教务处' }, '下发失败，请联系教务处'],
  ['dropped', 'drop', '小考已保存，但不确定是否已下发，请勿重复添加'],
] as const)(
  'a quiz whose issue is %s leads to the list, so that it is not saved twice',
  async (_, answer, said) => {
    await openApp(form, { as: head })
    await fillIn()
    school.next(issue, answer)
    await tap('确认提交')
    await sees(said)
    await arrive(list)
    await seesNot('提交成功')
    // The save went through and the issue did not, so one recorded save shows that the page did
    // not repeat it on its own.
    expect(school.sent(save)).toHaveLength(1)
  },
)

test('a subject that none of the chosen classes learns is no choice any more', async () => {
  await openApp(form, { as: head })
  await choose('科目', '语文', '数学')
  // Choosing a class makes the form ask for the subjects again, so this answer has to be queued
  // first. It offers 52 alone, and 语文, chosen before, has to drop out of the selection.
  school.next('/api/examEntering/class_subject', { data: [{ id: 52, name: '数学' }] })
  await choose('班级', '二年级1班')
  await sees('数学/')
  expect(school.sent('/api/examEntering/class_subject').at(-1)!.params.class_id).toEqual([401, 403])
})

test('the form says what is missing, and keeps what was entered when the save is refused', async () => {
  await openApp(form, { as: head })
  // Waits until the preset class is shown, so that subject and name are what is left to complain
  // about.
  await sees('一年级1班')
  await tap('确认提交')
  await sees('请填写科目')
  await sees('请填写考试名称')
  await fillIn()
  school.next(save, { refuse: '名称重复' })
  await tap('确认提交')
  await sees('名称重复')
  expect(path()).toBe(form)
  await find('语文/')
})

const figures = '/api/examEntering/entering_data'
const ofStudents = '/api/examEntering/list'
/**
 * Throws while nothing has been sent to the path. Inside `waitFor` that counts as not yet and is
 * tried again; outside, the request must already have happened.
 */
const lastOf = (call: string) => school.sent(call).at(-1)!.params
/** The figures below repeat the names of the rows. */
async function chooseAtTop(row: string, option: string | RegExp) {
  await tap(page().getAllByText(row)[0]!)
  await tap(option)
  await tap('确认')
}

test('a class is read by subject, and each student leads to their own analysis', async () => {
  await openApp('/pages/entry/find', { as: head })
  await sees('云明月')
  await chooseAtTop('科目', '总分')
  await sees('总成绩')
  await seesNot('平均率')

  // What the service answers for is the choice.
  const mathematics = {
    subject_id: '52',
    subject_name: '数学',
    num: 29,
    average_rate: 80,
    excellent_rate: 20,
  }
  // The user picks 语文, which is 51, but the figures come back for 52. The list of students must
  // then be asked for with 52, or figures and rows would belong to different subjects.
  school.next(figures, { data: mathematics })
  await chooseAtTop('科目', '语文')
  await sees('平均率')
  await waitFor(() => expect(lastOf(ofStudents).subject_id).toBe('52'))

  const rows = await waitFor(() => page().getAllByLabelText('统计分析'))
  const [first] = school.school.scores.ofClass(401)
  await tap(rows[0]!)
  await arrive('/pages/entry/statistics')
  await sees('历史名次')
  // The student is taken from the request the analysis page sent, and the name on the page is
  // looked up from it. Parameters of a GET arrive as text, hence the conversions with `Number`.
  const { student_id, exam_config_id } = lastOf('/api/examEntering/quality_list')
  expect(Number(exam_config_id)).toBe(first!.id)
  await sees(school.school.students.all.find(({ id }) => id === Number(student_id))!.name)
  expect(lastOf('/api/examEntering/history_list')).toMatchObject({ student_id, exam_config_id, class: '401' })
})

test('an analysis that is loaded again names its own student, not the one looked at last', async () => {
  await openApp('/pages/index/about', { as: head })
  const [one, other] = school.school.students.inClass(401)
  // The remembered student and the one in the address differ on purpose: a page that relied on the
  // remembered one would show the wrong name.
  put({ studentInfo: { id: other!.id, name: other!.name } })
  await openApp(`/pages/entry/statistics?id=${one!.id}&ex_id=8923&class=401`, { keep: true })
  await sees(one!.name)
  await seesNot(other!.name)
})

test('a class without exams has subjects all the same; one whose exams are refused has no figures', async () => {
  const exams = '/api/examEntering/exam_config_list'
  await openApp('/pages/index/about', { as: head })
  school.next(exams, { data: [] })
  await openPage('/pages/entry/find')
  await waitFor(() => expect(lastOf(figures)).toMatchObject({ class_id: '401', subject_id: '51' }))
  expect(lastOf(figures).exam_config_id).toBeUndefined()

  school.next(exams, { refuse: '系统繁忙' })
  await choose('班级', '二年级1班')
  await sees('系统繁忙')
  // The one request dates from the first class. With the exams of the second refused, asking for
  // figures would yield numbers for no known exam.
  expect(school.sent(figures)).toHaveLength(1)
  await seesNot('暂无数据')
})

test('the first of a grade: the table follows the subject, the tiles do not, and each opens its students', async () => {
  const ranking = '/api/examEntering/entering_level_list'
  const counts = '/api/examEntering/entering_class_data'
  await openApp('/pages/entry/grade', { as: head })
  await sees('年级前十')
  await sees('云明月')
  await chooseAtTop('排名类型', '年级前一百名')
  await sees('年级前一百名')
  const limits = (call: string) => school.sent(call).map(({ params }) => params.limit)
  expect([limits(ranking), limits(counts)]).toEqual([
    ['10', '100'],
    ['10', '100'],
  ])

  await chooseAtTop('科目', '数学')
  await waitFor(() => expect(lastOf(ranking).subject_id).toBe('52'))
  await chooseAtTop('班级', '二年级1班')
  await waitFor(() => expect(lastOf(ranking)).toMatchObject({ class_id: '403', subject_id: '52' }))
  await chooseAtTop('考试名称', /期中/)
  await waitFor(() => expect(lastOf(ranking).subject_id).toBe('51'))
  // Four requests for the tiles: on opening, for the limit of 100, for class 403 and for the other
  // exam. The change to 数学 adds none, as the tiles cover the subjects side by side.
  expect(school.sent(counts)).toHaveLength(4)

  await tap(await waitFor(() => page().getByRole('button', { name: /^数学/ })))
  await arrive('/pages/entry/gradeNumInfo')
  const details = '/api/examEntering/entering_class_data_info'
  // The table is back at subject 51 after the change of exam, yet the tile of 数学 must open with
  // its own 52.
  await waitFor(() => expect(lastOf(details)).toMatchObject({ type: '52', class_id: '403' }))
  expect(lastOf(details).ids).toMatch(/^\d+(,\d+)+$/)
})

test('a report card has its English title where there is one, and each item its own mark', async () => {
  await openApp('/pages/archives/studentGrade', { as: mother })
  const charge_data = [{ name: '实验操作', final_score: '良好' }]
  const science = { subject_name: '科学', charge_data, final_score: '优秀' }
  school.next('/teacher/evaluateConfig/evaluate_student_list', {
    data: [
      { title: '期末报告', en_title: 'Final Report', subject_list: [], charge_list: [] },
      { title: '期中报告', en_title: null, subject_list: [], charge_list: [science] },
      { title: '月度报告', subject_list: [], charge_list: [] },
    ],
  })
  await tap('综合素质评价单')
  await sees('期末报告/ Final Report')
  await sees('期中报告')
  await sees('月度报告')
  // The item has 良好 while its subject has 优秀, so a card that showed the subject's mark beside the
  // item would fail here.
  expect((await sees('实验操作')).nextElementSibling!.textContent).toBe('良好')
  expect(lastOf('/teacher/evaluateConfig/evaluate_student_list').id).toBe('8602')
})
