/*
 * Reads the task lists and the results of teachers and classes, and checks them against each other
 * and against the school data. The small readers at the top turn the current page into plain
 * values: headings, label and value pairs, tags. Tests that depend on which tasks are running set
 * the clock before the app opens. The later ones follow applications for bonus points from a task
 * to the item tree, by way of its address and the assessment store.
 */
import { expect, test } from 'vitest'
import { useAssessmentStore } from '@/common/store/modules/assessment'
import { taskState } from '@/pages/assessmentNew/taskState'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { arrive, choose, openApp, school, sees, seesNot, setClock, tap, type, waitFor } from '../support/app'
import { head, teacher } from '../support/people'

/**
 * Leaves out covered pages, which remain in the document and would add cards of their own.
 */
const onPage = (selector: string) => [
  ...document.querySelectorAll<HTMLElement>(`.page:not(.covered) ${selector}`),
]
const cards = () => onPage('article').map((card) => card.querySelector('h2')!.textContent)
/** What a card or a sheet says, by its labels. */
const said = (element: Element) =>
  Object.fromEntries(
    [...element.querySelectorAll('dt')].map((label) => [
      label.textContent,
      label.nextElementSibling!.textContent!.trim(),
    ]),
  )
const tags = () => onPage('.van-cell .tag').map((tag) => tag.textContent!)
/**
 * Kind 1 reads the theme at index 1 and kind 2 the one at index 3; both take the task running at
 * present.
 */
const current = (kind: 1 | 2) => {
  const { assessments } = school.school
  return assessments.themes[kind === 1 ? 1 : 3]!.tasks.find(assessments.isCurrent)!
}

test.each([
  ['教务考核', '考核评分', '1'],
  ['政教考核', '班级评分', '2'],
])('"%s" leads to its tasks', async (menu, entry, themeType) => {
  await openApp('/pages/index/teacherMore', { as: head })
  await tap(menu)
  await arrive('/pages/assessmentNew/menu/index')
  await sees(menu)
  await tap(entry)
  await arrive('/pages/assessmentNew/taskList/index')
  expect(topPage()!.query).toEqual({ themeType, roleType: 'manager', actionType: 'add' })
})

// The states are 3 before the start, 1 while running and 2 after the end. The end date counts as a
// whole day: 23:59:57 is still running and 23:59:59 is over, and an end given as midnight still
// runs at 08:00. A missing start or end leaves that side open.
test.each<[now: string, state: number, unset?: object]>([
  ['2026-11-30 23:59:59', 3],
  ['2026-12-01 00:00', 1],
  ['2026-12-31 23:59:57', 1],
  ['2026-12-31 23:59:59', 2],
  ['2026-11-30 23:59:59', 1, { start_time: undefined }],
  ['2027-06-30 08:00', 1, { end_time: null }],
  ['2026-12-31 08:00', 1, { end_time: '2026-12-31 00:00:00' }],
])('at %s a task of December is in state %i', (now, state, unset) => {
  setClock(now)
  expect(taskState({ start_time: '2026-12-01', end_time: '2026-12-31', ...unset })).toBe(state)
})

test.each([
  {
    query: 'themeType=1&roleType=manager&actionType=add',
    title: '考核任务列表',
    buttons: ['详 情', '考 核', '详 情'],
    opens: '/pages/assessmentNew/kpSubmit/selectTeacherPage',
  },
  {
    query: 'themeType=2&roleType=manager&actionType=info',
    title: '考核详情',
    buttons: ['详 情', '详 情', '详 情'],
    opens: '/pages/assessmentClass/score/list',
  },
  {
    query: 'themeType=2&roleType=teacher&actionType=add',
    title: '考核任务列表',
    buttons: [undefined, '加分申请', undefined],
    opens: '/pages/assessmentClass/apply/task',
  },
])('what can be done with a task: $query', async ({ query, title, buttons, opens }) => {
  // Fixes the day within December, so exactly one of the three tasks is running.
  setClock('2026-12-22 08:05')
  await openApp(`/pages/assessmentNew/taskList/index?${query}`, { as: head })
  await sees(title)
  // The list opens with running tasks only; the other two appear once all states are chosen.
  await waitFor(() => expect(cards()).toEqual(['2026年12月考核']))
  await choose('任务状态', '全部')
  await sees('未开始')
  const [next, running, ended] = onPage('article')
  const all = [next!, running!, ended!]
  expect(all.map((card) => said(card).考核状态)).toEqual(['未开始', '进行中', '已结束'])
  // `undefined` stands for a card without a button: teachers can apply only while a task is
  // running.
  expect(all.map((card) => card.querySelector('button')?.textContent!.trim())).toEqual(buttons)

  await tap(running!.querySelector('button')!)
  await arrive(opens)
  const { id, theme } = current(query.startsWith('themeType=1') ? 1 : 2)
  expect(topPage()!.query).toEqual({ theme_id: String(theme.id), secondly_id: String(id) })
})

