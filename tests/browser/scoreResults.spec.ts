/*
 * Checks that approved points reach the total of the right class. The principal's view gives the
 * total before and after, and in between the class teacher applies for points and the principal
 * agrees. Finally the class teacher finds the record under the one class and not under the other.
 */
import { arrive, confirm, expect, test } from './support'
import { head, principal } from '../support/people'

const menu = '/pages/assessmentNew/menu/index?themeType=2&systemMenuId=5002'

test('a class teacher applies for points for one of two classes, and its result grows by them', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const event = '义卖 100% & "<b>爱心</b>" #1'
  // Signs in as the principal at each call, so whoever acts next has to sign in again.
  const totalOf = async (className: string) => {
    await signIn(principal, menu)
    await top.getByText('考核详情').tap()
    await top.getByRole('button', { name: '详 情' }).first().tap()
    await top.getByText('请选择年级名称').tap()
    await page.getByRole('radio', { name: '二年级' }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
    await expect(top.getByText('小学二年级')).toBeVisible()
    // Two results mean that the choice of grade has taken effect; reading earlier could catch the
    // list as it was before.
    await expect(top.getByRole('article')).toHaveCount(2)
    const result = top.getByRole('article').filter({ hasText: className })
    // Takes the value right after the 总分 label. parseFloat stops at the first character that is no
    // longer part of the number, so '105分' would give 105.
    return parseFloat((await result.locator('dt:text("总分") + dd').textContent())!)
  }
  const before = await totalOf('二年级1班')

  await signIn(head, menu)
  await top.getByText('加分申请').tap()
  await arrive(page, '/pages/assessmentClass/apply/task')
  await top.getByRole('button', { name: '加分申请' }).tap()
  await top.getByPlaceholder('请输入班级名称').fill('二')
  // Typing 二 must filter out the classes of other grades.
  await expect(top.getByText('一年级1班')).toHaveCount(0)
  await top.getByText('二年级1班').tap()
  await top.getByRole('button', { name: '活动' }).tap()
  await top.locator('.card', { hasText: '活动获奖' }).getByRole('button').tap()
  await expect(top.getByText('二年级1班')).toBeVisible()
  await top.getByPlaceholder('请输入事件描述').fill(event)
  await top.getByRole('button', { name: '提交' }).tap()
  const sheet = top.getByRole('dialog', { name: '提交审核' })
  await sheet.getByText('预设工作流').tap()
  await sheet.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('提交审核成功')).toBeVisible()

  await signIn(principal, `/pages/workflow/index?in_id=${school.school.workflow.instances.at(-1)!.in_id}`)
  await top.getByRole('button', { name: '同意' }).tap()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已同意')).toBeVisible()
  expect(await totalOf('二年级1班')).toBe(before + 5)

  await signIn(head, menu)
  await top.getByText('我的班级').tap()
  await expect(top.getByText('集会升旗仪式')).toBeVisible()
  // The other class is shown first. Its 集会升旗仪式 proves that the records are there, so the missing
  // award means something. The doubled 活动 is the category run together with the item's name.
  await expect(top.getByText('活动活动获奖')).toHaveCount(0)
  await top.getByRole('tab', { name: '二年级-1班' }).tap()
  await top.getByText('活动活动获奖').tap()
  const record = top.getByRole('dialog', { name: '考核详情' })
  await expect(record.getByText(event)).toBeVisible()
  await page.goBack()
  await expect(record).toBeHidden()
  await arrive(page, '/pages/assessmentClass/score/detailTeacherSide')
})
