/*
 * Drives the app on a wide screen without touch, using keys alone. The base test is extended with
 * `press`, `holdEnter` and `reach`, and the tests chain these: walk to a control with Tab, press a
 * key, see where the focus went. Besides the results on the page they check what the school was
 * sent, so a key that repeats or comes too early shows up as an extra request.
 */
import type { Locator } from '@playwright/test'
import { arrive, expect, test as base } from './support'
import { head, mother, principal } from '../support/people'

interface Keys {
  press: (...keys: string[]) => Promise<void>
  /** Somebody keeps it down a little too long. */
  holdEnter: () => Promise<void>
  /** Goes on with Tab until this has the focus. */
  reach: (control: Locator) => Promise<void>
}
const test = base.extend<Keys>({
  press: ({ page }, use) =>
    use(async (...keys) => {
      // One after the other, as each key may move the focus for the next.
      for (const key of keys) await page.keyboard.press(key)
    }),
  holdEnter: ({ page }, use) =>
    use(async () => {
      // Further downs without an up count as repeats of a held key: one press and two repeats.
      for (let times = 0; times < 3; times++) await page.keyboard.down('Enter')
      await page.keyboard.up('Enter')
    }),
  reach: ({ press }, use) =>
    use(async (control) => {
      // Waits for the control first, so that no Tab is spent on a page that is still loading.
      await expect(control).toBeVisible()
      const isThere = () => control.evaluate((element) => element === document.activeElement)
      // Presses nothing if the focus is already there. The limit of 80 ends the walk when a
      // control cannot be reached, and the check below then fails.
      for (let tabs = 0; tabs < 80 && !(await isThere()); tabs++) await press('Tab')
      await expect(control).toBeFocused()
    }),
})
test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })

test('by keyboard alone one of many applications is rejected, once, and with its reason', async ({
  page,
  top,
  school,
  signIn,
  press,
  holdEnter,
  reach,
}) => {
  const save = '/work/process/example'
  const waiting = top.getByRole('article')
  const sheet = top.getByRole('dialog', { name: '审批驳回操作' })
  const question = page.locator('.van-dialog')

  await signIn(principal, '/pages/workflow/list')
  // Counted from zero: the second application here, the third one further down.
  await reach(waiting.nth(1).getByRole('button', { name: '驳回' }))
  await holdEnter()
  await expect(sheet).toBeVisible()
  // Meant for the button below, it only leads into the sheet.
  await press('Enter', 'Enter', 'Tab', 'Tab')
  await expect(sheet.getByPlaceholder('请输入拒绝原因')).toBeFocused()
  await page.keyboard.type('no room')
  // In a text field the held key writes three line breaks, which the sent remark ends with.
  await holdEnter()
  await press('Tab')
  await holdEnter()
  // The held key has got as far as the question but must not answer it: nothing has been sent yet.
  await expect(question).toBeFocused()
  expect(school.sent(save)).toEqual([])

  // Keeps the answer back until `release`, so the next keys fall into the time when the rejection
  // is still under way.
  const filing = school.hold(save)
  await press('Enter')
  await filing.arrived
  await reach(waiting.nth(2).getByRole('button', { name: '驳回' }))
  await press('Enter', ' ')
  // While one rejection is being filed, the button of another application must not open the sheet.
  await expect(sheet).toBeHidden()
  filing.release()
  await expect(page.getByText('驳回成功')).toBeVisible()
  await expect(sheet).toBeHidden()
  // The list must match in length too, so a second request would fail here.
  expect(school.sent(save).map(({ params }) => params)).toMatchObject([
    { state: 2, remarks: 'no room\n\n\n' },
  ])
})

test('by keyboard alone a homework goes to one class of three', async ({
  page,
  top,
  school,
  signIn,
  press,
  reach,
}) => {
  await signIn(head, '/pages/homeWork/addNow')
  await reach(top.getByPlaceholder('请输入作业内容'))
  await page.keyboard.type('p. 12')
  // All three classes start out ticked; a space on the first and the third leaves the second.
  for (const name of ['一年级1班', '二年级1班']) {
    await reach(top.getByRole('checkbox', { name }))
    await press(' ')
  }
  await reach(top.getByRole('button', { name: '确认提交' }))
  await press('Enter')
  await arrive(page, '/pages/homeWork/success')
  expect(school.school.homeworks.all.at(-1)!.classes.map(({ name }) => name)).toEqual(['一年级2班'])
})

test('by keyboard alone a colleague loses points', async ({ page, top, school, signIn, press, reach }) => {
  await signIn(head, '/pages/assessmentNew/menu/index?themeType=1&systemMenuId=5001')
  // Each control with the key that works it, in the order of the pages. The radio takes a space,
  // and the closing question has the focus itself.
  for (const [control, key] of [
    [top.getByRole('button', { name: '考核评分' }), 'Enter'],
    [top.getByRole('button', { name: '考 核' }).first(), 'Enter'],
    [top.getByRole('checkbox', { name: '江一帆' }), 'Enter'],
    [top.getByRole('button', { name: '下一步' }), 'Enter'],
    [top.getByRole('button', { name: '到岗' }), 'Enter'],
    [top.getByRole('article').filter({ hasText: '早读到岗' }).getByRole('button', { name: '+ 2' }), 'Enter'],
    [top.getByRole('radio', { name: '减分' }), ' '],
    [top.getByRole('button', { name: '提交' }), 'Enter'],
    [page.locator('.van-dialog'), 'Enter'],
  ] as const) {
    await reach(control)
    await press(key)
  }
  await expect(top.getByRole('dialog', { name: '提交审核' })).toBeVisible()
  // Taking away two points is sent as a score of 2 with type 2: the amount stays positive and the
  // type tells the direction.
  expect(school.sent('/teacher/teacherAssessAnother/save')[0]!.params).toMatchObject({
    list: [{ score: 2, type: 2 }],
  })
})

test('what lies over a page keeps the keys, until it closes or another page opens', async ({
  page,
  top,
  signIn,
  press,
  reach,
}) => {
  const viewer = top.getByRole('dialog')
  const heart = viewer.getByRole('button', { name: '收藏' })
  const picture = (name: string) => top.getByRole('button', { name }).first()

  await signIn(mother, '/pages/archives/classDynamic')
  await reach(picture('查看图片1'))
  await press('Enter', 'Tab')
  await expect(heart).toBeFocused()
  // Forward and back again must end on the same button, without slipping to the page below.
  await press('Tab', 'Shift+Tab')
  await expect(heart).toBeFocused()
  await press('Escape')
  await expect(viewer).toBeHidden()
  await press('Tab')
  // One Tab leads to the second picture, so closing has put the focus back on the first.
  await expect(picture('查看图片2')).toBeFocused()

  await press('Enter')
  await expect(viewer).toBeVisible()
  // Leaves the page with the viewer still open; reaching a field of the new page shows that the
  // keys are free again.
  await page.evaluate(() => void (location.hash = '/pages/index/mailbox'))
  await arrive(page, '/pages/index/mailbox')
  await reach(top.getByLabel('内容:'))
})
