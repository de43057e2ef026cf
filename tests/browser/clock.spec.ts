import { arrive, expect, test } from './support'
import { mother } from '../support/people'

// The last hours of a week: a school in another time zone would be in a different one than the phone.
test.use({ clock: '2027-02-28 22:00' })

test('phone and school agree on this week, and later on the next', async ({
  page,
  signIn,
  setClock,
  top,
}) => {
  const recipes = '/pages/student/schoolRecipe/schoolRecipe'
  await signIn(mother, recipes)
  await expect(top.getByText('星期一 (2027-02-22)').first()).toBeVisible()

  await setClock('2027-03-01 06:30')
  await page.reload()
  await arrive(page, recipes)
  await expect(top.getByText('星期一 (2027-03-01)').first()).toBeVisible()
})
