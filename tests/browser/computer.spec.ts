import { arrive, confirm, expect, test } from './support'
import { mother, teacher } from '../support/people'

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })

test('with the keyboard alone a leave is filed for the days that stand in the marked line', async ({
  page,
  school,
  top,
  signIn,
}) => {
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const marked = (sheet: typeof top) =>
    sheet.locator('.van-picker-column').evaluateAll((wheels) =>
      wheels.map((wheel) => {
        const { x, y, width, height } = wheel.getBoundingClientRect()
        return document.elementFromPoint(x + width / 2, y + height / 2)!.textContent
      }),
    )

  await signIn(teacher, '/pages/leave/apply')
  await top.getByRole('button', { name: '开始时间' }).focus()
  for (const { row, turns, day } of [
    { row: '开始时间', turns: ['ArrowDown', 'ArrowDown'], day: '24日' },
    { row: '结束时间', turns: ['ArrowDown', 'ArrowDown', 'ArrowUp'], day: '25日' },
  ]) {
    await press('Enter')
    const sheet = top.getByRole('dialog', { name: `请选择${row}` })
    await expect(sheet.getByRole('heading')).toBeFocused()
    await press('Tab', 'Tab', 'Tab', ...turns, 'Tab')
    await expect.poll(() => marked(sheet)).toEqual(['2026年', '12月', day, '下午'])
    await press('Tab', 'Tab', 'Enter')
    await expect(top.getByRole('button', { name: row })).toBeFocused()
    await press('Tab')
  }
  await page.keyboard.type('看病')
  await press('Tab', 'Tab', 'Tab', 'Enter')
  await confirm(page)
  await arrive(page, '/pages/leave/list')
  expect(school.sent('/work/teacherExam/start')[0]!.params).toMatchObject({
    leave_start: '2026-12-24 下午',
    leave_end: '2026-12-25 下午',
    leave_desc: '看病',
  })
})

test('the app is a column; the mouse wheel turns the wheels, and beside the column it moves the page', async ({
  page,
  top,
  signIn,
}) => {
  await signIn(teacher, '/pages/leave/apply')
  await top.getByRole('button', { name: '开始时间' }).click()
  const sheet = top.getByRole('dialog', { name: '请选择开始时间' })
  await expect(sheet.getByRole('heading')).toBeFocused()
  const { x, width } = (await sheet.boundingBox())!
  expect([x, width]).toEqual([320, 640])

  await sheet.getByRole('button', { name: '22日' }).hover()
  const roll = async (...steps: number[]) => {
    for (const step of steps) await page.mouse.wheel(0, step)
  }
  await roll(100, 100, 100, -100)
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await expect(top.getByRole('button', { name: '开始时间 2026-12-24' })).toBeVisible()

  const heading = top.getByText('请假类型')
  // The clicks may have moved the page to its end.
  await top.locator('.page-body').evaluate((body) => body.scrollTo(0, 0))
  const { y } = (await heading.boundingBox())!
  await page.mouse.move(100, 400)
  await expect(sheet).toBeHidden()
  await roll(100)
  await expect.poll(async () => (await heading.boundingBox())!.y).toBeLessThan(y)
})

test('a signature holds nothing that its pad did not show', async ({ page, top, signIn }) => {
  await signIn(mother, '/pages/student/stuLeave/addLeave')
  await top.getByText('点击签名').click()
  const pad = page.getByRole('img', { name: '签名区' })
  await pad.hover()
  await page.mouse.down()
  await page.mouse.move(10, 790, { steps: 5 })
  await page.mouse.up()
  const line = await pad.locator('path').evaluate((path: SVGPathElement) => {
    const { x, y, width, height } = path.getBBox()
    return { left: x, right: x + width, bottom: y + height }
  })
  const { width, height } = (await pad.boundingBox())!
  expect(line.left).toBeGreaterThanOrEqual(0)
  expect(line.right).toBeLessThanOrEqual(width)
  expect(line.bottom).toBeLessThanOrEqual(height)
})

for (const hasTouch of [false, true])
  test.describe(hasTouch ? 'where fingers are felt, too,' : 'without a touch screen', () => {
    test.use({ hasTouch })

    test('a mouse turns wheels and pictures', async ({ page, top, signIn }) => {
      const drag = async (byX: number, byY: number) => {
        await page.mouse.down()
        await page.mouse.move(640 + byX, 400 + byY, { steps: 5 })
        await page.mouse.up()
      }

      await signIn(teacher, '/pages/leave/apply')
      await top.getByText('请选择开始时间').click()
      await top.getByRole('dialog').getByRole('button', { name: '22日' }).hover()
      await drag(0, 0)
      await page.getByRole('button', { name: '确认', exact: true }).click()
      await expect(top.getByRole('button', { name: /开始时间 2026-12-(2[3-9]|3)/ })).toBeVisible()

      const buffer = await page.screenshot()
      const chooser = page.waitForEvent('filechooser')
      await top.getByRole('button', { name: '添加相关证件' }).click()
      const names = ['1.png', '2.png', '3.png']
      await (await chooser).setFiles(names.map((name) => ({ name, mimeType: 'image/png', buffer })))
      await top.getByRole('button', { name: '查看1.png' }).click()
      const viewer = page.locator('.van-image-preview')
      await viewer.hover()
      await drag(-600, 0)
      await expect(viewer).toHaveText('2 / 3')
      await page.keyboard.press('ArrowRight')
      await expect(viewer).toHaveText('3 / 3')
      await viewer.click({ button: 'right' })
      await page.keyboard.press('ArrowLeft')
      await expect(viewer).toHaveText('2 / 3')
      await viewer.click()
      await expect(viewer).toBeHidden()

      await top.getByRole('button', { name: '查看3.png' }).press('Enter')
      await expect(viewer).toHaveText('3 / 3')
      await page.keyboard.press('Escape')
      await expect(viewer).toBeHidden()
    })
  })
