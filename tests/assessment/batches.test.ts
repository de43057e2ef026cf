/*
 * Follows batches of assessment scores from being saved to being withdrawn, sent for approval and
 * decided on. `save` puts a batch straight into the school data, the pages then act on it, and the
 * tests read both the screen and the recorded requests. Refused, held and outside changes are
 * placed between the steps to show that a page neither sends twice nor keeps an outdated state.
 * `school.school` is read after `openApp` throughout.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { asApplicant } from '../../services/school/workflow.ts'
import { arrive, find, openApp, page, school, sees, seesNot, settled, tap, waitFor } from '../support/app'
import { head, principal, teacher } from '../support/people'
import { comeBack } from '../support/phone'

const list = '/teacher/teacherAssessAnother/index'
const withdrawal = '/teacher/teacherAssessAnotherData/move_state'
const start = '/work/teacherExam/start'

/** Two scores of the head of department, for teachers (1) or classes (2): saved, not sent. */
function save(explain: string, kind: 1 | 2 = 1) {
  const { assessments, staff, classes } = school.school
  const { tasks, groups } = assessments.themes[kind === 1 ? 1 : 3]!
  const targets =
    kind === 1
      ? staff.inDepartment(staff.byPhone(head)!.department).map(({ teacher_id }) => ({ teacher_id }))
      : classes.all.map(({ id }) => ({ class_id: id }))
  const score = { charge_id: groups[0]!.nodes[0]!.items[0]!.id, score: 2, type: 2 }
  // Two targets, the third and fourth of the list, receive the same score. Later counts build on
  // this pair.
  return assessments.save(staff.byPhone(head)!, {
    secondly_id: tasks.find(assessments.isCurrent)!.id,
    list: targets.slice(2, 4).map((target) => ({ ...target, ...score })),
    explain,
  })
}
/**
 * Finds the card around a text, so that further reads stay within one batch.
 */
const card = async (text: string) => (await find(text)).closest('article')!

/**
 * The four counts are spread onto each batch, so differences between the cards come from state and
 * page alone.
 */
const counted = { sum: 4, not_sum: 3, success_sum: 1, error_sum: 2, date_time: '2026-12-22', explain: '巡查' }
const batches = [
  { id: 1, serial_number: 'A1', state: 2, is_submit: 1, is_add: 1 },
  { id: 2, serial_number: 'A2', state: 2, is_submit: 2, is_add: 2 },
  { id: 3, serial_number: 'A3', state: 1, is_submit: 2, is_add: 2 },
  { id: 4, serial_number: 'A4', state: 3, is_submit: 2, is_add: 2 },
].map((batch) => ({ ...batch, ...counted }))

// The same figures are read differently: own batches show 3 pending (`not_sum`) and 2 rejected
// (`error_sum`), while the other two pages show 4 pending and 3 rejected. `asks` holds the filters
// by which each page narrows its request.
test.each([
  {
    name: 'own batches',
    address: 'assessmentNew/kpSubmit/submitRecord?themeType=1',
    asks: {},
    says: [
      '待提交 加分申请 待审核数量3',
      '待审核 评分 待审核数量3',
      '同意 评分 通过数量1',
      '已驳回 评分 驳回数量2',
    ],
    opens: ['assessmentNew/kpSubmit/submitDetail', {}],
  },
  {
    name: 'bonus applications',
    address: 'assessmentClass/apply/record',
    asks: { is_add: '1' },
    says: ['待提交 待审核数量4', '待审核 待审核数量4', '同意 通过数量1', '已驳回 驳回数量3'],
    opens: ['assessmentClass/kpSubmit/submitDetail', { source: '3' }],
  },
  {
    name: 'batches to decide on',
    address: 'assessmentClass/audit/index',
    asks: { is_examine: '1', 'data_state[0]': '1', 'data_state[1]': '2', 'data_state[2]': '3' },
    says: ['待审核 待审核数量4', '待审核 待审核数量4', '同意 通过数量1', '已驳回 驳回数量3'],
    opens: ['assessmentClass/audit/detail', {}],
  },
])('$name are asked for and counted in their own way', async ({ address, asks, says, opens }) => {
  await openApp('', { as: head })
  school.next(list, { data: { items: batches, pageInfo: { total: 4, currentPage: 1, totalPage: 1 } } })
  await openPage(`/pages/${address}`)
  const cards = await Promise.all(batches.map(({ serial_number }) => card(`批次号:${serial_number}`)))
  expect(
    cards.map((one) => {
      // Joins the tags with the one label ending in 数量 and its value; the first own batch gives
      // `待提交 加分申请 待审核数量3`.
      const values = [...one.querySelectorAll('.tag')].map((tag) => tag.textContent)
      const count = [...one.querySelectorAll('dt')].find((label) => label.textContent?.endsWith('数量'))!
      return [...values, count.textContent! + count.nextElementSibling!.textContent].join(' ')
    }),
  ).toEqual(says)
  // The fields shared by all three pages are taken out first; what is left must equal `asks`
  // exactly, so a stray filter fails too.
  const { page, pageSize, school_id, theme_id, secondly_id, ...others } = school.sent(list)[0]!.params
  expect([page, pageSize, school_id]).toEqual(['1', '20', '86'])
  // The task asked for must belong to the theme sent along with it.
  expect(school.school.assessments.task(secondly_id).theme.id).toBe(Number(theme_id))
  expect(others).toEqual(asks)

  await tap('批次号:A1')
  await arrive(`/pages/${opens[0]}`)
  expect(topPage()!.query).toEqual({ another_id: '1', ...(opens[1] as object) })
})

