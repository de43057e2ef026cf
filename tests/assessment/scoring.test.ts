/*
 * Drives the forms that give or take points for teachers and classes, as a user would, and
 * compares what reaches the school of the test support. Most tests go the same way: choose() picks
 * people or classes for a current task, a tap opens a group of items, score() opens the form, and
 * 提交 sends it to the save path. The params are then read back with school.sent(). Answers are
 * steered beforehand: school.next() sets the answer to a coming request, and school.hold() keeps
 * one waiting until release(). Both have to be set before the tap that sends the request.
 */
import { expect, test, vi } from 'vitest'
import { leaveIdentity } from '@/common/identity'
import { openPage, pressBack, topPage, withQuery } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  actAs,
  arrive,
  find,
  fireEvent,
  inAnotherTab,
  openApp,
  page,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, principal, teacher } from '../support/people'

const save = '/teacher/teacherAssessAnother/save'
const start = '/work/teacherExam/start'
/**
 * Asked when a form has neither a description nor an attachment. The class test leaves both out,
 * so there 提交 sends nothing until 确定 is tapped.
 */
const QUESTION = '检测到事件描述为空且没有上传附件确认提交此评分吗？'

/**
 * Read anew on each call, so the themes are those of the school as it is at that moment.
 */
const themes = () => school.school.assessments.themes
/** What the pages are told of the current task of a theme. */
function current(theme: number) {
  // The theme is a position in the list, from 0, not an id. A position beyond the list, or a theme
  // without a current task, makes the helper throw.
  const { id: theme_id, tasks } = themes()[theme]!
  return { theme_id, secondly_id: tasks.find(school.school.assessments.isCurrent)!.id }
}
/**
 * Takes the first item of that name across all themes, so a name looked up here should occur once.
 */
const itemNamed = (name: string) =>
  themes()
    .flatMap(({ groups }) => groups.flatMap(({ nodes }) => nodes.flatMap(({ items }) => items)))
    .find((item) => item.name === name)!

/** Goes through the picker to the items of the current task. */
async function choose(theme: number, ...names: string[]) {
  // Position 3 is the theme that scores classes; it has a picker of its own.
  const picker =
    theme === 3 ? 'assessmentClass/kpSubmit/selectClassPage' : 'assessmentNew/kpSubmit/selectTeacherPage'
  await openPage(`/pages/${picker}`, current(theme))
  // The names are tapped one after another, because a class can depend on the tap before it: its
  // grade has to come first.
  for (const name of names) await tap(name)
  await tap('下一步')
}
/** Taps the points of an item: "+ 2", "- 2". */
async function score(item: string, points: string) {
  // The same "+ 2" can stand on several items, so the button is looked for within the article of
  // this one. Its trimmed text must match exactly, including the space between sign and number.
  const card = (await find(item)).closest('article')!
  await tap([...card.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === points)!)
}
/**
 * Looks the field up on each call, so a value read after a tap is the present one. It throws while
 * there is no such field, which waitFor() turns into another try.
 */
const points = () => page().getByRole<HTMLInputElement>('spinbutton')

test('who stands in two departments is scored once', async () => {
  await openApp('/pages/index/about', { as: head })
  const people = school.school.assessments.teachers().flatMap((group) => group.people)
  const ids = people.map(({ teacher_id }) => teacher_id)
  await choose(1, '全选')
  // Makes sure that the data does hold somebody twice. Without such a person the test would pass
  // even if nobody were merged.
  expect(new Set(ids).size).toBeLessThan(ids.length)
  await tap('到岗')
  await score('早读到岗', '- 2')
  await sees(`已选择教师：${new Set(ids).size}人`)
  await type('请输入备注', '迟到')
  // Percent sign, ampersand and quotes would be changed by a wrong encoding; they must arrive
  // exactly as typed.
  await type('请输入事件描述', '50% & "早退"')
  await tap('提交')
  await sees('提交审核')
  // The list is checked apart from the rest, so that toEqual can also notice a field that should
  // not be there.
  const { list, ...others } = school.sent(save)[0]!.params
  expect(others).toEqual({
    secondly_id: current(1).secondly_id,
    is_move: 1,
    img: [],
    explain: '50% & "早退"',
  })
  const { id: charge_id } = itemNamed('早读到岗')
  // A Set keeps the order of first occurrence, so the list has to follow the picker's order with
  // later repeats dropped. A tap on "- 2" is sent as a positive score of 2 with type 2; points
  // given have type 1.
  expect(list).toEqual(
    [...new Set(ids)].map((teacher_id) => ({ teacher_id, charge_id, score: 2, type: 2, remarks: '迟到' })),
  )
  // Three steps back lead from the page after saving to the one from which the picker was opened.
  await pressBack()
  await pressBack()
  await pressBack()
  await arrive('/pages/index/about')
})

