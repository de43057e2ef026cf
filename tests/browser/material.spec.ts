/*
 * Walks through the material a teacher is assessed by: files and records are attached to an item,
 * the period is submitted, and a period already scored is read. The total seen there is kept and
 * compared with what the head of the group sees for the same teacher. Items form a tree, so the
 * test moves down a level before it can work on one.
 */
import { arrive, confirm, expect, tapTwice, test } from './support'
import { head, teacher } from '../support/people'

/**
 * Both pictures have the same bytes and differ by name alone.
 */
const photo = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPj/HwADBwIAMCbHYQAAAABJRU5ErkJggg==',
    'base64',
  ),
})

test('a teacher hands in material, submits the period and reads a scored one, as the head of the group does', async ({
  page,
  school,
  signIn,
  top,
}) => {
  // Exact, as other buttons have this word within a longer name.
  const accept = () => page.getByRole('button', { name: '确认', exact: true }).tap()
  /** An item with its button. */
  const item = (name: string) => top.getByText(name, { exact: true }).locator('..')

  await signIn(teacher)
  await top.getByText('更多', { exact: true }).tap()
  await top.getByText('资料考核').tap()
  // The second of two quick taps opens nothing of what the first one has brought.
  await tapTwice(item('教学工作').getByText('查看下级'), top.getByText('返回上级'))
  await item('教案').getByText('资料上传').tap()
  await top.getByPlaceholder('请输入评语').fill('优秀率 50% & "进步"')
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加附件上传' }).tap()
  await (await chooser).setFiles([photo('1.png'), photo('2.png')])
  await top.getByText('请选择档案资源').tap()
  await page
    .getByRole('checkbox', { name: /识字教学/ })
    .first()
    .tap()
  await page.getByText('荣誉证书').tap()
  await page.getByRole('checkbox', { name: '优秀教案评比一等奖' }).tap()
  // One confirmation takes over the choices made under both tabs.
  await accept()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/index/teacherCommon')
  await expect(item('教案').getByText('资料编辑')).toBeVisible()
  // The list has come back at the lower level, where the parent item is not shown.
  await expect(item('教学工作')).toHaveCount(0)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  // A submitted period can no longer be submitted, but its items can still be read.
  await expect(top.getByRole('button', { name: '确认提交' })).toHaveCount(0)
  await item('教案').getByText('查看详情').tap()
  await expect(top.getByText('优秀率 50% & "进步"')).toBeVisible()

  const period = school.school.materialScores.scored[0]!.name
  await page.goBack()
  await top.getByText('考核资料查看').tap()
  await arrive(page, '/pages/assessment/checkList')
  await top.getByText('考核期次').tap()
  await page.getByRole('radio', { name: period }).tap()
  await accept()
  // The total must begin with a digit from 1 to 9, so an unscored 0 does not pass.
  await expect(top.getByText(/总分: [1-9]/)).toBeVisible()
  // Cuts off the label of four characters, counting colon and space: "总分: 87" becomes "87".
  const total = (await top.getByText(/总分/).innerText()).slice(4)
  await item('师德师风').getByText('查看下级').tap()
  await item('关爱学生').getByText('查看评分').tap()
  await expect(top.getByText('评分详情')).toBeVisible()

  await signIn(head, '/pages/teacherExamine/teachering')
  await top.getByRole('button', { name: '语文组' }).tap()
  const row = top.locator('.columns', { hasText: '叶轻舟' })
  await expect(row.getByText(total, { exact: true })).toBeVisible()
  await row.getByText('详情').tap()
  await arrive(page, '/pages/teacherExamine/detailList')
  await top.locator('.card', { hasText: '教学工作' }).getByText('进入详情').tap()
  await expect(top.getByText('作业批改')).toBeVisible()
})
