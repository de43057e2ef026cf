import { arrive, expect, test } from './support'

const form = '/pages/leave/apply'
const home = '/pages/index/index'

test('two tabs of a browser belong to the same person', async ({ page, signIn, top, school }) => {
  await signIn('13800000005', form)
  const reason = top.getByPlaceholder('请输入请假事由')
  await reason.fill('家里水管爆裂')
  const other = await page.context().newPage()
  await other.goto(page.url().replace(form, '/pages/index/myself'))
  await expect(other.getByText('岗位：')).toBeVisible()

  // The other tab renews the token: this one goes on with it.
  school.expireTokens()
  await other.reload()
  await expect(other.getByText('岗位：')).toBeVisible()
  await page.bringToFront()
  await top.getByText('开始时间', { exact: true }).tap()
  await top.getByLabel('请选择开始时间').getByText('确认', { exact: true }).tap()
  await top.getByText('结束时间', { exact: true }).tap()
  await top.getByLabel('请选择结束时间').getByText('确认', { exact: true }).tap()
  await expect(top.getByText('0.5天')).toBeVisible()
  await expect(reason).toHaveValue('家里水管爆裂')
  expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)

  await other.bringToFront()
  await other.getByText('退出登录').tap()
  await other.getByRole('button', { name: '确定' }).tap()
  await arrive(other, '/pages/login/login')
  await arrive(page, '/pages/login/login')

  await other.getByPlaceholder('请输入手机号').fill('13800000001')
  await other.getByPlaceholder('请输入验证码').fill('1234')
  await other.getByLabel('同意').check()
  await other.getByRole('button', { name: '登录' }).tap()
  await arrive(page, home)

  await other.goto(page.url().replace(/#.*/, '#/pages/index/changeIdentity'))
  await other.getByText('林小米').tap()
  await other.getByRole('button', { name: '确定' }).tap()
  await arrive(page, '/pages/index/indexStuNew')
  await expect(top.getByText('林小米').first()).toBeVisible()
})

test('a tab waits for the new token that another one has asked for', async ({
  page,
  signIn,
  top,
  school,
}) => {
  await signIn('13800000005', form)
  await top.getByPlaceholder('请输入请假事由').fill('家里水管爆裂')
  const other = await page.context().newPage()
  await other.goto(page.url().replace(form, '/pages/index/myself'))
  await expect(other.getByText('岗位：')).toBeVisible()
  // A reload would cut off what still runs in the background.
  await other.waitForLoadState('networkidle')

  school.expireTokens()
  await other.route('**/accountTokenLogin', async (route) => {
    const response = await route.fetch()
    await new Promise((late) => setTimeout(late, 1500))
    await route.fulfill({ response })
  })
  const asked = other.waitForRequest('**/accountTokenLogin')
  await other.reload()
  await asked
  await page.evaluate(() => void (location.hash = '/pages/leave/list'))
  await expect(top.getByText('请假信息').first()).toBeVisible()
  expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)
})
