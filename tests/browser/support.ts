import { test as base, expect, type Locator, type Page } from '@playwright/test'
import { createSchool, type LocalSchool } from '../../services/index.ts'
import { serveSchool } from '../../services/server.ts'
import { setClock, usualTime } from '../support/clock'
import { head, principal } from '../support/people'
import { signedIn } from '../support/signIn'

interface Fixtures {
  /** When the test begins, for phone and school: `test.use({ clock: '2026-12-22 08:05' })`. */
  clock: string
  /** Moves both clocks during the test; they go on from there. */
  setClock: (to: string) => Promise<void>
  /** The school behind the app, for this test alone: `school.next(path, 'drop')`, `school.sent(path)` … */
  school: LocalSchool
  /** Serves the app and its school; a test may close it. */
  server: Awaited<ReturnType<typeof serveSchool>>
  /** Opens the app on a page, signed in with this phone number. */
  signIn: (phone: string, address?: string) => Promise<void>
  /** The page on screen; those below it stay in the document. Toasts and dialogs lie beside it: look in `page`. */
  top: Locator
  /** Has the newest application agreed by the head of the department and the principal, who both read this text. */
  bothAgree: (text: string) => Promise<void>
}

/** A test on a phone. A script error or a call that the school cannot answer fails it. */
export const test = base.extend<Fixtures>({
  clock: [usualTime, { option: true }],

  school: async ({ clock }, use) => {
    setClock(clock)
    await use(createSchool())
    setClock()
  },

  server: async ({ school }, use) => {
    const server = await serveSchool(school, { dist: process.env.APP_BUILD! })
    await use(server)
    await server.close()
  },
  baseURL: ({ server }, use) => use(server.url),

  page: async ({ page, school, clock }, use) => {
    await setClocks(page, clock)
    const faults: string[] = []
    const note = (fault: string) => faults.push(`${new URL(page.url()).hash} ${fault}`)
    page.on('pageerror', (error) => note(error.stack ?? error.message))
    page.on('console', (message) => {
      if (message.type() === 'error' && !isPlanned(message.text()))
        note(`${message.text()} ${message.location().url}`)
    })
    await use(page)
    expect([...faults, ...school.unanswered]).toEqual([])
  },

  setClock: async ({ page }, use) => use((to) => setClocks(page, to)),

  signIn: async ({ page, baseURL, school }, use) =>
    use(async (phone, address = '/pages/index/index') => {
      const { origin } = new URL(baseURL!)
      const values = Object.entries(await signedIn(phone, origin, school.fetch))
      const localStorage = values.map(([name, value]) => ({ name, value: JSON.stringify(value) ?? 'null' }))
      // An app that is open would follow, as it does when another tab signs in.
      await page.goto('about:blank')
      await page.context().setStorageState({ cookies: [], origins: [{ origin, localStorage }] })
      await page.goto(`./#${address}`)
    }),

  top: async ({ page }, use) => use(page.locator('.page:not(.covered)')),

  bothAgree: async ({ page, top, school, signIn }, use) =>
    use(async (text) => {
      const { in_id } = school.school.workflow.instances.at(-1)!
      for (const approver of [head, principal]) {
        await signIn(approver, `/pages/workflow/index?in_id=${in_id}`)
        await expect(top.getByText(text)).toBeVisible()
        await top.getByRole('button', { name: '同意' }).tap()
        if (approver === head) {
          await top.getByText('点击签订签名').tap()
          await draw(page)
        }
        await top.getByRole('button', { name: '确认提交' }).tap()
        if (approver === principal) await confirm(page)
        await expect(top.getByRole('button', { name: '同意' })).toHaveCount(0)
      }
    }),
})

/** The browser counts on from the moment of the call, which has to be a true one. */
async function setClocks(page: Page, to: string) {
  setClock()
  await page.clock.setSystemTime(Date.parse(to))
  setClock(to)
}

/** The browser's own notes on dropped calls and refused tokens: the app has to deal with both. */
const isPlanned = (text: string) => /^Failed to load resource: (net::|.* 401 )/.test(text)

/** From now on the school answers after 0.2 to 1.5 seconds, not always in the order in which it was asked. */
export async function answerLate(page: Page) {
  let calls = 0
  await page.route('**/services/**', async (route) => {
    await new Promise((late) => setTimeout(late, 200 + ((calls++ * 700) % 1301)))
    await route.fallback()
  })
}

/** Waits until this page shows. */
export const arrive = (page: Page, path: string) =>
  expect(page.locator('.page:not(.covered)')).toHaveAttribute('data-page', path)

export const confirm = (page: Page) => page.getByRole('button', { name: '确定', exact: true }).click()

/**
 * Two quick taps at one place, the second as soon as the first has brought this. Whatever comes up or settles takes its
 * time meanwhile, so that the second tap is a quick one on a busy machine, too.
 */
export async function tapTwice(target: Locator, brought: Locator) {
  const page = target.page()
  const slowly = 'animation-duration: 3s !important; transition-duration: 3s !important'
  const style = await page.addStyleTag({ content: `*, ::before, ::after { ${slowly} }` })
  await target.tap({ trial: true })
  const { x, y } = (await target.boundingBox())!
  await page.touchscreen.tap(x + 5, y + 5)
  await expect(brought).toBeVisible()
  await page.touchscreen.tap(x + 5, y + 5)
  await style.evaluate((element: HTMLElement) => element.remove())
}

/** Turns a wheel to one of its options with the arrow keys: only the nearest ones show and can be tapped. */
export async function turnTo(option: Locator) {
  // The sheet takes the focus as soon as it stands.
  await expect(option.page().locator('.picker h2:focus')).toBeVisible()
  const distance = await option.evaluate((wanted) => {
    const options = [...wanted.parentElement!.children] as HTMLElement[]
    const marked = options.find(({ tabIndex }) => !tabIndex)!
    marked.focus()
    return options.indexOf(wanted as HTMLElement) - options.indexOf(marked)
  })
  for (let turned = 0; turned < Math.abs(distance); turned++)
    await option.page().keyboard.press(distance > 0 ? 'ArrowDown' : 'ArrowUp')
}

/** Signs with a stroke. */
export async function draw(page: Page) {
  const pad = (await page.getByRole('img', { name: '签名区' }).boundingBox())!
  await page.mouse.move(pad.x + 60, pad.y + 60)
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 200, { steps: 5 })
  await page.mouse.up()
  await confirm(page)
}

export { expect }
