/*
 * Takes a teacher through the papers, the profile and the contracts, going back after each of them
 * before the next is opened. Saved changes are read again after a reload, so they must have
 * outlived the open page. The second test deals with a message that lies over the page while the
 * next picture is chosen.
 */
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

const picture = { name: 'page.png', mimeType: 'image/png', buffer: Buffer.from('a page') }

test('a teacher puts the certificates in order, corrects the profile and reads a contract', async ({
  page,
  signIn,
  top,
}) => {
  await signIn(teacher)
  await top.getByText('更多', { exact: true }).click()
  await top.getByText('我的证件').click()
  await arrive(page, '/pages/user/paper')

  // The wait starts before the tap, because an event that fires while nobody waits for it is lost.
  const chooser = page.waitForEvent('filechooser')
  await top.getByText('点击上传户口簿').click()
  expect((await chooser).isMultiple()).toBe(false)
  await (await chooser).setFiles(picture)
  await expect(page.getByText('上传成功')).toBeVisible()
  await top.getByLabel('删除身份证1').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await top.getByText('保存证件信息').click()
  await expect(page.getByText('保存成功')).toBeVisible()
  await page.reload()
  await expect(top.getByLabel(/^查看/)).toHaveCount(2)
  await top.getByText('资格证书').click()
  await expect(top.getByLabel('查看教师资格证0')).toBeVisible()
  await page.goBack()

  await top.getByText('我的信息').click()
  await top.getByPlaceholder('请输入姓名').fill('叶小舟')
  await top.getByText('工作信息').click()
  await top.getByText('篮球').click()
  await top.getByText('保存', { exact: true }).click()
  await expect(page.getByText('信息编辑成功')).toBeVisible()
  await page.reload()
  await expect(top.getByPlaceholder('请输入姓名')).toHaveValue('叶小舟')
  await page.goBack()

  await top.getByText('我的合同').click()
  await top.getByText('续签合同', { exact: true }).first().click()
  await arrive(page, '/pages/entry/signatureList')
  const contracts = top.getByText('查看详情')
  // Ten contracts are there at first, and scrolling to the end brings the other two. Counting from
  // zero, `nth(11)` is the twelfth, so it exists only after that second load.
  await expect(contracts).toHaveCount(10)
  await top.locator('.end').scrollIntoViewIfNeeded()
  await expect(contracts).toHaveCount(12)
  await contracts.nth(11).click()
  await arrive(page, '/pages/workflow/ifreamModal')
  await expect(top.frameLocator('iframe').locator('img')).toBeVisible()
  await page.goBack()
  // Going back must keep both the loaded rows and the scroll position: a list that started again
  // with ten rows would have no twelfth.
  await expect(contracts.nth(11)).toBeInViewport()
})

test('a picture that was deleted is replaced at once, through the text that says so', async ({
  page,
  signIn,
  top,
}) => {
  await signIn(teacher, '/pages/user/paper')
  await top.getByText('资格证书').tap()
  await top.getByLabel('删除教师资格证0').tap()
  await page.getByRole('button', { name: '确定' }).tap()
  const said = page.locator('.van-toast', { hasText: '删除成功' })
  // The place is read while the message is still up, since a hidden element has no box.
  const { x, y } = (await said.boundingBox())!
  await expect(page.getByRole('button', { name: '确定' })).toBeHidden()
  const chooser = page.waitForEvent('filechooser')
  // A tap by coordinates hits whatever lies at that point, whereas a locator would first insist
  // that its own element receives it.
  await page.touchscreen.tap(x + 20, y + 20)
  await chooser
})
