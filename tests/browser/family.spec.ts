import { arrive, expect, test } from './support'
import { head, mother } from '../support/people'

test('a parent switches to the second child, binds a third, reads, looks up a teacher and signs out', async ({
  page,
  school,
  signIn,
  top,
}) => {
  const confirm = () => page.getByRole('button', { name: '确定' }).click()
  const [child] = school.unboundChildren

  await signIn(head)
  await top.getByLabel('切换身份').click()
  await top.getByText('林小麦').click()
  await confirm()
  await arrive(page, '/pages/index/indexStuNew')
  await expect(top.getByRole('heading', { name: '三年级1班' })).toBeVisible()

  await top.getByLabel('切换身份').click()
  await top.getByText('添加我的孩子').click()
  await page.getByPlaceholder('请输入学生姓名').fill(child!.name)
  await page.getByPlaceholder('请输入证件信息').fill(child!.id_card_number)
  await page.getByText('确认添加').click()
  await confirm()
  await expect(top.getByText(child!.id_card_number)).toBeVisible()
  await page.goBack()

  await top.getByRole('tab', { name: '校园食谱' }).click()
  await top
    .getByText(/学生营养食谱/)
    .first()
    .click()
  await arrive(page, '/pages/student/schoolRecipe/schoolRecipe')
  await top.getByRole('tab', { name: '星期二' }).click()
  await expect(top.getByText('星期一 (')).toHaveCount(0)
  await page.goBack()

  await top.getByRole('navigation').getByText('通讯录').click()
  await arrive(page, '/pages/studentContact/index')
  await top.getByText('任教科目：语文').first().click()
  await expect(top.getByRole('link', { name: '打电话' })).toHaveAttribute('href', /^tel:1\d{10}$/)
  await page.goBack()

  await top.getByRole('navigation').getByText('我的').click()
  await top.getByText('退出登录').click()
  await confirm()
  await arrive(page, '/pages/login/login')
  expect(
    await page.evaluate(() => Object.keys(localStorage).filter((key) => /token|userInfo|type/.test(key))),
  ).toEqual([])
})

for (const { who, phone, sent } of [
  { who: 'a teacher', phone: head, sent: '/system/user/updateInfo' },
  { who: 'a parent', phone: mother, sent: '/api/Auth/appUserUpdate' },
]) {
  test(`${who} clips a new picture and sees it at once`, async ({ page, school, signIn, top }) => {
    await signIn(phone, '/pages/index/myself')
    const pick = async (name: string, buffer: Buffer) => {
      const chooser = page.waitForEvent('filechooser')
      await top.getByLabel('更换头像').click()
      await (await chooser).setFiles({ name, mimeType: 'image/png', buffer })
      await arrive(page, '/pages/index/picClipper')
    }
    await pick('me.heic', Buffer.from('of another phone'))
    await expect(top.getByText('无法读取此图片，请返回后选择其他图片')).toBeVisible()
    await top.getByText('取消').click()
    await arrive(page, '/pages/index/myself')
    await pick('me.png', await page.screenshot())
    expect(page.url()).not.toContain('blob')
    await expect(top.locator('.vue-advanced-cropper__foreground')).toBeVisible()
    await top.getByText('确定').click()
    await arrive(page, '/pages/index/myself')

    const { avatar } = school.sent(sent)[0]!.params
    expect(avatar).toMatch(/^http:\/\/[^/]+\/files\/upload\/[^/]+\/[^/]+\.jpg$/)
    await expect(top.getByLabel('更换头像').locator('img')).toHaveAttribute('src', avatar)
  })
}

test('a long link in a homework stays on the screen', async ({ page, signIn, top }) => {
  const link = `https://school.example/${'homework'.repeat(8)}`
  await page.route('**/studentDynamic/index*', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()).replaceAll('练习册', link) })
  })
  await signIn(mother, '/pages/index/indexStuNew')
  const { x, width } = (await top.getByText(link).first().boundingBox())!
  expect(x + width).toBeLessThanOrEqual(page.viewportSize()!.width)
})
