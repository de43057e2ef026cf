/*
 * Takes one homework through its whole course by calling the service functions of $api directly,
 * without tapping through pages. The roles alternate through actAs: the teacher sets it, the
 * family hands it in, the teacher sends it back, the family revises it and the teacher passes it.
 * Each step needs the state left by the one before, and the id from the save ties them together.
 */
import { expect, test } from 'vitest'
import { $api } from '@/common/request'
import { actAs, openApp, school } from '../support/app'
import { head, mother } from '../support/people'

test('a submission is handed in once, sent back, revised and passed, and the family sees how far it is', async () => {
  await openApp('/pages/index/about', { as: head })
  const { students } = school.school
  const child = students.all.find(({ name }) => name === '白小鹿')!
  const other = students.inClass(402)[0]!
  const item = { name: '', submit_type: 1, submit_data: '', is_required: 2 }
  const form = {
    name: '口算',
    content: '第3页',
    type: 2,
    student_data: [child.id, other.id],
    work_data: [item],
  }
  expect((await $api('homeWorkApi.save', { ...form, student_data: [] })).message).toBe('请选择学生')
  const { id } = (await $api('homeWorkApi.save', form)).data as { id: number }
  // Read anew at each call; the two children arrive in separate groups, which are compared by
  // name.
  const progress = async () => (await $api('homeWorkApi.workIndex', { homework_id: id, status: '' })).data!
  expect(Object.values(await progress()).map(({ data }) => data.map(({ name }) => name))).toEqual([
    ['白小鹿'],
    [other.name],
  ])

  await actAs(mother)
  // The family's list is filtered by status: this homework is found under 1 before it is handed in
  // and under 3 once a revision is asked for.
  const listed = async (status: number) =>
    (await $api('homeWorkApi.stuIndex', { status, page: 1, pageSize: 50 })).data!.items!.some(
      (one) => one.id === id,
    )
  expect(await listed(1)).toBe(true)
  const work_data = [{ subentry_id: 0, pic: ['a.png'] }]
  const handIn = () =>
    $api('homeWorkApi.stuSave', { homework_id: id, student_id: child.student_id, work_data })
  expect((await handIn()).success).toBe(true)
  // The same call a second time is turned down, so a repeated tap makes no second submission.
  expect((await handIn()).success).toBe(false)
  const own = (await $api('homeWorkApi.studentRead', { homework_id: id })).data!

  await actAs(head)
  // Level 4 comes back by name as B+, and status 2 puts the submission into revisal_state 2,
  // waiting for revision.
  const remark = { id: own.id, status: 2, isin: 2, level: 4, comment: '请订正' }
  await $api('homeWorkApi.remarkOn', remark)
  const submission = async () =>
    (await $api('homeWorkApi.homeStuIndex', { homework_id: id })).data!.items![0]!
  expect(await submission()).toMatchObject({ revisal_state: 2, level_name: 'B+', status_name: '待订正' })

  await actAs(mother)
  expect(await listed(3)).toBe(true)
  await $api('homeWorkApi.stuUpdate', { id: own.id, content: '已改' })
  await actAs(head)
  // Revising moves the state from 2 back to 1, handed in; the teacher's next call sets it to 3,
  // and the revised text stays.
  expect(await submission()).toMatchObject({ revisal_state: 1, status_name: '已提交', content: '已改' })
  await $api('homeWorkApi.revisalStateUpdate', { id: own.id, revisal_state: 3 })
  expect(await submission()).toMatchObject({ revisal_state: 3, status_name: '已批改', content: '已改' })
})