test('one score is withdrawn, the others are sent, and the list knows it', async () => {
  await openApp('', { as: head })
  const batch = save('早读巡查')
  await openPage('/pages/assessmentNew/kpSubmit/submitRecord')
  await tap('早读巡查')
  await sees('待提交')
  await sees('撤回')
  const [first] = page().getAllByText('撤回')

  // The first attempt is refused, so the score has to stay as it was and the same button must work
  // again.
  school.next(withdrawal, { refuse: '系统维护中' })
  await tap(first!)
  await sees(/^确认撤回此考核评分记录吗？ .+（.+）$/)
  await tap('确定')
  await sees('系统维护中')
  await tap(first!)
  await tap('确定')
  await sees('撤回成功')
  await sees('已撤回')
  // Of the two scores only the other one can still be withdrawn. The match is on the whole text,
  // so 已撤回 does not count.
  expect(page().getAllByText('撤回')).toHaveLength(1)
  // Two equal requests: the refused one and the repeated one, each for the first score alone.
  expect(school.sent(withdrawal).map(({ params }) => params)).toEqual(
    Array(2).fill({ id: [batch.scores[0]!.id], state: 4 }),
  )

  await tap('提交')
  // The picker is left before its people arrive. Their late answer must not bring it up again,
  // which would show as a button 确认.
  const people = school.hold('/work/work/index')
  await tap('选择')
  await people.arrived
  await pressBack()
  people.release()
  await settled()
  await seesNot('确认')

  await tap('提交')
  await tap('预设工作流')
  // The page behind the sheet has a button with the same text, so the button is looked up from the
  // title of the sheet.
  const submit = (await find('提交审核')).parentElement!.querySelector('.van-button')!
  // Tapped twice in a row on purpose: the check below accepts a single request to start the
  // approval.
  await tap(submit)
  await tap(submit)
  await sees('提交成功')
  await sees('待审核')
  for (const button of ['撤回', '提交']) await seesNot(button)
  expect(school.sent(start).map(({ params }) => params)).toEqual([
    { flow_type: 27, school_id: 86, id: batch.id, is_optional: 2 },
  ])

  await pressBack()
  // Two scores were saved and one withdrawn, so the list must show 1 pending. The card was counted
  // before these steps and has to be brought up to date on return.
  const row = await card('早读巡查')
  await waitFor(() => expect(row.textContent).toContain('待审核数量1'))
})

