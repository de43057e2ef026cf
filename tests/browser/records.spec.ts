/*
 * Follows records that a teacher enters, from the form to what others see of them. The patent
 * passes through three accounts in turn, and each step depends on the state that the one before it
 * left behind. The certificate test holds back the uploads instead, so that the pictures can be
 * changed while they are on their way.
 */
import { arrive, confirm, draw, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

/**
 * The content of each file is its own name, so a picture that comes back from the school tells
 * which one it was.
 */
const photo = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(name) })

test('a patent is agreed by the head, rejected by the principal, corrected and sent again', async ({
  page,
  top,
  signIn,
}) => {
  const name = '50% & "新型"'
  // Locators search anew at each use, so these two serve across all the sign-ins and page changes
  // below.
  const row = top.locator('.columns', { hasText: name })
  const approval = top.getByText('叶轻舟的发明专利申请').first()

  await signIn(teacher, '/pages/patent/patent')
  await top.getByText('添加发明专利').click()
  await top.getByPlaceholder('请输入专利名称').fill(name)
  await top.getByPlaceholder('请输入专利权人').fill('叶轻舟')
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加证件上传' }).click()
  await (await chooser).setFiles(photo('patent.png'))
  await expect(page.getByText('上传成功')).toBeVisible()
  await top.getByRole('button', { name: '确认提交' }).click()
  await arrive(page, '/pages/patent/patent')
  await row.getByText('发起审批').click()
  await expect(row.getByText('审批详情')).toBeVisible()

  await signIn(head, '/pages/workflow/list')
  await approval.click()
  await expect(top.getByText(name)).toBeVisible()
  await expect(top.getByRole('button', { name: '查看图片1' })).toBeVisible()
  await top.getByRole('button', { name: '同意' }).click()
  // The head's consent needs a signature, while the principal's rejection further down needs a
  // reason.
  await top.getByText('点击签订签名').click()
  await draw(page)
  await top.getByRole('button', { name: '确认提交' }).click()
  await expect(top.getByText('已同意')).toBeVisible()

  await signIn(principal, '/pages/workflow/list')
  await approval.click()
  await arrive(page, '/pages/workflow/index')
  await top.getByRole('button', { name: '驳回' }).click()
  await top.getByPlaceholder('请输入拒绝原因').fill('请写明专利类别')
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await expect(top.getByText('已驳回')).toBeVisible()

  await signIn(teacher, '/pages/patent/patent')
  await row.getByText('详情信息').click()
  // Only the category that the principal asked for is added; the other entries must have been kept
  // for the form to be accepted.
  await top.getByPlaceholder('请输入专利类别').fill('实用新型')
  await top.getByRole('button', { name: '确认提交' }).click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await row.getByText('发起审批').click()
  // The approval must be open to starting again after a rejection, and its details must show the
  // corrected category rather than the first version.
  await row.getByText('审批详情').click()
  await arrive(page, '/pages/workflow/index')
  await expect(top.getByText('实用新型', { exact: true })).toBeVisible()
})

test('of three pictures picked together the second is removed while they upload', async ({
  page,
  top,
  signIn,
  school,
}) => {
  await signIn(teacher, '/pages/honor/addhonor')
  const fill = (label: string, text: string) => top.getByPlaceholder(`请输入${label}`).fill(text)
  await fill('证书名称', '优秀班主任')
  await fill('任职岗位', '语文教师')
  await fill('发证单位', '区教育局')
  for (const row of ['证书类型', '获奖类型', '获奖类别']) {
    await top.getByText(`请选择${row}`).click()
    await page.getByRole('radio').first().click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }

  // With the uploads held, the removal and the preview certainly happen before any picture is
  // stored.
  const upload = school.hold('/system/uploadImage')
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加证书图片' }).click()
  await (await chooser).setFiles(['one.png', 'two.png', 'three.png'].map(photo))
  // Waiting for the request proves that the upload has begun before the second picture is removed.
  await upload.arrived
  await top.getByRole('button', { name: '删除two.png' }).click()
  await top.getByRole('button', { name: '查看one.png' }).tap()
  const shown = page.locator('.van-image-preview')
  await expect(shown).toBeVisible()
  // Going back may close just the preview. Leaving the form here would lose the pictures and the
  // entries.
  await page.goBack()
  await expect(shown).toBeHidden()
  upload.release()
  // The form is sent right after the release, so it has to cope with uploads that may still be
  // finishing.
  await top.getByRole('button', { name: '确认提交' }).click()
  await arrive(page, '/pages/honor/honor')

  await top.getByText('优秀班主任').click()
  await arrive(page, '/pages/honor/lookHonorInfo')
  const pictures = top.getByRole('button', { name: /^查看图片/ }).locator('img')
  await expect(pictures).toHaveCount(2)
  const contents = await pictures.evaluateAll((all) =>
    Promise.all(all.map(async (one) => (await fetch((one as HTMLImageElement).src)).text())),
  )
  // Comparing the contents shows more than the count of two: the right picture is gone, and the
  // others have kept the order in which they were picked.
  expect(contents).toEqual(['one.png', 'three.png'])
})
