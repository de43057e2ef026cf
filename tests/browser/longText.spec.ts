import { expect, test } from './support'

test('who leaves a long text hits what they tap, and the page stays where it is', async ({
  page,
  signIn,
  top,
}) => {
  await page.setViewportSize({ width: 390, height: 560 })
  await signIn('13800000005', '/pages/leave/apply')
  const reason = top.getByPlaceholder('请输入请假事由')
  await reason.fill('路上的见闻\n'.repeat(30))
  const grown = (await reason.boundingBox())!.height
  expect(grown).toBeGreaterThan(500)

  const add = top.getByLabel('添加相关证件')
  await top.getByPlaceholder('请输入备注').scrollIntoViewIfNeeded()
  await reason.evaluate((field: HTMLElement) => field.focus({ preventScroll: true }))
  const chooser = page.waitForEvent('filechooser')
  await add.click({ delay: 100 })
  await chooser

  await reason.fill('短')
  expect((await reason.boundingBox())!.height).toBeLessThan(grown / 5)
})