test('a batch is sent only with its scores in sight, and not again after it was sent elsewhere', async () => {
  await openApp('', { as: head })
  const { workflow, staff } = school.school
  const batch = save('早读巡查')
  const scores = '/teacher/teacherAssessAnotherData/list'
  // The batch itself loads while its scores are refused. Its state is then visible, but it cannot
  // be sent unseen.
  school.next(scores, { refuse: '评分服务维护中' })
  await openPage('/pages/assessmentNew/kpSubmit/submitDetail', { another_id: batch.id })
  await sees('评分服务维护中')
  await sees('待提交')
  await seesNot('提交')
  await tap('加载失败，点击重试')
  await sees('提交')
  // Now the scores were there once and fail on coming back. The button is still on screen, yet
  // tapping it must load the scores again and not open the approval.
  school.next(scores, { refuse: '评分服务维护中' })
  comeBack()
  await sees('加载失败，点击重试')
  await tap('提交')
  await seesNot('提交审核')
  // Four requests for scores: on opening, by the retry, on coming back, and by the tap on 提交.
  await waitFor(() => expect(school.sent(scores)).toHaveLength(4))
  await settled()

  await tap('提交')
  await tap('预设工作流')
  // Starts the approval behind the back of the open sheet, as another device could. The page must
  // then end in the new state, without any button to send or withdraw.
  workflow.start(asApplicant(staff.byPhone(head)!), { flow_type: 27, id: batch.id })
  await tap((await find('提交审核')).parentElement!.querySelector('.van-button')!)
  await sees('待审核')
  for (const gone of ['提交审核', '提交', '撤回']) await seesNot(gone)
})

test.each([
  [1, 'assessmentNew', '姓名'],
  [2, 'assessmentClass', '班主任'],
] as const)(
  'whoever decides on a batch of kind %i reads it, and afterwards its new state',
  async (kind, area, target) => {
    await openApp('', { as: principal })
    const { assessments, workflow, staff } = school.school
    const batch = save('早读巡查', kind)
    // Has to come before the start of the approval, so that only one of the two scores goes into
    // it.
    assessments.withdraw(batch.scores[0]!.id)
    // The kind decides the flow: 26 + 1 = 27 for teachers, 26 + 2 = 28 for classes.
    workflow.start(asApplicant(staff.byPhone(head)!), { flow_type: 26 + kind, id: batch.id })

    await openPage(`/pages/${area}/audit/index`)
    await tap('早读巡查')
    await arrive(`/pages/${area}/audit/detail`)
    await sees('待审核')
    await sees('-2')
    // The label appears once per score, and the withdrawn one is not shown to whoever decides.
    expect(page().getAllByText(target)).toHaveLength(1)
    await tap('查看')
    await arrive('/pages/workflow/index')
    await tap('查看详情')
    await arrive(`/pages/${area}/audit/detail`)
    await sees('早读巡查')
    // Opened from the workflow, the detail leaves out the section on the approval, which the
    // reader has just come from.
    expect(page().queryByText('审批流程')).toBeNull()

    await pressBack()
    await tap('同意')
    await tap('确认提交')
    await tap('确定')
    await sees('已同意')
    // Each page on the way back was loaded before the decision, so both the detail and the list
    // must refresh to show it.
    await pressBack()
    await arrive(`/pages/${area}/audit/detail`)
    await sees('同意')
    await pressBack()
    const row = await card('早读巡查')
    await waitFor(() => expect(row.textContent).toContain('通过数量1'))
  },
)

test('coming back keeps theme and task; a theme without tasks has no batches', async () => {
  await openApp('/pages/assessmentNew/kpSubmit/submitRecord', { as: teacher })
  await tap('考核任务')
  // An older task is taken, so that falling back to the current one would be noticed.
  const former = school.school.assessments.themes[1]!.tasks.at(-3)!
  await tap(former.name)
  await tap('确认')
  await sees('暂无数据')
  comeBack()
  // Three requests: on opening, after choosing the task, and on coming back.
  await waitFor(() => expect(school.sent(list)).toHaveLength(3))
  expect(school.sent(list).at(-1)!.params.secondly_id).toBe(String(former.id))

  // Holding the tasks makes the moment visible in which the theme is new and the task is already
  // emptied.
  const tasks = school.hold('/teacher/teacherAssessAnotherSecondly/list_secondly')
  await tap('考核主题')
  await tap('教研成果考核')
  await tap('确认')
  await sees('请选择考核任务')
  await sees('加载中')
  tasks.release()
  await sees('暂无数据')
  comeBack()
  await sees('教研成果考核')
  // Without a task there is nothing to ask for, so the count stays at 3 even after coming back
  // once more.
  expect(school.sent(list)).toHaveLength(3)
})
