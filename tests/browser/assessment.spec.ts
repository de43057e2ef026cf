/*
 * Follows a deduction of points from the selection of three teachers through one approval to the
 * results that the head and a teacher see. The total of one teacher is read before and after, so
 * the test depends on the difference and not on a fixed score. The event text ties the submission,
 * the approval and the teacher's own record together.
 */
import { arrive, confirm, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

const menu = '/pages/assessmentNew/menu/index?themeType=1&systemMenuId=5001'

test('three colleagues lose points with a picture, one approver agrees, and the results follow', async ({
  page,
  top,
  signIn,
}) => {
  const event = '迟到 50% & "早退"'
  const result = top.locator('article', { hasText: '叶轻舟' })
  // Starts with its own sign-in and walks to the results from the menu, so it can be called from
  // wherever the test stands.
  async function resultOfTeacher() {
    await signIn(head, menu)
    await top.getByText('考核详情').tap()
    await top.getByRole('button', { name: '详 情' }).first().tap()
    await top.getByPlaceholder('请输入教师名称').fill('叶轻舟')
    await top.getByText('搜索', { exact: true }).tap()
    await expect(result).toBeVisible()
    // The total stands in the element right after its label. Parsing reads the leading number and
    // ignores what may follow it, such as a unit.
    return parseFloat((await result.locator('dt:text("总分") + dd').textContent())!)
  }
  const before = await resultOfTeacher()

  await signIn(head, menu)
  await top.getByText('考核评分').tap()
  await top.getByRole('button', { name: '考 核' }).first().tap()
  await arrive(page, '/pages/assessmentNew/kpSubmit/selectTeacherPage')
  // A trial tap scrolls the row into view and waits until it can be tapped, but does not tap.
  // Without it the real tap might scroll, and the position measured below would change for that
  // reason alone.
  await top.getByText('林青禾').tap({ trial: true })
  const next = top.getByRole('checkbox', { name: '江一帆' })
  const place = await next.boundingBox()
  await top.getByText('林青禾').tap()
  await expect(top.getByText('已选择：1')).toBeVisible()
  // Choosing a teacher must not shift the rows beneath, or a quick second tap would hit the wrong
  // person.
  expect(await next.boundingBox()).toEqual(place)
  await top.getByRole('tab', { name: '数学组' }).tap()
  await top.getByText('沈见山').tap()
  await top.getByPlaceholder('请输入教师姓名').fill('轻舟')
  await top.getByRole('checkbox', { name: '叶轻舟' }).tap()
  // Clearing the search must leave the choice intact: one from the first list, one from the other
  // tab and one found by part of a name make three.
  await top.getByPlaceholder('请输入教师姓名').fill('')
  await expect(top.getByText('已选择：3')).toBeVisible()
  await top.getByRole('button', { name: '下一步' }).tap()

  await top.getByRole('button', { name: '到岗' }).tap()
  await top.locator('.card', { hasText: '早读到岗' }).getByRole('button', { name: '- 2' }).tap()
  await expect(top.getByText('已选择教师：3人')).toBeVisible()
  await top.getByPlaceholder('请输入事件描述').fill(event)
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加附件' }).tap()
  await (await chooser).setFiles({ name: 'gate.png', mimeType: 'image/png', buffer: await page.screenshot() })
  // Submitting waits until the upload has ended.
  await expect(top.getByText('上传中')).toHaveCount(0)
  await top.getByRole('button', { name: '提交' }).tap()
  const sheet = top.getByRole('dialog', { name: '提交审核' })
  await sheet.getByRole('button', { name: '选择' }).tap()
  await page.getByPlaceholder('请输入姓名').fill('江晚晴')
  await page.getByRole('checkbox', { name: '江晚晴' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await sheet.getByRole('button', { name: '提交' }).tap()
  await expect(page.getByText('提交审核成功')).toBeVisible()

  await signIn(principal, '/pages/workflow/list')
  await top.getByText('林之远的教师考核申请').first().tap()
  await top.getByText('查看详情').tap()
  await arrive(page, '/pages/assessmentNew/audit/detail')
  await expect(top.getByText(event)).toBeVisible()
  await expect(top.getByText('叶轻舟')).toBeVisible()
  await page.goBack()
  await top.getByRole('button', { name: '同意' }).tap()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已同意')).toBeVisible()
  // The chosen button takes 2 points from each teacher, so a total of 98 would have to read 96
  // after the approval.
  expect(await resultOfTeacher()).toBe(before - 2)

  await signIn(teacher, menu)
  await top.getByText('我的考核').tap()
  await top.getByRole('article').first().tap()
  await arrive(page, '/pages/assessmentNew/score/detail')
  await top.getByText('林之远').first().tap()
  const record = top.getByRole('dialog', { name: '考核详情' })
  await expect(record.getByText(event)).toBeVisible()
  await expect(record.getByText('减分')).toBeVisible()
  await expect(record.getByRole('button', { name: '查看图片1' })).toBeVisible()
})
