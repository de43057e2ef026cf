/*
 * Follows the statistics pages for teachers and classes, by task and by year, when the choice on
 * them changes or an answer is late or refused. The tests read the figures and rows of the page on
 * top, hold or refuse a request, make another choice, and compare what is shown with what was
 * there before. Others count the requests sent, to see which class, group or period was asked for.
 * Such counts need the waits before them, since a request may follow a tap with some delay.
 */
import { beforeEach, expect, test } from 'vitest'
import { orDash } from '@/pages/assessmentNew/statistics/orDash'
import { safePlace } from '@/pages/assessmentNew/statistics/safePlace'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { arrive, choose, openApp, school, sees, setClock, settled, tap, waitFor } from '../support/app'
import { head, principal, teacher } from '../support/people'

const statistics = '/teacher/teacherAssessAnotherStatistics'
const scores = '/teacher/teacherAssessAnotherScore'

// Fixes the present month and year, so that the November task and the year 2025 are choices other
// than those a page begins with.
beforeEach(() => setClock('2026-12-22 08:05'))

/**
 * Pages below the top one stay in the document. Leaving out the covered ones keeps their figures
 * and buttons from being counted.
 */
const onPage = (selector: string) => [
  ...document.querySelectorAll<HTMLElement>(`.page:not(.covered) ${selector}`),
]
const texts = (selector: string) => onPage(selector).map((element) => element.textContent!.trim())
/** The figures that the page begins with, by their names. */
const figures = () => {
  // Each child of the first list pairs a name with its figure, which makes entries such as 排名 and
  // "3". A page without a list gives an empty object.
  const [first] = onPage('dl')
  return Object.fromEntries(
    [...(first?.children ?? [])].map((one) => [...one.children].map((part) => part.textContent!.trim())),
  ) as Record<string, string>
}
/**
 * One figure other than "-" is enough. A page without any figures does not count as loaded,
 * because some() is false for an empty list.
 */
const loaded = () => waitFor(() => expect(Object.values(figures()).some((value) => value !== '-')).toBe(true))
/**
 * Throws while the card is not there, so a caller that may be early wraps it in waitFor(). Links
 * in the card are not rows.
 */
const rowsOf = (title: string) => {
  const card = onPage('.card').find((one) => one.querySelector('h2')?.textContent === title)!
  return [...card.querySelectorAll<HTMLElement>('button:not(.link)')]
}

// Five or six places warn from the fourth on, ten from the sixth. In the last case three share
// place 5, and none of them is warned.
test.each([
  [[1, 2, 3, 4, 5], 3],
  [[1, 2, 3, 4, 5, 6], 3],
  [[1, 2, 3, 4, 5, 6, 7, 8, 9, 10], 5],
  [[1, 2, 2, 4, 5, 5, 7, 8, 9, 10], 5],
  [[1, 2, 3, 4, 5, 5, 5, 8, 9, 10], 5],
])('in a ranking of %j places after %i are warned', (places, safe) => {
  expect(safePlace(places.map((ranking) => ({ ranking, score: 0, theme_id: 1, teacher_id: 1 })))).toBe(safe)
})

// Zero counts as no figure even as the text "0.00". Other figures come back as they were, number
// or text.
test.each([undefined, null, 0, '0', '0.00'])('%j places or points are none', (figure) => {
  expect([orDash(figure), orDash(1.5), orDash('-2')]).toEqual(['-', 1.5, '-2'])
})

type Choice = [row: string, choice: string]
const task: Choice = ['考核任务', '2026年11月考核']
const year: Choice = ['年份', '2025年']
// With "go" the figures turn to "-" while the answer is awaited; with "stay" the former ones
// remain until it comes.
test.each<[page: string, what: 'go' | 'stay', choice: Choice, path: string]>([
  ['New/statistics/teacherSide', 'go', task, `${statistics}/teacher_ranking`],
  ['New/statistics/teacherSideYear', 'stay', year, `${statistics}/teacher_year_info`],
  ['New/statistics/managerSide', 'go', task, `${scores}/assess_statistics_fond`],
  ['New/statistics/managerSideYear', 'stay', year, `${scores}/assess_year_statistics_fond`],
  ['Class/statistics/teacherSide', 'stay', task, `${statistics}/assess_class`],
  ['Class/statistics/teacherSideYear', 'stay', year, `${statistics}/class_year_info`],
  ['Class/statistics/managerSide', 'stay', task, `${statistics}/class_move`],
  ['Class/statistics/managerSideYear', 'go', year, `${statistics}/year_class`],
])(
  '%s: after another choice the former figures %s until the new ones are there',
  async (page, what, choice, path) => {
    await openApp(`/pages/assessment${page}`, { as: page.startsWith('New') ? teacher : head })
    await loaded()
    const before = figures()
    // Held before the choice is made; a quick answer would otherwise hide the state in between.
    const answer = school.hold(path)
    await choose(...choice)
    await answer.arrived
    // The same names with every figure empty, which is what a page that drops its figures has to
    // show.
    const nothing = Object.fromEntries(Object.keys(before).map((name) => [name, '-']))
    await waitFor(() => expect(figures()).toEqual(what === 'stay' ? before : nothing))
    answer.release()
    // The new figures must differ from the former ones and from the empty state, so neither an
    // unchanged page nor an empty one passes.
    await waitFor(() => expect([before, nothing]).not.toContainEqual(figures()))
    // Teachers are named by themselves, classes with their teacher.
    await waitFor(() => expect(rowsOf('排名')[0]!.textContent!.includes('【')).toBe(page.startsWith('Class')))
  },
)

