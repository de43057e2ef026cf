/*
 * Covers the staff home: pinning menus, moving through the leave module and back, signing out, and
 * being signed out from elsewhere. The second test signs the same person in outside the browser,
 * so the open page learns of it only when it next asks for something.
 */
import { head } from '../support/people'
import { signedIn } from '../support/signIn'
import { arrive, expect, test } from './support'

test('a teacher pins three menus, uses the leave module and signs out', async ({ page, signIn, top }) => {
  await signIn(head)
  await top.getByText('更多', { exact: true }).click()
  await top.getByText('编辑').click()
  for (const name of ['校园食谱', '意见反馈', '个人信息']) await top.getByLabel(`添加${name}`).click()
  await top.getByText('保存').click()
  await arrive(page, '/pages/index/teacherMore')
  await top.getByLabel('返回').click()
  const menus = top.locator('section button')
  // Stands for four further menus with any text at all. The list comparison also checks order and
  // number: three pinned, four others and 更多 make eight buttons.
  const others = Array<RegExp>(4).fill(/./)
  await expect(menus).toHaveText(['校园食谱', '意见反馈', '个人信息', ...others, '更多'])

  await menus.getByText('请假').click()
  await expect(top.getByText('确认提交')).toBeInViewport()
  await top.getByText('请假列表', { exact: true }).click()
  await arrive(page, '/pages/leave/list')
  await expect(top.getByText('参加孩子的家长会')).toBeVisible()
  await page.goBack()
  await expect(top.getByText('确认提交')).toBeInViewport()
  await page.goBack()
  await arrive(page, '/pages/index/index')

  await top.getByRole('navigation').getByText('我的').click()
  await top.getByText('退出登录').click()
  await page.getByRole('button', { name: '确定' }).click()
  await arrive(page, '/pages/login/login')
})

test('a sign-in on another phone ends this one at the next tab', async ({ page, baseURL, signIn, top }) => {
  await signIn(head)
  await expect(top.getByText('学生管理')).toBeVisible()
  // Goes through fetch in the test process, which leaves the page's own stored sign-in untouched.
  await signedIn(head, new URL(baseURL!).origin, fetch)
  await top.getByText('学生管理').click()
  await expect(page.getByText('账号在其他设备登录')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await arrive(page, '/pages/login/login')
  // The number is kept, so only a new code is needed.
  await expect(top.getByPlaceholder('请输入手机号')).toHaveValue(head)
})
