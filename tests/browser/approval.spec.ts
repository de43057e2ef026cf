/*
 * Drives approvals through the browser from both sides: leaves, a resignation with a handover of
 * assets, and a missed punch. Some requests are filed through the forms, others are put straight
 * into the simulated school's workflow so that a test can begin at the decision. Signing in as
 * another person is how a request passes from applicant to approver and back, so the order of the
 * sign-ins follows the order of the approval.
 */
import dayjs from 'dayjs'
import { asApplicant } from '../../services/school/workflow.ts'
import { answerLate, arrive, confirm, draw, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

/**
 * The picture is held in memory, so the file chooser needs no file on disk.
 */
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
  // Percent sign, ampersand and quotes would show a text that is encoded twice or cut off on its
  // way. The approver must read exactly this string.
  const reason = '50% & "事假"'

  await signIn(teacher, '/pages/leave/apply')
  for (const moment of ['开始时间', '结束时间']) {
    await top.getByText(`请选择${moment}`).click()
    await page.getByRole('button', { name: '确认', exact: true }).click()
  }
  await top.getByPlaceholder('请输入请假事由').fill(reason)
  // The wait starts before the click, because the chooser may open before a later wait could
  // notice it.
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加相关证件' }).click()
  await (await chooser).setFiles(photo)
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await arrive(page, '/pages/leave/list')
  // Read only after the list has opened, when the leave is filed and is the last instance. Its id
  // lets the principal and the teacher open the very same approval.
  const { in_id } = school.school.workflow.instances.at(-1)!

  await signIn(head)
  const mine = top.getByRole('navigation', { name: '主导航' }).getByRole('button', { name: '我的' })
  await expect(mine.locator('.dot')).toBeVisible()
  await mine.click()
  await top.getByText('审批列表').click()
  await top.getByText('叶轻舟的请假申请').click()
  await expect(top.getByText(reason)).toBeVisible()
  await expect(top.getByRole('button', { name: '查看图片1' })).toBeVisible()
  await top.getByRole('button', { name: '同意' }).click()
  await top.getByText('点击签订签名').click()
  await draw(page)
  // This choice is what makes the signature reappear for the next request below.
  await top.getByText('下次同意时继续使用此签名').click()
  await top.getByRole('button', { name: '确认提交' }).click()
  await expect(top.getByText('已同意')).toBeVisible()
  await expect(top.getByRole('list').getByRole('img', { name: '签名' })).toBeVisible()

  // The next approval offers the signature again.
  await page.goBack()
  await top.getByText('林青禾的请假申请').click()
  await arrive(page, '/pages/workflow/index')
  await top.getByRole('button', { name: '同意' }).click()
  await expect(top.getByText('重新签名')).toBeVisible()

  await signIn(principal, `/pages/workflow/index?in_id=${in_id}`)
  await top.getByRole('button', { name: '驳回' }).click()
  await top.getByPlaceholder('请输入拒绝原因').fill('当天有公开课')
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await expect(top.getByText('已驳回')).toBeVisible()

  await signIn(teacher, `/pages/workflow/index?in_id=${in_id}`)
  await expect(top.getByText('当天有公开课')).toBeVisible()
  // The applicant may read the outcome but is offered no decision.
  await expect(top.getByRole('button', { name: '同意' })).toHaveCount(0)
})

test('a leave is agreed, and its second half is taken back', async ({ page, top, signIn, school }) => {
  const { workflow, staff } = school.school
  // Counted from the day of the run, so the leave lies ahead whenever the test is started.
  const day = dayjs().add(3, 'day').format('YYYY-MM-DD')
  const form = {
    flow_type: 15,
    type: '事假',
    unit: 2,
    time_num: 1,
    leave_start: `${day} 上午`,
    leave_end: `${day} 下午`,
    leave_desc: '体检',
  }
  // The first approval is entered as already given, with its signature, so the principal can
  // decide at once.
  workflow.example(asApplicant(staff.byPhone(teacher)!), form, 1, { state: 1, form_data: { sign: 'a.png' } })

  await signIn(principal, '/pages/workflow/list')
  const card = top.getByRole('article').filter({ hasText: '叶轻舟的请假申请' })
  await card.getByRole('button', { name: '同意' }).click()
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await expect(card).toHaveCount(0)

  await signIn(teacher, '/pages/leave/list')
  await top.getByRole('article').filter({ hasText: '体检' }).getByRole('button', { name: '销假' }).click()
  await expect(top.getByText('1天')).toBeVisible()
  // Moving the start from morning to afternoon leaves one half of the day: 1 day becomes 0.5, and
  // the list later shows 13:00 as the start.
  await top.getByText(`${day} 上午`).click()
  await page.getByRole('button', { name: '下午', exact: true }).click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(top.getByText('0.5天')).toBeVisible()
  await top.getByPlaceholder('请输入备注').fill('提前返校')
  await top.getByRole('button', { name: '确认提交' }).click()
  await confirm(page)
  await arrive(page, '/pages/leave/absenceList')
  await expect(top.getByText(`${day} 13:00`)).toBeVisible()
})

