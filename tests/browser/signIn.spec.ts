/*
 * Covers how people get into the app and stay in: signing in by phone and code, links from WeChat,
 * a token that ends, a lost network and a browser that refuses storage. Most tests about
 * interruptions use the leave form, since fillIn both types text that must survive and causes
 * requests that can fail. The school fixture plays the services; tests end its tokens, take it
 * offline and count what was sent to it.
 */
import type { Locator, Page } from '@playwright/test'
import { arrive, expect, test } from './support'
import { head, mother, newAccount, teacher } from '../support/people'

const login = '/pages/login/login'
const staffHome = '/pages/index/index'

/** What somebody does on the sign-in page. */
async function enter(page: Page, phone: string) {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByText('验证码', { exact: true }).last().tap()
  await expect(page.getByText('秒后重新获取')).toBeVisible()
  await page.getByPlaceholder('请输入验证码').fill('1234')
  await page.getByLabel('同意').check()
  await page.getByRole('button', { name: '登录' }).tap()
}

// Makes one test for each kind of person, differing in the home they must reach.
for (const { who, phone, home } of [
  { who: 'a teacher', phone: head, home: staffHome },
  { who: 'a parent', phone: mother, home: '/pages/index/indexStuNew' },
]) {
  test(`${who} signs in and finds the home again after a reload`, async ({ page }) => {
    await page.goto('.')
    await enter(page, phone)
    await arrive(page, home)
    // The browser hears of the new address a moment later.
    await expect(page).toHaveURL((url) => url.hash.startsWith(`#${home}`))
    // Reloading any sooner could load the old address and so prove nothing about the home.
    await page.reload()
    await arrive(page, home)
  })
}

test('a new account says first whether it is staff or family', async ({ page, top }) => {
  await page.goto('.')
  await enter(page, newAccount)
  await arrive(page, '/pages/index/changeRole')
  await top.getByText('教职工').tap()
  await arrive(page, staffHome)
})

test('a link from WeChat asks an unknown visitor to sign in, and remembers where it came from', async ({
  page,
}) => {
  await page.goto('./#/pages/leave/list?openid=wx-1&school_id=86&menu_id=5')
  await arrive(page, login)
  // Other stored keys are ignored here. The values are strings because they come straight from the
  // query.
  expect(await page.evaluate(() => JSON.parse(localStorage.obj))).toMatchObject({
    school_id: '86',
    menu_id: '5',
  })
  await enter(page, head)
  // Signing in leads to the home, not to the leave list that the link named.
  await arrive(page, staffHome)
})

/** A leave application with its reason typed. Picking its days asks the services for their number. */
async function fillIn(top: Locator) {
  // reason is declared further down. That works because this body runs only inside a test, after
  // the whole module has been evaluated.
  await top.getByPlaceholder(reason).fill('家里水管爆裂')
  for (const row of ['开始时间', '结束时间']) {
    // Exact, since the prompt 请选择开始时间 contains the same words. The confirmation is sought in the
    // sheet of this row, away from the form's own 确认提交.
    await top.getByText(row, { exact: true }).tap()
    await top.getByLabel(`请选择${row}`).getByText('确认', { exact: true }).tap()
  }
}
const reason = '请输入请假事由'
const form = '/pages/leave/apply'

test('a token that ended while the phone lay aside goes unnoticed', async ({ page, signIn, top, school }) => {
  await signIn(teacher, form)
  await fillIn(top)
  // The number of days must have arrived before the tokens end, otherwise its request could be
  // among those that meet the ended token.
  await expect(top.getByText('0.5天')).toBeVisible()
  school.expireTokens()
  // Whoever comes back lets app and form ask several things at once.
  await page.evaluate(() => {
    for (const state of ['hidden', 'visible']) {
      // The property on document hides the browser's read-only one. Without configurable, defining
      // it a second time for 'visible' would throw.
      Object.defineProperty(document, 'visibilityState', { value: state, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await top.getByText('确认提交').tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await arrive(page, '/pages/leave/list')
  await expect(top.getByText('家里水管爆裂')).toBeVisible()
  // However many requests meet the ended token together, a single token login has to serve them
  // all.
  expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)
})

test('without a network the help page opens once and leads back to what was typed', async ({
  page,
  signIn,
  top,
  school,
}) => {
  await signIn(teacher, form)
  await expect(top.getByText('事假')).toBeVisible()
  // Set only once the form is there, so that the first thing to fail is a request caused by
  // filling it in.
  school.offline = true
  await fillIn(top)
  await arrive(page, '/pages/index/network')
  // The network has to be back before the refresh is tapped, or the help page would have nothing
  // to return to.
  school.offline = false
  await top.getByText('刷新页面').tap()
  await arrive(page, form)
  await expect(top.getByPlaceholder(reason)).toHaveValue('家里水管爆裂')
})

test('right after signing in, the home is what is tried again when its code cannot be fetched', async ({
  page,
  top,
}) => {
  await page.goto('.')
  // The sign-in page must have its own code before scripts are blocked. From then on only code
  // fetched later, such as that of the home, is missing.
  await expect(page.getByPlaceholder('请输入手机号')).toBeVisible()
  await page.route(/\.js$/, (route) => route.abort())
  await enter(page, head)
  await arrive(page, '/pages/index/network')
  await expect(top.getByLabel('返回')).toHaveCount(0)
  // Takes the same pattern as the route above, as that is how the handler is found and removed.
  await page.unroute(/\.js$/)
  await top.getByText('刷新页面').tap()
  await arrive(page, staffHome)
  await expect(top.getByText('更多')).toBeVisible()
})

test('a filed leave leads on to its list, and back does not lead to the form', async ({
  page,
  signIn,
  top,
  school,
}) => {
  await signIn(teacher)
  await arrive(page, staffHome)
  // Opened from the home rather than directly, so that the home lies behind the form in the
  // history.
  await page.evaluate((to) => void (location.hash = to), form)
  await fillIn(top)
  await top.getByText('确认提交').tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await arrive(page, '/pages/leave/list')
  await expect(top.getByText('家里水管爆裂')).toBeVisible()
  // One step back reaches the home, so the list must have taken the form's place in the history.
  await page.goBack()
  await arrive(page, staffHome)
  expect(school.sent('/work/teacherExam/start')).toHaveLength(1)
})

test('a browser that may keep nothing is told so', async ({ page }) => {
  // Runs before any script of the page. The getter throws on mere access to the storage, as
  // browsers do when it is denied.
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('denied', 'SecurityError')
    }
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, { get: refuse })
  })
  await page.goto('.')
  await expect(page.getByText('无法打开')).toBeVisible()
})
