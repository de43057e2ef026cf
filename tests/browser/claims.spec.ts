/*
 * Takes insurance claims from the form to their result, once by a class teacher and once by a
 * family without an account. The first claim is rejected, amended and approved, with the clock set
 * forward to bring each answer. Two helpers deal with pickers and attachments for both tests, and
 * the claim is recognised by its reason or by the child's name.
 */
import type { Page } from '@playwright/test'
import { arrive, confirm, expect, test } from './support'
import { head } from '../support/people'

const list = '/pages/insure/clamiIndex'
const reason = '骨折 50% & "石膏"'

async function choose(page: Page, row: string, option?: string) {
  // Covered pages stay in the document, so the row is sought only on the one in front.
  await page.locator('.page:not(.covered)').getByText(row, { exact: true }).tap()
  const picker = page.locator('.picker:visible')
  // Without an option the picker is confirmed as it opens, which is how the time of the accident
  // is entered.
  if (option) await picker.getByText(option, { exact: true }).tap()
  await picker.getByRole('button', { name: '确认', exact: true }).tap()
  // Waiting for the picker to vanish keeps the next call from finding two of them.
  await expect(picker).toHaveCount(0)
}
/**
 * One chooser receives all names at once, each with the same screenshot as content; only the names
 * tell the files apart.
 */
async function add(page: Page, document: string, ...names: string[]) {
  const buffer = await page.screenshot()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: `添加${document}` }).tap()
  await (await chooser).setFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer })))
}

test('a class teacher claims, reads why it was rejected, and has it approved with all its pictures', async ({
  page,
  top,
  signIn,
  setClock,
}) => {
  const claim = top.getByRole('article').filter({ hasText: reason })
  // A tab is labelled with its count first, as in '3 待审核'. The pattern accepts whatever number
  // stands there but no other words.
  const tab = (name: string) => top.getByRole('button', { name: new RegExp(`^\\d+ ${name}$`) })
  // Used for the first filing, the handing in for review and the repeated one, since all three
  // pass through the same form and end in the list.
  const submit = async () => {
    await expect(top.getByText('说明:须有医院盖章，盖章清晰可见')).toBeVisible()
    await top.getByRole('button', { name: '确认提交' }).tap()
    await confirm(page)
    await arrive(page, list)
  }

  await signIn(head, '/pages/index/teacherMore')
  await top.getByRole('button', { name: '理赔列表' }).tap()
  await top.getByRole('button', { name: '申请理赔' }).tap()
  await arrive(page, '/pages/insure/applyInsure')
  await choose(page, '学生姓名', '林小米')
  await choose(page, '理赔类型', '意外门诊')
  await choose(page, '出险时间')
  await top.getByPlaceholder('请输入理赔原因').fill(reason)
  await add(page, '诊断证明', '1.png', '2.png')
  await add(page, '医疗费用发票', '3.png')
  await submit()

  await claim.getByRole('button', { name: '提交审核' }).tap()
  await submit()
  await setClock('2026-12-22 14:40')
  await tab('审核拒绝').tap()
  await expect(claim.getByText('请在备注中写明就诊医院和就诊日期')).toBeVisible()
  await claim.getByRole('button', { name: '重新提交' }).tap()
  // Supplies the hospital and the day of the visit, which the rejection asked for.
  await top.getByPlaceholder('请输入备注').fill('12月22日在市儿童医院就诊')
  await submit()
  await expect(tab('待审核')).toHaveAttribute('aria-pressed', 'true')

  await setClock('2026-12-22 14:50')
  await tab('审核通过').tap()
  await claim.getByRole('button', { name: '查看详情' }).tap()
  // Two certificates and one invoice make three, so nothing was lost when the claim was handed in
  // again.
  await expect(top.getByRole('button', { name: /^查看.*\.png$/ })).toHaveCount(3)
  await expect(top.getByRole('button', { name: '确认提交' })).toHaveCount(0)
})

test('a claim of a family without an account waits in the list of the class', async ({
  page,
  top,
  school,
  signIn,
}) => {
  // The child's name and identity number come from the school's own data, as the search needs both
  // to match.
  const [{ name, id_card_number }] = school.unboundChildren
  await page.goto('./#/pages/stuInsure/info')
  await top.getByPlaceholder('请输入学生姓名搜索').fill(name)
  await top.getByPlaceholder('请输入学生身份证号搜索').fill(id_card_number)
  await top.getByRole('button', { name: '搜索' }).tap()
  await choose(page, '保险类型', '小伞校园意外险')
  await choose(page, '理赔类型', '骨折补贴')
  await add(page, '诊断证明', '1.png')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(top.getByText('理赔提交')).toHaveCount(0)

  await signIn(head, list)
  await choose(page, '选择班级', '二年级1班')
  await expect(top.getByRole('article').filter({ hasText: name }).getByText('骨折补贴')).toBeVisible()
})
