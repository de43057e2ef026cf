import { expect, test } from './support'
import { head } from '../support/people'

const lists = [
  { address: '/pages/homeWork/homeWork', filter: /^我的/, role: 'tab', gone: '云木槿' },
  { address: '/pages/class/adjustList', filter: /审核通过$/, role: 'button', gone: '审核拒绝' },
] as const
for (const { address, filter, role, gone } of lists)
  test(`filters stay over their list, and another one begins with its first record: ${address}`, async ({
    signIn,
    top,
  }) => {
    await signIn(head, address)
    const cards = top.locator('.card')
    await expect(cards.nth(9)).toBeAttached()
    await top.locator('.page-body').evaluate((body) => body.scrollTo(0, 900))
    const chosen = top.getByRole(role, { name: filter }).first()
    await expect(chosen).toBeInViewport({ ratio: 1 })
    await chosen.tap()
    await expect(cards.filter({ hasText: gone })).toHaveCount(0)
    const bottom = async () => {
      const { y, height } = (await chosen.boundingBox())!
      return y + height
    }
    await expect.poll(async () => (await cards.first().boundingBox())!.y).toBeGreaterThan(await bottom())
  })
