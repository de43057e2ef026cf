/*
 * Checks the entry of scores, the publishing of results, the issue of quizzes and the rankings by
 * calling the services through `$api`. Before each test the app is opened as `head` and the ids of
 * the two latest exams are read into `newest` and `complete`. Tests of entry work on the first,
 * tests of results and rankings on the second. `sheet` and `counts` read rows and totals afresh,
 * so they can be compared before and after a change.
 */
import { beforeEach, expect, test } from 'vitest'
import { $api } from '@/common/request'
import { actAs, openApp, school } from '../support/app'
import { head, mother } from '../support/people'

const [class_id, otherGrade, foreign] = [401, 403, 405]
const child = () => school.school.students.all.find(({ name }) => name === '白小鹿')!

/** The newest exam of the class is half entered, the one before is complete; neither is published. */
let newest: number
let complete: number
beforeEach(async () => {
  await openApp('/pages/index/about', { as: head })
  // The order of this list matters: the first two ids are taken as the half entered exam and the
  // complete one before it.
  const { data } = await $api('entryApi.exam_config_class_list', { class_id })
  ;[newest, complete] = data!.map(({ id }) => Number(id)) as [number, number]
})

/**
 * With `type_state` 2 the sheet has the rows still without a score, which is where the tests take
 * a row to fill in.
 */
const sheet = async (type_state = 0) =>
  (await $api('entryApi.list', { class_id, exam_config_id: newest, subject_id: 51, type_state })).data!
const counts = async () =>
  (await $api('entryApi.statistics', { class_id, exam_config_id: newest, subject_id: 51 })).data!

test('a score counts once it is entered, and no more when it is taken back', async () => {
  const [row] = await sheet(2)
  const before = await counts()
  expect((await $api('entryApi.entry', { ...row, score_num: '99.5' })).success).toBe(true)
  expect((await counts()).entering_num).toBe(before.entering_num + 1)
  // Without `type_state` the list holds just the rows with a score, so it grows by one together
  // with `entering_num`.
  const ranking = await $api('entryApi.list', { class_id, exam_config_id: newest, subject_id: 51 })
  expect(ranking.data).toHaveLength(before.entering_num + 1)
  expect(ranking.data!.findIndex(({ student_id }) => student_id === row!.student_id)).toBeLessThan(2)
  // An empty score takes the entry back. Comparing all the counts, not just the number entered,
  // shows that averages and rates forget it too.
  await $api('entryApi.entry', { ...row, score_num: '' })
  expect(await counts()).toEqual(before)
})

test.each([
  ['101', {}, '分数不能超过100分'],
  ['-1', {}, '请输入正确的分数'],
  ['90', { student_id: 2001 }, '未找到该学生的成绩记录'],
])('a score of %s with %o is refused', async (score_num, others, message) => {
  const [row] = await sheet(2)
  // `others` is spread after the row and so can replace its student: 2001 has no row in this exam
  // and is refused although 90 is a valid score.
  expect((await $api('entryApi.entry', { ...row, ...others, score_num })).message).toBe(message)
  expect(await sheet(2)).toContainEqual(row)
})

test('scores are taken only on the days of their entry', async () => {
  const [row] = await sheet(2)
  const exam = school.school.scores.find(newest)!
  for (const days of [{ start: '2026-12-23' }, { end: '2026-12-21' }]) {
    // Both days are cleared first, so that the bound of the previous round does not linger and
    // each refusal comes from one bound alone. The message has to name that day.
    Object.assign(exam, { start: '', end: '' }, days)
    const { success, message } = await $api('entryApi.entry', { ...row, score_num: 80 })
    expect([success, message]).toEqual([false, expect.stringContaining(Object.values(days)[0]!)])
  }
  // A start on the 23rd was too late and an end on the 21st too early, so the test runs on the
  // 22nd. With both set to that day the entry passes: first and last day are included.
  Object.assign(exam, { start: '2026-12-22', end: '2026-12-22' })
  expect((await $api('entryApi.entry', { ...row, score_num: 80 })).success).toBe(true)
})

