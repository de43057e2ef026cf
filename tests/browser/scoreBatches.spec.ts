/*
 * Follows batches of assessment points from entry to decision, once for a teacher's own request
 * and once for two classes scored together. In both tests the first 提交 already stores the batch,
 * and closing the sheet that follows leaves it to be sent later from the records. The principal
 * then decides on it, and the applicant looks at the outcome. The event text, with its special
 * characters, is what identifies the batch on every side.
 */
import { arrive, confirm, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

/**
 * Theme 1 leads to the points of teachers and theme 2 to those of classes; menu(2), for example,
 * carries systemMenuId 5002.
 */
const menu = (themeType: 1 | 2) =>
  `/pages/assessmentNew/menu/index?themeType=${themeType}&systemMenuId=${5000 + themeType}`

test('bonus points are applied for, sent later the preset way and rejected', async ({
  page,
  top,
  signIn,
}) => {
  const event = '校际 50% & "读书节" #1'
  // A locator is resolved anew at each use, so this one follows the card from 待提交 to 待审核 and,
  // after another sign-in, to 已驳回.
  const batch = top.locator('.card', { hasText: event })
  const sheet = top.getByRole('dialog', { name: '提交审核' })

  await signIn(teacher, menu(1))
  await top.getByText('加分申请').tap()
  await arrive(page, '/pages/assessmentNew/apply/task')
  await top.getByRole('button', { name: '加分申请' }).first().tap()
  await top.getByRole('button', { name: '听课' }).tap()
  const item = top.locator('.card', { hasText: '公开课' })
  await item.getByRole('button').tap()
  await top.getByPlaceholder('请输入事件描述').fill(event)
  await top.getByRole('button', { name: '提交' }).tap()
  await expect(sheet).toBeVisible()
  // With the sheet open, back closes just the sheet. The next two steps back leave the form for
  // the item tree and then the task page.
  await page.goBack()
  await expect(sheet).toBeHidden()
  await page.goBack()
  await arrive(page, '/pages/assessmentNew/kpSubmit/kpItemTree')
  await page.goBack()
  await arrive(page, '/pages/assessmentNew/apply/task')
  await top.getByRole('button', { name: '记录' }).tap()
  await expect(batch).toContainText('待提交')
  await batch.tap()
  // A request for a single teacher has nothing to withdraw separately, unlike the batch of two
  // classes below.
  await expect(top.getByText('撤回')).toHaveCount(0)
  await top.getByRole('button', { name: '提交' }).tap()
  await sheet.getByText('预设工作流').tap()
  await sheet.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(top.getByText('待审核')).toBeVisible()
  await page.goBack()
  // The list must show the new state on return, without being opened afresh.
  await expect(batch).toContainText('待审核')

  await signIn(principal, '/pages/workflow/list')
  await top.getByText('叶轻舟的教师考核申请').first().tap()
  // The title names only the applicant and the kind, so several entries may share it. The event
  // text proves that the right one was opened.
  await expect(top.getByText(event)).toBeVisible()
  await top.getByRole('button', { name: '驳回' }).tap()
  await top.getByPlaceholder('请输入拒绝原因').fill('请补充签到表')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已驳回')).toBeVisible()

  await signIn(teacher, '/pages/assessmentNew/apply/record')
  await expect(batch).toContainText('已驳回')
})

test('of two classes scored together one is withdrawn, and the class teacher reads the result of the other', async ({
  page,
  top,
  signIn,
}) => {
  const event = '午间 & <b>巡查</b>'
  await signIn(head, menu(2))
  await top.getByText('班级评分').tap()
  await top.getByRole('button', { name: '考 核' }).first().tap()
  await arrive(page, '/pages/assessmentClass/kpSubmit/selectClassPage')
  await top.getByText('一年级1班').tap()
  // The second class sits under another grade's tab, and the choice made under the first tab has
  // to survive the switch.
  await top.getByRole('tab', { name: '三年级' }).tap()
  await top.getByText('三年级1班').tap()
  await top.getByRole('button', { name: '下一步' }).tap()
  await top.getByRole('button', { name: '切换' }).tap()
  await top.getByRole('button', { name: '活动' }).tap()
  await top.locator('.card', { hasText: '活动获奖' }).getByRole('button', { name: '+' }).tap()
  await top.getByPlaceholder('请输入事件描述').fill(event)
  await top.getByRole('button', { name: '提交' }).tap()
  const sheet = top.getByRole('dialog', { name: '提交审核' })
  await expect(sheet).toBeVisible()
  await page.goBack()
  await expect(sheet).toBeHidden()

  await page.goBack()
  await arrive(page, '/pages/assessmentNew/taskList/index')
  await page.goBack()
  await top.getByText('考核记录').tap()
  await top.getByText(event).tap()
  // The records write the class with a hyphen, whereas the chooser above has 三年级1班.
  const other = top.locator('article', { hasText: '三年级-1班' })
  await other.getByRole('button', { name: '撤回' }).tap()
  await confirm(page)
  await expect(other).toContainText('已撤回')
  // What is sent now is the rest of the batch, without the class just withdrawn.
  await top.getByRole('button', { name: '提交' }).tap()
  await sheet.getByText('预设工作流').tap()
  await sheet.getByRole('button', { name: '提交' }).tap()
  await expect(top.getByText('待审核')).toBeVisible()

  await signIn(principal, '/pages/workflow/list')
  await top.getByText('林之远的班级考核申请').first().tap()
  await top.getByText('查看详情').tap()
  // Seeing the remaining class first means the details are drawn, so the absence of the other one
  // counts.
  await expect(top.getByText('一年级-1班')).toBeVisible()
  await expect(top.getByText('三年级-1班')).toHaveCount(0)
  await page.goBack()
  await top.getByRole('button', { name: '同意' }).tap()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已同意')).toBeVisible()

  await signIn(head, '/pages/assessmentClass/score/detailTeacherSide')
  await top.getByText('活动获奖').first().tap()
  await expect(top.getByText(event)).toBeVisible()
  // Exact, so that a longer figure such as +50 does not pass for the five points.
  await expect(top.getByText('+5', { exact: true }).last()).toBeVisible()
})
