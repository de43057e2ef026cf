import { arrive, expect, tapTwice, test } from './support'
import { head, principal, teacher } from '../support/people'

const numbers = /1[39]\d{9}/

for (const { who, calls } of [
  { who: head, calls: true },
  { who: teacher, calls: false },
]) {
  test(`${who} finds a colleague by department and by name and ${calls ? 'calls' : 'cannot call'}`, async ({
    page,
    top,
    signIn,
  }) => {
    await signIn(who)
    await top.getByRole('navigation', { name: '主导航' }).getByText('通讯录').tap()
    await arrive(page, '/pages/telBook/deptList')
    await top.getByText('教务处（40）').tap()
    await top.getByText('数学组（9）').tap()
    const call = top.getByRole('link', { name: '拨打沈见山' })
    await expect(top.getByText('沈见山')).toBeVisible()
    await expect(call).toHaveCount(calls ? 1 : 0)
    const way = top.getByRole('navigation', { name: '所在层级' })
    await way.getByText('教务处').tap()
    await expect(top.getByText('语文组（10）')).toBeVisible()
    await way.getByText('全部').tap()
    await expect(top.getByText('总务处（12）')).toBeVisible()

    await top.getByText('搜索').tap()
    await expect(top.getByPlaceholder('搜索')).toBeFocused()
    await page.keyboard.insertText('沈见山')
    const found = top.getByText(calls ? '沈见山-13800000004-数学组' : '沈见山-数学组')
    await expect(found).toBeVisible()
    if (calls) {
      await expect(call).toHaveAttribute('href', 'tel:13800000004')
      await call.tap()
      await arrive(page, '/pages/telBook/searchModal')
    }
    await found.tap()
    await arrive(page, '/pages/telBook/info')
    await expect(top.getByText('数学教师').first()).toBeVisible()
    if (!calls) await expect(top).not.toHaveText(numbers)
  })
}

test('a quick second tap on a department neither goes further nor opens a person', async ({
  page,
  top,
  signIn,
}) => {
  await signIn(head, '/pages/telBook/deptList')
  const way = top.getByRole('navigation', { name: '所在层级' })
  for (const [department, next] of [
    ['教务处（40）', '语文组（10）'],
    ['语文组（10）', '叶轻舟'],
  ] as const) {
    await tapTwice(top.getByText(department), top.getByText(next))
  }
  await expect(way).toHaveText(/^全部\s*教务处\s*语文组$/)
  await arrive(page, '/pages/telBook/deptList')
})

test('the principal finds who is leaving among the members and saves the details', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const leaving = school.school.staff.all.find(({ state }) => state === 2)!
  await signIn(principal)
  await top.getByText('更多', { exact: true }).tap()
  await top.getByText('部门人员').tap()
  await expect(top.getByText('羽桥实验学校(64)')).toBeVisible()
  await top.getByText('教务处（40）').tap()
  await top.getByText('英语组（7）').tap()
  await top.getByText(leaving.name).tap()
  await top.getByPlaceholder('请输入离职原因').fill('随家人迁居')
  await top.getByRole('radio', { name: '是' }).first().tap()
  await top.getByRole('radio', { name: '否' }).last().tap()
  await top.getByText('请选择离职日期').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByPlaceholder('请输入备注').fill('钥匙已交')
  await top.getByRole('button', { name: '保存信息' }).tap()
  await expect(page.getByText('保存成功')).toBeVisible()
  expect(leaving.resignation).toEqual({
    out_msg: '随家人迁居',
    is_connect: '1',
    audit_state: '2',
    leave_date: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    remarks: '钥匙已交',
  })
  await page.goBack()
  await expect(top.getByText(leaving.name)).toBeVisible()
})
