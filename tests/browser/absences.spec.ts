/*
 * Files an outing and takes back part of a leave in a real browser, and checks that the statistics
 * follow. Each test reads a figure, sends a request through the forms, has both approvers agree,
 * and reads the figure again. The sign-in changes on the way, so each step signs in as the person
 * it needs. The clock is fixed, which keeps the times and months offered the same on every run.
 */
import type { Page } from '@playwright/test'
import { arrive, confirm, expect, test, turnTo } from './support'
import { principal, teacher } from '../support/people'

test.use({ clock: '2026-12-22 08:05' })

const choose = async (page: Page) => {
  // The match is exact, because 确认提交 on the form contains the same characters.
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  // Waits until the picker is gone, so that the next tap reaches the form.
  await expect(page.locator('.picker:visible')).toHaveCount(0)
}

test('an outing with colleagues is agreed, and the hours of the department grow by its own', async ({
  page,
  top,
  signIn,
  bothAgree,
}) => {
  const reason = '50% & "家访"'
  async function hoursOfDepartment() {
    await signIn(principal, '/pages/goOut/deptStatics')
    await top.getByText('教务处').tap()
    const line = top.locator('.columns', { hasText: '语文组' })
    // parseFloat() reads the number and stops at the unit: "3小时" gives 3.
    return parseFloat((await line.getByText('小时').textContent())!)
  }
  const before = await hoursOfDepartment()

  await signIn(teacher, '/pages/goOut/apply')
  await top.getByPlaceholder('请填写出访地点').fill('学生家中')
  await top.getByPlaceholder('请填写联系人').fill('家长')
  await top.getByText('请输入出访时间').tap()
  await choose(page)
  await top.getByText('请输入返回时间').tap()
  // The start was left as proposed; moving the return to 11 makes the outing three hours long.
  await turnTo(page.getByRole('button', { name: '11时' }))
  await choose(page)
  await top.getByText('请输入同行人员').tap()
  const row = (name: string) => page.locator('.picker .row', { hasText: name })
  // Goes down through school and department to a group before tapping a person. The button for 教务处
  // then leads back up to reach the second group.
  for (const name of ['羽桥实验学校', '教务处', '语文组', '林之远']) await row(name).tap()
  await page.getByRole('button', { name: '教务处' }).tap()
  for (const name of ['数学组', '沈见山']) await row(name).tap()
  await choose(page)
  await top.getByPlaceholder('请输入外出原因').fill(reason)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await arrive(page, '/pages/goOut/list')

  await top.getByText('林之远,沈见山').tap()
  await expect(top.getByText(reason)).toBeVisible()
  await top.getByText('审批流程').tap()
  await arrive(page, '/pages/workflow/index')
  await bothAgree(reason)
  // One outing adds three hours to 语文组, although a companion was picked from that group too.
  expect(await hoursOfDepartment()).toBe(before + 3)
})

test('the days of a month are those of the leaves behind it, and fewer once half of one is taken back', async ({
  page,
  top,
  signIn,
  bothAgree,
}) => {
  async function daysOfMonth() {
    await signIn(teacher, '/pages/leave/leaveStatics')
    const month = top.getByRole('article').filter({ hasText: '2026-12' })
    return parseFloat((await month.locator('dd').last().textContent())!)
  }
  const before = await daysOfMonth()
  await top.getByText('查看详情').first().tap()
  await arrive(page, '/pages/leave/leaveModal')
  // allTextContents() does not wait, so the first leave has to be on the page before the lengths
  // are read.
  await expect(top.getByRole('article').first()).toBeVisible()
  const lengths = await top
    .locator('dd')
    .getByText(/^[\d.]+天$/)
    .allTextContents()
  expect(lengths.reduce((sum, length) => sum + parseFloat(length), 0)).toBe(before)

  await signIn(teacher, '/pages/leave/list')
  await top.getByRole('button', { name: '销假', exact: true }).first().tap()
  await top.getByText('2026-12-28 上午').tap()
  // Moves the beginning of what is taken back from the 28th to the 29th, which leaves one day.
  await page.getByRole('button', { name: '29日' }).click()
  await choose(page)
  await expect(top.getByText('1天')).toBeVisible()
  await top.getByPlaceholder('请输入备注').fill('提前返校')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await arrive(page, '/pages/leave/absenceList')
  await bothAgree('提前返校')
  // Read after both have agreed; the month then falls by exactly the day taken back.
  expect(await daysOfMonth()).toBe(before - 1)
})
