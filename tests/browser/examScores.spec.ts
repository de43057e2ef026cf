import { arrive, confirm, expect, test } from './support'
import { head, mother } from '../support/people'

test('a teacher types scores from field to field, corrects a refused one and publishes an exam, which a family then reads', async ({
  page,
  school,
  top,
  signIn,
}) => {
  await signIn(head, '/pages/entry/entry')
  const counter = (name: string) => top.getByRole('button', { name }).locator('strong')
  const fields = top.getByPlaceholder('点击输入分数')
  await expect(counter('未录入')).toHaveText(/^\d+$/)
  const entered = Number(await counter('已录入').innerText())
  await counter('未录入').tap()
  const missing = Number(await counter('未录入').innerText())
  await expect(fields).toHaveCount(missing)

  const names = await fields.evaluateAll((all) => all.map((one) => one.getAttribute('aria-label')!))
  const field = (index: number) => top.getByLabel(names[index]!, { exact: true })
  for (const [i, score] of ['91', '88.5', '101', '77', '69'].entries()) {
    await field(i).tap()
    // As fast as fingers are: two quick taps on one spot would select its text.
    await page.keyboard.type(score, { delay: 150 })
  }
  await field(5).tap()
  await expect(counter('已录入')).toHaveText(String(entered + 4))
  await expect(field(2)).toHaveAttribute('aria-invalid', 'true')

  await field(2).tap()
  await top.getByRole('button', { name: '清空' }).tap()
  await page.keyboard.type('100')
  await field(5).tap()
  await expect(counter('已录入')).toHaveText(String(entered + 5))
  await expect(fields).toHaveCount(missing - 5)

  const exam = '2026秋第二次月考'
  await signIn(head, '/pages/entry/classGrade')
  await top.getByRole('button', { name: '考试名称' }).tap()
  await page.getByRole('radio', { name: exam }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByRole('button', { name: '发布成绩' }).tap()
  await confirm(page)
  await expect(top.getByRole('button', { name: '已发布' })).toBeDisabled()

  await signIn(mother, '/pages/entry/myGrade')
  await top.getByText(exam).first().tap()
  await arrive(page, '/pages/entry/classGradeDetail')
  await expect(top.getByText('道德与法治')).toBeVisible()
  await top.getByRole('tab', { name: '成绩分析' }).tap()
  await expect(top.getByRole('img', { name: '图表' }).locator('canvas')).toBeVisible()
  expect(school.sent('/api/examEntering/history_list')).toHaveLength(1)
})
