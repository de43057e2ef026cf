/*
 * Tries what the installed app does through the phone: sending a photo, keeping a picture and
 * finding its position. The phone is played by the `test` fixture, which records the calls and
 * gives the answers set in `phone.answers`, while `school` shows what reached the services. An
 * answer has to be set before the step that asks for it.
 */
import { arrive, confirm } from '../support'
import { expect, test } from './phone'
import { mother, teacher } from '../../support/people'

test.describe('on Android', () => {
  test('an application with a photo arrives, although the sign-in has to be renewed on the way', async ({
    page,
    school,
    signIn,
    top,
  }) => {
    // Quotes and Chinese letters test how the file name travels. The bytes 137 and 255 are not
    // valid UTF-8 here, so a detour through text would change the content.
    const photo = {
      name: '病历 "1".png',
      mimeType: 'image/png',
      buffer: Buffer.from([137, 80, 78, 71, 0, 255]),
    }
    await signIn(teacher, '/pages/leave/apply')
    for (const moment of ['开始时间', '结束时间']) {
      await top.getByText(`请选择${moment}`).tap()
      await page.getByRole('button', { name: '确认', exact: true }).tap()
    }
    await top.getByPlaceholder('请输入请假事由').fill('牙齿复查 50%')

    // The tokens expire once the form is filled in, so the upload is what runs into the expired
    // sign-in.
    school.expireTokens()
    const add = top.getByRole('button', { name: '添加相关证件' })
    await add.tap()
    await page.getByRole('button', { name: '取消', exact: true }).tap()
    await add.tap()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('拍摄').tap()
    expect(await (await chooser).element().getAttribute('capture')).toBe('environment')
    await (await chooser).setFiles(photo)
    await expect(top.getByRole('button', { name: /^查看/ })).toBeVisible()
    await top.getByRole('button', { name: '确认提交' }).tap()
    await confirm(page)
    await arrive(page, '/pages/leave/list')
    await expect(top.getByText('牙齿复查 50%')).toBeVisible()

    const uploads = school.sent('/system/uploadImage')
    // The photo is sent twice with one renewal, and both times it must arrive whole: the repeat
    // may not send a used-up or empty body.
    expect(uploads).toHaveLength(2)
    for (const { files } of uploads) {
      expect(files!.image!.name).toBe(photo.name)
      expect(Buffer.from(await files!.image!.arrayBuffer())).toEqual(photo.buffer)
    }
    expect(school.sent('/api/Auth/accountTokenLogin')).toHaveLength(1)
  })
})

/** Which calls keep a picture. */
const keeping = {
  Android: [{ directory: 'EXTERNAL_STORAGE' }],
  iOS: [{ directory: 'CACHE' }, { files: ['file:///code.png'] }],
}
for (const system of ['Android', 'iOS'] as const) {
  test.describe(`with ${system}`, () => {
    test.use({ system })

    test("the code of a child's album is kept by the phone", async ({ page, phone, signIn, top }) => {
      await signIn(mother, '/pages/archives/develop')
      const code = await top.getByAltText('成长相册二维码').getAttribute('src')
      // On iOS the address given here must come back in the `files` of the share call.
      phone.answers['Filesystem.writeFile'] = { uri: 'file:///code.png' }
      await top.getByRole('button', { name: '保存二维码' }).tap()
      await expect(page.getByText('图片保存成功')).toBeVisible()
      const calls = phone.calls.filter(({ pluginId }) => ['Filesystem', 'Share'].includes(pluginId))
      // The lists must be equally long: Android makes one call, iOS writes the file and then
      // shares it.
      expect(calls.map(({ options }) => options)).toMatchObject(keeping[system])
      // The picture is a data URL, and the phone gets only the part after the comma:
      // `data:image/png;base64,AAAA` gives `AAAA`.
      expect(calls[0]!.options.data).toBe(code!.split(',')[1])
    })
  })
}

test.describe('on an iPhone', () => {
  test.use({ system: 'iOS', clock: '2026-12-22 08:05' })

  test('opening the app at school clocks in: the phone itself tells the place', async ({
    page,
    phone,
    school,
    signIn,
  }) => {
    // Signing in is the only step that follows, so the clocking in has to start by itself.
    phone.answers['Geolocation.getCurrentPosition'] = { coords: school.school.map.positions.insideBoth }
    await signIn(teacher)
    await expect(page.getByText('打卡成功')).toBeVisible()
  })
})
