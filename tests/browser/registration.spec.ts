/*
 * Walks through two staff approvals in the browser: an applicant's registration and the renewal of
 * a contract. Each test plays several people one after another on the same page, with signIn
 * switching between them, and finds the running approval through the last entry of the school's
 * workflow instances. The registration goes round twice, because the principal rejects the first
 * filing and the corrected one must then reach both approvers.
 */
import type { Page } from '@playwright/test'
import { arrive, confirm, draw, expect, test } from './support'
import { head, principal } from '../support/people'

/**
 * A quotation mark, an ampersand and a percent sign show whether the name survives the form, the
 * service and the approver's page without being escaped or decoded once too often.
 */
const relative = '欧阳"小" & 50%'
const picture = { name: 'page.png', mimeType: 'image/png', buffer: Buffer.from('a page') }

/**
 * Finds the row by its prompt, so it only works while nothing has been chosen there. Exact names
 * matter: a loose '3' would also match '13'.
 */
async function choose(page: Page, label: string, name: string) {
  await page.getByText(`请选择${label}`).tap()
  await page.getByRole('radio', { name, exact: true }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
}

test('a newcomer registers with certificates, is sent back and corrects what was wrong', async ({
  page,
  top,
  school,
  signIn,
}) => {
  async function register() {
    // Going to an address that differs only after the # does not load the document again. The
    // blank page in between makes the second registration start the app afresh.
    await page.goto('about:blank')
    await page.goto(`./#/pages/info/apply?school_id=${school.school.id}`)
    await top.getByPlaceholder('请输入登记人姓名').fill('夏木棉')
    await top.getByPlaceholder('请输入登记人手机号').fill('13900007777')
    await top.getByRole('button', { name: '验证码' }).tap()
    await expect(top.getByText('秒后重新获取')).toBeVisible()
    await top.getByPlaceholder('请输入验证码').fill('1234')
    await top.getByRole('button', { name: '登录' }).tap()
    await top.getByText('信息登记').tap()
  }
  async function file() {
    await top.getByRole('button', { name: '确认提交' }).tap()
    await arrive(page, '/pages/info/applySelect')
    await expect(top.getByText('查看审核信息')).toBeVisible()
    await expect(top.getByText('信息登记')).toHaveCount(0)
  }
  /** The newest registration as one of its approvers sees it, with all its details. */
  async function readAs(phone: string, ...texts: string[]) {
    // Looked up at each call, so call this only after the filing it should read, with no other
    // workflow started in between.
    const { in_id } = school.school.workflow.instances.at(-1)!
    await signIn(phone, `/pages/workflow/index?in_id=${in_id}`)
    await top.getByText('查看详情').tap()
    for (const text of texts) await expect(top.getByText(text, { exact: true })).toBeVisible()
  }

  await register()
  await choose(page, '证件类型', '居民身份证')
  await top.getByPlaceholder('请输入证件号码').fill('990000199503050019')
  await top.getByPlaceholder('请输入现住址').fill('湖滨路 18 号')
  await choose(page, '岗位类型', '教师')
  await choose(page, '应聘岗位', '音乐教师')
  await top.getByPlaceholder('请输入家庭成员姓名').first().fill(relative)
  // The wait has to begin before the tap, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '点击上传教师资格证' }).tap()
  // The same picture twice must still count as two, which the approver's page confirms below.
  await (await chooser).setFiles([picture, picture])
  await file()

  const officer = school.school.staff.personnelOfficer!.phone
  // Nobody types a birthday. It comes from digits 7 to 14 of the certificate number: 990000
  // 19950305 0019 gives 1995-03-05.
  await readAs(officer, '1995-03-05', '音乐教师', '湖滨路 18 号')
  await expect(top.getByText('成员姓名').first()).toBeVisible()
  await expect(top.getByText(relative, { exact: true })).toBeVisible()
  await expect(top.getByRole('button', { name: '查看图片' })).toHaveCount(2)
  // The details are a page of their own; the buttons for deciding are on the one before it.
  await page.goBack()
  await top.getByRole('button', { name: '同意' }).tap()
  await choose(page, '实习期', '3')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await expect(top.getByText('已同意')).toBeVisible()

  await readAs(principal, '湖滨路 18 号')
  await page.goBack()
  await top.getByRole('button', { name: '驳回' }).tap()
  await top.getByPlaceholder('请输入拒绝原因').fill('现住址有误')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText('已驳回')).toBeVisible()

  await register()
  // Waiting for the earlier value makes sure the old filing has been loaded before the address is
  // changed. Everything else, pictures included, is left as it came back.
  await expect(top.getByPlaceholder('请输入家庭成员姓名').first()).toHaveValue(relative)
  await top.getByPlaceholder('请输入现住址').fill('湖滨路 81 号')
  await file()
  await readAs(officer, '湖滨路 81 号', '音乐教师')
  await expect(top.getByRole('button', { name: '查看图片' })).toHaveCount(2)
  await readAs(principal, '湖滨路 81 号')
})

test('a contract is renewed once, and the new one is among the contracts', async ({
  page,
  top,
  school,
  signIn,
}) => {
  await signIn(head)
  await top.getByText('更多', { exact: true }).tap()
  await top.getByText('续签', { exact: true }).tap()
  await expect(top.getByText('证件信息')).toBeVisible()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/workflow/index')
  await expect(top.getByText('续签合同审批流程')).toBeVisible()
  await page.goBack()
  await arrive(page, '/pages/index/teacherMore')
  await top.getByText('续签', { exact: true }).tap()
  await expect(top.getByText('证件信息')).toBeVisible()
  // An absent button proves something only once the page has been drawn, hence the wait for 证件信息
  // first.
  await expect(top.getByRole('button', { name: '确认提交' })).toHaveCount(0)

  const { in_id } = school.school.workflow.instances.at(-1)!
  // Both have to agree, the officer first, and each supplies something different: the officer
  // picks the 实习期, the principal draws a signature.
  for (const phone of [school.school.staff.personnelOfficer!.phone, principal]) {
    await signIn(phone, `/pages/workflow/index?in_id=${in_id}`)
    await top.getByRole('button', { name: '同意' }).tap()
    if (phone === principal) {
      await top.getByText('点击签订签名').tap()
      await draw(page)
    } else await choose(page, '实习期', '3')
    await top.getByRole('button', { name: '确认提交' }).tap()
    await expect(top.getByRole('button', { name: '同意' })).toHaveCount(0)
  }
  await signIn(head, '/pages/entry/signatureList')
  await expect(top.getByText('未开始')).toBeVisible()
})
