import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import { arrive, choose, openApp, reload, school, sees, tap, type, waitFor } from '../support/app'
import { teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const files = '/work/teacherExam/start'
const shifts = {
  reissue_count: 0,
  date: '2026-12-21',
  is_reissue: 0,
  type_list: [
    { type: 1, type_name: '上班', state_name: '未打卡', up_time: null, time: '08:30' },
    { type: 2, type_name: '下班', state_name: '未打卡', up_time: null, time: '17:30' },
  ],
}
const planShifts = (type_list = shifts.type_list) =>
  school.next('/teacher/teacherPunchRuleData/reissue_fond', { data: { ...shifts, type_list } })
async function enterPunch() {
  await choose('补卡日期', '21日')
  await tap('上班-未打卡')
  await tap('应17:30下班')
  await choose('补卡时间', '18时')
}
async function enterOvertime() {
  await type('请填写加班事由', '布置考场 & "50%"')
  await choose('开始时间', '18时', '00分')
  await choose('结束时间', '20时', '30分')
}

test.each<[string, Form]>([
  [
    'overtime with hours typed by hand',
    {
      as: teacher,
      address: '/pages/worklog/applyWork',
      async fill() {
        await enterOvertime()
        await tap('成员')
        await tap(/^教务处/)
        await tap(/^语文组/)
        await tap('林之远')
        await tap('确认')
        await type('请填写加班时长', '1.5')
      },
      async send() {
        await tap('确认提交')
        await tap('确定')
        await arrive('/pages/worklog/workList')
      },
      files,
    },
  ],
  [
    'the second punch of a day at a time of one’s own',
    {
      as: teacher,
      address: '/pages/worklog/applyPunch',
      async fill() {
        planShifts()
        planShifts()
        await enterPunch()
        await type('请填写补卡事由', '护送学生')
        await type('请填写备注', '见监控')
      },
      async send() {
        await tap('提交')
        await tap('确定')
        await waitFor(() => expect(school.sent(files)).toHaveLength(1))
      },
      files,
    },
  ],
])('%s is filed as it was entered, also when the phone has closed its page', (_, form) =>
  sentAfterReload(form),
)

test('hours confirmed on their own page reach the form, although the phone closed both', async () => {
  await sentAfterReload({
    as: teacher,
    address: '/pages/worklog/applyWork',
    async fill() {
      await enterOvertime()
      await tap('查看时长明细')
      await tap('修改总时长')
      await type('请填写加班时长', '3')
      await tap('确认')
      await sees('手动计算')
    },
    async send() {
      await sees('共加班3小时')
      await pressBack()
      await tap('确认提交')
      await tap('确定')
      await arrive('/pages/worklog/workList')
    },
    files,
  })
  expect(school.sent(files)[0]!.params.duration).toBe('3')
})

test('the time chosen for a punch goes with it once it is no longer open', async () => {
  await openApp('/pages/worklog/applyPunch', { as: teacher })
  planShifts()
  await enterPunch()
  await sees('2026-12-21 18:30')
  planShifts(shifts.type_list.slice(0, 1))
  await reload()
  await sees('上班-未打卡')
  await sees('2026-12-21 08:30')
})
