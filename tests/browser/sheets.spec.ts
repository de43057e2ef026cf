/*
 * Tries the sheets of the leave form under awkward conditions: two taps in quick succession, and a
 * screen so low that the buttons might slip out of sight.
 */
import { arrive, expect, tapTwice, test } from './support'
import { teacher } from '../support/people'

test('two quick taps open a sheet that stays', async ({ page, signIn, top }) => {
  await signIn(teacher)
  await arrive(page, '/pages/index/index')
  // Changes the route inside the running app instead of loading the page again. The void keeps
  // evaluate from returning the assigned string.
  await page.evaluate(() => void (location.hash = '/pages/leave/apply'))
  await arrive(page, '/pages/leave/apply')
  const sheet = top.getByRole('dialog')
  await tapTwice(top.getByText('事假', { exact: true }), sheet)
  await sheet.getByText('病假').tap()
  await sheet.getByText('确认').tap()
  await expect(sheet).toBeHidden()
  await expect(top.getByRole('button', { name: '请假类型 病假' })).toBeVisible()
})

test('on a phone held sideways the buttons below the wheels stay in sight', async ({ page, signIn, top }) => {
  await page.setViewportSize({ width: 667, height: 320 })
  await signIn(teacher, '/pages/leave/apply')
  await top.getByText('请选择开始时间').tap()
  const confirm = top.getByRole('dialog').getByText('确认')
  // A ratio of 1 asks for the whole button, not just an edge of it.
  await expect(confirm).toBeInViewport({ ratio: 1 })
  await confirm.tap()
  await expect(top.getByText('请选择开始时间')).toBeHidden()
})
