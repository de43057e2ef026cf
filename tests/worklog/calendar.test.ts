import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { PunchDay } from '@/common/request/endpoints/worklogApi'
import { correctable } from '@/pages/worklog/correctable'
import { openPage, pressBack } from '@/platform/pages'
import { teacher } from '../support/people'
import { comeBack, standAt } from '../support/phone'
import { arrive, find, openApp, path, school, sees, seesNot, setClock, settled, tap } from '../support/app'

const today = '2026-12-22'
const months = '/teacher/teacherPunchRuleData/month_list'
const days = '/teacher/teacherPunchRuleData/date_fond'

test.each<[string, Partial<PunchDay>, { up: boolean; below: boolean }]>([
  ['left early today', { below_state: 3, below_time: '17:06' }, { up: false, below: true }],
  ['not gone home yet', { up_state: 2, below_state: 7 }, { up: true, below: false }],
  [
    'not gone home yet, of a day with a time',
    { date: `${today} 00:00:00`, below_state: 7 },
    { up: false, below: false },
  ],
  ['not gone home last week', { date: '2026-12-15', below_state: 7 }, { up: false, below: true }],
  ['gone in time, whatever the service allows', { date: '2026-12-15' }, { up: false, below: false }],
  ['nothing left to do', { up_state: 2, below_state: 3, is_below_reissue: 1 }, { up: true, below: false }],
  ['both closed', { up_state: 7, is_up_reissue: 1, is_below_reissue: 1 }, { up: false, below: false }],
])('what can be set right: %s', (_, day, expected) => {
  const inOrder = { date: today, up_state: 1, below_state: 1, is_up_reissue: 0, is_below_reissue: 0 }
  expect(correctable({ ...inOrder, ...day } as PunchDay, today)).toEqual(expected)
})

const onPage = (selector: string) => [...document.querySelectorAll(`.page:not(.covered) ${selector}`)]
const dayNumbers = (selector: string) => onPage(selector).map((day) => Number(day.textContent))
/** What the school knows about the teacher's month. */
function exceptions() {
  const { staff, attendance } = school.school
  const days = attendance.month(staff.byPhone(teacher)!, today.slice(0, 7))
  return days.flatMap((day) => attendance.exceptionsOf(day).map((side) => ({ ...day, side })))
}

async function openCalendar() {
  setClock(`${today} 12:00`)
  await openApp('/pages/worklog/index', { as: teacher })
  await sees(`${today}上下班打卡`)
  await tap('展开')
}

test('each day shows its mark, its punches and the way to set a wrong one right', async () => {
  await openCalendar()
  expect(dayNumbers('.marked[data-state="1"]')).toEqual(exceptions().map(({ date }) => dayjs(date).date()))
  const early = exceptions()
    .filter(({ below }) => below?.state === 3)
    .at(-1)!
  await tap(String(dayjs(early.date).date()))
  await sees(`${early.date}上下班打卡`)
  await sees(/早退（17:06）/)
  await tap('处理异常')
  await arrive('/pages/worklog/punchDetail')
  await sees(early.date)
  // Nobody knows where that was.
  await sees('无')
})

test('an application of the day leads to its approval, unless the office wrote it down itself', async () => {
  await openCalendar()
  const incident = { name: '事假', num: '1天', time: '', state_name: '已通过', state_color: 'green' }
  const [leave] = school.school.leaves.of(school.school.staff.byPhone(teacher)!)
  school.next(days, {
    data: {
      date: '2026-12-21',
      is_punch: '2',
      incident_data: [incident, { ...incident, name: '病假', in_id: leave!.in_id }],
    },
  })
  await tap('21')
  await sees('当日无需打卡')
  await tap('事假')
  await sees('暂不支持跳转')
  expect(path()).toBe('/pages/worklog/index')
  await tap('病假')
  await arrive('/pages/workflow/index')
})

test('days that come with a time are marked, and asked for without it', async () => {
  await openCalendar()
  const date = '2026-11-12 00:00:00'
  school.next(months, { data: { month_data: { [date]: { date, state: 1 } }, month_list: [] } })
  await tap('上个月')
  await sees('2026-11-12上下班打卡')
  expect(dayNumbers('.marked[data-state="1"]')).toEqual([12])
})

test('months changed quickly: the newest counts and begins with its first marked day', async () => {
  await openCalendar()
  const november = school.hold(months)
  await tap('上个月')
  await november.arrived
  await tap('上个月')
  await find(/^2026-10-\d\d上下班打卡$|^当日无需打卡$/)
  const chosen = dayNumbers('[aria-pressed=true]')
  november.release()
  await settled()
  expect(chosen).toHaveLength(1)
  expect(dayNumbers('[aria-pressed=true]')).toEqual(chosen)
  expect(school.sent(days).at(-1)!.params.date).toBe(`2026-10-${String(chosen[0]).padStart(2, '0')}`)
})

