/*
 * Looks through the students of a class as the head and as a teacher without classes, comparing
 * rows and counters with the simulated school. Answers are held back or refused to see what the
 * page shows meanwhile.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, teacher } from '../support/people'
import { comeBack } from '../support/phone'

const roster = '/api/teacherInfo/get_class'
const counts = '/api/teacherInfo/class_num'
/**
 * The index is the place among all classes of the school: 0 is 一年级1班, 1 is 一年级2班 and 2 is 二年级1班.
 */
const inClass = (index: number) => school.school.students.inClass(school.school.classes.all[index]!.id)
const rows = () =>
  [...document.querySelectorAll('.page:not(.covered) div.columns')].map((row) =>
    row.textContent!.replace(/\s/g, ''),
  )

test('a teacher looks through a class, finds a student by name and asks for an adjustment', async () => {
  await openApp('/pages/class/class', { as: head })
  await sees('白小鹿')
  expect(rows()).toHaveLength(inClass(0).length)
  expect(rows()[2]).toMatch(/^白小鹿男\d{8}在读调整$/)
  const [all, boys, girls] = [...document.querySelectorAll('.counters strong')].map((one) =>
    Number(one.textContent),
  )
  expect([all, boys! + girls!]).toEqual([inClass(0).length, inClass(0).length])

  await type('请输入学生姓名搜索', '小')
  await choose('选择班级', '一年级2班')
  await sees(inClass(1)[0]!.name)
  // The typed name counts only once 搜索 is tapped, so choosing another class still asks with an
  // empty one.
  expect(school.sent(roster).at(-1)!.params).toMatchObject({ name: '', class_id: '402' })
  // Who answers a call in between goes on with the same class.
  comeBack()
  await settled()
  await sees('一年级2班')
  await tap('搜索')
  const small = inClass(1).filter(({ name }) => name.includes('小'))
  await waitFor(() => expect(rows()).toHaveLength(small.length))

  await tap(page().getAllByText('调整')[0]!)
  await arrive('/pages/class/studentAdjust')
  await sees(small[0]!.id_card_number)
  await pressBack()
  // After coming back the page begins with the first class again, but the name that was searched
  // for still narrows its list.
  await sees('一年级1班')
  await sees('白小鹿')
  expect(rows()).toHaveLength(inClass(0).filter(({ name }) => name.includes('小')).length)
  await type('请输入学生姓名搜索', '无人')
  await tap('搜索')
  await sees('暂无数据')
})

test('nothing of another class stands under the name of the one just chosen', async () => {
  await openApp('/pages/class/class', { as: head })
  await sees('白小鹿')
  // Students and counters come from two requests, and both are held so that neither can fill the
  // page early.
  const late = [school.hold(roster), school.hold(counts)]
  await choose('选择班级', '一年级2班')
  await late[0]!.arrived
  await seesNot('白小鹿')
  // The three counters show dashes while unknown, which keeps them apart from a real 0.
  expect(page().getAllByText('--')).toHaveLength(3)
  await choose('选择班级', '二年级1班')
  await sees(inClass(2)[0]!.name)
  // Both answers for 一年级2班 arrive after 二年级1班 is on the page and must be dropped.
  late.forEach(({ release }) => release())
  await settled()
  expect(rows()).toHaveLength(inClass(2).length)
  await sees(String(inClass(2).length))
})

test('a teacher without a class sees that there is nobody, and a search asks for nobody', async () => {
  await openApp('/pages/class/class', { as: teacher })
  await sees('暂无数据')
  // Here the counters do say 0, since it is known that there is no class.
  expect(page().getAllByText('0', { selector: 'strong' })).toHaveLength(3)
  await tap('搜索')
  expect(school.sent(roster)).toEqual([])
})

test('where the classes are refused, their students do not seem to load', async () => {
  await openApp('/pages/class/adjustList', { as: head })
  // Refused only after the app is open on another page, so that it meets the request of the
  // roster.
  school.next('/api/teacherInfo/teacher_class', { refuse: '服务繁忙' })
  await openPage('/pages/class/class')
  await sees('服务繁忙')
  // No request for students follows when the classes fail, so a loading sign would never end.
  await seesNot('加载中')
  await tap('加载失败，点击重试')
  await sees('白小鹿')
})
