/*
 * Checks the statistics pages of the assessment: a teacher's place in the ranking, a manager's way
 * into one teacher's details, and a class teacher's comparison of years. Much of it arrives after
 * the page is drawn, so the tests wait for digits or for a changed picture before they compare
 * anything. The ranking test needs the whole chain of scoring, sending and approving before the
 * place can move.
 */
import type { Locator } from '@playwright/test'
import { arrive, confirm, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

// Fixes the current year as 2026, which makes 2025 the last one in the comparison below.
test.use({ clock: '2026-12-22 08:05' })

const menu = (themeType: 1 | 2) =>
  `/pages/assessmentNew/menu/index?themeType=${themeType}&systemMenuId=${5000 + themeType}`

/** One of the figures that the page begins with. */
const figure = (top: Locator, name: string) => top.locator(`dt:text-is("${name}") + dd`)

test('a teacher who loses points finds their own row lower in the ranking', async ({ page, top, signIn }) => {
  // Reads the teacher's rank as a number and checks on the way that their own row is marked in the
  // full list. It signs in as the teacher, so the next step must sign in again.
  async function place() {
    await signIn(teacher, menu(1))
    await top.getByText('我的统计').tap()
    // Until the figures arrive there may be no number to read.
    await expect(figure(top, '排名')).toHaveText(/\d/)
    const ranking = await figure(top, '排名').textContent()
    await top.getByRole('button', { name: '总人数' }).first().tap()
    const own = page
      .getByRole('dialog', { name: '排名列表', exact: true })
      .getByRole('button', { name: '叶轻舟' })
    await own.scrollIntoViewIfNeeded()
    await expect(own.getByText('叶轻舟')).toHaveCSS('color', 'rgb(212, 42, 37)')
    return Number(ranking)
  }
  const before = await place()

  await signIn(head, menu(1))
  await top.getByText('考核评分').tap()
  await top.getByRole('button', { name: '考 核' }).first().tap()
  await top.getByPlaceholder('请输入教师姓名').fill('轻舟')
  await top.getByRole('checkbox', { name: '叶轻舟' }).tap()
  // Clearing the search brings the whole list back, and the tick set while it was filtered must
  // remain.
  await top.getByPlaceholder('请输入教师姓名').fill('')
  await top.getByRole('button', { name: '下一步' }).tap()
  await top.getByRole('button', { name: '课堂管理' }).tap()
  await top.locator('.card', { hasText: '教学效果' }).getByRole('button', { name: '- 3' }).tap()
  await top.getByPlaceholder('请输入事件描述').fill('随堂测验')
  await top.getByRole('button', { name: '提交' }).tap()
  const sheet = top.getByRole('dialog', { name: '提交审核' })
  await sheet.getByText('预设工作流').tap()
  await sheet.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('提交审核成功')).toBeVisible()

  await signIn(principal, '/pages/workflow/list')
  await top.getByText('林之远的教师考核申请').first().tap()
  await expect(top.getByText('随堂测验')).toBeVisible()
  await top.getByRole('button', { name: '同意' }).tap()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已同意')).toBeVisible()
  // A larger number is a lower place: falling from 3 to 5, for example, passes.
  expect(await place()).toBeGreaterThan(before)
})

test('a manager opens the last of a ranking, reads where the points went, and is back on the page', async ({
  page,
  top,
  signIn,
}) => {
  await signIn(principal, menu(1))
  await top.getByText('考核统计', { exact: true }).tap()
  await arrive(page, '/pages/assessmentNew/statistics/managerSide')
  await top.getByRole('button', { name: '更多' }).first().tap()
  const ranking = top.getByRole('dialog', { name: '排名列表', exact: true })
  // Rows of the ranking end in 分, which tells them from the dialog's other buttons.
  const last = ranking.getByRole('button', { name: /分$/ }).last()
  // Takes the number directly before the final 分, with its sign: a row ending in '-2.5分' gives
  // '-2.5'. The details page must show the same text.
  const score = /(-?[\d.]+)分$/.exec((await last.textContent())!)![1]!
  await last.tap()

  await arrive(page, '/pages/assessmentNew/statistics/teacherStatisticsDetail')
  await expect(figure(top, '总分')).toHaveText(score)
  await expect(top.locator('canvas')).toHaveCount(4)
  const shares = top.locator('.card', { hasText: '奖扣占比' })
  await shares.scrollIntoViewIfNeeded()
  // A canvas has no text to read, so the chart is compared as a picture before and after the
  // switch.
  const added = await shares.locator('canvas').screenshot()
  await shares.getByRole('button', { name: '切换' }).tap()
  // Polled, because the new chart need not be drawn the moment the button is tapped.
  await expect.poll(async () => (await shares.locator('canvas').screenshot()).equals(added)).toBe(false)

  await page.goBack()
  await arrive(page, '/pages/assessmentNew/statistics/managerSide')
  await expect(ranking).toBeHidden()
})

test('a class teacher compares both classes, this year and the last', async ({ page, top, signIn }) => {
  await signIn(head, menu(2))
  await top.getByText('班级年度统计').tap()
  await arrive(page, '/pages/assessmentClass/statistics/teacherSideYear')
  // Collects the figures as text. Two classes in two years must give four different entries; if a
  // tab or a year changed nothing, the set would stay smaller.
  const seen = new Set<string>()
  async function readBoth() {
    for (const name of ['一年级1班', '二年级1班']) {
      await top.getByRole('tab', { name }).tap()
      await expect(top.getByRole('tab', { name })).toHaveAttribute('aria-selected', 'true')
      // The tab is marked as selected without regard to its figures, so these are awaited
      // separately.
      await expect.poll(async () => /\d/.test((await top.locator('dl').textContent())!)).toBe(true)
      seen.add((await top.locator('dl').textContent())!)
    }
  }
  await expect(figure(top, '年度平均分')).not.toHaveText('-')
  await readBoth()
  await top.getByText('年份').tap()
  await page.getByRole('radio', { name: '2025年' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await readBoth()
  expect(seen.size).toBe(4)
})
