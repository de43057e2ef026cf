import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, openApp, page, school, sees, seesNot, settled, tap, type, waitFor } from '../support/app'
import { principal } from '../support/people'

const levels = '/api/teacherInfo/department_list'
const update = '/system/dept/updateTeacherType'
const member = '/api/teacherInfo/dept_teacher_find'

const asked = (call: string) => school.sent(call).map(({ params }) => params)

test('the way to a member stays, and its level is asked for again on the way back', async () => {
  await openApp('/pages/dept/deptList', { as: principal })
  await sees('羽桥实验学校(64)')
  const { departments, staff } = school.school
  await tap('教务处（40）')
  await tap('英语组（7）')
  const leaving = staff.all.find(({ state }) => state === 2)!
  await tap(leaving.name)
  await arrive('/pages/dept/info')
  await sees('离职中')
  expect(asked(levels)).toEqual([{}])

  staff.move(leaving, departments.named('数学组').id, leaving.post.id)
  await pressBack()
  await seesNot(leaving.name)
  expect(asked(levels).at(-1)).toEqual({ dept_id: String(departments.named('英语组').id) })
  await tap('羽桥实验学校(64)')
  await sees('总务处（12）')
})

test('how somebody leaves is saved as far as it was filled in, and what is not sent stays', async () => {
  await openApp('/pages/dept/deptList', { as: principal })
  const leaving = school.school.staff.all.find(({ state }) => state === 2)!
  const kept = { ids: leaving.id, state: 2, department_id: leaving.department.id }
  await openApp(`/pages/dept/info?id=${leaving.id}`, { as: principal, keep: true })
  await type('请输入离职原因', '50% & "<b>迁居</b>" #1?')
  await tap(page().getAllByRole('radio')[0]!)
  school.next(update, { refuse: '人事系统维护中' })
  await tap('保存信息')
  await sees('人事系统维护中')
  // when the page opened, before it was sent and after that
  await waitFor(() => expect(asked(member)).toHaveLength(3))
  await tap('保存信息')
  await sees('保存成功')
  const reason = { out_msg: '50% & "<b>迁居</b>" #1?', is_connect: '1' }
  expect(asked(update)).toEqual([
    { ...kept, ...reason },
    { ...kept, ...reason },
  ])

  await openApp(`/pages/dept/info?id=${leaving.id}`, { as: principal, keep: true })
  await type('请输入备注', '已结清')
  await tap('保存信息')
  await waitFor(() => expect(leaving.resignation).toEqual({ ...reason, remarks: '已结清' }))
})

test('a reason that was sent without an answer can be taken back', async () => {
  await openApp('/pages/dept/deptList', { as: principal })
  const leaving = school.school.staff.all.find(({ state }) => state === 2)!
  await openPage('/pages/dept/info', { id: leaving.id })
  await type('请输入离职原因', '迁居')
  school.next(update, 'lose')
  await tap('保存信息')
  await sees('网络不太好')
  await pressBack()
  await type('请输入离职原因', '')
  school.next(update, 'drop')
  await tap('保存信息')
  await sees(/没有收到回复/)
  await settled()
  await tap('保存信息')
  await sees('保存成功')
  expect(leaving.resignation.out_msg).toBe('')
})

test('of somebody who stays nothing but the state is sent', async () => {
  await openApp('/pages/dept/info?id=301', { as: principal })
  await sees('在职')
  await seesNot('离职原因:')
  await tap('保存信息')
  await sees('保存成功')
  const { id, state, department } = school.school.staff.byId(301)!
  expect(asked(update)).toEqual([{ ids: id, state, department_id: department.id }])
})

test('what was agreed while the page was open stands, and nothing goes out for another state', async () => {
  await openApp('', { as: principal })
  const { departments, staff } = school.school
  const leaving = staff.all.find(({ state }) => state === 2)!
  await openPage('/pages/dept/info', { id: leaving.id })
  await type('请输入离职原因', '随家人迁居')
  const department = departments.named('数学组')
  staff.move(leaving, department.id, leaving.post.id)
  school.next(member, { refuse: '人事系统维护中' })
  await tap('保存信息')
  await sees('人事系统维护中')
  expect(asked(update)).toEqual([])
  await tap('加载失败，点击重试')
  await sees('数学组')
  await tap('保存信息')
  await sees('保存成功')
  expect(asked(update)).toEqual([
    { ids: leaving.id, state: 2, department_id: department.id, out_msg: '随家人迁居' },
  ])
  expect(leaving.department).toBe(department)

  leaving.state = 1
  await tap('保存信息')
  await sees('状态已变为“在职”，请核对')
  await seesNot('离职原因:')
  expect(asked(update)).toHaveLength(1)
  await tap('保存信息')
  await waitFor(() =>
    expect(asked(update)[1]).toEqual({ ids: leaving.id, state: 1, department_id: department.id }),
  )
})

test('a text deleted again leaves the stored reason; one saved on this visit is taken back', async () => {
  await openApp('', { as: principal })
  const leaving = school.school.staff.all.find(({ state }) => state === 2)!
  leaving.resignation = { out_msg: '随家人迁居' }
  await openPage('/pages/dept/info', { id: leaving.id })
  const save = async (count: number) => {
    await tap('保存信息')
    await waitFor(() => expect(school.sent(update)).toHaveLength(count))
    await waitFor(() => expect(document.body.className).not.toContain('working'))
  }
  await type('请输入离职原因', '误')
  await type('请输入离职原因', '')
  await save(1)
  expect(leaving.resignation).toEqual({ out_msg: '随家人迁居' })
  await type('请输入离职原因', '误')
  await save(2)
  await type('请输入离职原因', '')
  await save(3)
  expect(leaving.resignation).toEqual({ out_msg: '' })
})