test('whoever agrees to ten in a row reaches each time whom they have read', async ({
  page,
  top,
  signIn,
  school,
}) => {
  const { workflow, staff } = school.school
  const day = dayjs().add(3, 'day').format('YYYY-MM-DD')
  const form = {
    flow_type: 15,
    type: '事假',
    unit: 2,
    time_num: 1,
    leave_start: `${day} 上午`,
    leave_end: `${day} 下午`,
  }
  const agreed = { state: 1, form_data: { sign: 'a.png' } }
  // The slice yields up to fifteen leaves, more than the ten to be decided, so that a first card
  // remains throughout the loop.
  for (const colleague of staff.all.slice(5, 20)) workflow.example(asApplicant(colleague), form, 1, agreed)
  await signIn(principal, '/pages/workflow/list')
  const cards = top.getByRole('article')
  await cards.first().waitFor()
  await answerLate(page)

  const sheet = page.getByRole('dialog', { name: '审批同意操作' })
  /** Reads the first card and taps its button a moment later, wherever that is by then. */
  const tapFirst = () =>
    cards.first().evaluate(async (card) => {
      // All of this runs inside the page. The position is measured first and used 150 milliseconds
      // later, so the click lands on whatever has moved there meanwhile, as a finger's would; a
      // locator's tap would follow the button instead.
      const button = [...card.querySelectorAll('button')].find((one) => one.textContent === '同意')!
      const { x, y } = button.getBoundingClientRect()
      await new Promise((later) => setTimeout(later, 150))
      // A button without a layout box reports 0 for x, and a body marked as working is still busy.
      // Both cases return undefined, and the loop tries again.
      if (!x || document.body.matches('.working')) return
      // Ten pixels right and down from the corner lie inside the button rather than on its edge.
      document.elementFromPoint(x + 10, y + 10)?.dispatchEvent(new MouseEvent('click', { bubbles: true }))
      // The tap counts only if it set the page working. The name is what precedes the fixed words:
      // 叶轻舟的请假申请 yields 叶轻舟.
      return document.body.matches('.working') && /\S+(?=的请假申请)/.exec(card.textContent)![0]
    })
  // Only completed approvals are counted, so a tap that was not taken costs a round but no
  // decision. Nothing but the test's timeout limits the attempts.
  for (let decided = 0; decided < 10;) {
    const name = await tapFirst()
    // Rows that have just moved take no tap: whoever looks again taps again.
    if (!name) continue
    // The heart of the test: the sheet must name the person read from the card, not the one whose
    // row slid into its place.
    await expect(sheet).toContainText(name)
    await sheet.getByRole('button', { name: '确认提交' }).tap()
    await confirm(page)
    // The sheet has to be gone before the next card is read, or it could receive the next tap.
    await expect(sheet).toBeHidden()
    decided++
  }
})

test('an approver chooses who takes over the assets, and finds the form as it was', async ({
  page,
  top,
  signIn,
}) => {
  await signIn(head, '/pages/workflow/list')
  await top.getByPlaceholder('搜索姓名/审批名称').fill('叶望舒')
  await top.getByText('叶望舒的离职申请').click()
  await arrive(page, '/pages/workflow/index')
  await top.getByRole('button', { name: '同意' }).click()
  // Entered before leaving for the handover, so that the check after the return shows whether the
  // form kept its content.
  await top.getByPlaceholder('请输入审批意见').fill('已核对')
  await top.getByText('点击申请资产交接清单').click()
  await top.getByText('请选择接收人').first().click()
  await page.getByText('江晚晴-13800000002').click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  // This button belongs to the handover page and leads back to the approval; the second one of the
  // same name submits the approval itself.
  await top.getByRole('button', { name: '确认提交' }).click()
  await arrive(page, '/pages/workflow/index')
  await expect(top.getByPlaceholder('请输入审批意见')).toHaveValue('已核对')
  await top.getByRole('button', { name: '确认提交' }).click()

  const handover = top.locator('.field').filter({ hasText: '资产交接' })
  await handover.getByRole('button', { name: '查看' }).click()
  await arrive(page, '/pages/workflow/assetReturn')
  await expect(top.getByText('江晚晴-13800000002')).toBeVisible()
  // Opened from the finished approval, the handover can be read but not submitted again.
  await expect(top.getByRole('button', { name: '确认提交' })).toHaveCount(0)
})

test.describe('a punch forgotten last week', () => {
  test.use({ clock: '2026-12-22 12:00' })

  test('is asked for from the calendar, and once both agree the day is in order', async ({
    page,
    top,
    signIn,
    school,
    bothAgree,
  }) => {
    const { attendance, staff } = school.school
    // The latest earlier day with a morning punch but no evening one. Dates in year-month-day form
    // sort as plain strings, so the comparison needs no parsing.
    const missed = attendance
      .month(staff.byPhone(teacher)!, '2026-12')
      .filter(({ date, up, below }) => date < '2026-12-22' && up && !below)
      .at(-1)!
    // The calendar shows days without a leading zero: '07' becomes 7 and then '7'. The exact match
    // keeps 7 from also finding 17.
    const day = top.getByRole('button', { name: String(Number(missed.date.slice(8))), exact: true })
    // Used before the request and after its approval. Signing in again loads the calendar afresh,
    // and it must be unfolded before a day of an earlier week can be tapped.
    async function openDay() {
      await signIn(teacher, '/pages/worklog/index')
      await top.getByLabel('展开').tap()
      await day.tap()
    }

    await openDay()
    await expect(day).toHaveAttribute('data-state', '1')
    await top.getByText('处理异常').tap()
    await top.getByText('提交补卡申请').tap()
    await top.getByPlaceholder('请填写补卡事由').fill('忘记打卡 & "加班" 100%')
    await top.getByRole('button', { name: '提交', exact: true }).tap()
    await confirm(page)
    await arrive(page, '/pages/worklog/punchList')

    // The reason doubles as the key by which both approvers find this request.
    await bothAgree('忘记打卡 & "加班" 100%')

    await openDay()
    await expect(top.getByText('正常（17:30）')).toBeVisible()
    // The state that marked the day before the request must be gone, in addition to the evening
    // punch being shown as normal.
    await expect(day).not.toHaveAttribute('data-state', '1')
  })
})
