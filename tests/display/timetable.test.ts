/*
 * Follows the timetable from class to week to courses: choosing a class loads its weeks, and a
 * week's id then asks for the courses. Answers are queued with next or held back with hold, so
 * that late, empty and refused ones meet a choice that has already moved on. The last test moves
 * the clock instead.
 */
import { expect, test } from 'vitest'
import { choose, find, openApp, school, sees, seesNot, settled, tap, waitFor } from '../support/app'
import { setClock } from '../support/clock'
import { head, mother } from '../support/people'
import { comeBack } from '../support/phone'

const courses = '/api/classSchedule/course_data_list'
const weeks = '/api/classSchedule/default_week'

test('a teacher sees the courses of a class and week, and chooses others', async () => {
  await openApp('/pages/course/courseShow', { as: head })
  await sees('教师课表')
  await sees('一年级1班')
  await sees(/^本周/)
  await waitFor(() => expect(school.sent(courses).at(-1)?.params).toEqual({ course_data_id: '4010' }))
  await sees('08:10-08:50')
  expect((await find('科学实验')).closest('.cell')).toHaveProperty('style.height', '160px')

  await choose('选择班级', '一年级2班')
  await waitFor(() => expect(school.sent(weeks).at(-1)?.params).toEqual({ class_id: '402' }))
  await waitFor(() => expect(school.sent(courses).at(-1)?.params).toEqual({ course_data_id: '4020' }))

  // The week id 0 is falsy, yet it is a valid week whose courses must be loaded.
  school.next(weeks, { data: [{ id: 0, week: '开学第一周' }] })
  school.next(courses, { data: [['入学教育']] })
  await choose('选择班级', '一年级1班')
  await sees('入学教育')
})

test('courses of an earlier week never show under a later one', async () => {
  await openApp('/pages/course/classCourse', { as: mother })
  await sees(/^本周/)
  await waitFor(() => expect(school.sent(courses)).toHaveLength(2))
  const [, second, third] = school.school.timetable.weeks(school.school.classes.all[0]!)
  const late = school.hold(courses)
  // Names the course after the week that was asked for, so the screen tells which answer it shows:
  // the second week's name ends in 1, the third's in 2.
  const named = ({ params }: { params: Record<string, unknown> }) => ({
    data: [[`课${params.course_data_id}`]],
  })
  school.next(courses, named)
  school.next(courses, named)

  await choose('选择周数', second!.week)
  await late.arrived
  await choose('选择周数', third!.week)
  await sees(/^课\d+2$/)
  // The second week's answer comes after the third week is on screen. Settling gives it time to do
  // harm before the checks.
  late.release()
  await settled()
  await sees(/^课\d+2$/)
  await seesNot(/^课\d+1$/)
})

test('a class without weeks and a week without courses show none', async () => {
  await openApp('/pages/course/courseShow', { as: head })
  await sees('科学实验')
  school.next(weeks, { data: [] })
  await choose('选择班级', '一年级2班')
  await sees('暂无课程')
  await seesNot('科学实验')

  // Here the class has weeks but the chosen week has no courses, so the week's name shows together
  // with the empty notice.
  school.next(courses, { data: [] })
  await choose('选择班级', '一年级1班')
  await sees(/^本周/)
  await sees('暂无课程')
})

test('courses go with their class, also when the weeks of the next one are refused', async () => {
  await openApp('/pages/course/courseShow', { as: head })
  await sees('科学实验')
  const late = school.hold(courses)
  await choose('选择周数', school.school.timetable.weeks(school.school.classes.all[0]!)[1]!.week)
  await late.arrived
  // Two answers are now open: the courses of the old class and the weeks of the new one. The
  // courses arrive first and must not be drawn, so the page goes on showing 加载中.
  const next = school.hold(weeks)
  school.next(weeks, { refuse: '周次维护中' })
  await choose('选择班级', '一年级2班')
  await next.arrived
  late.release()
  await settled()
  await sees('加载中')
  next.release()
  await sees('周次维护中')
  await seesNot('科学实验')
  // The refusal was used up by the first request, so trying again loads the weeks and courses of
  // the chosen class.
  await tap('加载失败，点击重试')
  await sees('科学实验')
})

test('a timetable left open over the weekend shows the new week and marks its day', async () => {
  setClock('2026-12-25 16:00')
  await openApp('/pages/course/classCourse', { as: mother })
  await sees('本周（12月21日至12月27日）')
  await waitFor(() => expect(document.querySelector('.today')?.textContent).toContain('五'))
  // From Friday to the next Monday, without opening the page again. Coming back to the app must be
  // enough to renew both the week, which here runs into January, and the marked day.
  setClock('2026-12-28 07:00')
  comeBack()
  await sees('本周（12月28日至1月3日）')
  expect(document.querySelector('.today')?.textContent).toContain('一')
})
