/*
 * Drives the pupil's archive page as a mother and compares what it shows and asks for with the
 * school data behind it. `school` stands at the centre: `hold` keeps an answer back until it is
 * released, `next` sets the coming answer of a path, and `sent` lists the requests made. Several
 * tests use `hold` to let an earlier answer arrive after a later choice, which must not overwrite
 * that choice. The last test needs no page and checks the score figures directly.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { levelChart, resultOf, results } from '../../services/school/scoreFigures.ts'
import {
  arrive,
  isVisible,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { mother } from '../support/people'

const archive = '/pages/archives/develop'
const exam = '/api/examEntering'
const sent = (path: string) => school.sent(path).map(({ params }) => params)
const choose = async (row: string, option: string) => {
  await tap(row)
  await tap(option)
  await tap('确认')
}
/**
 * Pages below the current one stay in the document as `.covered`, so a plain query would also
 * count their tiles and charts.
 */
const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(`.page:not(.covered) ${selector}`)].filter(isVisible)
const tiles = () => visible('.tiles [role=radio]').map(({ textContent }) => textContent!.trim())
const charts = () => visible('[aria-label=图表]').length
const child = () => school.school.students.all.find(({ name }) => name === '白小鹿')!

test('exam and subject empty what they are about to fill, and only their own answers fill it', async () => {
  await openApp(archive, { as: mother })
  await tap('成绩查询')
  await waitFor(() => expect(charts()).toBe(2))
  const { scores } = school.school
  // The first exam is the one the page opens with; the second serves as the other choice.
  const [latest, before] = scores.ofStudent(child(), true)
  const scoresOf = (one: typeof latest) =>
    scores.of(child(), one!).map(({ score, name }) => `${score} ${name}`)
  expect(tiles()).toEqual(scoresOf(latest))

  // Both answers for the other exam stay on hold while the choice goes back to the latest one.
  // They are let go only after the two charts of the latest exam are drawn, so they arrive as
  // outdated answers.
  const late = school.hold(`${exam}/quality_subject_list`)
  const lateRanks = school.hold(`${exam}/history_list`)
  await choose('考试名称', before!.name)
  await late.arrived
  // With the answer still on its way, nothing of the former exam may stand under the name of the
  // new one.
  expect([tiles(), charts()]).toEqual([[], 0])
  await choose('考试名称', latest!.name)
  await waitFor(() => expect(charts()).toBe(2))
  late.release()
  lateRanks.release()
  await settled()
  expect(tiles()).toEqual(scoresOf(latest))

  // Only the chart of the subject is refused. The other one stays, hence 1 chart, and the retry
  // brings the count back to 2.
  school.next(`${exam}/quality_list`, { refuse: '分析图维护中' })
  await tap('数学')
  await sees('分析图维护中')
  await waitFor(() => expect(charts()).toBe(1))
  await tap('加载失败，点击重试')
  await waitFor(() => expect(charts()).toBe(2))
  const { class: own, student_id } = child()
  const ofExam = { exam_config_id: String(latest!.id), student_id: String(student_id) }
  // `toEqual` accepts no further fields: the analysis carries the subject but no class, the
  // history carries the class but no subject.
  expect(sent(`${exam}/quality_list`).at(-1)).toEqual({ ...ofExam, subject_id: '52' })
  expect(sent(`${exam}/history_list`).at(-1)).toEqual({ ...ofExam, class: String(own.id) })
})

test('an exam chosen while the page loads again after a dropped call stays', async () => {
  await openApp(archive, { as: mother })
  await tap('成绩查询')
  await waitFor(() => expect(charts()).toBe(2))
  school.next(`${exam}/quality_list`, 'drop')
  await tap('数学')
  await arrive('/pages/index/network')
  // The hold has to be in place before going back, because going back is what loads the list of
  // exams again.
  const late = school.hold(`${exam}/exam_config_list`)
  await pressBack()
  await late.arrived
  // The second exam is chosen since the page starts with the first; a silent reset to the default
  // would then show.
  const { name } = school.school.scores.ofStudent(child(), true)[1]!
  await choose('考试名称', name)
  late.release()
  await settled()
  await sees(name)
})

test('a term without exams has neither scores nor charts of another one', async () => {
  await openApp(archive, { as: mother })
  await tap('成绩查询')
  await waitFor(() => expect(charts()).toBe(2))
  await choose('学年', school.school.calendar.years[1]!.name)
  await sees('暂无成绩')
  expect(charts()).toBe(0)
  // Without an exam the request carries the pupil alone, not the id of the exam shown before.
  expect(sent(`${exam}/quality_subject_list`).at(-1)).toEqual({ student_id: String(child().student_id) })
  // An id of 0 is a real exam. A check for truthiness would drop it, so the request must carry
  // `'0'`.
  school.next(`${exam}/exam_config_list`, { data: [{ id: 0, name: '入学测评' }] })
  await choose('学年', school.school.calendar.years[0]!.name)
  await waitFor(() => expect(sent(`${exam}/history_list`).at(-1)).toMatchObject({ exam_config_id: '0' }))
})

