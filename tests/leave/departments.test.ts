import { beforeEach, expect, test } from 'vitest'
import { pressBack, relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { hoursBetween } from '../../services/school/outings.ts'
import { asApplicant } from '../../services/school/workflow.ts'
import { arrive, openApp, page, school, sees, seesNot, setClock, settled, tap, waitFor } from '../support/app'
import { principal, teacher } from '../support/people'

const leaves = '/api/teacherLeaveData/leave_dept_list'
const people = '/api/teacherLeaveData/leave_dept_data'
const tree = '/system/dept/tree'
const kinds = [
  { kind: '请假', area: 'leave', unit: '天', tab: '人员统计' },
  { kind: '外出', area: 'goOut', unit: '小时', tab: '小时统计' },
]
beforeEach(() => setClock('2026-12-22 08:05'))

/** The lines of the table on screen, without its head. */
const lines = () =>
  [...document.querySelectorAll('.page:not(.covered) .columns')]
    .slice(1)
    .map(({ children: [name, figure] }) => ({
      name: name!.textContent!,
      figure: parseFloat(figure!.textContent!),
      open: () => tap(name!),
      openPeople: () => tap(figure!),
    }))
const line = (name: string) =>
  waitFor(() => lines().find((one) => one.name === name) ?? Promise.reject(new Error(`no line ${name}`)))
const total = () => Math.round(lines().reduce((sum, { figure }) => sum + figure, 0) * 100) / 100
async function chooseTime(name: string) {
  await tap('时间筛选')
  await tap(name)
  await tap('确认')
}
const asked = (path: string) => school.sent(path).map(({ params }) => params)

test.each(kinds)(
  'the figures of $kind add up on the way from the school to one person',
  async ({ kind, area, unit, tab }) => {
    await openApp(`/pages/${area}/deptStatics`, { as: principal })
    await chooseTime('自定义时间')
    const top = await waitFor(async () => {
      expect((await line('教务处')).figure).toBeGreaterThan(60)
      return lines().map(({ name, figure }) => ({ name, figure }))
    })
    const all = total()
    const agreed =
      area === 'leave'
        ? school.school.leaves.all.map((leave) => ({ ...leave, unit: leave.unit === 1 ? 24 : 1 }))
        : school.school.outings.all.map((outing) => ({ ...outing, unit: 1 }))
    const counted = agreed.filter(({ status }) => status === 3)
    expect(all).toBeCloseTo(
      counted.reduce((sum, one) => sum + one.time_num / one.unit, 0),
      1,
    )

    for (const { name, figure } of top) {
      await (await line(name)).openPeople()
      await arrive(`/pages/${area}/peopleStatics`)
      await waitFor(() => expect(lines().length).toBeGreaterThan(0))
      expect(total()).toBe(figure)
      await pressBack()
      await arrive(`/pages/${area}/deptStatics`)
    }

    for (const department of ['德育处', '小学年级部']) {
      const { figure, open } = await line(department)
      await open()
      await sees(`${department}${kind}统计`)
      await waitFor(() => expect(total()).toBe(figure))
    }
    const { figure, openPeople } = await line('低年级组')
    await openPeople()
    await arrive(`/pages/${area}/peopleStatics`)
    await waitFor(() => expect(lines()).toHaveLength(2))
    expect(total()).toBe(figure)

    ;(await pressBack(), await pressBack(), await pressBack())
    await arrive(`/pages/${area}/deptStatics`)
    await tap(tab)
    await waitFor(() => expect(lines()).toHaveLength(school.school.staff.all.length))
    expect(total()).toBe(all)
    await sees('叶轻舟-13800000005')
    expect(page().getAllByText(new RegExp(`^\\d+(\\.\\d+)?${unit}$`))).toHaveLength(lines().length)
  },
)

test('figures follow what is agreed and what is cancelled', async () => {
  await openApp('', { as: principal })
  const { figures, workflow, staff, departments } = school.school
  const applicant = staff.byPhone(teacher)!
  const group = applicant.department
  const figure = (kind: 'leave' | 'goOut') =>
    figures.departments(kind, departments.parentOf(group)!.id, () => true).find(({ id }) => id === group.id)!
      .num
  const file = (form: object) => workflow.start(asApplicant(applicant), form)
  const agree = ({ steps }: ReturnType<typeof file>) => {
    for (const step of steps.slice(1))
      workflow.decide(step.id, step.people[0]!.user_id, { state: 1, form_data: { sign: 'x' } })
  }
  const before = { leave: figure('leave'), goOut: figure('goOut') }

  const outing = file({ flow_type: 16, start_time: '2026-12-22 09:00', end_time: '2026-12-22 11:30' })
  expect(figure('goOut')).toBe(before.goOut)
  agree(outing)
  expect(figure('goOut')).toBe(before.goOut + 2.5)

  const days = { leave_start: '2026-12-24 上午', leave_end: '2026-12-25 下午', unit: 2 }
  agree(file({ flow_type: 15, ...days, time_num: 2 }))
  expect(figure('leave')).toBe(before.leave + 2)
  agree(file({ flow_type: 17, ...days, leave_id: school.school.leaves.all.at(-1)!.id, time_num: '0.5' }))
  expect(figure('leave')).toBe(before.leave + 1.5)

  const [leave_start, leave_end] = ['2026-12-23 09:00', '2026-12-23 12:38']
  expect(hoursBetween(leave_start, leave_end)).toBe(3.63)
  agree(file({ flow_type: 15, leave_start, leave_end, unit: 1, time_num: '3.63' }))
  const inHours = school.school.leaves.all.at(-1)!
  agree(file({ flow_type: 17, leave_start, leave_end, leave_id: inHours.id, time_num: '2.6小时' }))
  expect(inHours.time_num).toBe(1.03)
})

test('a period of one’s own is remembered by a look at people, and both kinds of figures begin with it', async () => {
  await openApp('/pages/leave/deptStatics', { as: principal })
  await sees('本周')
  await line('教务处')
  await seesNot('日期')
  await chooseTime('自定义时间')
  await tap('选择开始时间')
  await tap('确认')
  await tap('选择结束时间')
  await tap('确认')
  await waitFor(() => expect(asked(leaves)).toHaveLength(4))
  const today = '2026-12-22'
  expect(asked(leaves)).toEqual([
    { dept_id: '11', time_type: '1' },
    { dept_id: '11', time_type: '3' },
    { dept_id: '11', time_type: '3', time_start: today },
    { dept_id: '11', time_type: '3', time_start: today, time_end: today },
  ])
  expect(storage.get('timeId')).toBeUndefined()
  await (await line('教务处')).openPeople()
  await arrive('/pages/leave/peopleStatics')
  await waitFor(() => expect(asked(people)).toEqual([{ ...asked(leaves).at(-1), dept_id: '13' }]))

  await relaunch('/pages/goOut/deptStatics')
  await sees('自定义时间')
  expect(page().getAllByText(today)).toHaveLength(2)
  await waitFor(() =>
    expect(asked('/api/teacherLeaveData/outside_dept_list')).toEqual([
      { dept_id: '11', time_type: '3', time_start: today, time_end: today, school_id: '86' },
    ]),
  )
  await chooseTime('自定义时间')
  await sees('选择开始时间')
  expect(
    ['timeId', 'timeName', 'showTime', 'startTime', 'endTime'].map((key) => localStorage.getItem(key)),
  ).toEqual(Array(5).fill(null))
})

test('the newest filter wins, and every show begins with the whole school', async () => {
  await openApp('/pages/leave/deptStatics', { as: principal })
  await line('教务处')
  const slow = school.hold(leaves)
  await chooseTime('本月')
  await slow.arrived
  await tap('羽桥实验学校')
  await tap('进入羽桥实验学校')
  await tap('教务处')
  await tap('确认')
  await line('语文组')
  slow.release()
  await settled()
  expect(lines().map(({ name }) => name)).toEqual(['语文组', '数学组', '英语组', '科学组', '艺体组'])

  // A department without others below it stands for itself.
  const { name, figure } = lines()[0]!
  await seesNot('确认')
  await tap('教务处')
  await tap('进入羽桥实验学校')
  await tap('进入教务处')
  await tap(name)
  await tap('确认')
  await waitFor(() => expect(lines()).toMatchObject([{ name, figure }]))

  await (await line('语文组')).openPeople()
  await arrive('/pages/leave/peopleStatics')
  await pressBack()
  await line('人事处')
  await sees('羽桥实验学校')
  expect(asked(leaves).at(-1)).toEqual({ dept_id: '11', time_type: '2' })
})

test('whoever looks into the departments before they are there finds the figures of the school', async () => {
  await openApp('/pages/index/info', { as: principal })
  const slow = school.hold(tree)
  await relaunch('/pages/leave/deptStatics')
  await slow.arrived
  await tap('部门')
  slow.release()
  await tap('取消')
  await line('教务处')
  expect(asked(leaves)).toEqual([{ dept_id: '11', time_type: '1' }])
})

test('a school without departments says so; one whose departments did not come is asked again', async () => {
  await openApp('/pages/index/info', { as: principal })
  school.next(tree, { refuse: '部门加载失败' })
  await relaunch('/pages/leave/deptStatics')
  await sees('部门加载失败')
  expect(asked(leaves)).toEqual([])
  school.school.departments.root.children = []
  await tap('加载失败，点击重试')
  await sees('暂无部门统计信息')
})

test.each([
  ['leaveDeptStatics', '人员统计', leaves],
  ['goOutDeptStatics', '小时统计', '/api/teacherLeaveData/outside_dept_list'],
  ['deptGoOutList', '上报月份', '/teacher/teacherOutside/department_outside_list'],
  ['deptLeaveList', '上报月份', '/teacher/teacherOutside/department_outside_list'],
])('a module shows %s inside itself, loaded once', async (conpomtent_name, text, path) => {
  await openApp('/pages/index/info', { as: principal })
  const menus = [{ id: 1, name: '部门', conpomtent_name }]
  school.next('/api/teacherInfo/module_menu', { data: { module_state: 1, data: { menus } } })
  await relaunch('/pages/index/teacherCommon?id=1')
  await sees(text)
  await waitFor(() => expect(lines().length).toBeGreaterThan(4))
  expect(asked(tree)).toHaveLength(1)
  expect(asked(path)).toHaveLength(1)
})
