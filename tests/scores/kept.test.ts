/*
 * Checks that choices and entries outlast a reload of the page, as when the phone has closed it.
 * Three forms share one procedure: fill makes the choices, send triggers the request, and files
 * names the call that is compared. The last test reloads while lists fail or shrink, and follows
 * the ids in the newest request for scores.
 */
import { expect, it } from 'vitest'
import {
  choose,
  fireEvent,
  openApp,
  page,
  reload,
  school,
  sees,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

/**
 * Exactly one request is accepted, so a form sent twice fails.
 */
const arrived = (call: string) => waitFor(() => expect(school.sent(call)).toHaveLength(1))
const classes = '/api/teacherInfo/teacher_class'
const score = '/api/examEntering/entering_save'
const publishing = '/api/examEntering/save_issue'
const quiz = '/teacher/examConfig/save'
/** The figures below repeat the names of the rows. */
async function chooseAtTop(...rows: [string, string][]) {
  for (const [row, option] of rows) {
    await tap(await waitFor(() => page().getByText(row, { selector: 'label' })))
    await tap(option)
    await tap('确认')
    // Each choice may bring new options for the next one, as a class brings its exams, so the page
    // must come to rest in between.
    await settled()
  }
}
async function enterScore() {
  const field = await waitFor(() => page().getAllByPlaceholderText<HTMLInputElement>('点击输入分数')[0]!)
  await fireEvent.input(field, { target: { value: '77' } })
  // Leaving the field is what sends the score.
  await fireEvent.blur(field)
  await arrived(score)
}

it.each<[string, Form]>([
  [
    'a score goes into the subject, the exam and the class that were chosen',
    {
      address: '/pages/entry/entry',
      fill: () => chooseAtTop(['班级', '二年级1班'], ['考试名称', '2026秋期中考试'], ['科目', '数学']),
      send: enterScore,
      files: score,
    },
  ],
  [
    'the exam that was chosen is published',
    {
      address: '/pages/entry/classGrade',
      fill: () => chooseAtTop(['班级', '二年级1班'], ['考试名称', '2026秋第二次月考']),
      async send() {
        await tap('发布成绩')
        // The question must name both the class and the exam, which shows that the two choices
        // came back together.
        await sees(/^您确定要发布二年级1班的成绩吗\?\s2026秋第二次月考$/)
        await tap('确定')
        await arrived(publishing)
      },
      files: publishing,
    },
  ],
  [
    'a quiz is for the classes and the term that were chosen',
    {
      address: '/pages/entry/addExamination',
      async fill() {
        await choose('班级', '一年级1班', '二年级1班')
        await choose('科目', '数学')
        await choose('学期', '第二学期')
        await type('请输入考试名称', '口算 100%')
        await choose('录入开启时间')
      },
      async send() {
        await tap('确认提交')
        await arrived(quiz)
      },
      files: quiz,
    },
  ],
])('after the phone has closed the page %s', (_, form) => sentAfterReload({ as: head, ...form }))

it('the choice outlasts a list that cannot be loaded, and a class that is gone takes its subject along', async () => {
  // Gives class, exam and subject in this order, which the comparisons by index below rely on.
  const asked = () => {
    const { class_id, exam_config_id, subject_id } = school.sent('/api/examEntering/list').at(-1)!.params
    return [class_id, exam_config_id, subject_id]
  }
  await openApp('/pages/entry/entry', { as: head })
  await settled()
  // What the page chooses by itself, needed at the end as the fallback.
  const first = asked()
  await chooseAtTop(['班级', '二年级1班'], ['考试名称', '2026秋期中考试'], ['科目', '数学'])
  const chosen = asked()
  for (const list of [
    classes,
    '/api/examEntering/exam_config_class_list',
    '/api/examEntering/class_subject',
  ]) {
    // One list at a time is refused after the reload. A page that took the failure for an empty
    // list would forget the choice before the retry.
    school.next(list, { refuse: '系统繁忙' })
    await reload()
    await tap(/点击重试/)
    await settled()
    expect(asked()).toEqual(chosen)
  }
  school.next(classes, { data: [{ id: 401, name: '一年级1班' }] })
  await reload()
  // Class 403 is no longer offered, so class and subject return to the first ones, while the
  // chosen exam stays because class 401 has it too.
  expect(asked()).toEqual([first[0], chosen[1], first[2]])
})
