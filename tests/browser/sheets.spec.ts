import { arrive, expect, tapTwice, test } from './support'

test('two quick taps open a sheet that stays', async ({ page, signIn, top }) => {
  await signIn('13800000005')
  await arrive(page, '/pages/index/index')
  await page.evaluate(() => void (location.hash = '/pages/leave/apply'))
  await arrive(page, '/pages/leave/apply')
  const sheet = top.getByRole('dialog')
  await tapTwice(top.getByText('事假', { exact: true }), sheet)
  await sheet.getByText('病假').tap()
  await sheet.getByText('确认').tap()
  await expect(sheet).toBeHidden()
  await expect(top.getByRole('button', { name: '请假类型 病假' })).toBeVisible()
})
