/*
 * Takes one student's change of class through the browser, from the request to the new class list.
 * Every picker is filled through one helper, and the clock is set forward between the checks
 * because the request moves on through its two reviews as time passes. The steps build on one
 * another and must keep their order.
 */
import { arrive, confirm, expect, test } from './support'
import { head } from '../support/people'

test.use({ clock: '2026-12-22 08:05' })

test('a student moves to another grade once both reviews have passed', async ({
  page,
  top,
  signIn,
  setClock,
}) => {
  const row = top.locator('.columns', { hasText: '江听雨' })
  async function choose(label: string, ...names: string[]) {
    // The field is found by its label. Each name is then tapped at its last match, since the same
    // words may also stand earlier in the page.
    await top.locator('.van-field', { has: page.locator('label', { hasText: label }) }).tap()
    for (const name of names) await page.getByText(name, { exact: true }).last().tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
  }

  await signIn(head, '/pages/index/indexTeaStu')
  await top.getByText('班级学生').tap()
  await row.getByText('调整').tap()
  await expect(top.getByText('江听雨')).toBeVisible()
  await choose('调整类型', '信息')
  await choose('修改类型', '级部班级')
  await choose('级部', '小学二年级')
  await choose('班级', '二年级1班')
  await top.getByText('确认提交').tap()
  await confirm(page)
  await arrive(page, '/pages/class/adjustList')

  const request = top.getByRole('button', { name: '江听雨' }).first()
  await expect(request).toContainText('待初审')
  // Forty seconds after the start the request waits for its second review, and at eighty seconds
  // it has passed.
  await setClock('2026-12-22 08:05:40')
  await top.getByText('待复审').first().tap()
  await expect(request).toContainText('待复审')
  await setClock('2026-12-22 08:06:20')
  await request.tap()
  await expect(top.getByText('审核通过')).toBeVisible()
  await expect(top.locator('.change')).toContainText('二年级1班')

  await page.goBack()
  await arrive(page, '/pages/class/adjustList')
  await page.goBack()
  await expect(top.getByText('石青禾')).toBeVisible()
  // The locator is evaluated anew on each use: the student is gone from the old class here and
  // appears once after the new class is chosen.
  await expect(row).toHaveCount(0)
  await choose('选择班级', '二年级1班')
  await expect(row).toHaveCount(1)
})
