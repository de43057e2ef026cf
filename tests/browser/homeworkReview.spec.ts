/*
 * Plays both sides of a homework correction against the in-process school, then checks that quick
 * work through a list hits the right child. The tests take records straight from
 * `school.school.homeworks` and look at the same objects after the pages have acted, so a change
 * made in the browser shows on them. Locators such as `card` are looked up anew at each use and
 * therefore outlive a change of user. The second half runs one scenario for two buttons and pairs
 * the child aimed at with the child named in the request.
 */
import { answerLate, arrive, expect, test } from './support'
import { head, mother } from '../support/people'

test('a teacher draws on a picture and asks for a revision; what the family adds is marked and passed', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const { submissions } = school.school.homeworks
  // The child may have several submissions; the last one decides which homework both users open.
  const submission = submissions.filter(({ student }) => student.name === '白小鹿').at(-1)!
  const detail = `/pages/homeWork/workInfo?id=${submission.homework.id}`
  const card = top.getByRole('article').filter({ has: page.getByText('白小鹿', { exact: true }) })

  await signIn(head, detail)
  await card.getByRole('button', { name: '批改', exact: true }).tap()
  await card.getByRole('button', { name: '批改图片1' }).tap()
  await arrive(page, '/pages/homeWork/correction')
  const frame = top.frameLocator('iframe')
  await expect(frame.getByText('白小鹿')).toBeVisible()
  // The box is measured from the main window even for an element inside the frame, so `page.mouse`
  // can use it without adding an offset.
  const paper = (await frame.getByLabel('批改区').boundingBox())!
  await page.mouse.move(paper.x + 60, paper.y + 60)
  await page.mouse.down()
  // Four steps give the canvas moves between press and release; a single jump would leave it
  // hardly a stroke to record.
  await page.mouse.move(paper.x + 200, paper.y + 160, { steps: 4 })
  await page.mouse.up()
  await frame.getByRole('button', { name: '保存' }).tap()
  await arrive(page, '/pages/homeWork/workInfo')
  // Polled because the record may change a little after the page has. One drawn picture gives one
  // entry.
  await expect.poll(() => submission.correct?.content).toHaveLength(1)

  await card.getByRole('button', { name: '点评与评优' }).tap()
  await top.getByText('需要订正', { exact: true }).tap()
  await top.getByRole('tab', { name: 'B+', exact: true }).tap()
  await top.getByRole('button', { name: '确定' }).tap()
  await expect(card.getByText('B+')).toBeVisible()

  await signIn(mother, `/pages/stuHomeWork/workInfo?id=${submission.homework.id}`)
  await expect(top.getByText('批改内容')).toBeVisible()
  await top.getByRole('button', { name: '订正作业' }).tap()
  // Start waiting before the tap, or the chooser could open before anybody listens for it.
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加图片' }).tap()
  await (
    await chooser
  ).setFiles({
    name: '订正.png',
    mimeType: 'image/png',
    buffer: await page.screenshot(),
  })
  await top.getByRole('button', { name: '确认修改' }).tap()
  await arrive(page, '/pages/stuHomeWork/success')

  await signIn(head, detail)
  await expect(card.getByText('new', { exact: true })).toBeVisible()
  await card.getByRole('button', { name: '订正通过' }).tap()
  // A passed submission leaves the list, and this waits for it; the plain check below does not
  // retry.
  await expect(card).toHaveCount(0)
  expect(submission.revisal_state).toBe(3)
})

test.describe('ten in a row, while answers are late', () => {
  for (const [filter, action, call, isSheet] of [
    ['未批', '点评与评优', '/teacherHomework/remark_on', true],
    ['已订', '订正通过', '/teacherHomeworkData/update', false],
  ] as const) {
    test(`${action}: each tap reaches the child at whom it aims`, async ({ page, top, school, signIn }) => {
      const { submissions } = school.school.homeworks
      const { homework } = submissions[0]!
      // Puts all submissions of this homework into the same state, so that both filters have
      // children to show. The loop below needs at least ten of them, or it runs until the test
      // times out.
      for (const one of submissions.filter((other) => other.homework === homework))
        Object.assign(one, { correct: null, status: 2, revisal_state: 1 })
      await answerLate(page)
      // Shared by the loop, which sets it just before a tap, and the listener, which reads it when
      // the request goes out.
      let meant = ''
      const reached: [meant: string, child: string][] = []
      page.on('request', (request) => {
        if (!request.url().endsWith(call)) return
        const { student } = submissions.find(({ id }) => id === request.postDataJSON().id)!
        reached.push([meant, student.name])
      })

      await signIn(head, `/pages/homeWork/workInfo?id=${homework.id}`)
      await top.getByRole('button', { name: filter }).tap()
      const first = top.getByRole('article').first()
      const send = top.getByRole('button', { name: '确定' })
      while (reached.length < 10) {
        await expect(page.locator('.working')).toHaveCount(0)
        // Finds the child and the middle of the button in one step inside the page, so both belong
        // to the same card. A button at x 280 that is 80 wide is aimed at 320.
        const aim = await first.evaluate((card, text) => {
          const button = [...card.querySelectorAll('button')].find((one) => one.textContent!.trim() === text)!
          button.scrollIntoView({ block: 'center' })
          const { x, y, width, height } = button.getBoundingClientRect()
          return { child: card.querySelector('strong')!.textContent!, x: x + width / 2, y: y + height / 2 }
        }, action)
        // A finger takes its time.
        await page.waitForTimeout(200)
        meant = aim.child
        // A bare tap on a point, without the checks of a locator: should the list have moved
        // meanwhile, it lands on whatever is there now.
        await page.touchscreen.tap(aim.x, aim.y)
        // If the tap has opened no sheet, the failure is swallowed and the loop aims again.
        if (isSheet) await send.tap({ timeout: 1000 }).catch(() => {})
      }
      expect(reached.map(([, child]) => child)).toEqual(reached.map(([child]) => child))
      // No child may be reached twice, which would mean that a card already dealt with was still
      // first.
      expect(new Set(reached.map(([child]) => child)).size).toBe(reached.length)
    })
  }
})
