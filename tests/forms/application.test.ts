/*
 * Follows an application from the question to the user, through the request that files it, to the
 * step after it. The tests call startApplication directly and answer its dialogs by tapping,
 * except the last, which files from a real page. What was filed is read from the requests the
 * school received.
 */
import { expect, test, vi } from 'vitest'
import { startApplication } from '@/common/use/startApplication'
import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'
import { arrive, openApp, openPaths, school, screen, sees, seesNot, tap, type, waitFor } from '../support/app'
import { teacher } from '../support/people'

const start = '/work/teacherExam/start'
const leave = {
  flow_type: 15 as const,
  question: ['请假提示', '您确定要提交请假申请吗?'] as [string, string],
}
const fields = {
  time_num: 1,
  leave_start: '2030-01-07 上午',
  leave_end: '2030-01-07 下午',
  leave_desc: '家事',
}

test('nothing more is filed until the page that follows is open; then it is said', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  // The promise stays open until arrived is called, like a page that is still loading. Its
  // executor first runs when then is called, after arrived has been declared.
  const then = vi.fn(() => new Promise<void>((resolve) => (arrived = resolve)))
  let arrived = () => {}
  const file = () => startApplication({ ...leave, form: fields, then })
  const first = file()
  await tap('确定')
  await waitFor(() => expect(then).toHaveBeenCalledWith({ in_id: expect.anything() }))
  // The first call is still waiting for then, so this one ends without a second request.
  await file()
  await sees('提交中 请稍等...')
  expect(school.sent(start)).toHaveLength(1)
  arrived()
  await first
  await sees('提交成功')
})

test.each([
  { said: '已通知审批人', shows: '已通知审批人' },
  { said: ({ message }: { message: string }) => `${message}!`, shows: '请等待审批!' },
])('after a success the screen says $shows', async ({ said, shows }) => {
  await openApp('/pages/leave/apply', { as: teacher })
  // The message of this answer is what a function given as said receives: 请等待审批 becomes 请等待审批!.
  school.next(start, { status: 200, body: { code: 200, success: true, message: '请等待审批', data: null } })
  await startApplication({ flow_type: 15, form: fields, said, then: () => {} })
  await sees(shows)
})

test('a form that has to ask or upload does so once, when the user has agreed; without its fields nothing is filed', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  const then = vi.fn()
  // Gives undefined after its toast, which is how a form reports that there is nothing to file.
  const form = vi.fn(async (): Promise<object | undefined> => void toast('车辆已被占用'))
  const file = async (answer: string) => {
    const filed = startApplication({ ...leave, form, then })
    await tap(await screen.findByRole('button', { name: answer }))
    await filed
  }
  await file('取消')
  expect(form).not.toHaveBeenCalled()
  await file('确定')
  await sees('车辆已被占用')
  await seesNot('提交中 请稍等...')
  // One call of form in total shows that the cancelled attempt never reached it.
  expect([form.mock.calls.length, school.sent(start), then.mock.calls]).toEqual([1, [], []])
  form.mockResolvedValueOnce(fields)
  await file('确定')
  expect(school.sent(start)[0]!.params).toMatchObject({ flow_type: 15, ...fields })
  expect(then).toHaveBeenCalledOnce()
})

test('a form inside the page of a module gives way with that page', async () => {
  await openApp('/pages/index/index', { as: teacher })
  await openPage('/pages/index/teacherCommon', { id: 4101 })
  await type('请输入请假事由', '家事')
  for (const row of ['开始时间', '结束时间']) {
    await tap(row)
    await tap('确认')
  }
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/leave/list')
  // The form page is replaced and not covered, so going back leads to the index.
  expect(openPaths()).toEqual(['/pages/index/index', '/pages/leave/list'])
})
