/*
 * Checks that tabs of one browser share the signed-in person and the token, yet keep their own
 * drafts. Both tabs come from one browser context and so use the same storage; what one does must
 * show in the other without a tap there. The tests act in the second tab and then look at the
 * first, and the calls counted by the school tell whether a tab asked for itself or used what the
 * other had fetched.
 */
import { asApplicant } from '../../services/school/workflow.ts'
import { arrive, expect, test } from './support'
import { colleague, head, mother, teacher } from '../support/people'

const form = '/pages/leave/apply'
const home = '/pages/index/index'

test('two tabs of a browser belong to the same person', async ({ page, signIn, top, school }) => {
  await signIn(teacher, form)
  const reason = top.getByPlaceholder('请输入请假事由')
  await reason.fill('家里水管爆裂')
  const other = await page.context().newPage()
  // Only the page in the address is exchanged, so the second tab opens the same app at the same
  // origin.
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
  // The reason typed before the renewal is still there, so this tab was not loaded anew.
  await expect(reason).toHaveValue('家里水管爆裂')
  // Both tabs needed a valid token after the expiry, but only one renewal reached the school.
  expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)

  await other.bringToFront()
  await other.getByText('退出登录').tap()
  await other.getByRole('button', { name: '确定' }).tap()
  await arrive(other, '/pages/login/login')
  // Nobody touched this tab: it follows the sign-out of the other, and below it follows the
  // sign-in, too.
  await arrive(page, '/pages/login/login')

  await other.getByPlaceholder('请输入手机号').fill('13800000001')
  await other.getByPlaceholder('请输入验证码').fill('1234')
  await other.getByLabel('同意').check()
  await other.getByRole('button', { name: '登录' }).tap()
  await arrive(other, home)
  await arrive(page, home)

  // This tab sleeps over a form while the other one goes on as a child, whose token is renewed.
  await page.goto(other.url().replace(home, form))
  await reason.fill('家里水管爆裂')
  // A promise runs its function at once, so wake already holds the real resolve when the route
  // below is set up.
  let wake = () => {}
  const slept = new Promise<void>((resolve) => (wake = resolve))
  await page.route('**/sleep', (route) => slept.then(() => route.fulfill()))
  const asleep = page.waitForRequest('**/sleep')
  // The third argument makes the request synchronous, so the tab's script stands still until the
  // route answers. The evaluation is not awaited here, because it ends only after wake has been
  // called.
  const awake = page.evaluate(() => {
    const call = new XMLHttpRequest()
    call.open('GET', 'sleep', false)
    call.send()
  })
  // The other tab may go on only once the request is out, or this tab could still react to the
  // change.
  await asleep
  await other.goto(other.url().replace(home, '/pages/index/changeIdentity'))
  await other.getByText('林小米').tap()
  await other.getByRole('button', { name: '确定' }).tap()
  await expect(other.getByRole('heading', { name: '一年级1班' })).toBeVisible()
  // A reload would cut off what still runs in the background.
  await other.waitForLoadState('networkidle')
  school.expireTokens()
  await other.reload()
  await expect(other.getByRole('heading', { name: '一年级1班' })).toBeVisible()
  wake()
  // With its script free again, the tab must leave the teacher's form and end on the child's home,
  // though the token it missed has been renewed meanwhile.
  await awake
  await arrive(page, '/pages/index/indexStuNew')
  await expect(top.getByRole('heading', { name: '一年级1班' })).toBeVisible()
})

test('a tab waits for the new token that another one has asked for', async ({
  page,
  signIn,
  top,
  school,
}) => {
  await signIn(teacher, form)
  await top.getByPlaceholder('请输入请假事由').fill('家里水管爆裂')
  const other = await page.context().newPage()
  await other.goto(page.url().replace(form, '/pages/index/myself'))
  await expect(other.getByText('岗位：')).toBeVisible()
  await other.waitForLoadState('networkidle')

  school.expireTokens()
  await other.route('**/accountTokenLogin', async (route) => {
    // The school gets the call at once and renews the token; only its answer is held back for 1.5
    // seconds. In that gap the first tab needs a token as well.
    const response = await route.fetch()
    await new Promise((late) => setTimeout(late, 1500))
    await route.fulfill({ response })
  })
  const asked = other.waitForRequest('**/accountTokenLogin')
  await other.reload()
  await asked
  // Changing the hash moves within the running app. A goto could load it anew, and the tab would
  // no longer be one that was open during the renewal.
  await page.evaluate(() => void (location.hash = '/pages/leave/list'))
  await expect(top.getByText('请假信息').first()).toBeVisible()
  expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)
})

test('each tab files the assets of its own resignation', async ({ page, signIn, school }) => {
  const { workflow, staff } = school.school
  const leaving = [teacher, colleague].map((phone) => staff.byPhone(phone)!)
  const receivers = ['林之远', '江晚晴']
  for (const person of leaving) {
    // Both resignations start directly in the school, so the test begins where the head has two of
    // them to agree to.
    workflow.start(asApplicant(person), { flow_type: 3, remark: '照顾父母', leave_date: '2027-02-01' })
  }
  await signIn(head, '/pages/workflow/list')
  const tabs = [page, await page.context().newPage()]
  await tabs[1]!.goto(page.url())
  // Both tabs get as far as their finished handover list before either files, so that the two
  // drafts exist side by side. Shared drafts would let the second overwrite the first.
  for (const [index, tab] of tabs.entries()) {
    await tab.bringToFront()
    const top = tab.locator('.page:not(.covered)')
    const card = top.locator('.card', { hasText: `${leaving[index]!.name}的离职申请` })
    await card.getByRole('button', { name: '同意' }).tap()
    await top.getByText('点击申请资产交接清单').tap()
    await top.getByText('请选择接收人').first().tap()
    await top.getByText(receivers[index]!).tap()
    await top.getByText('确认', { exact: true }).tap()
    await top.getByRole('button', { name: '确认提交' }).tap()
    await arrive(tab, '/pages/workflow/list')
  }
  for (const tab of tabs) {
    await tab.bringToFront()
    await tab.getByRole('button', { name: '确认提交' }).tap()
    await expect(tab.getByText('操作成功')).toBeVisible()
  }
  const filed = school.sent('/work/process/example').map(({ params }) => params.form_data)
  // Lists have to match in length, too, so exactly two filings are expected. The first must name
  // the first person and 林之远, the second the other person and 江晚晴.
  expect(filed.map(({ assets_handover_apply: [first] }) => first)).toMatchObject(
    leaving.map(({ user_id }, index) => ({
      back_userid: user_id,
      property_name: expect.stringContaining(receivers[index]!),
    })),
  )
})

test('the home of a child closes when another tab unbinds it', async ({ page, signIn }) => {
  await signIn(mother, '/pages/index/indexStuNew')
  await arrive(page, '/pages/index/indexStuNew')
  const other = await page.context().newPage()
  // The sign-in has put the mother on the child's home in the first tab; the second opens the page
  // where the child can be unbound.
  await other.goto(page.url().replace('indexStuNew', 'changeIdentity'))
  await other.getByText('解绑').tap()
  await other.getByRole('button', { name: '确定' }).tap()
  await arrive(other, '/pages/index/indexStuNewY')
  // The tab that unbinds and the one that merely shows the child end on different pages.
  await arrive(page, '/pages/index/changeRole')
})