test.each([
  ['taskList/index?themeType=1&roleType=manager&actionType=add', 'Secondly/move_index'],
  ['apply/task', 'Secondly/list_teacher_secondly'],
  ['kpSubmit/submitRecord?themeType=1', '/index'],
])('nothing of the former theme can be tapped once another theme is chosen: %s', async (page, path) => {
  await openApp(`/pages/assessmentNew/${page}`, { as: head })
  await waitFor(() => expect(cards()).not.toEqual([]))
  // Held before the theme changes, so the page can be seen between the choice and its answer. The
  // old cards must be gone by then, or a tap would open a task of the former theme.
  const answer = school.hold(`/teacher/teacherAssessAnother${path}`)
  await choose('考核主题', '师德师风考核')
  await answer.arrived
  await waitFor(() => expect(cards()).toEqual([]))
  answer.release()
  // Either one task or one note of emptiness is accepted, since the themes differ in what they
  // hold.
  await waitFor(() => expect([...cards(), ...onPage('.empty')]).toHaveLength(1))
})

test('a result adds up to the scores behind it; who was scored reads which way they went', async () => {
  await openApp('', { as: head })
  const { id, theme } = current(1)
  await openPage('/pages/assessmentNew/score/list', { theme_id: theme.id, secondly_id: id })
  await waitFor(() => expect(cards().length).toBe(10))
  await type('请输入教师名称', '叶轻')
  await tap('搜索')
  await waitFor(() => expect(cards()).toEqual(['叶轻舟']))
  // These totals are kept for the whole test: the detail and the teacher's own list must show the
  // same ones.
  const { 总分, 加分, 减分 } = said(onPage('article')[0]!)

  await tap('详情')
  await arrive('/pages/assessmentNew/score/detail')
  await sees('13800000005')
  const detail = said(onPage('.card')[1]!)
  expect([detail.考核总分, detail.加分, detail.减分]).toEqual([`${总分}分`, `${加分}分`, `${减分}分`])
  // The tags carry their sign, so `+3` becomes 3 and the deductions become negative numbers.
  const signed = tags().map(Number)
  const sum = (scores: number[]) => String(scores.reduce((all, one) => all + one, 0))
  // All scores together must give the total, and the positive ones alone the bonus. `sum` returns
  // text because the card is read as text.
  expect([sum(signed), sum(signed.filter((score) => score > 0))]).toEqual([总分, 加分])

  const own = '叶轻舟'
  const sheet = () => document.querySelector('.page:not(.covered) [role=dialog]')!
  // Picks the score in which the teacher is also the one who scored.
  await tap(onPage('.van-cell').find((cell) => cell.textContent!.includes(own))!)
  await sees('考核详情')
  expect(said(sheet())).toMatchObject({
    考核项: '公开课',
    考核类型: '+3',
    评分人: own,
    事件描述: '组内公开课',
  })
  expect(sheet().querySelectorAll('img')).toHaveLength(2)

  // Read to its end; the next score begins at its head.
  const content = sheet().querySelector('.content')!
  content.scrollTop = 300
  await pressBack()
  await tap(onPage('.van-cell').find((cell) => !cell.textContent!.includes(own))!)
  await waitFor(() => expect(content.scrollTop).toBe(0))

  // The same teacher now looks at the same results, with other rights.
  await openApp('/pages/assessmentNew/taskList/index?themeType=1&roleType=teacher&actionType=info', {
    as: teacher,
  })
  await sees('考核记录')
  await waitFor(() => expect(said(onPage('article')[0]!)).toMatchObject({ 总分, 加分, 减分 }))
  await tap(onPage('article')[0]!)
  await arrive('/pages/assessmentNew/score/detail')
  // Teachers see only the direction of a score: `+3` reads 加分, a negative one 减分, in the same
  // order as before.
  await waitFor(() => expect(tags()).toEqual(signed.map((score) => (score > 0 ? '加分' : '减分'))))
  await tap(onPage('.van-cell').find((cell) => cell.textContent!.includes(own))!)
  await sees('考核详情')
  expect(said(sheet()).考核类型).toBe('加分')
})

