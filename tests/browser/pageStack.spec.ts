/*
 * Checks how the app's stack of pages keeps step with the browser's history. Most steps change the
 * address or go back, wait for the page with `arrive`, and then compare the addresses of the pages
 * in the document, which `stack` reads from first to last. Every test starts as a teacher on the
 * home page; two of them then sign in as somebody else. Where a test ends on `about:blank`, no
 * entry of the app may be left in the history.
 */
import type { Page } from '@playwright/test'
import { arrive, expect, tapTwice, test } from './support'
import { head, mother, teacher } from '../support/people'

const [home, list, form] = ['/pages/index/index', '/pages/leave/list', '/pages/leave/apply']
const reason = '请输入请假事由'

/** The open pages, from the first to the one on screen. */
const stack = (page: Page) =>
  page.locator('.page').evaluateAll((open) => open.map((one) => (one as HTMLElement).dataset.page))
/**
 * Setting the hash adds a history entry without loading the document again, as typing another
 * address behind the `#` does. `void` keeps the assigned text from being returned.
 */
const type = (page: Page, address: string) => page.evaluate((to) => void (location.hash = to), address)

test.beforeEach(async ({ page, signIn }) => {
  await signIn(teacher)
  await arrive(page, home)
})

test('back, forward and reload keep to the pages that were open', async ({ page, top }) => {
  await type(page, `${form}?a=1`)
  await arrive(page, form)
  await top.getByPlaceholder(reason).fill('家中有事')
  await type(page, list)
  await arrive(page, list)
  await page.goBack()
  await arrive(page, form)
  await expect(top.getByPlaceholder(reason), 'a page below keeps its entries').toHaveValue('家中有事')
  await page.goForward()
  await arrive(page, list)
  expect(await stack(page)).toEqual([home, form, list])

  await page.reload()
  await arrive(page, list)
  // A reload builds only the page on screen. The two below it are opened again one by one on the
  // way back, so the form has to regain its query and its entries from somewhere other than the
  // document.
  expect(await stack(page)).toEqual([list])
  await top.getByLabel('返回').tap()
  await arrive(page, form)
  expect(page.url()).toContain('?a=1')
  await expect(top.getByPlaceholder(reason), 'and one that the phone has closed, too').toHaveValue('家中有事')
  await top.getByLabel('返回').tap()
  await arrive(page, home)
  await expect(top.getByLabel('返回')).toHaveCount(0)
})

test('two quick taps open one page', async ({ page, top }) => {
  await type(page, list)
  await arrive(page, list)
  const entry = top.getByText('家中有事').first()
  // Both clicks run in one go inside the page, so the app gets no chance to finish opening the
  // form between them.
  await entry.evaluate((element: HTMLElement) => (element.click(), element.click()))
  await arrive(page, form)
  expect(await stack(page)).toEqual([home, list, form])
})

test('a page that a newer build has replaced opens from that build', async ({ page, top }) => {
  // As long as this route stands, the code of the leave pages cannot be loaded. It falls away when
  // the document itself is requested again, so the list can open only after the app has loaded
  // itself anew.
  await page.route(/leave-.*\.js$/, (route) => route.abort())
  // The same files under another name stand for the newer build.
  await page.route(/\/$/, async (route) => {
    const answer = await route.fetch()
    // Both spellings lead to the same file, but the text of the document differs.
    const body = (await answer.text()).replace('src="./assets', 'src="assets')
    await page.unroute(/leave-.*\.js$/)
    await route.fulfill({ response: answer, body })
  })
  await type(page, list)
  await arrive(page, list)
  await top.getByLabel('返回').tap()
  await arrive(page, home)
})

test('after a relaunch the way back leads out of the app', async ({ page, top }) => {
  await type(page, '/pages/index/myself')
  await top.getByText('退出登录').tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await arrive(page, '/pages/login/login')
  // Signing out must leave the login page alone on the stack, so one step back reaches the blank
  // page from before the app.
  expect(await stack(page)).toEqual(['/pages/login/login'])
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('what lies over the first page closes before the way back leads out of the app', async ({
  page,
  signIn,
  top,
}) => {
  const family = '/pages/index/indexStuNew'
  await signIn(mother, family)
  const picture = top.locator('.viewer')
  // Each round opens the picture, closes it in another way and must end on the same page. A
  // history entry left over from any round would keep the last `goBack` from reaching
  // `about:blank`.
  for (const leave of ['back', 'reload', 'close']) {
    await top.locator('article img:not(.photo)').first().tap()
    await expect(picture).toBeVisible()
    if (leave === 'back') await page.goBack()
    if (leave === 'reload') await page.reload()
    if (leave === 'close') await picture.tap()
    await expect(picture).toBeHidden()
    await arrive(page, family)
  }
  await top.getByText('我的', { exact: true }).tap()
  await arrive(page, '/pages/index/myself')
  await top.getByText('退出登录').tap()
  // The question about signing out lies over the page too, so the first step back closes it and
  // stays on the page.
  await page.goBack()
  await expect(page.getByText('您确定退出账号吗?')).toBeHidden()
  await arrive(page, '/pages/index/myself')
  await page.goBack()
  expect(page.url()).toBe('about:blank')
})

test('a page below that may no longer open gives way to the sign-in page', async ({ page }) => {
  await type(page, list)
  await arrive(page, list)
  // The list stays open without its sign-in, so the missing token first matters when going back to
  // the home page.
  await page.evaluate(() => localStorage.removeItem('tokenInfo'))
  await page.goBack()
  await arrive(page, '/pages/login/login')
  expect(await stack(page)).toEqual(['/pages/login/login'])
})

test('the second of two quick taps does nothing on the page that the first one opened', async ({
  page,
  signIn,
  top,
}) => {
  await signIn(head, '/pages/archives/classAlbum')
  // The second target is on the page that the first tap opens. Had that tap counted, the test
  // would go on to the details instead of staying on the class page until the deliberate tap
  // below.
  await tapTwice(top.getByText('一年级1班'), top.getByText('日常点滴'))
  await arrive(page, '/pages/archives/photoClass')
  await top.getByText('日常点滴').tap()
  await arrive(page, '/pages/archives/photoDetails')
})

test('a form that is loaded again while it is being sent comes back empty, and says why', async ({
  page,
  top,
  school,
}) => {
  const feedback = '/pages/index/feedModal'
  await type(page, feedback)
  await arrive(page, feedback)
  const text = top.locator('textarea').first()
  await text.fill('卡顿')
  // The hold is placed before sending, so the request is certain to be under way and unanswered
  // when the page reloads.
  const filing = school.hold('/system/feedback/save')
  await top.getByRole('button', { name: '提交反馈' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await filing.arrived
  await page.reload()
  await expect(page.getByText('上次提交时页面已关闭，请先查看是否已经成功')).toBeVisible()
  await expect(text).toHaveValue('')
  filing.release()
})
