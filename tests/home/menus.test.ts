/*
 * Checks how the home and the module pages build their menus, from the pure composeMenus() and
 * openMenu() up to the running app. Pins and fetched menus both live in storage, so some tests
 * write there first or look there afterwards, above all when the phone passes from one teacher to
 * another. The others change what the service answers next and follow the pages that result.
 */
import { expect, test } from 'vitest'
import { openMenu } from '@/common/openMenu'
import type { MenuItem } from '@/common/types'
import { composeMenus } from '@/pages/index/pins'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { arrive, openApp, page, put, school, screen, sees, seesNot, tap, type, waitFor } from '../support/app'
import { head, teacher } from '../support/people'

const home = '/pages/index/index'
/**
 * Only the fields these tests need; the cast stands in for the rest of MenuItem.
 */
const entries = (ids: number[]) => ids.map((id) => ({ id, name: `菜单${id}`, bg_icon: '' }) as MenuItem)
/**
 * Counts up from first: from(21, 3) gives 21, 22, 23.
 */
const from = (first: number, count: number) => Array.from({ length: count }, (_, i) => first + i)
/**
 * Names of the menus on the page on top, in the order shown; pages beneath it are still in the
 * document and are skipped.
 */
const menuNames = () =>
  [...document.querySelectorAll('.page:not(.covered) section button')].map((button) =>
    button.textContent!.trim(),
  )

// The home has seven places. Pins come first and the offered menus fill up: three pins leave room
// for 1 to 4. A pinned menu that is also offered appears twice, and more than seven pins are
// ignored as a whole.
test.each([
  { pins: [], offered: from(1, 10), shown: from(1, 7) },
  { pins: [], offered: from(1, 4), shown: from(1, 4) },
  { pins: [21, 22, 23], offered: from(1, 10), shown: [21, 22, 23, 1, 2, 3, 4] },
  { pins: [2], offered: from(1, 3), shown: [2, 1, 2, 3] },
  { pins: from(21, 7), offered: from(1, 10), shown: from(21, 7) },
  { pins: from(21, 8), offered: from(1, 10), shown: from(1, 7) },
  { pins: [21], offered: [], shown: [21] },
])('pins $pins and the menus $offered make the home $shown', ({ pins, offered, shown }) => {
  expect(composeMenus(entries(offered), entries(pins)).map(({ id }) => id)).toEqual(shown)
})

// Without a route, null or empty, the entry opens the common module page with its id. With one,
// the id is added as systemMenuId beside any query the route already has.
test.each([
  { route: null, opens: '/pages/index/teacherCommon', query: { id: '4101' } },
  { route: '', opens: '/pages/index/teacherCommon', query: { id: '4101' } },
  { route: '/pages/leave/list', opens: '/pages/leave/list', query: { systemMenuId: '4101' } },
  { route: '/pages/leave/list?a=1', opens: '/pages/leave/list', query: { a: '1', systemMenuId: '4101' } },
])('an entry with the route $route opens $opens with $query', async ({ route, opens, query }) => {
  await openApp(home, { as: head })
  await openMenu({ id: 4101, name: '请假', bg_icon: '', route })
  expect(topPage()).toMatchObject({ path: opens, query })
})

test('up to seven menus are pinned, and lead the home once they are saved', async () => {
  await openApp(home, { as: head })
  await tap('更多')
  await tap('编辑')
  for (const name of ['个人信息', '意见反馈', '更改手机号', '校园食谱', '我的课表', '审批', '请假']) {
    await tap(`添加${name}`)
  }
  // An eighth pin is refused until another is removed, and the removed menu is then offered again.
  await tap('添加我发起的')
  await sees('首页菜单最多添加七个，若要添加请先移除其他不用的')
  await tap('移除意见反馈')
  await sees('添加意见反馈')
  await tap('保存')
  await arrive('/pages/index/teacherMore')
  await waitFor(() => expect(page().getByAltText('更改手机号')).toBeTruthy())
  await tap('返回')
  // Six pins are left, so one place goes to the first offered menu. That is 请假 again, which is why
  // it stands there twice; 更多 comes after the seven.
  const shown = ['个人信息', '更改手机号', '校园食谱', '我的课表', '审批', '请假', '请假', '更多']
  await waitFor(() => expect(menuNames()).toEqual(shown))
})

test('the next teacher on the phone never sees the pins, menus, news or messages of the last one', async () => {
  await openApp(home, { as: head })
  await sees('更多')
  // Leaves pins and menus of the first teacher in storage, with 71 and 72 as names that the school
  // itself would not give.
  put({
    firstList: entries([71]),
    teacherIdMenu: storage.get('userInfo')!.teacher_id,
    menusList: entries([71, 72]),
  })
  // Only the login goes; the stored menus stay, and the next login has to cope with them.
  storage.remove('tokenInfo', 'userInfo')

  await openApp('/pages/login/login', { keep: true })
  await type('请输入手机号', teacher)
  await type('请输入验证码', '1234')
  await tap(screen.getByRole('checkbox'))
  // Holding the teacher's record stretches the moment in which the app is logged in but does not
  // yet know whose home it shows.
  const record = school.hold('/api/teacherInfo/find')
  const before = school.sent().length
  await tap('登录')
  await arrive(home)
  await record.arrived
  await waitFor(() => expect(sentSince(before)).toContain('/api/teacherInfo/module_teacher_menu'))
  expect(menuNames()).toEqual([])
  // News and group messages must wait for the record as well, so neither has been asked for.
  expect(sentSince(before).filter((path) => /schoolConsult|teacherGroup/.test(path))).toEqual([])

  record.release()
  await sees('审批')
  await seesNot('菜单71')
  // Seven fetched menus have replaced the two left behind.
  expect(storage.get('menusList')).toHaveLength(7)
  // The pins themselves stay for their owner.
  expect(storage.get('firstList')).toHaveLength(1)
})
/**
 * Declared after the test that uses it, which works because the test body runs only once the whole
 * module has been evaluated.
 */
