/*
 * Follows a parent through the three tabs of the growth archive in one run. The album tab must
 * hand out the picture it shows, the scores must change with the exam, and a term without an album
 * must offer nothing to save. The steps build on each other, since the page stays open throughout.
 */
import { readFile } from 'node:fs/promises'
import { arrive, expect, test } from './support'
import { mother } from '../support/people'

test('a parent goes through the growth archive, saves the code and looks at a term without an album', async ({
  page,
  school,
  signIn,
  top,
}) => {
  await signIn(mother)
  await top.getByText('成长档案').tap()
  await arrive(page, '/pages/archives/develop')
  const choose = async (row: string, option: string) => {
    await top.getByRole('button', { name: row }).tap()
    await page.getByRole('radio', { name: option }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
  }

  const code = await top.getByAltText('成长相册二维码').getAttribute('src')
  // The wait starts before the tap, as the download could otherwise pass unnoticed.
  const saving = page.waitForEvent('download')
  await top.getByRole('button', { name: '保存二维码' }).tap()
  const saved = await saving
  await expect(page.getByText('图片保存成功')).toBeVisible()
  expect(saved.suggestedFilename()).toMatch(/^\d{13}\.png$/)
  // The image source is a data URL, so the part after its comma is the base64 text of the very
  // bytes that were saved.
  expect((await readFile(await saved.path())).toString('base64')).toBe(code!.split(',')[1])

  await top.getByRole('tab', { name: '成绩查询' }).tap()
  const tiles = top.locator('.tiles')
  await expect(tiles.getByRole('radio')).toHaveCount(8)
  const latest = await tiles.innerText()
  const { scores, students } = school.school
  const child = students.all.find(({ name }) => name === '白小鹿')!
  // Entry 1 must be another exam than the one shown at first, or the comparison with the earlier
  // tiles fails.
  await choose('考试名称', scores.ofStudent(child, true)[1]!.name)
  await expect(tiles.getByRole('radio')).toHaveCount(8)
  expect(await tiles.innerText()).not.toBe(latest)
  const charts = top.getByRole('img', { name: '图表' }).locator('canvas')
  await tiles.getByRole('radio', { name: '英语' }).tap()
  await expect(tiles.getByRole('radio', { name: '英语' })).toBeChecked()
  await expect(charts).toHaveCount(2)

  await top.getByRole('tab', { name: '过程评价' }).tap()
  await top.getByText('科目：').first().tap()
  await arrive(page, '/pages/archives/evaluateDetails')
  await expect(top.getByText('评价时间：2')).toBeVisible()
  await page.goBack()

  await top.getByRole('tab', { name: '相册' }).tap()
  await choose('学期', '第二学期')
  await expect(top.getByText('该学期暂无成长相册')).toBeVisible()
  await expect(top.getByRole('button', { name: '保存二维码' })).toHaveCount(0)
})
