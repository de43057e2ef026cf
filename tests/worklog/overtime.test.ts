import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  choose,
  openApp,
  page,
  path,
  put,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  type,
} from '../support/app'
import { head, teacher } from '../support/people'

const start = '/work/teacherExam/start'
const levels = '/api/teacherInfo/department_list'

const hoursField = () => page().getByPlaceholderText('请填写加班时长') as HTMLInputElement
async function submit() {
  await tap('确认提交')
  await tap('确定')
}
async function openForm() {
  setClock('2026-12-22 18:00')
  await openApp('/pages/worklog/apply', { as: teacher })
  await tap('加班')
  await arrive('/pages/worklog/applyWork')
}

test('overtime with colleagues: its hours are counted, changed once, filed and found in the list', async () => {
  put({ hourNumber: '9' })
  await openForm()
  expect(hoursField().value).toBe('')
  await choose('结束时间', '20时', '30分')
  await sees('请选择开始时间')
  await choose('开始时间', '18时', '00分')
  await expect.poll(() => hoursField().value).toBe('2.50')

  await tap('查看时长明细')
  await sees(/12月22日 18:00 至 12月22日 20:30/)
  await tap('修改总时长')
  await type('请填写加班时长', '5')
  await sees('共加班5小时')
  await pressBack()
  await sees('共加班2.50小时')
  await tap('修改总时长')
  await type('请填写加班时长', '3')
  await tap('确认')
  await sees('手动计算')
  await pressBack()
  await arrive('/pages/worklog/applyWork')
  await expect.poll(() => hoursField().value).toBe('3')

  // The same end changes nothing, another one counts anew.
  await choose('结束时间')
  await seesNot('确认')
  expect(hoursField().value).toBe('3')
  await choose('结束时间', '21时', '00分')
  await expect.poll(() => hoursField().value).toBe('3.00')
  await tap('查看时长明细')
  await arrive('/pages/worklog/hourDetail')
  await pressBack()
  await expect.poll(() => hoursField().value).toBe('3.00')
  expect(storage.get('hourNumber')).toBeUndefined()

  await tap('成员')
  await tap(/^教务处/)
  await tap('全部')
  await expect.poll(() => school.sent(levels).at(-1)!.params).toEqual({ dept_id: '0' })
  for (const department of ['教务处', '语文组']) await tap(new RegExp(`^${department}`))
  await tap('林之远')
  await tap('确认')
  await type('请填写加班事由', '50% & "考务"')
  await submit()
  await arrive('/pages/worklog/workList')
  const { teacher_id } = school.school.staff.byPhone(teacher)!
  expect(school.sent(start).map(({ params }) => params)).toEqual([
    {
      flow_type: 25,
      school_id: 86,
      teacher_id,
      start_time: '2026-12-22 18:00',
      end_time: '2026-12-22 21:00',
      content: '50% & "考务"',
      duration: '3.00',
      member_data: [school.school.staff.byPhone(head)!.id],
    },
  ])
  await tap('2026-12-22 21:00')
  await arrive('/pages/worklog/workDetail')
  await sees('林之远')
  await sees('50% & "考务"')
  await tap('审批流程')
  await arrive('/pages/workflow/index')
  await pressBack()
  await arrive('/pages/worklog/workDetail')
})

test('overtime without hours or with its end before its start is not sent; hours typed by hand are', async () => {
  await openForm()
  await tap('确认提交')
  expect(page().getByPlaceholderText('请填写')).toBeTruthy()
  await type('请填写', '布置考场')
  await choose('开始时间', '20时', '00分')
  await choose('结束时间', '19时', '00分')
  await sees('开始时间不能大于结束时间')
  await type('请填写加班时长', '1')
  await tap('确认提交')
  await seesNot('您确定要提交加班申请吗?')
  await choose('结束时间', '20时', '30分')
  await type('请填写加班时长', '')
  await tap('确认提交')
  await sees('请填写加班时长')
  await type('请填写加班时长', '0.75')
  school.next(start, { refuse: '本月加班已达上限' })
  await submit()
  await sees('本月加班已达上限')
  expect(path()).toBe('/pages/worklog/applyWork')
  expect(hoursField().value).toBe('0.75')
  await submit()
  await arrive('/pages/worklog/workList')
  expect(school.sent(start).at(-1)!.params).toMatchObject({ duration: '0.75' })
  expect(school.sent(start).at(-1)!.params).not.toHaveProperty('member_data')
})