test('a row opens the year that it was ranked in, also while the next year is on its way', async () => {
  await openApp('/pages/assessmentNew/statistics/managerSideYear', { as: principal })
  await waitFor(() => expect(rowsOf('排名')).toHaveLength(5))
  // Taken before the year is changed, so the tap below falls on a row of the former ranking.
  const first = rowsOf('排名')[0]!
  const answer = school.hold(`${scores}/assess_year_statistics`)
  await choose(...year)
  await answer.arrived
  await tap(first)
  await arrive('/pages/assessmentNew/statistics/teacherStatisticsDetail')
  // The rows on screen still belong to 2026, although 2025 has been chosen by now. The detail page
  // must get the year of the row.
  expect(topPage()!.query).toMatchObject({ themeId: '802', year: '2026', classRanking: '1' })
  // A place of a year must not carry a task as well; the detail page asks by one or the other.
  expect(topPage()!.query).not.toHaveProperty('secondlyId')
  answer.release()
})

test('another task begins with the first class again, another year keeps the class', async () => {
  const asked = (path: string) => school.sent(`${statistics}/${path}`).map(({ params }) => params)
  await openApp('/pages/assessmentClass/statistics/teacherSide', { as: head })
  await tap('二年级1班')
  // One request on opening for the first class, one for the class just tapped. Waiting for both
  // keeps their positions in the list certain.
  await waitFor(() => expect(asked('assess_class')).toHaveLength(2))
  await choose(...task)
  await waitFor(() => expect(asked('assess_class')).toHaveLength(3))
  const [first, second, third] = asked('assess_class')
  expect(second!.class_id).not.toBe(first!.class_id)
  // The third request is for the first class again, but for another task.
  expect(third!.class_id).toBe(first!.class_id)
  expect(third!.secondly_id).not.toBe(first!.secondly_id)

  await openApp('/pages/assessmentClass/statistics/teacherSideYear', { as: head })
  await tap('二年级1班')
  await waitFor(() => expect(asked('class_year_info')).toHaveLength(2))
  await choose(...year)
  await waitFor(() => expect(asked('class_year_info')).toHaveLength(3))
  // The class is the one tapped in the first part, so its id is taken over from there.
  expect(asked('class_year_info')[2]).toMatchObject({ class_id: second!.class_id, year: '2025' })
  expect(texts('[aria-selected=true]')).toEqual(['二年级1班'])
})

test('who leaves before the themes have come asks for nothing more', async () => {
  await openApp('/pages/index/about', { as: head })
  const themes = school.hold('/teacher/teacherAssessAnotherTheme/list')
  await openPage('/pages/assessmentNew/statistics/managerSide')
  // The request must be under way before the page is left; only then does its answer come too
  // late.
  await themes.arrived
  await pressBack()
  await arrive('/pages/index/about')
  themes.release()
  // Gives a follow-up request time to appear. Without this wait the check below would pass too
  // early.
  await settled()
  expect(school.sent('/teacher/teacherAssessAnotherSecondly/list_secondly')).toEqual([])
})

test('a class whose figures are refused says so, also when they had been there before', async () => {
  await openApp('/pages/assessmentClass/statistics/teacherSide', { as: head })
  await loaded()
  const first = figures()
  const late = school.hold(`${statistics}/assess_class`)
  await tap('二年级1班')
  await late.arrived
  // The request for the other class is already held, so this refusal meets the next one, for the
  // first class.
  school.next(`${statistics}/assess_class`, { refuse: '系统繁忙' })
  await tap('一年级1班')
  await sees('系统繁忙')
  // The first class had figures before, yet they must not stand beside the error: the whole list
  // is gone.
  expect(onPage('dl')).toHaveLength(0)
  // The answer for the class left behind arrives now, and must not take the place of the first
  // class's figures after the retry.
  late.release()
  await tap('加载失败，点击重试')
  await waitFor(() => expect(figures()).toEqual(first))
})

