import { arrive, expect, test } from './support'
import { head, teacher } from '../support/people'

test('a stream opens at its newest notice, and whoever reads older ones keeps the place', async ({
  page,
  top,
  school,
  signIn,
}) => {
  await signIn(teacher, '/pages/index/groupModal')
  await top.getByText('语文教研群').tap()
  const notices = top.getByRole('article')
  await expect(notices).toHaveCount(10)
  await expect(notices.last()).toBeInViewport({ ratio: 1 })

  const area = top.getByRole('main')
  await area.evaluate((main) => main.scrollTo(0, 0))
  await expect(notices).toHaveCount(20)
  await expect(notices.first()).toBeInViewport({ ratio: 1 })

  await area.evaluate((main) => main.scrollTo(0, 700))
  const stream = page.locator('[data-page="/pages/index/groupDetail"] main')
  const place = () => stream.evaluate((main) => main.scrollTop)
  const { groups, staff } = school.school
  const owner = staff.byPhone(head)!
  await top.getByRole('article').nth(9).getByRole('button').tap()
  await expect(top).not.toHaveAttribute('data-page', '/pages/index/groupDetail')
  // The tap may have moved it.
  const before = await place()
  const { id } = groups.write(owner, { group_id: 23001, name: '通知', content: '明天停课' })
  groups.publish(owner, id)
  await page.goBack()
  await arrive(page, '/pages/index/groupDetail')
  await expect(notices).toHaveCount(21)
  expect(await place()).toBe(before)
})
