/*
 * Covers what a screen shows when a part of it cannot be fetched: a refused list in a form, and
 * the code of the charts. The failures are arranged before the page opens, since it asks for both
 * while loading.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from './support'
import { principal } from '../support/people'

test('what could not be loaded is said below the rows of a form, not over them', async ({
  page,
  signIn,
  top,
  school,
}) => {
  // On so small a screen the form has to scroll, which is when the notice could cover its last
  // row.
  await page.setViewportSize({ width: 320, height: 568 })
  school.next('/system/dept/tree', { refuse: '系统繁忙' })
  await signIn(principal, '/pages/post/postChange')
  // Measured before the scrolling, so the comparison below supposes that the notice keeps its
  // place on the screen.
  const notice = (await top.getByRole('button', { name: '加载失败，点击重试' }).boundingBox())!
  const last = top.getByPlaceholder('请输入变动原因')
  await last.scrollIntoViewIfNeeded()
  const { y, height } = (await last.boundingBox())!
  expect(y + height).toBeLessThanOrEqual(notice.y)
  const button = (await top.getByRole('button', { name: '确认提交' }).boundingBox())!
  const retry = (await top.getByText('加载失败，点击重试', { exact: true }).boundingBox())!
  expect(retry.y + retry.height).toBeLessThanOrEqual(button.y)
})

test('charts whose code is missing say so, and one tap brings it to all, from a newer build, too', async ({
  page,
  signIn,
  top,
}) => {
  const assets = `${process.env.APP_BUILD}/assets/`
  const file = readdirSync(assets).find((name) => name.startsWith('charts-'))!
  await page.route(`**/${file}*`, (route) => route.abort())
  await signIn(principal, '/pages/assessmentNew/statistics/leaderSideYear')
  const retry = top.getByRole('button', { name: '加载失败，点击重试' })
  await expect(retry).toHaveCount(2)

  // Names a chunk that the open page does not know. The route below serves the built code under
  // that name, while the old name stays blocked.
  await page.route('**/worker.js', (route) => route.fulfill({ body: '"assets/charts-next.js"' }))
  await page.route('**/charts-next.js*', (route) =>
    route.fulfill({ body: readFileSync(assets + file), contentType: 'text/javascript' }),
  )
  await retry.first().tap()
  await expect(top.getByRole('img', { name: '图表' }).locator('canvas')).toHaveCount(2)
})
