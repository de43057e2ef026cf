/*
 * Checks how questions, notices and toasts share the screen with the pages. The promises of ask
 * and notice are kept in variables while pages open and close, and are awaited once the test has
 * done what should settle them: true after the confirming tap, false when a question loses its
 * page or a notice no longer holds. How long a toast shows is measured on a faked clock.
 */
import { closeToast } from 'vant'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { ask, notice, toast } from '@/platform/dialogs'
import { openPage, pressBack, relaunch } from '@/platform/pages'
import { arrive, openApp, page, sees, seesNot, tap, waitFor } from '../support/app'
import { teacher } from '../support/people'

const [list, form] = ['/pages/leave/list', '/pages/leave/apply']

test.each([
  ['another page opens', () => openPage(list)],
  ['it closes', () => relaunch(list)],
])('a question is cancelled when its page no longer shows: %s', async (_, leave) => {
  await openApp(form, { as: teacher })
  const answer = ask('请假提示', '您确定要提交请假申请吗?', { cancel: false })
  await sees('请假提示')
  await leave()
  expect(await answer).toBe(false)
  await seesNot('请假提示')
})

test('a notice belongs to no page: it waits for open questions, stays, and comes back', async () => {
  await openApp(form, { as: teacher })
  const question = ask('请假提示')
  const told = notice('发现新版本')
  await seesNot('发现新版本')
  await tap('确定')
  expect(await question).toBe(true)
  await sees('发现新版本')
  await openPage(list)
  await arrive(list)
  await sees('发现新版本')
  // A question asked later hides the notice again; going back cancels the question, and the notice
  // returns with its promise still open.
  const next = ask('提示')
  await seesNot('发现新版本')
  await pressBack()
  expect(await next).toBe(false)
  await sees('发现新版本')
  await tap('确定')
  expect(await told).toBe(true)
})

test('a notice takes nobody away from what they are typing', async () => {
  await openApp('/pages/index/changeModal', { as: teacher })
  const field = await waitFor(() => page().getByPlaceholderText('请输入新手机号'))
  field.focus()
  let isTrue = true
  // Both wait while the field has focus. The second stops being true before the blur, so it
  // settles as false without a tap.
  const [told, outdated] = [notice('发现新版本'), notice('新的审批', '', { stands: () => isTrue })]
  await new Promise((later) => setTimeout(later, 400))
  await seesNot('发现新版本')
  isTrue = false
  field.blur()
  expect(await outdated).toBe(false)
  await sees('发现新版本')
  await tap('确定')
  expect(await told).toBe(true)
})

test('a short text stays as long as it takes to read it', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const shows = () => !!document.querySelector('.van-toast:not([style*="none"])')
  const timeOf = async (text: string) => {
    toast(text)
    await nextTick()
    let seconds = 0
    // Each round moves the faked clock by 100 ms until the toast is hidden, so the result is
    // counted in tenths of a second.
    for (; shows(); seconds += 0.1) await vi.advanceTimersByTimeAsync(100)
    return seconds
  }
  const short = await timeOf('提交成功')
  const long = await timeOf('第一报告厅在2026-12-25 14:00至2026-12-25 16:00已被江晚晴预约，请另选')
  expect(long - short).toBeGreaterThan(2)
  // Said again while it still shows, it takes as long as the first time.
  toast('提交成功')
  await nextTick()
  await vi.advanceTimersByTimeAsync(1500)
  expect(await timeOf('提交成功')).toBeCloseTo(short, 0)
  vi.useRealTimers()
  closeToast(true)
})
