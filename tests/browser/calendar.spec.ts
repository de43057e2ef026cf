/*
 * Checks that the calendar starts folded to the current week and that a late punch found in the
 * simulated school's records can be reached from it.
 */
import { arrive, expect, test } from './support'
import { teacher } from '../support/people'

test.use({ clock: '2026-12-22 12:00' })

test('the calendar unfolds, and a late punch of last week leads to its detail', async ({
  page,
  school,
  signIn,
  top,
}) => {
  const { staff, attendance } = school.school
  // The cutoff leaves out the current week, so the day found is hidden until the calendar unfolds.
  const late = attendance
    .month(staff.byPhone(teacher)!, '2026-12')
    .filter(({ date, up }) => date < '2026-12-20' && up?.state === 2)
    .at(-1)!
  // Only a leading zero goes: '07' becomes '7', while '10' stays.
  const day = top.getByRole('button', { name: late.date.slice(-2).replace(/^0/, ''), exact: true })

  await signIn(teacher, '/pages/worklog/index')
  await expect(top.getByText('2026-12-22上下班打卡')).toBeVisible()
  await expect(top.getByRole('button', { name: '22', exact: true })).toBeInViewport()
  await expect(day).not.toBeInViewport()
  await top.getByLabel('展开').tap()
  await day.tap()
  await expect(top.getByText(`${late.date}上下班打卡`)).toBeVisible()
  await top.getByText('处理异常').tap()
  await arrive(page, '/pages/worklog/punchDetail')
  await expect(top.getByText(late.date)).toBeVisible()
})
