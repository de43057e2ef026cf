import { arrive, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

test.use({ clock: '2026-12-22 14:30' })

test('a class and a colleague are checked, and both read what was noted about them', async ({
  page,
  signIn,
  top,
}) => {
  const choose = async (row: string, option: string) => {
    await top.getByText(`请选择${row}`, { exact: true }).tap()
    await page.getByRole('radio', { name: option, exact: true }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
  }
  const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from([137, 80, 78, 71]) })
  const first = top.locator('.card.rows .van-cell').first()
  const text = '走廊 50% & "积水"'

  await signIn(teacher, '/pages/index/teacherMore')
  await top.getByText('日常检查', { exact: true }).tap()
  await top.getByText('班级日常检查', { exact: true }).tap()
  await arrive(page, '/pages/examine/addClass')
  await choose('年级', '一年级')
  await choose('班级', '一年级1班')
  await expect(top.getByText('林之远')).toBeVisible()
  await choose('考核项', '教室卫生')
  await choose('检查情况', '需改进')
  for (let i = 0; i < 3; i++) await top.getByRole('button', { name: '减少评分' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加图片上传' }).tap()
  await (await chooser).setFiles([photo('a.png'), photo('b.png')])
  await top.getByPlaceholder('请输入检查说明').fill(text)
  await expect(top.getByText('上传中')).toHaveCount(0)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/examine/class')
  await expect(first).toContainText('一年级1班-教室卫生')
  await first.tap()
  await expect(top.getByText(text)).toBeVisible()
  await expect(top.getByText('检查人:叶轻舟')).toBeVisible()
  await expect(top.getByRole('button', { name: /^查看图片/ })).toHaveCount(2)

  await signIn(head, '/pages/examine/dayliyCheck')
  await expect(first).toContainText('一年级1班-教室卫生')
  await top.getByText('上报月份').tap()
  await page.getByText('11月').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(first).toContainText('2026-11-')
  await top.getByRole('tab', { name: '教职工' }).tap()
  await expect(first).toContainText('林之远-')
  await expect(first).toContainText('2026-11-')

  await signIn(principal, '/pages/examine/teacher')
  await top.getByText('请选择部门').tap()
  for (const department of ['羽桥实验学校', '教务处'])
    await page.getByRole('button', { name: `进入${department}` }).tap()
  await page.getByRole('radio', { name: '语文组' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByText('请选择教职工').tap()
  await page.getByPlaceholder('请输入搜索内容').fill('叶轻')
  await expect(page.getByRole('radio')).toHaveCount(1)
  await page.getByRole('radio', { name: '叶轻舟' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await choose('考核项', '值班履职')
  await choose('检查情况', '优秀')
  await top.getByRole('button', { name: '增加评分' }).tap()
  await top.getByPlaceholder('请输入检查说明').fill(text)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/examine/class')
  await expect(top.getByRole('tab', { selected: true })).toHaveText('教职工')
  await expect(first).toContainText('叶轻舟-值班履职')

  await signIn(teacher, '/pages/examine/dayliyCheck?type_id=403')
  await expect(first).toContainText('叶轻舟-值班履职')
})
