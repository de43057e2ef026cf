import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  find,
  fireEvent,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  visibleText,
  waitFor,
} from '../support/app'
import { head, mother, teacher } from '../support/people'

const levels = '/api/teacherInfo/department_address_book'
const search = '/api/teacherInfo/getTeacherNewList'

const asked = (call: string) => school.sent(call).map(({ params }) => params)
const dialled = () =>
  [...document.querySelectorAll('.page:not(.covered) a')].map((a) => a.getAttribute('href'))
const way = () =>
  page()
    .getAllByRole('button')
    .filter((button) => button.closest('nav[aria-label="所在层级"]'))
    .map((button) => button.textContent!.trim())

test('a walk down needs no call, the way back asks for the level again', async () => {
  await openApp('/pages/telBook/deptList', { as: head })
  await tap('教务处（40）')
  // A tap that comes twice enters once.
  const group = (await find('语文组（10）')).closest('button')!
  fireEvent.click(group)
  fireEvent.click(group)
  await sees('林之远')
  expect(way()).toEqual(['全部', '教务处', '语文组'])
  expect(asked(levels)).toEqual([{}])

  const { departments, staff } = school.school
  const [newcomer] = staff.inDepartment(departments.named('数学组'))
  staff.move(newcomer!, departments.named('教务处').id, newcomer!.post.id)
  await tap('教务处')
  await sees(newcomer!.name)
  await sees('数学组（8）')
  expect(way()).toEqual(['全部', '教务处'])
  await tap(newcomer!.name)
  await arrive('/pages/telBook/info')
  await sees('教务处')
  await pressBack()

  school.next(levels, { refuse: '通讯录维护中' })
  await tap('全部')
  await sees('通讯录维护中')
  await sees('总务处（12）')
  await tap('加载失败，点击重试')
  await seesNot('通讯录维护中')
  expect(asked(levels).slice(1)).toEqual([
    { dept_id: String(departments.named('教务处').id) },
    { dept_id: '0' },
    { dept_id: '0' },
  ])
})

test('a slow answer to an earlier tab leaves the level that was entered meanwhile', async () => {
  await openApp('/pages/telBook/deptList', { as: head })
  await tap('教务处（40）')
  const late = school.hold(levels)
  await tap('全部')
  await late.arrived
  await tap('总务处（12）')
  late.release()
  await tap('食堂（4）')
  expect(way()).toEqual(['全部', '总务处', '食堂'])
})

test.each([
  { who: head, type: '', numbers: true, posts: true },
  { who: head, type: '?type=1', numbers: false, posts: false },
  { who: teacher, type: '', numbers: false, posts: true },
])('$who finds in the phone book$type numbers: $numbers, posts: $posts', async ({ who, type, ...shown }) => {
  await openApp(`/pages/telBook/deptList${type}`, { as: who })
  await tap('教务处（40）')
  await tap('语文组（10）')
  await sees('林之远')
  await settled()
  expect(dialled().includes(`tel:${head}`)).toBe(shown.numbers)
  expect(visibleText().includes('语文组组长')).toBe(shown.posts)
})

test.each([
  [head, '林之远-13800000001-语文组', '林之远-13800000001'],
  [teacher, '林之远-语文组', '林之远'],
])('%s finds a colleague by name as %s', async (who, found, top) => {
  await openApp('/pages/telBook/deptList', { as: who })
  await tap('搜索')
  await sees('输入关键词搜索')
  await type('搜索', '之远')
  await tap(found)
  await arrive('/pages/telBook/info')
  await sees('个人信息')
  await settled()
  expect(document.querySelector('.page:not(.covered) header.card strong')!.textContent).toBe(top)
  expect(storage.get('userInfo')?.mobile).toBe(who)
})

test('of a search only the newest text counts, and an emptied one finds nobody', async () => {
  await openApp('/pages/telBook/searchModal', { as: head })
  const late = school.hold(search)
  await type('搜索', '林')
  await late.arrived
  await type('搜索', '无此人')
  await sees('没有找到相关结果')
  late.release()
  await type('搜索', '晚晴')
  await sees(/^江晚晴/)
  await seesNot(/^林/)
  expect(asked(search).at(-1)).toEqual({ name: '晚晴', page: '1', pageSize: '500' })
  school.next(search, { refuse: '通讯录维护中' })
  await type('搜索', '江')
  await sees('通讯录维护中')
  await type('搜索', '')
  await sees('输入关键词搜索')
  await seesNot('通讯录维护中')
  await seesNot(/^江晚晴/)
  expect(asked(search).every(({ name }) => name)).toBe(true)
  await tap('取消')
  await waitFor(() => expect(path()).not.toBe('/pages/telBook/searchModal'))
})

test('whoever has neither account nor staff number, class and subject can be found and read', async () => {
  await openApp('/pages/telBook/searchModal', { as: head })
  const driver = school.school.staff.all.find(({ user_id }) => !user_id)!
  await type('搜索', driver.name)
  await tap(new RegExp(`^${driver.name}-`))
  for (const none of ['暂无工号', '暂无班级', '暂无任教科目', '校车队']) await sees(none)
  await pressBack()
  await arrive('/pages/telBook/searchModal')
})

test('a student sees who somebody is, without phone and post in the header', async () => {
  await openApp('/pages/telBook/info?id=301', { as: mother })
  await sees('语文组组长、班主任')
  expect(page().getAllByText('林之远')).toHaveLength(2)
  expect(page().getAllByText('语文组组长、班主任')).toHaveLength(1)
  expect(visibleText()).not.toContain(head)
})
