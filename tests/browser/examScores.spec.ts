import type { LocalSchool } from '../../services/index.ts'
import { answerLate, arrive, confirm, expect, test } from './support'
import { head, mother } from '../support/people'

/** Those whose scores are missing in the list that opens first, in its order. */
const missingIn = ({ school }: LocalSchool) =>
  school.scores.ofClass(401)[0]!.sheets[0]!.lines.filter(({ score }) => score === null)

test('a teacher types ten scores in a row, corrects a refused one and publishes an exam, which a family then reads', async ({
  page,
  school,
  top,
  signIn,
}) => {
  const missing = missingIn(school)
  const counter = (name: string) => top.getByRole('button', { name }).locator('strong')
  const fields = top.getByPlaceholder('点击输入分数')
  await answerLate(page)
  await signIn(head, '/pages/entry/entry')
  await expect(counter('未录入')).toHaveText(String(missing.length))
  const entered = Number(await counter('已录入').innerText())
  await counter('未录入').tap()
  await expect(fields).toHaveCount(missing.length)

  await top.getByText('序号').evaluate((head) => head.scrollIntoView())
  // Fingers go where the fields stood when the eyes last looked.
  const places = await fields.evaluateAll((all) => all.map((one) => one.getBoundingClientRect().toJSON()))
  const tapField = (i: number) => page.touchscreen.tap(places[i].x + 40, places[i].y + 20)
  const scores = [91, 88.5, 101, 77, 69, 82, 95, 64, 73, 86]
  for (const [i, score] of scores.entries()) {
    await tapField(i)
    // As fast as fingers are: two quick taps on one spot would select its text.
    await page.keyboard.type(String(score), { delay: 150 })
  }
  await tapField(0)
  await expect(counter('已录入')).toHaveText(String(entered + 9))
  await expect(fields.nth(2)).toHaveAttribute('aria-invalid', 'true')

  await tapField(2)
  await top.getByRole('button', { name: '清空' }).tap()
  await page.keyboard.type('100')
  scores[2] = 100
  await tapField(0)
  await expect(counter('未录入')).toHaveText(String(missing.length - 10))
  expect(missing.slice(0, 10).map(({ score }) => score)).toEqual(scores)
  await expect(fields).toHaveCount(missing.length)
  await counter('未录入').tap()
  await expect(fields).toHaveCount(missing.length - 10)
  await page.unroute('**/services/**')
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

test.describe('at a computer', () => {
  test.use({ isMobile: false, hasTouch: false })

  test('Tab and Enter lead from score to score, and no key is lost on the way', async ({
    page,
    school,
    top,
    signIn,
  }) => {
    const missing = missingIn(school)
    const { lines } = school.school.scores.ofClass(401)[0]!.sheets[0]!
    // Two of them have the same name.
    const field = (i: number) => top.getByPlaceholder('点击输入分数').nth(lines.indexOf(missing.at(i)!))
    const press = async (keys: string) => {
      for (const key of keys.split(' ')) await page.keyboard.press(key)
    }
    await answerLate(page)
    await signIn(head, '/pages/entry/entry')
    await field(0).focus()
    await press('9 1 Tab 8 2 Enter 1 0 1 Tab 6 4 Enter 5 5 Shift+Tab Shift+Tab')
    await expect(field(2)).toBeFocused()
    // As a screen reader does it.
    await top.getByRole('button', { name: '清空' }).focus()
    await press('Enter 7 3 Enter 6 5')
    await field(-1).focus()
    await press('8 0 Enter')
    await expect(field(-1)).not.toBeFocused()
    await expect
      .poll(() => missing.map(({ score }) => score).filter(Boolean))
      .toEqual([91, 82, 73, 65, 55, 80])
  })
})
