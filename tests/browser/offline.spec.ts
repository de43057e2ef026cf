import { arrive, expect, test } from './support'

const list = '/pages/leave/list'
test.use({ serviceWorkers: 'allow' })

test('pages opened before open without the server', async ({ page, signIn, top, server }) => {
  await signIn('13800000005')
  await top.getByText('请假', { exact: true }).tap()
  await top.getByText('请假列表', { exact: true }).tap()
  await expect(top.getByText('家中有事').first()).toBeVisible()
  // The phone keeps the app's files from now on.
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  await server.close()
  await page.reload()
  await arrive(page, '/pages/index/network')
  for (const path of [list, '/pages/index/teacherCommon', '/pages/index/index']) {
    await top.getByLabel('返回').tap()
    await arrive(page, path)
  }
  await expect(top.getByText('请假', { exact: true })).toBeVisible()
})
