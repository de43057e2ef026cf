/*
 * Checks the leave list and the outing list of a school by month: their starting month, the
 * department remembered for them, and the agreement between filters and rows. The clock is fixed
 * before the app opens, which makes 2026-11 the last month throughout. Tests change a filter, then
 * compare the newest recorded question with the rows on the uncovered page.
 */
import { beforeEach, expect, test } from 'vitest'
import { openPage, pressBack, relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  openApp,
  put,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { principal } from '../support/people'

const leaveList = '/pages/report/leaveList'
const goOutList = '/pages/report/goOutList'
const leave = '/teacher/teacherLeaveDate/department_level_list'
const goOut = '/teacher/teacherOutside/department_outside_list'
const asked = (path: string) => school.sent(path).map(({ params }) => params)
/** Waits until the newest question of a list is this one. */
const asks = (path: string, question: object) =>
  waitFor(() => expect(asked(path).at(-1)).toMatchObject({ ...question, page: '1' }))

/**
 * Skips covered pages, which stay in the document beneath the current one, and drops the first
 * match, the heading, so that index 0 is the first person.
 */
const lines = () =>
  [...document.querySelectorAll('.page:not(.covered) .columns')]
    .slice(1)
    .map(({ children }) => [...children].map(({ textContent }) => textContent))

async function chooseDepartment(name: string) {
  await tap('部门')
  await tap('进入羽桥实验学校')
  await tap(name)
  await tap('确认')
}
beforeEach(() => setClock('2026-12-22 08:05'))

test('each list opens on last month, with the department chosen there last', async () => {
  await openApp(leaveList, { as: principal })
  await sees('2026-11')
  await sees('4.63天')
  expect(lines()).toHaveLength(10)
  expect(lines()[0]).toEqual(['叶轻舟', '13800000005', '4.63天'])

  await tap('部门')
  // Confirming without a choice closes the picker and must not store a department.
  await tap('确认')
  await seesNot('请选择')
  expect(storage.get('leaveDeptId')).toBeUndefined()
  await chooseDepartment('总务处')
  await asks(leave, { department_id: '24' })

  await relaunch(goOutList)
  await sees('羽桥实验学校')
  await waitFor(() => expect(lines()[0]).toEqual(['叶轻舟', '13800000005']))
  await chooseDepartment('人事处')
  await asks(goOut, { department_id: '28' })
  expect(asked(goOut).at(-1)).toEqual({
    school_id: '86',
    date: '2026-11',
    department_id: '28',
    page: '1',
    pageSize: '10',
  })

  await relaunch(leaveList)
  await sees('总务处')
  await relaunch(goOutList)
  await sees('人事处')
  await settled()
  // Three questions in all: the first opening, the new department, and the relaunch. A fourth
  // would mean that the relaunch had first asked for the whole school.
  expect(asked(goOut)).toHaveLength(3)
})

test('a department that the school no longer has is not asked for', async () => {
  await openApp('/pages/index/info', { as: principal })
  // Stands for a department remembered from earlier, with an id that the tree does not contain.
  put({ leaveDeptId: 999, leaveDeptIdName: '旧部门' })
  await relaunch(leaveList)
  await sees('羽桥实验学校')
  await sees('4.63天')
  // The single question goes to 11, so the unknown id 999 is dropped before anything is sent and
  // not after a failed try.
  expect(asked(leave).map(({ department_id }) => department_id)).toEqual(['11'])
})

test('rows fit the filters above them, whatever is typed meanwhile and when the list shows again', async () => {
  await openApp(leaveList, { as: principal })
  await sees('4.63天')
  // The answer for the first name is held until the second has been answered. Released late, it
  // must not replace the one matching row.
  const slow = school.hold(leave)
  await type('请输入教职工姓名', '叶')
  await slow.arrived
  await type('请输入教职工姓名', '程明')
  await waitFor(() => expect(lines().map(([name]) => name)).toEqual(['程明月']))
  slow.release()
  await settled()
  expect(lines()).toHaveLength(1)
  await type('请输入教职工姓名', '')
  await asks(leave, { teacher_name: '' })

  await tap('上报月份')
  await tap('12月')
  await tap('确认')
  await asks(leave, { date: '2026-12' })
  await openPage('/pages/index/info')
  await arrive('/pages/index/info')
  await pressBack()
  // Showing the list again puts the month back to 2026-11, and since the rows were for 2026-12
  // they are asked for anew.
  await asks(leave, { date: '2026-11' })
  await sees('4.63天')

  // This time the filters already match the rows, so leaving and coming back must add no question.
  const count = asked(leave).length
  await openPage('/pages/index/info')
  await pressBack()
  await arrive(leaveList)
  await settled()
  expect(asked(leave)).toHaveLength(count)
})