test('another task keeps the teaching-research group, another theme begins with the first', async () => {
  await openApp('/pages/assessmentNew/statistics/managerSide', { as: principal })
  await choose('语文组', '数学组')
  // Requests without a group are left out, so the list holds just the groups asked for, in order.
  const groups = () =>
    school.sent(`${scores}/assess_statistics`).flatMap(({ params }) => params.teaching_type ?? [])
  await waitFor(() => expect(new Set(groups()).size).toBe(2))
  const [first, second] = groups()
  await choose(...task)
  // Exactly one more request, and for the second group: asking for the first in between would show
  // up here.
  await waitFor(() => expect(groups()).toEqual([first, second, second]))
  await choose('考核主题', '师德师风考核')
  // The groups are chosen afresh with the theme, so the latest request is for the first one again.
  await waitFor(() => expect(groups().at(-1)).toBe(first))
  await sees('语文组')
})

test('a page whose parts are all refused says so once, and one tap brings them', async () => {
  const refuse = (path: string) => school.next(path, { refuse: '系统繁忙' })
  const retries = () => texts('button').filter((text) => text.includes('点击重试'))
  const paths = [
    `${scores}/assess_statistics_fond`,
    `${scores}/assess_statistics`,
    '/teacher/teacherTeachingType/list',
  ]
  // Opened on another page first, so that the refusals below are set before the statistics page
  // asks for its parts.
  await openApp('/pages/index/about', { as: principal })
  paths.forEach(refuse)
  await openPage('/pages/assessmentNew/statistics/managerSide')
  await waitFor(() => expect(texts('h2')).toEqual(['教研组排名']))
  // Three requests are refused, but there is one button, and one tap on it has to bring all of
  // them.
  expect(retries()).toHaveLength(1)
  // A failure is not an empty result, so no part may say that there is no data.
  expect(texts('.empty')).toEqual([])
  await tap('加载失败，点击重试')
  await waitFor(() => expect(rowsOf('教研组排名')).toHaveLength(5))
  expect(rowsOf('排名')).toHaveLength(5)
  expect(retries()).toHaveLength(0)

  refuse(`${scores}/assess_statistics`)
  await choose('语文组', '数学组')
  await sees('系统繁忙')
  // The group just chosen stays selected even though its ranking was refused.
  expect(texts('.card .van-cell')).toEqual(['数学组'])
})

test('a theme without tasks and a teacher without classes have no figures, and none are asked for', async () => {
  await openApp('/pages/assessmentNew/statistics/teacherSide', { as: teacher })
  await loaded()
  // Remembers how many requests there were, because the theme the page begins with has already
  // asked for its ranking.
  const asked = school.sent(`${scores}/assess_statistics`).length
  await choose('考核主题', '教研成果考核')
  await sees('请选择考评任务')
  await waitFor(() => expect(texts('.empty')).toEqual(['暂无数据', '暂无数据', '暂无数据']))
  expect(figures()).toEqual({ 排名: '-', 对比上期: '-', 组内排名: '-', 总分: '-' })
  expect(school.sent(`${scores}/assess_statistics`)).toHaveLength(asked)

  await openApp('/pages/assessmentClass/statistics/teacherSide', { as: teacher })
  await waitFor(() => expect(figures()).toEqual({ 总分: '-', 排名: '-', 对比上期: '-' }))
  // Without a class there is nothing to ask about; the figures are empty without a request.
  expect(school.sent(`${statistics}/assess_class`)).toHaveLength(0)
})

// A task is sent under two spellings of its name; a year is sent as year, as value[0] and with
// type 1. toEqual leaves room for no further field.
test.each([
  ['secondlyId=8218', { secondly_id: '8218', secondlyId: '8218' }],
  ['year=2026', { year: '2026', 'value[0]': '2026', type: '1' }],
])('the points behind a place are asked for by %s', async (period, question) => {
  const detail = '/pages/assessmentNew/statistics/teacherStatisticsDetail'
  await openApp(`${detail}?themeId=802&teacherId=1203&classRanking=17&${period}`, { as: principal })
  await waitFor(() => expect(texts('dt')).toContain('工龄'))
  expect(school.sent(`${statistics}/month_info`).map(({ params }) => params)).toEqual([
    { theme_id: '802', teacher_id: '1203', ...question },
  ])
  // The place is handed over in the query, here 17, and shown as the seventh figure.
  expect(texts('dd')[6]).toBe('17')
})
