import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { choose, openApp, page, school, sees, seesNot, tap, type, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { head } from '../support/people'

const roster = '/student/studentClass/class_student'
const counts = '/student/studentClass/class_other_num'
const submit = '/student/studentClass/other_submit'

test('counters and names filter the roster of the class together', async () => {
  await openApp('/pages/insure/info', { as: head })
  await sees('林小米')
  const late = school.hold(roster)
  await tap(await page().findByText('外部投保', { selector: 'button' }))
  await seesNot('林小米')
  late.release()
  await sees('2026-09-01 - 2027-08-31')
  await type('请输入学生姓名搜索', '石')
  await tap('搜索')
  await waitFor(() => expect(page().getAllByText('投保信息', { selector: 'article *' })).toHaveLength(1))
  expect(school.sent(roster).at(-1)!.params).toEqual({
    class_id: '401',
    school_id: '86',
    name: '石',
    type: '3',
  })
  await tap('总人数')
  await waitFor(() => expect(school.sent(roster).at(-1)!.params).not.toHaveProperty('type'))
  expect(school.sent(counts)).toHaveLength(1)
})

test('a policy from elsewhere is handed in; a refused one stays in its sheet, the next begins empty', async () => {
  await openApp('/pages/index/about', { as: head })
  school.next(counts, { refuse: '统计维护中' })
  await openPage('/pages/insure/info')
  await tap('未投保')
  await seesNot('林小米')
  const [first, second] = await page().findAllByText('提交外部投保单')
  await tap(first!)
  await tap('确认提交')
  await sees('请填写保单图片地址')
  pick(photo('a.png'), photo('b.png'))
  await tap('添加保单图片')
  await sees('查看b.png')
  await tap('删除a.png')
  await choose('开始时间')
  await choose('结束时间', '2027年')
  school.next(submit, { refuse: '保单图片不清晰' })
  for (const answer of ['保单图片不清晰', '提交成功']) {
    await tap('确认提交')
    await tap('确定')
    await sees(answer)
  }
  await waitFor(() => expect(school.sent(counts)).toHaveLength(2))
  const { params } = school.sent(submit).at(-1)!
  expect(params).toEqual({
    ...{ school_id: 86, student_id: 2004, picture: [expect.stringMatching(/^upload/)] },
    ...{ insurance_start_at: '2026-12-22', insurance_end_at: '2027-12-22' },
  })
  await seesNot('沈南星')
  await tap(second!)
  await sees('请选择开始时间')
  expect(page().queryByLabelText('查看b.png')).toBeNull()
})
