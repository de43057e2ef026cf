import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { PunchDay, ReissueShift } from '@/common/request/endpoints/worklogApi'
import { timeFault } from '@/pages/worklog/reissueTime'
import { openPage } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  openPaths,
  path,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  visibleText,
  waitFor,
} from '../support/app'
import { teacher } from '../support/people'

const start = '/work/teacherExam/start'
const shiftsPath = '/teacher/teacherPunchRuleData/reissue_fond'
const closed = '当前已提交补卡、假勤审批或已被管理员校准'
const future = '不可选择未来时间'

const windows = {
  up_class_start_time: 3600 * 6.3,
  up_class_end_time: 3600 * 8.3,
  below_class_start_time: 3600 * 16.3,
  below_class_end_time: 3600 * 22,
  below_class_start_time_name: '16:30',
  below_class_end_time_name: '22:00',
}
const late: ReissueShift = { type: 1, type_name: '上班', state_name: '迟到', up_time: '08:47', time: '08:30' }
const early: ReissueShift = {
  type: 2,
  type_name: '下班',
  state_name: '早退',
  up_time: '17:06',
  time: '17:30',
}
const missed: ReissueShift = { ...early, state_name: '未打卡', up_time: null }

test.each<[string, ReissueShift, string, string | undefined]>([
  ['at the end of its window', late, '2026-12-21 08:30', undefined],
  ['before its window', late, '2026-12-21 06:29', '06:30-08:30'],
  ['after its window', late, '2026-12-21 08:31', '06:30-08:30'],
  ['outside the window of the other side', early, '2026-12-21 08:00', '16:30-22:00'],
  ['missed, at any time', missed, '2026-12-21 08:00', undefined],
  ['missed, but due later', missed, '2026-12-22 17:30', future],
  ['early, but due later', early, '2026-12-22 17:30', future],
  ['at the present moment', missed, '2026-12-22 12:00', future],
])('a punch set right %s', (_, shift, moment, expected) => {
  const fault = timeFault(shift, moment, windows as PunchDay, new Date('2026-12-22 12:00'))
  const texts =
    expected === future ? [future, future] : [`可选补卡时间为${expected}`, `可选择打卡范围${expected}`]
  expect(fault && [fault.shown, fault.said]).toEqual(expected && texts)
})

/** The last day on which the teacher forgot to punch when going. */
function forgottenDay() {
  const { attendance, staff } = school.school
  const days = attendance.month(staff.byPhone(teacher)!, '2026-12')
  return days.filter((day) => day.date < '2026-12-22' && day.up && !day.below && day.kind === 1).at(-1)!
}
const openForm = (record: object) => openPage('/pages/worklog/applyPunch', { items: record })
async function submit() {
  await tap('提交')
  await tap('确定')
}
function agree() {
  const { workflow } = school.school
  const instance = workflow.instances.at(-1)!
  for (const step of instance.steps.slice(1)) {
    workflow.decide(step.id, step.people[0]!.user_id, {
      state: 1,
      form_data: { sign: 'school/signature.svg' },
    })
  }
}

test('a forgotten punch is asked for from the calendar, agreed, and the day is in order', async () => {
  setClock('2026-12-22 12:00')
  await openApp('/pages/worklog/index', { as: teacher })
  const { date, id } = forgottenDay()
  await tap('展开')
  await tap(String(Number(date.slice(8))))
  await tap('处理异常')
  await tap('提交补卡申请')
  await sees('下班-未打卡')
  await sees(`${date} 17:30`)
  await sees('本月已补卡0次')
  await tap('提交')
  await seesNot('您确定要提交打卡补卡申请吗?')
  await type('请填写', '忘记打卡 & "加班" 100%')
  await submit()
  await arrive('/pages/worklog/punchList')
  expect(openPaths()).toEqual(['/pages/worklog/index', '/pages/worklog/punchList'])
  expect(school.sent(start).map(({ params }) => params)).toEqual([
    {
      flow_type: 24,
      school_id: 86,
      teacher_id: school.school.staff.byPhone(teacher)!.teacher_id,
      date,
      date_time: `${date} 17:30`,
      content: '忘记打卡 & "加班" 100%',
      remark: '',
      type: 2,
      rule_data_id: id,
      type_name: '下班-未打卡',
    },
  ])
  await sees('审批中')

  await openPage('/pages/worklog/monthDetail')
  await find('2026-12-01 至 2026-12-31')
  expect(visibleText()).toMatch(/12月\d\d日/)
  expect(visibleText()).not.toContain(dayjs(date).format('MM月DD日'))

  await openForm({ date })
  await sees(closed)
  await sees('本月已补卡1次')
  await tap('提交')
  expect(school.sent(start)).toHaveLength(1)

  agree()
  await openPage('/pages/worklog/index')
  await tap('展开')
  await tap(String(Number(date.slice(8))))
  await sees(/正常（17:30）/)
  await seesNot('处理异常')
  expect(document.querySelectorAll('.page:not(.covered) [aria-pressed=true][data-state="1"]')).toHaveLength(0)
})

