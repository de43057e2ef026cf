/*
 * Follows three staff matters through their forms and approvals: a resignation with its handover
 * of assets, a move to another department, and a request to recruit. The head and the principal
 * act on what others have filed, and each result is then looked up in the list where staff would
 * search for it.
 */
import { arrive, confirm, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

test('a teacher resigns; the head hands over the assets and finds the resignation by name', async ({
  page,
  top,
  signIn,
}) => {
  // Line breaks, markup and a percent sign must reach the approver as plain text.
  const reason = '随家人迁居外地。\n交接工作会在离校前完成，\n感谢 50% & "<b>大家</b>"'

  await signIn(teacher, '/pages/entry/quit')
  await top.getByText('请选择离职时间').click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await top.getByPlaceholder('请输入离职原因').fill(reason)
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await arrive(page, '/pages/workflow/list')
  // The list is checked for the first words only; the full reason is read on the approval page.
  await expect(top.getByRole('article').filter({ hasText: '叶轻舟的离职申请' })).toContainText(
    '随家人迁居外地',
  )

  await signIn(head, '/pages/workflow/list')
  await top.getByText('叶轻舟的离职申请').click()
  await arrive(page, '/pages/workflow/index')
  // Text matching folds white space, so the line breaks do not stand in the way of a match.
  await expect(top.getByText(reason)).toBeVisible()
  await top.getByRole('button', { name: '同意' }).click()
  await top.getByPlaceholder('请输入审批意见').fill('资产已清点')
  // Leads to a page of its own while the approval is half filled in. The opinion typed just before
  // has to survive the detour, which the last line of this test confirms.
  await top.getByText('点击申请资产交接清单').click()
  await top.getByText('请选择接收人').first().click()
  await page.getByText('江晚晴-13800000002').click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await top.getByRole('button', { name: '确认提交' }).click()
  // Both pages have a button named 确认提交. Waiting for the approval page keeps the second tap from
  // hitting the handover again.
  await arrive(page, '/pages/workflow/index')
  await top.getByRole('button', { name: '确认提交' }).click()
  await expect(top.getByText('已同意')).toBeVisible()

  await signIn(head, '/pages/index/teacherCommon?id=4940')
  await top.getByText('查看数据').click()
  await top.getByRole('searchbox').fill('叶轻舟')
  // Waits until the search has narrowed the list to the one resignation.
  await expect(top.getByRole('article')).toHaveCount(1)
  await top.getByText('叶轻舟提交的离职交接').click()
  await arrive(page, '/pages/workflow/index')
  await expect(top.getByText('资产已清点')).toBeVisible()
})

test('a colleague is moved to another department once the principal agrees, and people are asked for a post', async ({
  page,
  top,
  signIn,
}) => {
  const row = top.locator('.columns', { hasText: '林青禾' })
  async function choose(label: string, name: string) {
    await top.getByText(`请选择${label}`).click()
    await page.getByRole('radio', { name, exact: true }).click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }

  await signIn(head, '/pages/post/postList')
  await row.getByText('岗位调动').click()
  await choose('变动后部门', '教务处')
  await choose('变动后岗位类型', '教务主任')
  await top.getByRole('button', { name: '确认提交' }).click()
  // While the move is pending, the row offers 审批详情; once it has been approved, 岗位调动 is back, as
  // checked below.
  await row.getByText('审批详情').click()
  await arrive(page, '/pages/workflow/index')
  // Drops the leading #, so '#/pages/workflow/index?in_id=7' becomes a path that signIn can open
  // for the principal.
  const approval = new URL(page.url()).hash.slice(1)

  await signIn(principal, approval)
  await top.getByRole('button', { name: '同意' }).click()
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  // The button disappears once the approval has gone through, so the head does not read the list
  // too early.
  await expect(top.getByRole('button', { name: '同意' })).toHaveCount(0)

  await signIn(head, '/pages/post/postList')
  await expect(row).toContainText('教务主任')
  await expect(row.getByText('岗位调动')).toBeVisible()

  await signIn(head, '/pages/recruit/apply')
  // Despite its wording this prompt opens a list with a search field, where the post is picked
  // rather than typed.
  await top.getByText('请输入招聘岗位').click()
  await page.getByPlaceholder('请输入搜索内容').fill('音乐')
  await page.getByRole('radio', { name: '音乐教师' }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await top.getByPlaceholder('请输入招聘人数').fill('2')
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  const request = top.getByRole('article').first()
  await expect(request).toContainText('林之远')
  await expect(request).toContainText('音乐教师')
})
