/*
 * Checks how points for colleagues are saved as a batch, sent for approval and counted, and how
 * places in a ranking are worked out. The first half goes through `$api` against the current task,
 * whose id is set in `secondly_id` before each test. A batch is made with `save`, handed in with
 * `send` and decided by the principal, while `read`, `scoresOf` and `resultOf` fetch its state,
 * its scores and a person's total. The second half calls `ranked` and `standing` directly with
 * scores built by `scores`.
 */
import { beforeEach, expect, test } from 'vitest'
import { $api } from '@/common/request'
import type { Score } from '../../services/school/assessments.ts'
import { ranked, standing } from '../../services/school/standings.ts'
import { actAs, openApp, school } from '../support/app'
import { head, newAccount, principal, teacher } from '../support/people'

const staff = (phone: string) => school.school.staff.byPhone(phone)!

let secondly_id: number
beforeEach(async () => {
  await openApp('/pages/index/about', { as: head })
  const { assessments } = school.school
  // There must be a current task with the default theme, as every batch below is saved to it.
  secondly_id = assessments.tasks.find((task) => task.theme.isDefault && assessments.isCurrent(task))!.id
})

/** Takes two points from colleagues; `more` changes what is sent. */
async function save(phones: string[], more = {}) {
  const { data } = await $api('assessmentNewTaskApi.getThemeItemTree', { secondly_id })
  // Takes the first item in the tree that points can be given for; which one it is does not matter
  // to the tests.
  const charge_id = data![0]!.data[0]!.children![0]!.id
  const list = phones.map((phone) => ({
    teacher_id: staff(phone).teacher_id,
    charge_id,
    score: 2,
    type: 2,
    ...more,
  }))
  return $api('assessmentNewScoreApi.submitItemScore', {
    secondly_id,
    is_move: 1,
    list,
    img: [],
    explain: '迟到',
  })
}
/**
 * The approver is named by `user_id`, while scores name their target by `teacher_id`. The two must
 * not be mixed up.
 */
const send = (id: unknown, approver = principal) =>
  $api('user.subApplyInfo', { flow_type: 27, id, is_optional: 1, optional_user: [staff(approver).user_id] })
const read = async (id: unknown) => (await $api('assessmentNewAuditApi.getScoreBatchInfo', { id })).data!
const scoresOf = async (another_id: unknown) =>
  (await $api('assessmentNewAuditApi.getBatchScoreRecordList', { another_id })).data!
const withdraw = (id: unknown) => $api('assessmentNewScoreApi.cancelScoreRecord', { id: [id], state: 4 })
const resultOf = async (phone: string) =>
  (
    await $api('assessmentNewScoreApi.getTeacherScoreItemDetail', {
      secondly_id,
      teacher_id: staff(phone).teacher_id,
    })
  ).data!

