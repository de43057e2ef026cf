/*
 * Proves that impatient double taps do not record attendance twice. The figures are read before
 * and after one sign-in and one sign-out, and the saved requests and the history are counted as
 * well.
 */
import type { Locator } from '@playwright/test'
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

const save = '/api/teacherLabelData/save'

// The history check below looks for times from 22:30 to 22:39, so it depends on this start.
test.use({ clock: '2026-12-20 22:30' })

test('a sign-in and a sign-out in the module, each tapped twice, stand once in history and figures', async ({
  page,
  context,
  school,
  signIn,
  top,
}) => {
  await context.setGeolocation(school.school.map.positions.insideBoth)
  await signIn(teacher)
  const back = () => top.getByRole('button', { name: '返回' }).tap()
  const open = (name: string) => top.getByRole('button', { name }).tap()
  /** Two taps of one finger, faster than any answer. */
  const tapTwice = (button: Locator) =>
    button.evaluate((element: HTMLElement) => {
      // Both clicks happen within one script run, so no answer can be handled between them.
      element.click()
      element.click()
    })
  async function figures() {
    await open('签到签退统计')
    const card = top.getByRole('article').filter({ hasText: '叶轻舟' })
    const text = (await card.textContent())!
    await back()
    // Takes what stands between the label and the next 次: '已签到次数1次' gives 1. A missing label
    // counts as 0.
    return ['已签到次数', '已签退次数'].map((label) => Number(text.split(label)[1]?.split('次')[0] ?? 0))
  }

  await open('签到签退')
  await arrive(page, '/pages/index/teacherCommon')
  expect(await figures()).toEqual([0, 0])
  await tapTwice(top.getByRole('button', { name: /^签到打卡/ }))
  await expect(page.getByText('签到成功')).toBeVisible()
  await tapTwice(top.getByRole('button', { name: /^签退打卡/ }))
  await expect(page.getByText('签退成功')).toBeVisible()
  await expect(top.getByRole('button', { name: /^打卡完成/ })).toBeDisabled()
  // Type 1 is the sign-in and type 2 the sign-out, each sent once and in this order.
  expect(school.sent(save).map(({ params }) => params.type)).toEqual([1, 2])
  expect(await figures()).toEqual([1, 1])

  await open('历史记录')
  await arrive(page, '/pages/signOut/index')
  await expect(top.getByText(/^2026-12-20 22:3/)).toHaveCount(2)
})
