/*
 * Takes one leave through everybody who handles it: the mother files it, the head agrees, the gate
 * lets the child out and in, and the head records the return. Each change of role is a new sign-in
 * on the same page, while the school keeps the leave between them. The order matters, because each
 * step offers its button only for what the one before has left behind.
 */
import type { Page } from '@playwright/test'
import { arrive, confirm, draw, expect, test, turnTo } from './support'
import { head, mother } from '../support/people'

/**
 * The degree sign, ampersand and quotes must survive the way to the school and back, since the
 * leave is later found by this very text.
 */
const reason = '发烧 39° & "咳嗽"'
// Fixes the day, so that the return chosen as 10時 can be expected as 2026-12-22 10:00 further
// down.
test.use({ clock: '2026-12-22 08:05' })

/**
 * Without an hour it accepts what the wheels offer. It ends only when the sheet has gone, so that
 * the next tap cannot land on a sheet that is still closing.
 */
async function choose(page: Page, hour?: string) {
  if (hour) await turnTo(page.getByRole('button', { name: hour, exact: true }))
  await page.locator('.picker:visible').getByRole('button', { name: '确认', exact: true }).tap()
  await expect(page.locator('.picker:visible')).toHaveCount(0)
}

test('a leave goes from the family to the class teacher, out of the gate and in again', async ({
  page,
  top,
  signIn,
}) => {
  const ofChild = top.getByRole('article').filter({ hasText: '白小鹿' })
  const leave = top.getByRole('article').filter({ hasText: reason })
  async function openList() {
    await signIn(head, '/pages/index/indexTeaStu')
    await top.getByRole('button', { name: '学生请假' }).tap()
    await top.getByRole('button', { name: '学生请假列表' }).tap()
  }

  await signIn(mother, '/pages/index/indexStuNew')
  await top.getByRole('button', { name: '学生请假' }).first().tap()
  await top.getByText('请输入开始时间').tap()
  await choose(page, '09时')
  await top.getByText('请输入结束时间').tap()
  await choose(page, '11时')
  await top.getByPlaceholder('请输入请假原因').fill(reason)
  // A screenshot serves as the content of both attachments, which makes them real PNG data without
  // a file on disk.
  const buffer = await page.screenshot()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加附件' }).tap()
  await (await chooser).setFiles(['1.png', '2.png'].map((name) => ({ name, mimeType: 'image/png', buffer })))
  await top.getByText('点击签名').tap()
  // The drawing presses 确定 for the signature itself; the confirm below belongs to the submission.
  await draw(page)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await arrive(page, '/pages/student/stuLeave/index')
  await expect(leave.getByText('审批中')).toBeVisible()

  await openList()
  await leave.getByText('审批流程').tap()
  await top.getByText('点击查看更多').tap()
  // Two pictures and the signature.
  await expect(top.getByRole('button', { name: '查看图片' })).toHaveCount(3)
  await top.getByRole('button', { name: '同意' }).tap()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await expect(top.getByText('已同意')).toBeVisible()

  for (const [gate, way] of [
    ['/pages/security/index', '确认出校'],
    ['/pages/enteringSchool/index', '确认进校'],
  ] as const) {
    await signIn(head, gate)
    await top.getByPlaceholder('请输入学生姓名搜索').fill('白小鹿')
    await top.getByRole('button', { name: '搜索' }).tap()
    await ofChild.getByRole('button', { name: way }).tap()
    await confirm(page)
    // Cutting the first two characters turns 确认出校 into 出校, so the toast expected is 出校确认成功.
    await expect(page.getByText(`${way.slice(2)}确认成功`)).toBeVisible()
    // Once passed, the child's card has no button left, so the same passage cannot be confirmed
    // twice.
    await expect(ofChild.getByRole('button')).toHaveCount(0)
  }

  await openList()
  await leave.getByRole('button', { name: '归校确认' }).tap()
  await page.getByText('请输入归校时间').tap()
  await choose(page, '10时')
  await page
    .getByRole('dialog', { name: '归校确认' })
    .getByRole('button', { name: '确认', exact: true })
    .tap()
  await confirm(page)
  await expect(leave.getByText('2026-12-22 10:00')).toBeVisible()

  await signIn(mother, '/pages/student/stuLeave/index')
  await leave.tap()
  await expect(top.getByText('2026-12-22 10:00')).toBeVisible()
  await expect(top.getByRole('img', { name: '已签名' })).toBeVisible()
})