test('people are chosen by department, by name and one by one', async () => {
  await openApp('', { as: head })
  await openPage('/pages/assessmentNew/kpSubmit/selectTeacherPage', current(1))
  await sees('全选')
  const [first, second] = school.school.assessments.teachers()
  const both = first!.people.length + second!.people.length
  await tap('语文组全部')
  await tap('数学组')
  await tap('数学组全部')
  await sees(`已选择：${both}`)
  // Taking one person out leaves the group partly chosen. The next tap on the whole group fills it
  // again and the one after that empties it, so just the first group remains.
  await tap(second!.people[0]!.name)
  await tap('数学组全部')
  await tap('数学组全部')
  await sees(`已选择：${first!.people.length}`)

  await type('请输入教师姓名', '叶轻')
  await sees('搜索关键字：叶轻')
  // While a name is being searched, the way on to the items is hidden; it is back once the search
  // is emptied below.
  await seesNot('下一步')
  // This colleague was chosen with the whole group, so the tap takes them out: one fewer than the
  // group.
  await tap('叶轻舟')
  await sees(`已选择：${first!.people.length - 1}`)
  await type('请输入教师姓名', '查无此人')
  await sees('暂无数据')
  await type('请输入教师姓名', '')
  // The label carries the department as well as the name. This removes a second person, hence two
  // fewer than the group.
  await tap(`移除${first!.people[0]!.name}【语文组】`)
  await sees(`已选择：${first!.people.length - 2}`)
  await sees('下一步')
})

test('a tap that ends the name in the search box chooses no colleague who moves under the finger', async () => {
  await openApp('', { as: head })
  await openPage('/pages/assessmentNew/kpSubmit/selectTeacherPage', current(1))
  const people = school.school.assessments.teachers()[0]!.people
  // The row is kept from before the search. Once the list has shrunk, the same element may show
  // someone else or be gone, and that is what the later tap tries.
  const row = (await find(people[0]!.name)).closest('[role=checkbox]')!
  const other = people.at(-1)!.name
  await type('请输入教师姓名', other)
  await seesNot(people[0]!.name)
  await tap(row)
  await type('请输入教师姓名', '')
  // The full list has to be back before the absence below means anything.
  await sees(people[0]!.name)
  expect(page().queryByLabelText(new RegExp(`^移除${other}`))).toBeNull()
})

test('classes are scored in two panes and sent to one approver of choice', async () => {
  await openApp('', { as: head })
  const { assessments, staff } = school.school
  const classes = assessments.classesOf(assessments.task(current(3).secondly_id))
  const [own, other] = [classes[0]!, classes.at(-1)!]
  // The last class is chosen before the first, and the list that is sent further down has to keep
  // this order.
  await choose(3, other.grade.name, other.name, own.grade.name, own.name)
  await tap('切换')
  await tap('课间')
  await type('请输入考核项', '文明')
  await tap('搜索')
  // The search leaves out an item that does not match, while the group tapped next can still be
  // reached.
  await seesNot('课间秩序')
  await tap('包干区')
  await score('走廊清扫', '+ 1')
  await tap('查看详情')
  await sees('班级列表')
  await sees(`班主任：${other.teacher.name}`)
  await pressBack()

  await tap('提交')
  await sees(QUESTION)
  // Set before 确定, because that tap is the one that sends. The refused request still counts among
  // those sent.
  school.next(save, { refuse: '任务已结束' })
  await tap('确定')
  await sees('任务已结束')
  await tap('提交')
  // Keeps the second save under way, so that the next tap on 提交 falls into the wait. It must add
  // no request: one refused and one held make two.
  const saving = school.hold(save)
  await tap('确定')
  await saving.arrived
  await tap('提交')
  saving.release()
  await sees('提交审核')
  expect(school.sent(save)).toHaveLength(2)
  // toMatchObject allows further fields in an entry, but the list itself must have exactly these
  // two classes in this order.
  expect(school.sent(save)[1]!.params).toMatchObject({
    is_type: 2,
    list: [{ class_id: other.id, score: 1, type: 1 }, { class_id: own.id }],
  })

  // Without an approver this tap just asks for one. The start request checked below is therefore
  // sent once, although 提交 is tapped twice.
  await tap('提交')
  await sees('请选择审批人')
  await tap('选择')
  await type('请输入姓名', '江晚晴')
  await tap('江晚晴')
  await tap('确认')
  await tap('提交')
  await sees('提交审核成功')
  // The last batch is the one that the second save created; the approval has to be started for its
  // id.
  const batch = assessments.batches.at(-1)!
  expect(school.sent(start).map(({ params }) => params)).toEqual([
    {
      flow_type: 28,
      school_id: 86,
      id: batch.id,
      is_optional: 1,
      optional_user: [staff.byPhone(principal)!.user_id],
    },
  ])
  await seesNot('提交审核')
})

