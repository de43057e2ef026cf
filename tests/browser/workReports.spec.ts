/*
 * Sends a teacher's monthly figures twice, then a report with a photo that two others have to
 * agree to. Signing in again between the steps loads the app anew, so the values seen afterwards
 * come from the school and not from the form.
 */
import { arrive, confirm, expect, test } from './support'
import { teacher } from '../support/people'

const remark = '代课 50% & "晚自习"'

test('a month is reported, corrected, and counted in the charts; work with photos goes to the head', async ({
  page,
  top,
  school,
  signIn,
  bothAgree,
}) => {
  const lessons = top.locator('.van-field', { hasText: '代课（节）' }).locator('input')
  async function send() {
    await top.getByRole('button', { name: '确认提交' }).tap()
    await confirm(page)
    await expect(page.getByText('提交成功')).toBeVisible()
  }

  await signIn(teacher, '/pages/index/teacherCommon?id=5310')
  await lessons.fill('3')
  await top.getByPlaceholder('请填写备注名称').fill(remark)
  await send()

  await signIn(teacher, '/pages/report/report')
  await expect(lessons).toHaveValue('3')
  // The percent sign, ampersand and quotes of the remark must come back unchanged.
  await expect(top.getByPlaceholder('请填写备注名称')).toHaveValue(remark)
  // The correction from 3 to 5.5 has to replace the first figure: the month below shows 5.5, not
  // 8.5.
  await lessons.fill('5.5')
  await send()
  await signIn(teacher, '/pages/report/month')
  await expect(top.getByRole('button', { name: /^5.5节/ })).toBeVisible()
  await top.getByRole('button', { name: /^5.5节/ }).tap()
  await expect(top.getByText('单位（节）').first()).toBeVisible()

  await signIn(teacher, '/pages/report/peopleListDetails')
  await top.getByText('请选择上报类型').tap()
  await page.getByText('监考', { exact: true }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加监考图片' }).tap()
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await top.getByPlaceholder('请输入上报内容').fill(remark)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/report/reportList')
  // This opens the newest application in the school, so nothing else may be filed between the
  // report and this call.
  await bothAgree(remark)
  expect(school.school.workReports.all.at(-1)).toMatchObject({ content: remark, state: 2 })
})
