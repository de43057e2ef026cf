import type { Locator } from '@playwright/test'
import { arrive, expect, test } from './support'
import { head, teacher } from '../support/people'

const accept = (within: Locator) => within.page().getByRole('button', { name: '确认', exact: true }).click()

test('a teacher reads last month’s payslip and an earlier one', async ({ page, signIn, top }) => {
  await signIn(teacher)
  await top.getByText('更多', { exact: true }).click()
  await top.getByText('我的工资').click()
  await top.getByText('进入详情').click()
  await arrive(page, '/pages/wages/detailModal')
  await expect(top.getByText('基本工资')).toBeVisible()
  await page.goBack()
  await expect(top.getByText('2026-11')).toHaveCount(2)

  await top.getByText('选择月份').click()
  await page.getByText('08月').click()
  await accept(top)
  await expect(top.getByText('2026-08')).toHaveCount(2)
  await top.getByText('进入详情').click()
  await expect(top.getByText('住房公积金')).toHaveCSS('color', 'rgb(31, 102, 229)')
  await page.goBack()
  await expect(top.getByText('2026-08')).toHaveCount(2)
})

test('a reward is found by the name of who earned it, with its text and pictures', async ({
  page,
  signIn,
  top,
}) => {
  await signIn(head)
  await top.getByText('更多', { exact: true }).click()
  await top.getByText('奖惩记录').click()
  await top.getByPlaceholder('请输入姓名').fill('叶轻舟')
  await expect(top.getByText('奖惩详情')).toHaveCount(2)
  await top.getByText('奖惩详情').first().click()
  await arrive(page, '/pages/entry/rewardsDetail')
  await expect(top.getByPlaceholder('请输入名称').first()).toHaveValue('100% "优秀" & <b>进步</b>')
  await expect(top.getByText(/作业上交率达到100%/)).toBeVisible()
  await top.getByRole('button', { name: '查看图片3' }).click()
  await expect(page.getByText('3 / 3')).toBeVisible()
  await page.goBack()
  await arrive(page, '/pages/entry/rewardsDetail')
})

test('each figure of the growth archive leads to its records, and a second term changes the workload', async ({
  page,
  school,
  signIn,
  top,
}) => {
  await signIn(head)
  await top.getByText('更多', { exact: true }).click()
  await top.getByText('成长档案').click()
  const honours = top.locator('li')
  const more = top.getByText('点击加载更多')
  await expect(more).toBeVisible()
  const before = await honours.count()
  await more.click()
  await expect.poll(() => honours.count()).toBeGreaterThan(before)

  await top.getByText('考评成绩').click()
  await top.getByText('查看详情').first().click()
  const major = top.locator('.figures', { hasText: '教学工作' })
  const mark = await valueOf(major, '得分')
  await major.getByText('详情').click()
  await arrive(page, '/pages/archives/evaluationDetails')
  await expect.poll(() => sumOf(top, '得分')).toBe(mark)
  await page.goBack()

  await top.getByText('日常检查成绩').click()
  const checks = top.locator('.figures', { hasText: '一年级1班' }).first()
  const count = await valueOf(checks, '总检查数')
  const score = await valueOf(checks, '总评分')
  await checks.getByText('详情').click()
  await arrive(page, '/pages/archives/examineDetails')
  // The next rows are drawn as the screen comes near them.
  await expect(async () => {
    await top.locator('section').last().scrollIntoViewIfNeeded({ timeout: 500 })
    expect(await top.locator('section').count()).toBe(count)
  }).toPass()
  expect(await sumOf(top, '评分')).toBe(score)
  await page.goBack()

  await top.getByText('日常工作量').click()
  const tile = top.getByRole('button', { name: '课后服务' })
  const chart = top.getByRole('img', { name: '图表' }).locator('canvas')
  const oneTerm = await drawn(chart)
  const hours = parseFloat(await tile.innerText())
  await top.getByText('学年学期').click()
  await page.getByRole('checkbox', { name: school.school.calendar.terms[1]!.name }).click()
  await accept(top)
  await expect.poll(async () => parseFloat(await tile.innerText())).toBeGreaterThan(hours)
  expect((await drawn(chart)) === oneTerm).toBe(false)
  const both = parseFloat(await tile.innerText())
  await tile.click()
  await arrive(page, '/pages/archives/subjectDetails')
  await expect.poll(() => sumOf(top, '上报工时')).toBe(both)
})

const values = (part: Locator, label: string) =>
  part
    .locator('dt')
    .filter({ hasText: new RegExp(`^${label}$`) })
    .locator('+ dd')
const valueOf = async (part: Locator, label: string) => parseFloat(await values(part, label).innerText())
const sumOf = async (part: Locator, label: string) =>
  (await values(part, label).allInnerTexts()).reduce((sum, text) => sum + parseFloat(text), 0)

/** The chart once it no longer moves. */
async function drawn(chart: Locator) {
  let picture = ''
  await expect(async () => {
    const before = picture
    picture = await chart.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL())
    expect(picture === before).toBe(true)
  }).toPass({ intervals: [300] })
  return picture
}
