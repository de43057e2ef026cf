import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { arrive, openApp, settled, visibleText, waitFor } from '../support/app'

const teacher = '13800000001'
const parent = '13800000003'

test.each([
  [teacher, '/pages/index/index'],
  [teacher, '/pages/index/myself'],
  [teacher, '/pages/entry/index?id=1'],
  [teacher, '/pages/entry/signature'],
  [teacher, '/pages/info/applySelect'],
  [teacher, '/pages/info/applyInfo'],
  [teacher, '/pages/info/applyStep'],
  [teacher, '/pages/leave/apply?data=1'],
  [teacher, '/pages/leave/absenceAdd?data={"id":1}'],
  [teacher, '/pages/post/numberList'],
  [teacher, '/pages/post/postChangeList?item={}'],
  [teacher, '/pages/workflow/list'],
  [teacher, '/pages/workflow/index?in_id=1'],
  [teacher, '/pages/workflow/userinfo?id=1'],
  [teacher, '/pages/worklog/index'],
  [teacher, '/pages/worklog/monthDetail'],
  [teacher, '/pages/worklog/applyPunch?items={"date":"2026-12-16"}'],
  [teacher, '/pages/worklog/workList'],
  [teacher, '/pages/worklog/workDetail?id=1'],
  [parent, '/pages/index/indexStuNew'],
  [parent, '/pages/student/schoolRecipe/schoolRecipe'],
  [parent, '/pages/studentContact/index'],
])('for %s, %s shows answers without data', async (phone, address) => {
  await openApp('/pages/index/about', { as: phone })
  const errors = vi.spyOn(console, 'error')
  const nothing = { code: 200, success: true, message: '', data: null }
  const service = vi.fn(async () => Response.json(nothing))
  vi.stubGlobal('fetch', service)

  void openPage(address)
  await arrive(address.split('?')[0]!)
  await waitFor(() => expect(service).toHaveBeenCalled())
  await Promise.allSettled(service.mock.results.map(({ value }) => value))
  await settled()
  await waitFor(() => expect(visibleText()).not.toContain('加载中'))
  expect(errors).not.toHaveBeenCalled()
})