test('a family reads what is published of its own child, and nothing else', async () => {
  const exam = { class_id, exam_config_id: complete }
  const results = await $api('archivesApi.examStudentList', { ...exam, page: 1, pageSize: 100 })
  const own = results.data!.items!.find(({ name }) => name === child().name)!
  const classmate = results.data!.items!.find(({ name }) => name !== child().name)!
  const { student_id } = child()
  // Reads as the mother and switches back to `head`, since the publishing between two reads is
  // done by staff. The result tells whether the exam is listed, whether the child's result is
  // listed, whether the transcript opens, and how many past ranks there are.
  const read = async () => {
    await actAs(mother)
    const ids = [
      (await $api('entryApi.getExam', {})).data!.map(({ id }) => id),
      (await $api('archivesApi.examList', { page: 1 })).data!.items!.map(({ id }) => id),
    ]
    const transcript = await $api('archivesApi.examStudentFind', { id: own.id })
    const ranks = await $api('entryApi.getHistoryRanking', { student_id })
    await actAs(head)
    return [
      ids[0]!.includes(complete),
      ids[1]!.includes(own.id),
      transcript.success,
      ranks.data!.value!.length,
    ]
  }
  // This first read serves for the number of past ranks. Publishing must raise it by exactly one.
  const [, , , before] = await read()
  expect(await read()).toEqual([false, false, false, before])

  expect((await $api('archivesApi.saveIssue', { ...exam, class_id: foreign })).success).toBe(false)
  expect((await $api('archivesApi.saveIssue', exam)).success).toBe(true)
  expect((await $api('archivesApi.isIssue', exam)).data!.state).toBe(1)
  // The exam is published class by class: after 401 is out, 402 still reports 2, not published.
  expect((await $api('archivesApi.isIssue', { ...exam, class_id: 402 })).data!.state).toBe(2)
  expect(await read()).toEqual([true, true, true, Number(before) + 1])

  await actAs(mother)
  // Even with the exam published, the mother is refused a classmate's transcript, the ranks of
  // another student and both lists of the whole class.
  const refused = await Promise.all([
    $api('archivesApi.examStudentFind', { id: classmate.id }),
    $api('entryApi.getHistoryRanking', { student_id: student_id + 1 }),
    $api('entryApi.list', { ...exam, subject_id: 51 }),
    $api('archivesApi.examStudentList', exam),
  ])
  expect(refused.map(({ success }) => success)).toEqual([false, false, false, false])
})

test('a quiz stands in the lists of its classes once it is issued', async () => {
  const quiz = {
    class_ids: [class_id, otherGrade],
    subject_ids: [52],
    name: '50% & "口算"',
    year_term_id: 331,
    exam_type: 1,
  }
  const { data } = await $api('gradeResultApi.examSave', quiz)
  const listed = async (params: object) =>
    (await $api('entryApi.getExam', params)).data!.some(({ name }) => name === quiz.name)
  // Saving alone does not put the quiz into a list. The answer of the save is passed on to
  // `issue`, and after that both chosen classes have it, while a class that was not chosen does
  // not.
  expect(await listed({ class_id })).toBe(false)
  await $api('gradeResultApi.issue', data!)
  expect([
    await listed({ class_id }),
    await listed({ class_id: otherGrade }),
    await listed({ class_id: foreign }),
    await listed({}),
  ]).toEqual([true, true, false, false])
})

test('the counts of a ranking are those of its rows, subject by subject', async () => {
  const exam = { class_id, exam_config_id: complete }
  const { data: subjects } = await $api('entryApi.getSubject', exam)
  // The total stands last among the subjects under an id of its own, so the loop below checks it
  // like any other subject.
  expect(subjects!.at(-1)).toEqual({ id: 99999999, name: '总分' })
  const { data: tiles } = await $api('entryApi.entry_class_data', { ...exam, limit: 10 })
  for (const [i, { id }] of subjects!.entries()) {
    const { data: rows } = await $api('entryApi.getGradeList', { ...exam, subject_id: id, limit: 10 })
    expect(rows).toHaveLength(10)
    // Tiles and subjects are matched by position. The ten rows cover the grade and `is_class` 1
    // marks those of this class: with three such rows the tile must say 3, and the details must
    // name the same three in the same order.
    expect(tiles![i]!.num).toBe(rows!.filter(({ is_class }) => is_class === 1).length)
    const { data: behind } = await $api('entryApi.entry_class_data_info', { ...exam, ...tiles![i] })
    expect(behind!.map(({ name }) => name)).toEqual(
      rows!.filter(({ is_class }) => is_class === 1).map(({ name }) => name),
    )
  }
})