// The last number is what the teacher's total loses: the 2 points when the batch is agreed,
// nothing when it is rejected.
test.each([
  ['agreed', 1, { state: 1, sum: 1, success_sum: 1, not_sum: 0, error_sum: 0 }, 2],
  ['rejected', 2, { state: 3, sum: 1, success_sum: 0, not_sum: 1, error_sum: 1 }, 0],
])(
  'a batch is saved, sent once and %s; only then do its scores count',
  async (_, state, decided, counted) => {
    const before = await resultOf(teacher)
    const { id } = (await save([teacher, newAccount])).data!
    expect(await read(id)).toMatchObject({ state: 2, is_submit: 1, in_id: null, sum: 2, not_sum: 2 })
    const [kept, other] = await scoresOf(id)
    // A score can be withdrawn while the batch has not been sent. The batch then counts one score
    // instead of two.
    expect((await withdraw(other!.id)).success).toBe(true)
    expect(await read(id)).toMatchObject({ sum: 1 })

    expect((await send(id, head)).message).toBe('审批人不能是自己')
    expect((await send(id)).success).toBe(true)
    const { in_id } = await read(id)
    expect(await read(id)).toMatchObject({ state: 2, is_submit: 2, in_id: expect.any(Number) })
    // Once sent, the batch is closed: it can neither be sent again nor lose a score, so the
    // approver decides on what was handed in.
    expect((await send(id)).success).toBe(false)
    expect((await withdraw(kept!.id)).success).toBe(false)

    await actAs(principal)
    const examined = await $api('assessmentNewAuditApi.getScoreBatchPageList', { secondly_id, is_examine: 1 })
    expect(examined.data!.items![0]).toMatchObject({ id, state: 2, explain: '迟到' })
    const { data } = await $api('workApi.examInfo', { in_id })
    await $api('workApi.exampleSave', { log_id: data!.user_info.log_id, state, remarks: '已核实' })
    expect(await read(id)).toMatchObject(decided)
    // The decision reaches the score that was kept. The withdrawn one stays at 4 whatever the
    // principal decides.
    expect((await scoresOf(id)).map(({ state_id }) => state_id)).toEqual([decided.state, 4])

    const after = await resultOf(teacher)
    // With agreement `minus_score` grows by 2, `score` falls by 2 and one record is added. With a
    // rejection all three stay as they were.
    expect(after.minus_score).toBe(before.minus_score + counted)
    expect(after.score).toBe(before.score - counted)
    expect(after.data).toHaveLength(before.data.length + (counted ? 1 : 0))
  },
)

test('nothing is saved without targets or points, nor sent without a score', async () => {
  expect((await save([])).success).toBe(false)
  expect((await save([teacher], { score: 0 })).success).toBe(false)
  const { id } = (await save([teacher])).data!
  const [only] = await scoresOf(id)
  await withdraw(only!.id)
  expect((await send(id)).success).toBe(false)
  // The batch outlives its last score, but remains unsent and empty.
  expect(await read(id)).toMatchObject({ is_submit: 1, sum: 0 })
})

// In the second case c and d share place 2, so a gets 4 and not 3. In the third, 0.1 + 0.2 is
// slightly more than 0.3 in floating point, yet a and b must share place 1.
test.each([
  ['all differ', { a: 3, b: 2, c: 1 }, { a: 1, b: 2, c: 3 }],
  ['two share a place, the next is skipped', { a: 1, b: 5, c: 3, d: 3 }, { b: 1, c: 2, d: 2, a: 4 }],
  ['tenths are equal when they add up alike', { a: [0.1, 0.2], b: 0.3, c: -0.3 }, { a: 1, b: 1, c: 3 }],
])('places in a ranking: %s', (_, points, places) => {
  const rows = ranked(scores(points))
  expect(Object.fromEntries(rows.map(({ target, ranking }) => [target.name, ranking]))).toEqual(places)
})

test('a rise is above zero, and who was not there before neither rose nor fell', () => {
  const now = scores({ a: 5, b: 3, c: 1 })
  const before = scores({ b: 5, a: 3 })
  // The number is the earlier place minus the present one: a moves from 2 to 1 and gets 1, b from
  // 1 to 2 and gets -1. c has no earlier place and gets 0.
  const change = (name: string) =>
    standing(now.find(({ target }) => target.name === name)!.target, now, before).number
  expect(['a', 'b', 'c'].map(change)).toEqual([1, -1, 0])
})

/** Scores by the names of their targets, below 0 deducted; a name stands for the same person every time. */
const people: Record<string, Score['target']> = {}
function scores(points: Record<string, number | number[]>) {
  // A name can have one number or several, and `flat` treats both alike: `[0.1, 0.2]` becomes two
  // scores for the same target.
  return Object.entries(points).flatMap(([name, given]) =>
    [given].flat().map((one) => {
      // The target is created once per name and then reused, so a person in `now` is the same
      // object as in `before`.
      const target = (people[name] ??= { name } as Score['target'])
      // The sign moves into the type and the points stay positive: -0.3 becomes type 2 with 0.3
      // points.
      return { target, type: one > 0 ? 1 : 2, points: Math.abs(one) } as Score
    }),
  )
}
