import { expect, test, vi } from 'vitest'
import { openPage } from '@/platform/pages'
import { arrive, openApp, settled, visibleText, waitFor } from '../support/app'
import { head, mother } from '../support/people'

test.each([
  [head, '/pages/index/index'],
  [head, '/pages/index/myself'],
  [head, '/pages/entry/index?id=1'],
  [head, '/pages/entry/signature'],
  [head, '/pages/info/applySelect'],
  [head, '/pages/info/applyInfo'],
  [head, '/pages/info/applyStep'],
  [head, '/pages/leave/apply?data=1'],
  [head, '/pages/leave/absenceAdd?data={"id":1}'],
  [head, '/pages/post/numberList'],
  [head, '/pages/post/postChangeList?item={}'],
  [head, '/pages/workflow/list'],
  [head, '/pages/workflow/index?in_id=1'],
  [head, '/pages/workflow/userinfo?id=1'],
  [head, '/pages/worklog/index'],
  [head, '/pages/worklog/monthDetail'],
  [head, '/pages/worklog/applyPunch?items={"date":"2026-12-16"}'],
  [head, '/pages/worklog/workList'],
  [head, '/pages/worklog/workDetail?id=1'],
  [head, '/pages/class/studentDiary/index', '暂无数据'],
  [mother, '/pages/index/indexStuNew'],
  [mother, '/pages/student/schoolRecipe/schoolRecipe'],
  [mother, '/pages/studentContact/index'],
  [mother, '/pages/index/teacherDetail', '暂无数据'],
  [mother, '/pages/index/stuDetail', '暂无数据'],
])('for %s, %s shows answers without data', async (phone, address, text = '') => {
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
  expect(visibleText()).toContain(text)
  expect(errors).not.toHaveBeenCalled()
})
