import { arrive, expect, test } from './support'

const photo = {
  name: 'note.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPj/HwADBwIAMCbHYQAAAABJRU5ErkJggg==',
    'base64',
  ),
}

test('a leave is filed, signed by the head of the department and rejected by the principal', async ({
  page,
  top,
  signIn,
  school,
}) => {
  const reason = '50% & "事假"'

  await signIn('13800000005', '/pages/leave/apply')
  for (const moment of ['开始时间', '结束时间']) {
    await top.getByText(`请选择${moment}`).click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }
  await top.getByPlaceholder('请输入请假事由').fill(reason)
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加相关证件' }).click()
  await (await chooser).setFiles(photo)
  await top.getByRole('button', { name: '确认提交' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await arrive(page, '/pages/leave/list')
  const { in_id } = school.school.workflow.instances.at(-1)!

  await signIn('13800000001', '/pages/workflow/list')
  await page.reload()
  await top.getByText('叶轻舟的请假申请').click()
  await expect(top.getByText(reason)).toBeVisible()
  await expect(top.getByRole('button', { name: '查看图片1' })).toBeVisible()
  await top.getByRole('button', { name: '同意' }).click()
  await top.getByText('点击签订签名').click()
  const pad = (await page.getByRole('img', { name: '签名区' }).boundingBox())!
  await page.mouse.move(pad.x + 60, pad.y + 60)
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 200, { steps: 5 })
  await page.mouse.up()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await top.getByText('下次同意时继续使用此签名').click()
  await top.getByRole('button', { name: '确认提交' }).click()
  await expect(top.getByText('已同意')).toBeVisible()
  await expect(top.getByRole('list').getByRole('img', { name: '签名' })).toBeVisible()

  // The next approval offers the signature again.
  await page.goBack()
  await top.getByText('林青禾的请假申请').click()
  await top.getByRole('button', { name: '同意' }).click()
  await expect(top.getByText('重新签名')).toBeVisible()

  await signIn('13800000002', `/pages/workflow/index?in_id=${in_id}`)
  await page.reload()
  await top.getByRole('button', { name: '驳回' }).click()
  await top.getByPlaceholder('请输入拒绝原因').fill('当天有公开课')
  await top.getByRole('button', { name: '确认提交' }).click()
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await expect(top.getByText('已驳回')).toBeVisible()

  await signIn('13800000005', `/pages/workflow/index?in_id=${in_id}`)
  await page.reload()
  await expect(top.getByText('当天有公开课')).toBeVisible()
  await expect(top.getByRole('button', { name: '同意' })).toHaveCount(0)
})
