import { expect, test } from './support'
import { head } from '../support/people'

test('tabs stay over their list, and another tab begins with its first record', async ({ signIn, top }) => {
  await signIn(head, '/pages/homeWork/homeWork')
  const cards = top.locator('.card')
  await expect(cards.nth(9)).toBeAttached()
  await top.locator('.page-body').evaluate((body) => body.scrollTo(0, 900))
  const mine = top.getByRole('tab', { name: '我的' })
  await expect(mine).toBeInViewport({ ratio: 1 })
  await mine.tap()
  await expect(top.getByText('云木槿')).toHaveCount(0)
  const bottom = async () => {
    const { y, height } = (await mine.boundingBox())!
    return y + height
  }
  await expect.poll(async () => (await cards.first().boundingBox())!.y).toBeGreaterThanOrEqual(await bottom())
})
