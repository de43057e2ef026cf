/*
 * Follows an exam from the teacher who publishes it to the family that reads it, and checks when
 * the button for publishing may appear. It depends on two answers, the exams of the class and the
 * state of the chosen exam, and each is refused, held or changed in turn.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, choose, openApp, school, sees, seesNot, settled, tap, waitFor } from '../support/app'
import { head, mother } from '../support/people'

const exam = '2026秋第二次月考'
const history = '/api/examEntering/history_list'
const exams = '/api/examEntering/exam_config_list'
const state = '/api/examEntering/is_issue'

test('what a teacher publishes is read by the family, with its own child in the ranking line', async () => {
  await openApp('/pages/entry/myGrade', { as: mother })
  await sees(/期中考试/)
  await seesNot(exam)

  // The school has to be the same one across the changes of person, or the mother could not see
  // what was published.
  await openApp('/pages/entry/classGrade', { as: head, keep: true })
  await choose('考试名称', exam)
  await tap('发布成绩')
  await sees(/^您确定要发布一年级1班的成绩吗\?\s2026秋第二次月考$/)
  // A refusal must leave the exam unpublished and the button in place for a second attempt.
  school.next('/api/examEntering/save_issue', { refuse: '成绩尚未审核' })
  await tap('确定')
  await sees('成绩尚未审核')
  await tap('发布成绩')
  await tap('确定')
  await sees('已发布')

  await openApp('/pages/entry/myGrade', { as: mother, keep: true })
  await tap(exam)
  await arrive('/pages/entry/classGradeDetail')
  await sees('白小鹿')
  await sees('道德与法治')
  await tap('成绩分析')
  await sees('历史名次')
  await tap('成绩分析')
  // Opening the analysis a second time asks again instead of showing the earlier answer.
  await waitFor(() => expect(school.sent(history)).toHaveLength(2))
  const { student_id } = school.school.students.all.find(({ name }) => name === '白小鹿')!
  expect(school.sent(history)[0]!.params).toEqual({ student_id: String(student_id), class: '401' })
})

test('nothing is published while the exams of a class or their state are not known', async () => {
  await openApp('/pages/index/about', { as: head })
  school.next(exams, { refuse: '系统繁忙' })
  await openPage('/pages/entry/classGrade')
  await sees('系统繁忙')
  // A failed list must not look like a class without exams.
  await seesNot('暂无考试')
  const held = school.hold(state)
  await tap('加载失败，点击重试')
  await held.arrived
  // The scores do not wait for the state, but the button does.
  await sees('云明月')
  await seesNot('发布成绩')
  held.release()
  await sees('发布成绩')
  // The answer gets lost, though not what was asked for.
  school.next('/api/examEntering/save_issue', 'drop')
  // Queued for the return from the network page: asked again, the state shows that publishing had
  // succeeded.
  school.next(state, { data: { state: '1' } })
  await tap('发布成绩')
  await tap('确定')
  await arrive('/pages/index/network')
  await pressBack()
  await sees('已发布')
  school.next(state, { data: { state: 0 } })
  await choose('考试名称', exam)
  // Without this pause the text could be missing merely because the state has not come yet. The
  // pattern covers both the button and 已发布.
  await settled()
  await seesNot(/发布/)
})

test('a school without years shows the exams of a child all the same', async () => {
  await openApp('/pages/index/about', { as: mother })
  // With no year to choose from, the exams must still be requested and shown.
  school.next('/system/year/get_year', { data: [] })
  await openPage('/pages/entry/stuFind')
  await sees(/期中考试/)
})