test('a task that ends while the form is open takes no more scores', async () => {
  // Set before the app opens, so that the task is still current when choose() looks for it, five
  // minutes before the year ends.
  setClock('2026-12-31 23:55')
  await openApp('', { as: head })
  await choose(1, '叶轻舟')
  await tap('到岗')
  await score('早读到岗', '- 2')
  await type('请输入事件描述', '跨年巡查')
  setClock('2027-01-01 00:05')
  await tap('提交')
  await sees('该考核任务不在进行中')
  await sees('添加评分')
  // Looks at what was stored and not at requests, so it holds whether the form or the school turns
  // the score down.
  expect(school.school.assessments.batches.filter(({ explain }) => explain === '跨年巡查')).toEqual([])
})

test('a task without items for classes has no other view', async () => {
  await openApp('', { as: head })
  // Has to be set before the page opens, since the page asks for its items on opening.
  school.next('/teacher/teacherAssessAnotherCharge/charge_index', { data: [] })
  await openPage('/pages/assessmentClass/kpSubmit/kpItemTree', current(3))
  await sees('无考核项')
  await seesNot('切换')
  expect(page().queryByLabelText('切换')).toBeNull()
})

test('the two panes are there inside WeChat, too, where pages have no title of their own', async () => {
  // Replaced before the app starts, so that whatever it reads of the browser at the start already
  // says WeChat.
  const phone = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger')
  await openApp('', { as: head })
  await choose(1, '叶轻舟')
  await tap('切换')
  await sees('教案提交')
  phone.mockRestore()
})

// Fixed points stay at 2 after two taps. Open ones grow by 0.1 a tap: 0 becomes 0.2, and 2 becomes
// 2.2.
test.each([
  { theme: 0, node: '为人师表', item: '关爱学生', given: '2', then: '2', why: 'its points are fixed' },
  { theme: 0, node: '为人师表', item: '其他表现', given: '0', then: '0.2', why: 'it has no points' },
  { theme: 1, node: '到岗', item: '早读到岗', given: '2', then: '2.2', why: 'the theme leaves it open' },
])('two taps on more give $item $then points: $why', async ({ theme, node, item, given, then }) => {
  await openApp('', { as: head })
  await choose(theme, '叶轻舟')
  await tap(node)
  // An item without points has a bare "+" on its button: Number('0') is falsy, so the text is "+ "
  // and is trimmed. A given '2' makes "+ 2".
  await score(item, `+ ${Number(given) || ''}`.trim())
  await waitFor(() => expect(points().value).toBe(given))
  // The button for more is found by its place right after the field.
  const more = points().nextElementSibling!
  await tap(more)
  await tap(more)
  expect(points().value).toBe(then)
})

// The first entry is above its range of 0.5 to 4. The second is empty and must not be taken for 0,
// although 0 lies within its range.
test.each([
  { typed: '5', theme: 1, node: '到岗', item: '早读到岗', given: '- 2', says: '分值应在0.5到4之间' },
  { typed: '', theme: 0, node: '为人师表', item: '其他表现', given: '+', says: '分值应在0到9999之间' },
])('typed points ($typed) are sent as they were seen, or not at all', async (entry) => {
  const { typed, theme, node, item, given, says } = entry
  await openApp('', { as: head })
  await choose(theme, '叶轻舟')
  await tap(node)
  await score(item, given)
  await type('请输入事件描述', '早读巡查')
  // Input alone leaves the field in the middle of typing; the blur ends the entry as leaving the
  // field would.
  const enter = (value: string) => {
    fireEvent.input(points(), { target: { value } })
    fireEvent.blur(points())
  }
  enter(typed)
  await tap('提交')
  await sees(says)
  expect(school.sent(save)).toHaveLength(0)
  // 3.5 lies within both ranges, so the same value has to pass in both cases and arrive unrounded.
  enter('3.5')
  await tap('提交')
  await sees('提交审核')
  expect(school.sent(save)[0]!.params.list).toMatchObject([{ score: 3.5 }])
})