test('a term has a code to keep, or says why there is none', async () => {
  await openApp(archive, { as: mother })
  const code = async () => (await page().findByAltText('成长相册二维码')).getAttribute('src')
  const first = await code()
  const { calendar } = school.school
  await choose('学期', calendar.year.terms[1]!.name)
  await sees('该学期暂无成长相册')
  await seesNot('保存二维码')
  // The answer for the first term gets another address than at the start, so a picture kept from
  // before would fail the comparison with `first`.
  school.next('/student/ClassGrow/class_img_url', { data: { url: 'https://albums.test/2' } })
  await choose('学期', calendar.year.terms[0]!.name)
  expect(await code()).not.toBe(first)
  const { class: own, student_id } = child()
  expect(sent('/student/ClassGrow/class_img_url').at(-1)).toEqual({
    class_id: String(own.id),
    school_id: String(school.school.id),
    year_id: String(calendar.year.id),
    year_term_id: String(calendar.year.terms[0]!.id),
    student_id: String(student_id),
    type: '2',
  })
})

test('whoever comes back from a comment finds tab, year and term as they were', async () => {
  await openApp(archive, { as: mother })
  await tap('过程评价')
  const list = '/api/examCourse/student_course_info'
  // Percent sign, ampersand and quotes would be damaged if the text went through an address
  // without being encoded.
  const items = [{ id: 9, content: '进步 50% & "很棒"', subject_name: '语文', created_at: '2026-01-09' }]
  const [now, last] = school.school.calendar.years
  // The first request must be out before `next` is set, or it would take the answer meant for the
  // other year.
  await waitFor(() => expect(sent(list)).toHaveLength(1))
  // The group without data comes first: it must not keep the entries of the second from being
  // listed.
  const groups = [
    { title: '良好', data: null },
    { title: '优秀', data: { items } },
  ]
  school.next(list, { data: groups })
  await choose('学年', last!.name)
  await tap('进步 50% & "很棒"')
  await arrive('/pages/archives/evaluateDetails')
  await pressBack()
  await arrive(archive)
  await sees(last!.name)
  await waitFor(() => expect(sent(list)).toHaveLength(3))
  // Three requests are expected: on opening, after choosing the other year, and after coming back.
  // Each asks for the first term of its year, and the last two are alike because the choice was
  // kept.
  const terms = [now!, last!, last!].map(({ id, terms }) => [String(id), String(terms[0]!.id)])
  expect(sent(list).map(({ year_id, year_term_id }) => [year_id, year_term_id])).toEqual(terms)
  expect(page().getByRole('tab', { selected: true }).textContent).toBe('过程评价')

  // A year may have no terms at all; the page then says so instead of keeping the former entries.
  school.next('/system/year/get_year_term', { data: [] })
  await choose('学年', now!.name)
  await sees('暂无数据')
})

test('the chosen year stays when an earlier answer comes late', async () => {
  await openApp(archive, { as: mother })
  await sees('保存二维码')
  const [, last, first] = school.school.calendar.years
  // The terms of the first choice are held back while a second year is chosen, so they arrive when
  // nobody wants them any more.
  const late = school.hold('/system/year/get_year_term')
  await choose('学年', last!.name)
  await late.arrived
  await sees('加载中')
  await choose('学年', first!.name)
  await sees('该学期暂无成长相册')
  late.release()
  await settled()
  // The year chosen in between is absent: its terms came too late to lead to a request for a code.
  expect(sent('/student/ClassGrow/class_img_url').map(({ year_id }) => Number(year_id))).toEqual([
    33,
    first!.id,
  ])
})

test.each([
  [{ type: { name: '良好' }, img: Array(7).fill({ path: 'a.png' }) }, '评分：良好', 7],
  [{ type: null, img: [] }, undefined, 0],
])('a comment shows kind and pictures where it has them: %o', async (entry, kind, pictures) => {
  await openApp('/pages/index/about', { as: mother })
  // The tags in the content must appear as written, which shows that it is put on the page as text
  // and not as markup.
  const data = { id: 9, content: '<b>好</b>', subject_name: '语文', created_at: '2026-12-01 10:00', ...entry }
  school.next('/api/examCourse/student_course_data', { data })
  await openPage('/pages/archives/evaluateDetails', { id: 9 })
  await sees('评价内容：<b>好</b>')
  await sees('科目：语文')
  await (kind ? sees(kind) : seesNot(/评分/))
  // The seven pictures share one path, so this also fails if equal paths are merged.
  expect(visible('.album img')).toHaveLength(pictures)
  expect(path()).toBe('/pages/archives/evaluateDetails')
})

test('levels and places are counted from the scores', async () => {
  await openApp('/pages/index/about', { as: mother })
  const { scores, students } = school.school
  const [exam] = scores.ofStudent(child(), true)
  const classmates = students.inClass(child().class.id)
  // The class is compared by identity, so `child().class` has to be the very object the scores
  // refer to.
  const inClass = results(exam!, 51, (one) => one === child().class)
  const counts = levelChart(inClass, child())[0]!.level[0]!.data
  // Every classmate falls into exactly one level if the counts add up to the size of the class.
  expect(counts.reduce((sum, count) => sum + count, 0)).toBe(classmates.length)
  const places = classmates.map((student) => resultOf(exam!, student)!.place)
  expect(Math.min(...places)).toBe(1)
  // Equal scores may share a place, but more than ten different places rule out a ranking that
  // hardly tells pupils apart.
  expect(new Set(places).size).toBeGreaterThan(10)
})