test('a refused month shows nothing of the former, and a day chosen in it all the same', async () => {
  await openCalendar()
  school.next(months, { refuse: '考勤统计中' })
  await tap('上个月')
  await sees('考勤统计中')
  await seesNot(/上下班打卡$/)
  await tap('12')
  await sees('2026-11-12上下班打卡')
  school.next(days, { refuse: '没有当日记录' })
  await tap('13')
  await sees('没有当日记录')
  await seesNot(/上下班打卡$/)
})

test('back on the calendar a day set right meanwhile is in order', async () => {
  await openCalendar()
  await openPage('/pages/worklog/apply')
  const day = school.school.attendance.today(school.school.staff.byPhone(teacher)!)
  day.up = { time: '08:05', state: 1, way: 1 }
  // Who need not punch may have done so all the same.
  day.kind = 0
  await pressBack()
  await sees(/正常（08:05）/)
})

test('whoever left the calendar open over New Year begins with the new day', async () => {
  setClock('2026-12-31 20:00')
  await openApp('/pages/worklog/index', { as: teacher })
  await sees('2026-12-31上下班打卡')
  setClock('2027-01-01 07:30')
  comeBack()
  await sees('2027年01月')
  await sees('2027-01-01上下班打卡')
  expect(dayNumbers('[aria-pressed=true]')).toEqual([1])
})

test('a punch that the app makes by itself shows at once', async () => {
  setClock(`${today} 08:05`)
  await openApp('/pages/worklog/index', { as: teacher })
  await sees(`${today}上下班打卡`)
  standAt(school.school.map.positions.insideBoth)
  comeBack()
  await sees('打卡成功')
  await sees(/正常（08:05）/)
})

test('the applications lead to their forms and to what was filed', async () => {
  await openCalendar()
  await tap('申请')
  await arrive('/pages/worklog/apply')
  await tap('请假')
  await arrive('/pages/leave/apply')
  await pressBack()
  await tap('申请记录')
  await arrive('/pages/workflow/list')
  expect((await find('我发起')).closest('[role=tab]')!.getAttribute('aria-selected')).toBe('true')
})

test('the month lists every exception, and each leads to a leave or sets its own punch right', async () => {
  setClock(`${today} 12:00`)
  await openApp('/pages/worklog/monthDetail', { as: teacher })
  await sees('2026-12-01 至 2026-12-31')
  const buttons = () => onPage('li .van-button')
  expect(buttons()).toHaveLength(exceptions().length)
  await tap(buttons()[0]!)
  await sees(/^提交申请 \( 12月\d\d日 \)/)
  await pressBack()
  expect(path()).toBe('/pages/worklog/monthDetail')
  await tap(buttons()[0]!)
  await tap('请假')
  await arrive('/pages/leave/apply')
  await pressBack()
  await expect.poll(() => school.sent(months).length).toBe(2)
  await tap(buttons()[1]!)
  await tap('补卡')
  await arrive('/pages/worklog/applyPunch')
  await sees(exceptions()[1]!.date)
})

test('the overtime of a month is filtered by date and payment', async () => {
  await openApp('/pages/worklog/monthDetail', { as: teacher })
  await tap('加班')
  await tap('核算方式')
  await tap('调休')
  await tap('确认')
  await sees('核算方式：调休')
  await sees('日期类型')
  await tap('核算方式：调休')
  await tap('全部')
  await tap('确认')
  await sees('核算方式')
})

test.each([
  ['a late punch', { num: 1, up_state: 2, up_time: '08:47' }, ['2026-12-21 08:47', '学校']],
  ['a punch made outside', { num: 1, up_state: 4, up_time: '08:25' }, ['2026-12-21 08:25', '无']],
  ['a missing punch', { num: 2, up_state: 1, below_state: 7 }, ['无', '无']],
])('the detail of %s', async (_, record, texts) => {
  const location = [{ address: '体育馆' }, { address: '学校' }].map((at) => ({ ...at, lat: '30', lng: 120 }))
  await openApp('/pages/index/info', { as: teacher })
  await openPage('/pages/worklog/punchDetail', { item: { date: '2026-12-21', location, ...record } })
  await sees('打卡地点')
  expect(
    onPage('dd')
      .slice(0, 2)
      .map((value) => value.textContent),
  ).toEqual(texts)
})

test('the sample of the clock-in page asks for the location service each time it shows', async () => {
  await openApp('/pages/worklog/signIn', { as: teacher })
  await openPage('/pages/index/about')
  standAt()
  await pressBack()
  await sees('请打开手机GPS')
})