test('the shift of the side that was tapped counts, wherever it stands', async () => {
  setClock('2026-12-22 12:00')
  await openApp('/pages/worklog/apply', { as: teacher })
  const data = {
    reissue_count: 2,
    date: '2026-12-21',
    is_reissue: 0,
    type_list: [late, { ...early, type: '2' }],
  }
  school.next(shiftsPath, { data })
  await openForm({ date: '2026-12-21', time_type: 2, ...windows })
  await tap('下班-早退(17:06)')
  await sees('2026-12-21 17:30')
  await seesNot('请选择班次')
  await tap('补卡时间')
  await sees('21日')
  await seesNot('22日')
  await tap('取消')

  // Without a side all can be chosen, and each brings its own time.
  school.next(shiftsPath, { data })
  await openForm({ date: '2026-12-21', ...windows, up_class_end_time: 3600 * 8 })
  await sees('可选补卡时间为06:30-08:00')
  await type('请填写补卡事由', '护送学生')
  await submit()
  await sees('可选择打卡范围06:30-08:00')
  expect(school.sent(start)).toHaveLength(0)
  await tap('上班-迟到(08:47)')
  await sees('应17:30下班')
  await tap('下班-早退(17:06)')
  await sees('2026-12-21 17:30')
  await seesNot(/可选补卡时间为/)

  // Chosen once more it leaves the time alone.
  await choose('补卡时间', '18时')
  await tap('下班-早退(17:06)')
  await sees('应17:30下班')
  await tap('下班-早退(17:06)')
  await seesNot('应17:30下班')
  await submit()
  await waitFor(() =>
    expect(school.sent(start).map(({ params }) => params)).toMatchObject([
      { type: '2', type_name: '下班-早退(17:06)', date_time: '2026-12-21 18:30' },
    ]),
  )
})

test('a day picked quickly after another is the one that counts; a day in order has nothing to set right', async () => {
  setClock('2026-12-22 12:00')
  await openApp('/pages/worklog/applyPunch', { as: teacher })
  await tap('提交')
  await waitFor(() =>
    expect(document.querySelector('.van-field__error-message')?.textContent).toBe('请选择补卡日期'),
  )
  const pickDay = async (day: string) => {
    await tap('补卡日期')
    await tap(day)
    await tap('确认')
  }
  const first = school.hold(shiftsPath)
  await pickDay(`${forgottenDay().date.slice(8)}日`)
  await first.arrived
  await type('请填写', '护送学生')
  await tap('提交')
  await sees('加载中，请稍后再试')
  await seesNot('您确定要提交打卡补卡申请吗?')
  school.next(shiftsPath, { data: [] })
  await pickDay('21日')
  await sees('当日没有需要补卡的班次')
  first.release()
  await settled()
  await seesNot('补卡班次')

  school.next(shiftsPath, { refuse: '考勤数据同步中' })
  await pickDay(`${forgottenDay().date.slice(8)}日`)
  await sees('考勤数据同步中')
  await seesNot(closed)
  await tap('加载失败，点击重试')
  await sees('下班-未打卡')
  await choose('补卡时间', '18时')
  await seesNot('确认')
  await choose('补卡日期')
  await seesNot('确认')
  await sees(`${forgottenDay().date} 18:30`)
  expect(path()).toBe('/pages/worklog/applyPunch')
})

test('a time that was still to come is a good one as soon as it has passed', async () => {
  setClock('2026-12-22 17:20')
  await openApp('/pages/worklog/apply', { as: teacher })
  school.next(shiftsPath, {
    data: { reissue_count: 0, date: '2026-12-22', is_reissue: 0, type_list: [early] },
  })
  await openForm({ date: '2026-12-22', time_type: 2, ...windows })
  await sees(future)
  setClock('2026-12-22 17:31')
  await seesNot(future)
})