const sentSince = (index: number) =>
  school
    .sent()
    .slice(index)
    .map(({ path }) => path)

test('showing the home again adds the next page of news; a type starts its own list', async () => {
  await openApp(home, { as: head })
  // Reduces each request for news to its page and type; undefined means that no type was sent.
  const asked = () =>
    school.sent('/system/schoolConsult/index').map(({ params }) => [params.page, params.type_id])
  const flu = '冬季流感预防与校园卫生工作提示'
  await sees(flu)
  // Queued before the home is shown again, which is when it asks for the types. The id 0 is a real
  // type and must be sent as '0', not dropped like a missing one.
  school.next('/system/schoolConsultType/list', {
    data: [
      { id: 22, name: '通知' },
      { id: 0, name: '其他' },
    ],
  })
  await tap('更多')
  await tap('返回')
  await waitFor(() =>
    expect(asked()).toEqual([
      ['1', undefined],
      ['2', undefined],
    ]),
  )
  await sees(`${flu}（第2期）`)

  await tap(screen.getByRole('tab', { name: '通知' }))
  await seesNot(flu)
  await sees('关于寒假放假安排的通知')
  for (const name of ['其他', '全部']) await tap(screen.getByRole('tab', { name }))
  // Each change of tab starts again at page 1, whatever page the list before it had reached.
  await waitFor(() =>
    expect(asked().slice(2)).toEqual([
      ['1', '22'],
      ['1', '0'],
      ['1', undefined],
    ]),
  )
})

test('a module shows its first screen and lets it load once', async () => {
  await openApp(home, { as: head })
  await tap('请假')
  await arrive('/pages/index/teacherCommon')
  await sees('确认提交')
  await tap('请假列表')
  await arrive('/pages/leave/list')
  await tap('返回')
  await arrive('/pages/index/teacherCommon')
  await tap('请假申请')
  expect(topPage()!.path).toBe('/pages/index/teacherCommon')
  // Leaving for the list, coming back and tapping the entry of the form itself all keep the form
  // that is there; a form built anew would ask for its types a second time.
  expect(school.sent('/api/teacherLeave/type_list')).toHaveLength(1)
})

test.each([
  { page: 'teacherMore', asks: 'module_teacher_menu', shows: '班级课表' },
  { page: 'teacherCommon?id=4101', asks: 'module_menu', shows: '请假列表' },
  { page: 'indexTeaStu', asks: 'module_menu', shows: '班级事务' },
])('$page says that its menus did not come, and asks again', async ({ page, asks, shows }) => {
  // Opened first on a page apart from the one tested, so that the refusal can be queued before the
  // menus are requested; keep then carries it over the second start.
  await openApp('/pages/index/about', { as: head })
  school.next(`/api/teacherInfo/${asks}`, { refuse: '系统繁忙' })
  await openApp(`/pages/index/${page}`, { keep: true })
  // The refusal was good for one call, so the retry gets the normal answer.
  await tap('加载失败，点击重试')
  await sees(shows)
  await seesNot('加载失败，点击重试')
})

test('a module without a known screen shows its entries alone', async () => {
  await openApp(home, { as: head })
  // Ordinary objects inherit a property called constructor, so looking the name up in a plain
  // table would find something that is not a screen.
  const menus = [{ id: 1, name: '新功能', bg_icon: '', route: null, conpomtent_name: 'constructor' }]
  school.next('/api/teacherInfo/module_menu', { data: { module_state: 1, data: { menus } } })
  await tap('请假')
  await sees('新功能')
  expect(document.querySelector('.page:not(.covered) main')!.textContent).toBe('')
})

test('student management opens sub-menus and pages as the school names them', async () => {
  await openApp('/pages/index/indexTeaStu', { as: head })
  await tap('班级事务')
  await arrive('/pages/entry/index')
  expect(topPage()!.query).toEqual({ id: '4402' })
  await tap('校园食谱')
  await arrive('/pages/student/schoolRecipe/schoolRecipe')
  // The route is opened as the school gives it, without the systemMenuId that openMenu() adds.
  expect(topPage()!.query).toEqual({})
})

// The shape depends on module_state: with 1 the menus are a flat list under the general heading,
// which says so when it is empty; with 2 they come in named groups with children.
test.each([
  { data: { module_state: 1, data: { menus: [] } }, shown: ['常用功能', '无配置菜单信息'] },
  {
    data: { module_state: 2, data: [{ name: '德育', children: entries([8]) }] },
    shown: ['德育', '菜单8'],
  },
])('student management shows $shown', async ({ data, shown }) => {
  await openApp('/pages/index/about', { as: head })
  school.next('/api/teacherInfo/module_menu', { data })
  await openApp('/pages/index/indexTeaStu', { keep: true })
  for (const text of shown) await sees(text)
  // Where the school names its own groups the general heading must not appear as well.
  if (shown[0] !== '常用功能') await seesNot('常用功能')
})
