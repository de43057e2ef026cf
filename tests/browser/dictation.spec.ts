import type { Page } from '@playwright/test'
import { expect, test } from './support'
import { head, mother } from '../support/people'

/** Words that the keyboard still underlines, or that somebody is speaking. */
async function dictate(page: Page, text: string) {
  const keyboard = await page.context().newCDPSession(page)
  const end = text.length
  await keyboard.send('Input.imeSetComposition', { text, selectionStart: end, selectionEnd: end })
}

test('a search takes words that are still underlined, and what is typed after the cross', async ({
  page,
  school,
  top,
  signIn,
}) => {
  const sought = () =>
    school.sent('/api/teacherInfo/getTeacherNewList').map(({ params }) => params.name as string)
  await signIn(head, '/pages/index/searchDtail?name=%E5%8F%B6%E8%BD%BB%E8%88%9F')
  const field = top.getByPlaceholder('搜索')
  await expect(field).toHaveValue('叶轻舟')
  await field.fill('江')
  await dictate(page, '一帆。')
  await page.keyboard.press('Enter')
  await expect.poll(sought).toEqual(['叶轻舟', '江一帆'])

  await field.tap()
  await dictate(page, 'lin')
  await top.locator('.van-field__clear').tap()
  await expect(field).toHaveValue('')
  await page.keyboard.insertText('林青禾')
  await page.keyboard.press('Enter')
  await expect.poll(sought).toEqual(['叶轻舟', '江一帆', '林青禾'])
})

test('a long text takes the place of a full one, and nothing is sent before somebody hears that they have said too much', async ({
  page,
  top,
  signIn,
}) => {
  await signIn(mother, '/pages/index/mailbox')
  const field = top.getByLabel('内容:')
  await field.fill('旧'.repeat(500))
  await field.fill(`${'新'.repeat(499)}😀${'多'.repeat(99)}`)
  await expect(field).toHaveValue(`${'新'.repeat(499)}😀`)

  await field.fill('')
  await dictate(page, '说'.repeat(520))
  const send = top.getByRole('button', { name: '发送邮件' })
  await send.tap()
  await expect(page.getByText('最多500字，已去掉多出的20字')).toBeVisible()
  await expect(field).toHaveValue('说'.repeat(500))
  await expect(page.getByText('您确定要给校长发送邮件吗？')).toBeHidden()
  await page.waitForTimeout(1000)
  await send.tap()
  await expect(page.getByText('您确定要给校长发送邮件吗？')).toBeVisible()
})

test('a search takes the word that is still underlined along', async ({ page, signIn, top, school }) => {
  await signIn(mother, '/pages/entry/stuFind')
  const field = top.getByPlaceholder('请输入考试名称搜索')
  const names = () =>
    school.sent('/api/examEntering/student_exam_list').map(({ params }) => params.name ?? '')
  await expect.poll(names).toEqual([''])
  await field.tap()
  await field.pressSequentially('期')
  await dictate(page, '中')
  await page.keyboard.press('Enter')
  await expect.poll(names).toEqual(['', '期中'])
})
