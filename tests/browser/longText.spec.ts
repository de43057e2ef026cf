import { expect, test } from './support'
import { head, teacher } from '../support/people'

test('who leaves a long text hits what they tap, and the page stays where it is', async ({
  page,
  signIn,
  top,
}) => {
  await page.setViewportSize({ width: 390, height: 560 })
  await signIn(teacher, '/pages/leave/apply')
  const reason = top.getByPlaceholder('请输入请假事由')
  await reason.fill('路上的见闻\n'.repeat(30))
  const grown = (await reason.boundingBox())!.height
  expect(grown).toBeGreaterThan(500)

  const add = top.getByLabel('添加相关证件')
  await top.getByPlaceholder('请输入备注').scrollIntoViewIfNeeded()
  await reason.evaluate((field: HTMLElement) => field.focus({ preventScroll: true }))
  const chooser = page.waitForEvent('filechooser')
  await add.click({ delay: 100 })
  await chooser

  await reason.fill('短')
  expect((await reason.boundingBox())!.height).toBeLessThan(grown / 5)
})

test('who types a long text sees its end above the button', async ({ page, signIn, top }) => {
  await page.setViewportSize({ width: 390, height: 420 })
  await signIn(head, '/pages/class/studentDiary/add')
  await top.getByText('请选择类型').tap()
  await page.getByRole('radio', { name: '心理记录' }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  const text = top.getByPlaceholder('请输入测评记录')
  await text.pressSequentially('情绪稳定，'.repeat(40))
  const { y, height } = (await text.boundingBox())!
  const button = (await top.getByRole('button', { name: '确认提交' }).boundingBox())!
  expect(y + height).toBeLessThan(button.y)
})