test('classes are found by grade and name', async () => {
  await openApp('', { as: head })
  const { id, theme } = current(2)
  await openPage('/pages/assessmentClass/score/list', { theme_id: theme.id, secondly_id: id })
  await choose('年级', '二年级')
  await sees('小学二年级')
  // Sorted because only the set of classes matters here, not their order.
  await waitFor(() => expect(cards().sort()).toEqual(['二年级1班', '二年级2班']))
  await type('请输入班级名称', '1班')
  await tap('搜索')
  await waitFor(() => expect(cards()).toEqual(['二年级1班']))
  await tap('二年级1班')
  await arrive('/pages/assessmentClass/score/detail')
  await sees('班级信息')
  await tap(onPage('.van-cell')[0]!)
  await sees('分值')
  await tap('关闭')
  await seesNot('分值')
})

test('class teachers read the results of each of their classes, task by task', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/assessmentClass/score/detailTeacherSide', { as: head })
  await tap('二年级-1班')
  const answers = '/teacher/teacherAssessAnotherClassScore/teacher_class'
  // The tags of the first class are remembered so that a change proves the other class is on
  // screen before going on.
  const second = tags()
  await tap('一年级-1班')
  await waitFor(() => expect(tags()).not.toEqual(second))
  await tap('二年级-1班')

  // One task answers without any classes. The page must survive that and work again with the next
  // task.
  school.next(answers, { data: null })
  await choose('考核任务', '2026年11月考核')
  await sees('暂无数据')
  await tap(onPage('.van-field')[0]!)
  await tap('2026年10月考核')
  await tap('确认')
  // 二年级-1班 was selected before the empty answer; afterwards the selection starts again at the
  // first class.
  await waitFor(() => expect(onPage('[aria-selected=true]')[0]?.textContent).toBe('一年级-1班'))
})

test('who comes from a task applies in its theme', async () => {
  await openApp('/pages/assessmentNew/taskList/index?themeType=1&roleType=teacher&actionType=add', {
    as: teacher,
  })
  await choose('考核主题', '师德师风考核')
  // The word 半年 marks a task of the new theme. Without this wait the next tap could hit the button
  // of a task from the former theme.
  await waitFor(() => expect(cards()[0]).toContain('半年'))
  await tap(await button())
  await arrive('/pages/assessmentNew/apply/task')
  await sees('师德师风考核')
  await waitFor(() => expect(cards()[0]).toContain('半年'))
})

test('teachers apply for bonus points for themselves', async () => {
  await openApp('/pages/assessmentNew/apply/task', { as: teacher })
  await tap(await button())
  await arrive('/pages/assessmentNew/kpSubmit/kpItemTree')
  const { id, theme } = current(1)
  // Values in an address are text, hence the conversion of both ids.
  expect(topPage()!.query).toEqual({ actionMode: '1', theme_id: String(theme.id), secondly_id: String(id) })
  const { teacher_id } = school.school.staff.byPhone(teacher)!
  // The applicant is the one signed in, handed over through the store with the task id as text.
  expect(useAssessmentStore().applyScoreTeacher).toEqual([
    { name: '叶轻舟', teacher_id, secondly_id: String(id) },
  ])
})

test('class teachers apply for one of their classes; who leads none is told', async () => {
  await openApp('/pages/assessmentClass/apply/task', { as: teacher })
  await tap(await button())
  await sees('无班级数据')

  await openApp('', { as: head })
  const { id, theme } = current(2)
  // The index serves as the id of the class, so 一年级1班 gets 0 and 二年级1班 gets 1.
  const class_score = ['一年级1班', '二年级1班'].map((class_name, class_id) => ({
    class_id,
    class_name,
    secondly_id: id,
  }))
  // Its theme is the one on screen, whatever the task says.
  const task = { id, theme_id: null, date_time: '12月', type_state: 1, class_score }
  school.next('/teacher/teacherAssessAnotherSecondly/list_class_secondly', { data: [task] })
  await openPage('/pages/assessmentClass/apply/task')
  await tap(await button())
  await type('请输入班级名称', '二')
  await seesNot('一年级1班')
  await tap('二年级1班')
  await arrive('/pages/assessmentClass/kpSubmit/kpItemTree')
  expect(topPage()!.query).toEqual({ actionMode: '1', theme_id: String(theme.id), secondly_id: String(id) })
  // The task id stays a number here, as it came with the class in the answer.
  expect(useAssessmentStore().applyScoreClass).toMatchObject([{ class_name: '二年级1班', secondly_id: id }])

  // On the second visit the search must be empty again, so the class that it had filtered out is
  // listed.
  await pressBack()
  await tap(await button())
  await sees('一年级1班')
})
/**
 * The rejection makes `waitFor` try again until a task with a button is there. The constant may
 * stand below the tests, since they run only after the whole module is loaded.
 */
const button = () => waitFor(() => onPage('article button')[0] ?? Promise.reject(new Error('no task')))
