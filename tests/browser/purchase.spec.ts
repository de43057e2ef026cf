/*
 * Buys insurance for two children through the two links of the WeChat preview page, then opens the
 * signed letter of each. The head's roster is counted before and after, so the purchases are also
 * seen from the school's side. All of it relies on one school whose data lasts for the whole test.
 */
import { arrive, draw, expect, test } from './support'
import { head } from '../support/people'

test('guardians buy insurance inside WeChat both ways, read the signed letter, and the roster counts their children', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const { insurance, students } = school.school
  const [first] = students.all
  // Children who are already covered are passed over, because they would not raise the count. Both
  // come from the same class, so the same class and grade can be entered for them.
  const [one, other] = students
    .inClass(first!.class.id)
    .filter((student) => !insurance.covering(student).length)
  const count = async (name: string) => {
    await signIn(head, '/pages/insure/info')
    const counter = top.getByRole('button', { name: new RegExp(name) })
    // Takes the first run of digits, so a text such as `本校投保 12` gives 12. Without any digit the
    // result is `NaN`, which fails the comparison at the end.
    return Number(/\d+/.exec((await counter.textContent())!)?.[0])
  }
  const before = await count('本校投保')
  // The guardians start without the head's sign-in.
  await page.evaluate(() => localStorage.clear())

  // `way` is 0 or 1 and picks both the link to follow and the page expected after paying.
  for (const [way, child] of [one!, other!].entries()) {
    await page.goto('./preview/wechat')
    await page.getByRole('link').nth(way).tap()
    await top.getByPlaceholder(/学生姓名/).fill(child.name)
    // Two fields match this placeholder: the first is for the child, the last for the guardian.
    await top
      .getByPlaceholder(/身份证号/)
      .first()
      .fill(child.id_card_number)
    await top.getByPlaceholder(/班级/).fill('1班')
    // These characters would break an address that is not encoded, or turn bold if taken as
    // markup. The letter must show them unchanged.
    await top.getByPlaceholder(/家长姓名/).fill('沈 50% & "<b>x</b>" #1?')
    await top
      .getByPlaceholder(/身份证号/)
      .last()
      .fill('99000019900207002X')
    await top.getByPlaceholder(/电话/).fill('13912345678')
    await top.getByText(/^请选择年级/).tap()
    await page.getByRole('radio', { name: '一年级', exact: true }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
    await top.getByRole('button', { name: '下一步' }).tap()

    await top.getByText('《致家长的一封信》').tap()
    await top.getByRole('button', { name: '签名', exact: true }).tap()
    await draw(page)
    await top.getByRole('button', { name: '确定提交' }).tap()
    await expect(top.getByRole('checkbox')).toBeChecked()

    // The payment is cancelled once, and the same form must still allow a second attempt.
    await top.getByRole('button', { name: '确认交费' }).tap()
    await page.getByRole('button', { name: '取消', exact: true }).click()
    await expect(page.getByText('取消支付')).toBeVisible()
    await top.getByRole('button', { name: '确认交费' }).tap()
    await page.getByRole('button', { name: '支付', exact: true }).click()
    await arrive(page, way ? '/pages/insure/collection2/info2' : '/pages/insure/collection/infoKind')
    await expect(top.getByPlaceholder(/学生姓名/)).toHaveValue('')

    await top.getByPlaceholder(/学生姓名/).fill(child.name)
    await top
      .getByPlaceholder(/身份证号/)
      .first()
      .fill(child.id_card_number)
    await top.getByPlaceholder(/班级/).focus()
    await page.getByRole('button', { name: '查看' }).click()
    await expect(top.getByText('尊敬的沈 50% & "<b>x</b>" #1?：')).toBeVisible()
    const signature = top.getByAltText('签名')
    // A picture that has not loaded, or cannot load, has a natural width of 0 even though its
    // element is visible.
    await expect
      .poll(() => signature.evaluate((image: HTMLImageElement) => image.naturalWidth))
      .toBeGreaterThan(0)
  }
  // Exactly two more, so the cancelled attempts have added nothing.
  expect(await count('本校投保')).toBe(before + 2)
})
