/*
 * Covers two services of the school, the booking of a car and the announcement of a visitor. Each
 * test enters its data on one side and looks for it on another: the trip passes both approvers
 * before its detail is opened, and the visit is entered without an account and then found by the
 * staff.
 */
import { arrive, confirm, expect, test, turnTo } from './support'
import { head, teacher } from '../support/people'

/**
 * The hash sign joins percent, ampersand and quotes because it would cut off an address if it were
 * not encoded.
 */
const reason = '接送 50% & "评委" #2'

test('a trip with a school car is agreed; its detail leads to the approval', async ({
  page,
  top,
  signIn,
  bothAgree,
}) => {
  async function choose(row: string, option: string) {
    await top.getByText(row).tap()
    await page.getByText(option, { exact: true }).last().tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
  }
  await signIn(teacher, '/pages/index/teacherCommon?id=5430')
  await choose('请选择车辆信息', '中巴车-云A·X2301')
  await choose('请选择车辆类型', '师生活动')
  await top.getByPlaceholder('请填写始发地点').fill('学校东门')
  await top.getByPlaceholder('请填写目的地').fill('体育中心')
  await top.getByText('请输入出访时间').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByText('请输入返回时间').tap()
  // The return is turned to 23 o'clock to lie after the departure, which is confirmed just as the
  // picker offers it.
  await turnTo(page.getByRole('button', { name: '23时' }))
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByPlaceholder('请输入用车事由').fill(reason)
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await expect(top.getByText(reason)).toBeVisible()
  // Here the destination, not the reason, identifies the request for the approvers.
  await bothAgree('体育中心')

  await signIn(teacher, '/pages/vehicle/apply')
  await top.getByRole('tab', { name: '查看数据' }).tap()
  await top.getByText(reason).tap()
  await arrive(page, '/pages/vehicle/applyDetail')
  await expect(top.getByText(reason)).toBeVisible()
  await top.getByText('审批流程').tap()
  await arrive(page, '/pages/workflow/index')
  // One agreement for each of the two approvers.
  await expect(top.getByText('已同意')).toHaveCount(2)
})

test('a visitor without an account enters a visit, sees no other guest, and is seen by the staff', async ({
  page,
  top,
  signIn,
}) => {
  // The teacher's name travels in the address and must arrive in the form already filled in, as
  // checked below.
  await page.goto(`./#/pages/visitor/addVistor?teacher_name=${encodeURIComponent('林之远')}`)
  const visit = { 访客姓名: '谷雨生', 预约人电话: '13800000001', 访客人数: '3', 访客电话: '13712345678' }
  // Each key completes the placeholder of its field, so the labels must match the form's wording
  // exactly.
  for (const [label, text] of Object.entries({ ...visit, 车牌号: '云A12345', 访问事由: reason }))
    await top.getByPlaceholder(`请输入${label}`).fill(text)
  await expect(top.getByPlaceholder('请输入预约老师')).toHaveValue('林之远')
  await top.getByText('请选择预约时间').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await top.getByRole('button', { name: '保存' }).tap()
  await arrive(page, '/pages/visitor/index')
  // Even the visit just saved is not listed for someone without an account; the same page shows it
  // to the staff.
  await expect(top.getByText('暂无数据')).toBeVisible()

  await signIn(head, '/pages/visitor/index')
  await top.getByText('谷雨生-13712345678').tap()
  await expect(top.getByText(reason)).toBeVisible()
})
