import { expect, test, vi } from 'vitest'
import { clockValue } from '@/common/punch/clockValue'
import { $api } from '@/common/request'
import { openPage, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  find,
  openApp,
  openPaths,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { principal, teacher } from '../support/people'
import { comeBack, standAt } from '../support/phone'
import { makeMap } from '../../services/school/map.ts'

const page = '/pages/worklog/outsign'
const service = '/teacher/teacherPunchRuleData'
type Place = 'insideBoth' | 'insideSecond' | 'outside'
type Earlier = [time: string, type: 1 | 2, state: number]

const at = (time: string) => setClock(`2026-12-22 ${time}`)
const goTo = (place: Place) => standAt(school.school.map.positions[place])

/** Opens the clock-in page after the earlier punches of the day. The app was opened at noon: by itself it punches nothing. */
async function openAt(
  time: string,
  place?: Place,
  { as = teacher, earlier = [] as Earlier[], path = page } = {},
) {
  at('12:00')
  await openApp('/pages/index/about', { as })
  await expect.poll(() => school.sent(`${service}/punch_fond`).length).toBe(1)
  const { attendance, staff } = school.school
  const person = staff.byPhone(as)!
  for (const [made, type, state] of earlier) {
    at(made)
    const { id, date } = attendance.today(person)
    attendance.punch(person, { type, state, rule_id: id, date, punch_way: 2 })
  }
  at(time)
  if (place) goTo(place)
  await openPage(path)
}
function punchElsewhere(type: 1 | 2, state: number) {
  const { attendance, staff } = school.school
  const { id, date, staff: person } = attendance.today(staff.byPhone(teacher)!)
  attendance.punch(person, { type, state, rule_id: id, date, punch_way: 2 })
}
async function closeEarly() {
  const { data } = await $api('worklogApi.punchFond', {}, { withoutSchool: true })
  school.next(`${service}/punch_fond`, { data: { ...data, below_class_time: clockValue('17:00') } })
}
const punches = () => school.sent(`${service}/punch`).map(({ params }) => params)
/** Until the page has found its user nothing can be punched. */
const canBeTapped = (label: string) =>
  waitFor(async () => expect((await find(label)).closest('button')!.disabled).toBe(false))
/** Taps the round button as soon as it can be used. */
async function tapDial(label: string) {
  await canBeTapped(label)
  await tap(label)
}

test('whoever stands outside sees where, and confirms the punch', async () => {
  await openAt('08:40', 'outside')
  await sees('不在打卡范围内')
  expect((await sees('打卡地点')).closest('.leaflet-container')).toBeTruthy()
  await tapDial('上班打卡')
  await sees('地理位置错误')
  expect(punches()).toEqual([])
  const confirm = await find('确认打卡')
  await Promise.all([tap(confirm), tap(confirm)])
  await sees('上班·外出')
  await sees('位置:浙江省杭州市西湖区湖滨路88号')
  expect(punches()).toEqual([
    {
      type: 1,
      state: 4,
      date: '2026-12-22',
      rule_id: expect.any(Number),
      overtime: 1,
      coordinate: '30.274,120.126',
      place: '浙江省杭州市西湖区湖滨路88号',
      punch_way: 2,
    },
  ])
  expect(storage.get('workTime')).toBe('08:40')
  expect(storage.get('workState')).toBeUndefined()
  await seesNot('上班·外出')
  await tapDial('下班打卡')
})

test('a cancelled early punch is a normal one at the end of work', async () => {
  await openAt('17:29', 'insideSecond', { earlier: [['08:05', 1, 1]] })
  await sees('湖滨路26号羽桥实验学校体育馆')
  await tapDial('下班打卡')
  await sees('你早退了')
  await tap('取消')
  at('17:30')
  await tapDial('下班打卡')
  await sees('今日打卡已完成，好好休息')
  expect(punches()).toMatchObject([{ type: 2, state: 1 }])
})

interface Mode {
  time: string
  earlier?: Earlier[]
  as?: string
  shows: string
  action: string
  punch: object
}
test.each<Mode>([
  {
    time: '08:10',
    earlier: [['08:05', 1, 1]],
    shows: '上班·正常',
    action: '更新上班打卡',
    punch: { type: 1, state: 1 },
  },
  {
    time: '08:10',
    earlier: [['08:05', 1, 4]],
    shows: '您已在打卡范围内',
    action: '更新打卡',
    punch: { type: 1, state: 1 },
  },
  {
    time: '17:40',
    earlier: [
      ['08:05', 1, 1],
      ['17:35', 2, 1],
    ],
    shows: '今日打卡已完成，好好休息',
    action: '更新',
    punch: { type: 2, state: 1 },
  },
  { time: '17:40', shows: '您已在打卡范围内', action: '下班打卡', punch: { type: 2, state: 1 } },
])(
  'at $time after $earlier the page shows $shows, and $action files $punch',
  async ({ time, earlier, shows, action, punch }) => {
    await openAt(time, 'insideBoth', { earlier })
    await sees(shows)
    await tapDial(action)
    await waitFor(() => expect(punches()).toMatchObject([punch]))
  },
)

test('a punch that is early counts at once among the exceptions of the month', async () => {
  await openAt('17:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  const before = parseInt((await sees(/^\d+天/)).textContent!)
  await tapDial('下班打卡')
  await tap('确认打卡')
  await sees(new RegExp(`^${before + 1}天`))
})

test('late in the morning and early home: what is to be set right is the way home', async () => {
  await openAt('17:10', 'insideBoth', {
    earlier: [
      ['08:47', 1, 2],
      ['17:06', 2, 3],
    ],
  })
  await sees('下班·早退')
  await sees('时间:17:06')
  await tap('提交补卡申请')
  await arrive('/pages/worklog/punchDetail')
  expect(JSON.parse(topPage()!.query.item!)).toMatchObject({
    date: '2026-12-22',
    below_time: '17:06',
    num: 2,
  })
  await tap('提交补卡申请')
  await sees('下班-早退(17:06)')
  await tap('返回')
  await arrive(page)
})

test('a day that asks for one punch shows it once it is made', async () => {
  await openAt('08:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await sees('17:30之后可以打下班卡')
  const { data } = await $api('worklogApi.punchFond', {}, { withoutSchool: true })
  // Both the app and its page ask.
  for (let i = 0; i < 2; i++) school.next(`${service}/punch_fond`, { data: { ...data, is_below_class: 2 } })
  comeBack()
  await seesNot('17:30之后可以打下班卡')
  await sees('上班·正常')
  await seesNot('上班打卡')
})

test('on a rest day overtime is punched in and out, from anywhere', async () => {
  await openAt('10:00', 'outside', { as: principal })
  for (const [label, result] of [
    ['加班上班', '上班·加班'],
    ['加班下班', '下班·加班'],
  ] as const) {
    await tap('加班打卡')
    await tapDial(label)
    await sees(result)
    await seesNot(result)
  }
  expect(punches()).toMatchObject([
    { type: 1, state: 5, overtime: 2 },
    { type: 2, state: 5, overtime: 2 },
  ])
})

test('on a day without punches nobody is located', async () => {
  await openAt('10:00', 'outside')
  await sees('不在打卡范围内')
  const { attendance, staff } = school.school
  attendance.today(staff.byPhone(teacher)!).kind = 0
  comeBack()
  await sees('无需打卡')
  await seesNot('不在打卡范围内')
  expect(navigator.geolocation.getCurrentPosition).toHaveBeenCalledTimes(1)
})

test('a late punch is filed once, though app and page both see to it', async () => {
  await openAt('16:40')
  goTo('insideBoth')
  comeBack()
  await sees('下班打卡')
  await tapDial('下班打卡')
  await sees('你早退了')
  expect(punches()).toMatchObject([{ type: 1, state: 2 }])
})

test('the page waits for the punch that the app makes, and goes on from there', async () => {
  await openAt('08:05')
  const punch = school.hold(`${service}/punch`)
  goTo('insideBoth')
  comeBack()
  await punch.arrived
  await sees('您已在打卡范围内')
  await tap('上班打卡')
  punch.release()
  await sees('上班·正常')
  expect(punches()).toMatchObject([{ punch_way: 1 }])
})

test('a punch whose answer was lost is not made a second time, late', async () => {
  await openAt('08:29')
  goTo('insideBoth')
  school.next(`${service}/punch`, () => {
    punchElsewhere(1, 1)
    return 'drop'
  })
  comeBack()
  await sees('上班·正常')
  at('08:33')
  await tapDial('下班打卡')
  await sees('你早退了')
  expect(punches()).toMatchObject([{ type: 1, state: 1 }])
})

test('nobody waits for long until the app itself has punched', async () => {
  await openAt('08:05')
  const punch = school.hold(`${service}/punch`)
  goTo('insideBoth')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  comeBack()
  await punch.arrived.then(() => vi.advanceTimersByTimeAsync(8000)).finally(vi.useRealTimers)
  await tapDial('上班打卡')
  await sees('时间:08:05')
  punch.release()
  await sees('打卡成功')
  expect(punches()).toMatchObject([{ punch_way: 1 }, { punch_way: 2 }])
})

test('a late punch whose answer takes long is not filed by itself a second time', async () => {
  await openAt('16:40')
  const punch = school.hold(`${service}/punch`)
  goTo('insideBoth')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  comeBack()
  await punch.arrived.then(() => vi.advanceTimersByTimeAsync(8000)).finally(vi.useRealTimers)
  await canBeTapped('上班打卡')
  await settled()
  punch.release()
  await sees('下班打卡')
  await settled()
  expect(punches()).toHaveLength(1)
})

test('a page left open since the morning offers the way home', async () => {
  await openAt('08:10', 'outside', { earlier: [['08:05', 1, 1]] })
  await sees('更新上班打卡')
  at('18:00')
  comeBack()
  await tapDial('下班打卡')
  await tap('确认打卡')
  await waitFor(() => expect(punches()).toMatchObject([{ type: 2, state: 4 }]))
})

test('a page that stays open goes on with the day, and with the next, but files nothing by itself', async () => {
  await openAt('08:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await sees('更新上班打卡')
  at('17:50')
  await tapDial('下班打卡')
  await sees('下班·正常')
  setClock('2026-12-23 00:10')
  await sees('上班打卡')
  setClock('2026-12-23 16:40')
  await tapDial('上班打卡')
  await sees('你迟到了')
  expect(punches()).toMatchObject([{ type: 2, state: 1 }])
})

test.each<{ opened: Place; tapped?: Place; time?: string; asks?: string; state: number }>([
  { opened: 'insideBoth', tapped: 'outside', asks: '不在打卡范围内', state: 4 },
  { opened: 'outside', tapped: 'insideBoth', state: 1 },
  { opened: 'outside', tapped: 'insideBoth', time: '17:35', state: 1 },
  { opened: 'insideBoth', tapped: undefined, state: 1 },
])('opened at $opened, tapped at $time and $tapped: state $state', async (user) => {
  const { opened, tapped, time = '17:37', asks, state } = user
  await openAt('17:35', opened, { earlier: [['08:05', 1, 1]] })
  await canBeTapped('下班打卡')
  at(time)
  standAt(tapped && school.school.map.positions[tapped])
  await tapDial('下班打卡')
  if (asks) {
    await sees('地理位置错误')
    await tap('确认打卡')
  }
  await waitFor(() => expect(punches()).toMatchObject([{ type: 2, state }]))
  await canBeTapped('更新')
})

test('the position of the morning does not count in the evening', async () => {
  await openAt('08:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await canBeTapped('更新上班打卡')
  at('17:31')
  standAt()
  await tapDial('下班打卡')
  await sees('定位失败')
  expect((await find('下班打卡')).closest('button')!.disabled).toBe(true)
  expect(punches()).toEqual([])
  goTo('outside')
  await tap('加载失败，点击重试')
  await tapDial('下班打卡')
  await sees('地理位置错误')
})

test('nor does it while the app, taken up twice, still looks for its user', async () => {
  await openAt('08:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await canBeTapped('更新上班打卡')
  at('17:31')
  goTo('outside')
  // Both the app and its page look.
  const [first, second] = [1, 2].map(() => [1, 2].map(() => school.hold('/v3/geocode/regeo')))
  for (const searches of [first!, second!]) {
    comeBack()
    for (const { arrived } of searches) await arrived
  }
  for (const { release } of first!) release()
  await settled()
  await tapDial('下班打卡')
  for (const { release } of second!) release()
  await sees('地理位置错误')
  expect(punches()).toEqual([])
})

test('a phone that slept while it looked for its user looks once more before it files', async () => {
  await openAt('17:10', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await canBeTapped('下班打卡')
  at('17:25')
  const atSchool = school.hold('/v3/geocode/regeo')
  await tapDial('下班打卡')
  await atSchool.arrived
  at('17:31')
  goTo('outside')
  // The app, its page and the tap look.
  const searches = [1, 2, 3].map(() => school.hold('/v3/geocode/regeo'))
  comeBack()
  await Promise.all(searches.slice(0, 2).map(({ arrived }) => arrived))
  atSchool.release()
  await settled()
  for (const { release } of searches) release()
  await sees('地理位置错误')
  expect(punches()).toEqual([])
})

test.each([
  {
    what: 'another phone has punched',
    change: () => punchElsewhere(2, 1),
    sees: '本次打卡未提交，如仍需打卡请重试',
    files: [],
  },
  {
    what: 'the school closes earlier',
    change: closeEarly,
    sees: '下班·正常',
    files: [{ type: 2, state: 1 }],
  },
])('a tap goes by the present rule: $what', async ({ change, sees: said, files }) => {
  await openAt('17:20', 'insideBoth', { earlier: [['08:05', 1, 1]] })
  await canBeTapped('下班打卡')
  at('17:22')
  await change()
  await tapDial('下班打卡')
  await sees(said)
  expect(punches()).toMatchObject(files)
})

test.each(['drop', { refuse: '服务繁忙' }, 'late'] as const)(
  'nobody at school is late because the rule cannot be had a second time: %j',
  async (answer) => {
    await openAt('08:20', 'insideBoth')
    await canBeTapped('上班打卡')
    at('08:30')
    if (answer === 'late') {
      const rule = school.hold(`${service}/punch_fond`)
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
      ;(await find('上班打卡')).click()
      await rule.arrived.then(() => vi.advanceTimersByTimeAsync(8000)).finally(vi.useRealTimers)
    } else {
      school.next(`${service}/punch_fond`, answer)
      await tap('上班打卡')
    }
    await sees('上班·正常')
    expect(punches()).toMatchObject([{ type: 1, state: 1 }])
  },
)

test('two taps at the last minute wait for the position and file one punch in time', async () => {
  await openAt('08:28', 'insideBoth')
  await sees('您已在打卡范围内')
  at('08:30')
  const street = school.hold('/v3/geocode/regeo')
  await tapDial('上班打卡')
  await tap('上班打卡')
  await sees('定位中')
  await street.arrived
  at('08:31')
  street.release()
  await sees('上班·正常')
  expect(punches()).toMatchObject([{ type: 1, state: 1 }])
})

test('whoever comes inside and taps late is asked; the page does not file the punch before', async () => {
  await openAt('16:40', 'outside')
  await sees('打卡地点')
  at('16:42')
  goTo('insideBoth')
  await closeEarly()
  await tapDial('上班打卡')
  await sees('你迟到了')
  await settled()
  expect(punches()).toEqual([])
  await tap('确认打卡')
  await sees('上班·迟到')
  expect(punches()).toHaveLength(1)
})

test('whoever comes back to a question is no longer asked: the rule may have changed', async () => {
  await openAt('08:40', 'outside')
  await tapDial('上班打卡')
  await sees('地理位置错误')
  // Both the app and its page ask for the rule.
  const answers = [1, 2].map(() => school.hold(`${service}/punch_fond`))
  comeBack()
  await seesNot('地理位置错误')
  for (const { release } of answers) release()
  await tapDial('上班打卡')
  await tap('确认打卡')
  await sees('上班·外出')
})

interface Interrupted {
  meanwhile: string
  earlier?: Earlier[]
  label?: string
  time: string
  back?: string
  change?: () => void
  says: string
  files: object[]
}
test.each<Interrupted>([
  { meanwhile: 'nothing', time: '17:10', says: '你早退了', files: [{ type: 2, state: 3 }] },
  {
    meanwhile: 'the beginning of work',
    earlier: [],
    label: '上班打卡',
    time: '08:28',
    back: '09:10',
    says: '你迟到了',
    files: [{ type: 1, state: 2 }],
  },
  {
    meanwhile: 'a punch on another phone',
    time: '17:10',
    change: () => punchElsewhere(2, 3),
    says: '本次打卡未提交，如仍需打卡请重试',
    files: [],
  },
  {
    meanwhile: 'its own punch',
    time: '17:40',
    says: '今日打卡已完成，好好休息',
    files: [{ type: 2, state: 1 }],
  },
])(
  'a tap goes on after a call in between, which brought $meanwhile: $says',
  async ({ earlier = [['08:05', 1, 1]], label = '下班打卡', time, back = time, change, says, files }) => {
    await openAt(earlier.length ? '17:05' : '08:20', 'insideBoth', { earlier })
    await canBeTapped(label)
    at(time)
    const street = school.hold('/v3/geocode/regeo')
    await tapDial(label)
    await street.arrived
    change?.()
    const rule = school.hold(`${service}/punch_fond`)
    at(back)
    comeBack()
    await rule.arrived
    street.release()
    rule.release()
    await sees(says)
    if (says.startsWith('你')) await tap('确认打卡')
    await settled()
    expect(punches()).toMatchObject(files)
  },
)

test('a refusal is shown, and the punch can be made again', async () => {
  await openAt('12:00', 'insideBoth')
  school.next(`${service}/punch`, { refuse: '打卡设备未登记' })
  for (const said of ['打卡设备未登记', '上班·迟到']) {
    await tapDial('上班打卡')
    await tap('确认打卡')
    await sees(said)
  }
})

test('a phone without room for more says that the punch is made', async () => {
  await openAt('08:05', 'insideBoth')
  const full = () => {
    throw new DOMException('full', 'QuotaExceededError')
  }
  vi.spyOn(localStorage, 'setItem').mockImplementation(full)
  await tapDial('上班打卡')
  await sees('时间:08:05')
  expect(punches()).toHaveLength(1)
  expect(storage.get('workTime')).toBe('08:05')
})

test('without a position nothing can be punched until it is found', async () => {
  await openAt('08:40')
  await sees('定位失败')
  expect((await find('上班打卡')).closest('button')!.disabled).toBe(true)
  goTo('outside')
  await tap('加载失败，点击重试')
  await tapDial('上班打卡')
})

test("the tabs of attendance take each other's place, and exceptions lead to the month", async () => {
  await openAt('12:00', 'outside')
  for (const [tab, path] of [
    ['申请', 'apply'],
    ['统计', 'index'],
    ['打卡', 'outsign'],
    ['打卡', 'outsign'],
  ] as const) {
    const before = topPage()
    await tap(tab)
    await waitFor(() => expect(topPage()).not.toBe(before))
    expect(openPaths()).toEqual(['/pages/index/about', `/pages/worklog/${path}`])
  }
  await tap('本月待处理异常')
  await arrive('/pages/worklog/monthDetail')
  expect(Number(topPage()!.query.num)).toBeGreaterThan(0)
})

test('the older page punches once it knows where, and as outside where that cannot be had', async () => {
  const looked = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation(() => {})
  await openAt('08:05', undefined, { path: '/pages/worklog/outsignIn' })
  await sees('定位中')
  expect((await find('上班打卡')).closest('button')!.disabled).toBe(true)
  looked.mock.lastCall![1]!({ code: 2 } as GeolocationPositionError)
  await tapDial('上班打卡')
  await sees('地理位置错误')
  await tap('确认打卡')
  await waitFor(() => expect(punches()).toMatchObject([{ type: 1, state: 4 }]))
})

test('the older page punches with what it knows', async () => {
  await openAt('08:05', 'insideSecond', { path: '/pages/worklog/outsignIn' })
  await sees('湖滨路26号羽桥实验学校体育馆')
  await tapDial('上班打卡')
  await sees('上班·正常')
  await tap('关闭')
  expect(punches()).toEqual([{ type: 1, state: 1, date: '2026-12-22', rule_id: expect.any(Number) }])
  at('17:00')
  goTo('outside')
  comeBack()
  await sees('打卡地点')
  await tapDial('下班打卡')
  await sees('你早退了')
  await tap('确认打卡')
  await sees('下班·早退')
  await tap('关闭')
  at('17:30')
  comeBack()
  await sees('无需打卡')
  expect((await find(/^上班 08:30/)).querySelector('img')).toBeTruthy()
})

test('after a week the clock-in page, the calendar and the month say the same of each day', async () => {
  const onDay = (day: number, time: string) => setClock(`2026-12-${day} ${time}`)
  /** The phone is unlocked at school, with this page open. */
  function unlock(day: number, time: string) {
    onDay(day, time)
    comeBack()
  }
  onDay(21, '07:40')
  standAt(makeMap().positions.outside)
  await openApp(page, { as: teacher })
  // Both the page and the app ask for the rule.
  await expect.poll(() => school.sent(`${service}/punch_fond`).length).toBe(2)
  await settled()
  goTo('insideBoth')

  // in time
  unlock(21, '08:05')
  await sees('上班·正常')
  onDay(21, '17:40')
  await tapDial('下班打卡')
  await sees('今日打卡已完成，好好休息')

  // late
  unlock(22, '08:41')
  await tapDial('上班打卡')
  await tap('确认打卡')
  await sees('上班·迟到')
  unlock(22, '17:31')
  await sees('今日打卡已完成，好好休息')

  // early
  unlock(23, '08:10')
  await sees('上班·正常')
  onDay(23, '17:10')
  await tapDial('下班打卡')
  await tap('确认打卡')
  await sees('提交补卡申请')

  // an answer is lost, and the way home forgotten
  school.next(`${service}/punch`, () => {
    punchElsewhere(1, 1)
    return 'drop'
  })
  unlock(24, '08:29')
  await sees('上班·正常')
  onDay(24, '08:33')
  await canBeTapped('下班打卡')

  // another phone punches
  goTo('outside')
  unlock(25, '08:01')
  await sees('不在打卡范围内')
  await settled()
  goTo('insideBoth')
  for (const [type, made, time, label, then] of [
    [1, '08:12', '08:35', '上班打卡', '下班打卡'],
    [2, '17:32', '17:50', '下班打卡', '今日打卡已完成，好好休息'],
  ] as const) {
    onDay(25, made)
    punchElsewhere(type, 1)
    onDay(25, time)
    await tapDial(label)
    await sees('本次打卡未提交，如仍需打卡请重试')
    await sees(then)
  }

  unlock(26, '09:00')
  const wrong = parseInt((await sees(/^\d+天/)).textContent!)
  await tap('本月待处理异常')
  await sees(/12月24日/)
  const listed = [...document.querySelectorAll('.page:not(.covered) li')].map((row) => row.textContent)
  expect(listed).toHaveLength(wrong)
  expect(listed.slice(-3)).toEqual([
    expect.stringMatching(/12月22日.*迟到/),
    expect.stringMatching(/12月23日.*早退/),
    expect.stringMatching(/12月24日.*缺卡/),
  ])

  await openPage('/pages/worklog/index')
  for (const [day, ...shown] of [
    [21, '正常（08:05）', '正常（17:40）'],
    [22, '迟到（08:41）', '正常（17:31）'],
    [23, '正常（08:10）', '早退（17:10）'],
    [24, '正常（08:29）', '未打卡'],
    [25, '正常（08:12）', '正常（17:32）'],
  ] as const) {
    const mark = (await find(String(day))).closest('button')!.dataset.state
    expect([day, mark]).toEqual([day, [22, 23, 24].includes(day) ? '1' : undefined])
    await tap(String(day))
    await sees(`2026-12-${day}上下班打卡`)
    for (const text of shown) await sees(new RegExp(text))
  }
})
