import { arrive, expect, test } from './support'

test('two quick taps open a sheet that stays', async ({ page, signIn, top }) => {
  await signIn('13800000005')
  await page.evaluate(() => void (location.hash = '/pages/leave/apply'))
  await arrive(page, '/pages/leave/apply')
  const row = top.getByText('事假', { exact: true })
  const { x, y } = (await row.boundingBox())!
  await page.waitForTimeout(400)
  await page.touchscreen.tap(x + 5, y + 5)
  await page.waitForTimeout(120)
  await page.touchscreen.tap(x + 5, y + 5)
  await page.waitForTimeout(500)
  await expect(top.getByRole('dialog')).toBeVisible()
})
