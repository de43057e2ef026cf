import { arrive, expect, test } from './support'
import { head, mother } from '../support/people'

const praise = '进步 50% & "很棒"'
const note = '下周单独辅导两次'

test('a teacher comments on a child with pictures, and its parents read what was meant for them', async ({
  page,
  signIn,
  top,
}) => {
  const add = async (text: string) => {
    await top.locator('.columns', { hasText: '白小鹿' }).getByRole('button', { name: '评价' }).tap()
    await arrive(page, '/pages/class/evaluateinfo')
    await top.getByRole('button', { name: '添加评价' }).tap()
    await top.getByPlaceholder('请输入评语').fill(text)
  }
  await signIn(head)
  await top.getByText('更多', { exact: true }).tap()
  await top.getByText('班级日记').tap()
  await arrive(page, '/pages/index/teacherCommon')

  await add(praise)
  await top.getByText('是', { exact: true }).tap()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加附件上传' }).tap()
  const buffer = await page.screenshot()
  await (await chooser).setFiles(['1.png', '2.png'].map((name) => ({ name, mimeType: 'image/png', buffer })))
  await expect(top.getByRole('button', { name: /^查看/ })).toHaveCount(2)
  await expect(top.getByText('上传中')).toHaveCount(0)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/index/teacherCommon')

  await add(note)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/index/teacherCommon')
  await top.getByText('总评价记录数').tap()
  await top.getByText('白小鹿').nth(1).tap()
  await expect(top.getByPlaceholder('请输入评语')).toHaveValue(praise)
  await expect(top.getByRole('radio', { name: '是' })).toBeChecked()
  await expect(top.getByRole('button', { name: /^查看/ })).toHaveCount(2)

  await signIn(mother, '/pages/archives/develop')
  await top.getByRole('tab', { name: '过程评价' }).tap()
  await expect(top.getByText(praise)).toBeVisible()
  await expect(top.getByText(note)).toHaveCount(0)
  await top.getByText(praise).tap()
  await arrive(page, '/pages/archives/evaluateDetails')
  await expect(top.getByText(`评价内容：${praise}`)).toBeVisible()
  const pictures = top.getByRole('button', { name: /^查看图片/ }).locator('img')
  await expect(pictures).toHaveCount(2)
  const widths = () => pictures.evaluateAll((all) => all.map((one) => (one as HTMLImageElement).naturalWidth))
  await expect.poll(widths).not.toContain(0)
})