test('a theme that cannot be loaded is said and its points stay fixed', async () => {
  await openApp('', { as: head })
  // The theme says whether points may be changed. If it cannot be read, the form has to fall back
  // to fixed points.
  school.next('/teacher/teacherAssessAnotherTheme/read', { refuse: '系统维护中' })
  await choose(1, '叶轻舟')
  await sees('主题信息查询失败')
  await sees('系统维护中')
  await tap('切换')
  await score('教案提交', '+ 2')
  await waitFor(() => expect(points().disabled).toBe(true))
})

test('evidence is sent once it is there; what failed is taken out first', async () => {
  await openApp('', { as: head })
  await choose(1, '叶轻舟')
  await tap('切换')
  await score('教案提交', '+ 2')
  const upload = school.hold('/system/uploadImage')
  // The files are laid ready before the tap that asks for them.
  pick(photo('a.png'), photo('b.png'))
  await tap('添加附件')
  await upload.arrived
  await tap('提交')
  await sees('有图片上传中或已失败，请检查')
  // Set while a.png is held, so the refusal meets that one on release and b.png gets through.
  school.next('/system/uploadImage', { refuse: '图片无法识别' })
  upload.release()
  await sees('图片无法识别')
  await tap('提交')
  // A failed picture holds the form back just as one under way does, until it is deleted.
  expect(school.sent(save)).toHaveLength(0)
  await tap('删除a.png')
  // Waits for b.png to be done; otherwise the next tap would be turned down again.
  await seesNot('上传中')
  await tap('提交')
  await sees('提交审核')
  expect(school.sent(save)[0]!.params.img).toEqual([expect.stringMatching(/^upload\//)])
})

test('a bonus application only adds points, for whoever applies', async () => {
  await openApp('/pages/assessmentNew/apply/task', { as: teacher })
  await sees('进行中')
  await tap('加分申请')
  await tap('听课')
  await seesNot('- 5')
  await score('公开课', '+ 5')
  await sees('叶轻舟')
  await seesNot('奖扣类型')
  await type('请输入事件描述', '区级公开课')
  await tap('提交')
  await sees('提交审核')
  const { teacher_id } = school.school.staff.byPhone(teacher)!
  // The applicant comes from the sign-in, not from a picker, and the points carry the mark of an
  // application.
  expect(school.sent(save)[0]!.params).toMatchObject({ is_add: 1, list: [{ teacher_id, type: 1, score: 5 }] })
})

// Both ways end the sign-in while the app keeps running, one by its own call and one by removing
// the stored token from another tab.
test.each([
  { how: 'after a sign-out', leave: () => leaveIdentity('signOut') },
  { how: 'in another tab', leave: () => inAnotherTab(() => storage.remove('tokenInfo')) },
])('whoever signs in $how scores nobody whom the last one chose', async ({ leave }) => {
  await openApp('', { as: head })
  await choose(1, '叶轻舟')
  await sees('到岗')
  await leave()
  await arrive('/pages/login/login')
  // Signs in within the running app instead of opening it again, so a choice left in memory would
  // show up here.
  await actAs(principal)
  await openPage('/pages/assessmentNew/kpSubmit/kpItemTree', current(1))
  await tap('到岗')
  await score('早读到岗', '- 2')
  await sees('请选择考核对象')
  await arrive('/pages/assessmentNew/kpSubmit/selectTeacherPage')
  await sees('暂未选择')
})

test('after a reload nobody is scored before they are chosen again; who applies for themself is known', async () => {
  // Opens the top page again by its path and query. What stands in the query outlives this; people
  // chosen in the picker do not.
  const reload = async () => {
    const { path, query } = topPage()!
    await openApp(withQuery(path, query), { keep: true })
  }
  await openApp('', { as: head })
  await choose(1, '叶轻舟')
  await tap('到岗')
  await sees('早读到岗')
  await reload()
  await score('早读到岗', '- 2')
  await sees('请选择考核对象')
  await arrive('/pages/assessmentNew/kpSubmit/selectTeacherPage')

  // For classes an application needs a chosen class. Opened directly, the page has none and leads
  // back to the list of tasks.
  await openPage('/pages/assessmentClass/kpSubmit/kpItemTree', { ...current(3), actionMode: 1 })
  await tap('课间')
  await score('课间秩序', '+ 2')
  await arrive('/pages/assessmentClass/apply/task')

  await openPage('/pages/assessmentNew/kpSubmit/kpItemTree', { ...current(1), actionMode: 1 })
  await tap('到岗')
  await sees('早读到岗')
  // The query still says that this is an application, so the person signed in is known without
  // choosing.
  await reload()
  await score('早读到岗', '+ 2')
  await sees('加分申请')
  await sees(school.school.staff.byPhone(head)!.name)
})
