import { expect, test } from 'vitest'
import { ask, notice } from '@/platform/dialogs'
import { openPage, pressBack, relaunch } from '@/platform/pages'
import { arrive, openApp, sees, seesNot, tap } from '../support/app'

const [list, form] = ['/pages/leave/list', '/pages/leave/apply']

test.each([
  ['another page opens', () => openPage(list)],
  ['it closes', () => relaunch(list)],
])('a question is cancelled when its page no longer shows: %s', async (_, leave) => {
  await openApp(form, { as: '13800000005' })
  const answer = ask('请假提示', '您确定要提交请假申请吗?', { cancel: false })
  await sees('请假提示')
  await leave()
  expect(await answer).toBe(false)
  await seesNot('请假提示')
})

test('a notice belongs to no page: it waits for open questions, stays, and comes back', async () => {
  await openApp(form, { as: '13800000005' })
  const question = ask('请假提示')
  const told = notice('发现新版本')
  await seesNot('发现新版本')
  await tap('确定')
  expect(await question).toBe(true)
  await sees('发现新版本')
  await openPage(list)
  await arrive(list)
  await sees('发现新版本')
  const next = ask('提示')
  await seesNot('发现新版本')
  await pressBack()
  expect(await next).toBe(false)
  await tap('确定')
  expect(await told).toBe(true)
})
