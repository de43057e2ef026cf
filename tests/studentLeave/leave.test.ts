/*
 * Plays leaves, gate passes, roll calls and rewards through the real app, as the family, the head
 * teacher and others see them, against one simulated school per test. A test usually opens a page
 * as one person, acts on it by its visible texts, and then compares the screen with the requests
 * in school.sent or the records in school.school. What a colleague does meanwhile is written
 * straight into those records, so the open page does not know of it yet. Where a story passes from
 * one person to the next, the app is reopened with the same school and storage. Queued and held
 * answers must be set up before the action that triggers the request.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, mother, principal, teacher } from '../support/people'
import { comeBack } from '../support/phone'
import { sign } from '../support/signature'

const start = '/work/teacherExam/start'
const reason = '发烧 39° & "咳嗽"'
/**
 * Because of keep, the school and the stored values outlast the change of person, so the next one
 * finds what the former one did. A plain openApp would start with a fresh school.
 */
const as = (phone: string, address: string) => openApp(address, { as: phone, keep: true })

/**
 * Expects the family's form to be open and leaves the date as proposed, so with the clock at
 * 2026-12-22 the leave runs from 09:00 to 17:00 that day. It returns right after the last
 * confirmation; the caller has to wait for the next page.
 */
async function apply() {
  await choose('开始时间', '09时')
  await choose('结束时间', '17时')
  await type('请输入请假原因', reason)
  await tap('点击签名')
  await sign()
  // The label changes once a signature is there. Submitting earlier could end in the request to
  // sign instead of the question below.
  await sees('重新签名')
  await tap('确认提交')
  await sees('您确定要提交学生请假申请吗')
  await tap('确定')
}
/**
 * Keeps the order of the document, which lets two screens be compared position by position. Empty
 * text would count as 0, and other text as NaN.
 */
const numbers = (part: Element, values: string) =>
  [...part.querySelectorAll(values)].map((value) => Number(value.textContent))
/**
 * Takes the last match in the school's records. With no match the result is undefined despite its
 * type, and the test fails at the first property it reads.
 */
const leaveOf = (name: string, status: number) =>
  school.school.studentLeaves.all.filter((one) => one.student.name === name && one.status === status).at(-1)!

test('a family applies for a leave and finds it in the list, whatever was looked at there before', async () => {
  setClock('2026-12-22 08:05')
  // Another month and state were looked at last.
  await openApp('/pages/student/stuLeave/index', { as: mother })
  await choose('选择月份', '11月')
  await tap('审核拒绝')
  await as(mother, '/pages/student/stuLeave/addLeave')
  await tap('确认提交')
  await sees('请签名')
  // The missing signature has to stop the form before any file is uploaded.
  expect(school.sent('/system/uploadImage')).toEqual([])
  pick(photo('a.png'), photo('b.png'))
  await tap('添加附件')
  await apply()
  await arrive('/pages/student/stuLeave/index')
  await sees(reason)
  const { params } = school.sent(start)[0]!
  const { student_id } = school.school.students.all.find(({ name }) => name === '白小鹿')!
  expect(params).toMatchObject({
    flow_type: 30,
    school_id: 86,
    student_id,
    leave_type: 1,
    leave_start: '2026-12-22 09:00',
    leave_end: '2026-12-22 17:00',
    leave_desc: reason,
  })
  expect(params.img).toHaveLength(2)
  // A blob: address means something only in the browser that made it, so the signature must have
  // been exchanged for another value before it is sent.
  expect(params.sign).not.toMatch(/^blob:/)
})

test('an agreed leave leads out of the gate and in again; the return is recorded for the family', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/studentLeave/index', { as: head })
  const { workflow, staff } = school.school
  const { in_id } = leaveOf('白小鹿', 2)
  await type('请输入学生姓名搜索', '白小鹿')
  await tap('搜索')
  // Waits until the search has taken effect; otherwise the first card tapped next could belong to
  // another child.
  await seesNot('程望舒')
  await tap((await page().findAllByText('审批流程'))[0]!)
  await arrive('/pages/workflow/index')
  // Decides the last step in the head's name without going through the screen. The leave, found
  // with status 2 above, is then found with status 3.
  workflow.decide(workflow.byId(in_id).steps.at(-1)!.id, staff.byPhone(head)!.user_id, { state: 1 })

  for (const [address, button, question] of [
    ['/pages/security/index', '确认出校', '您确定要该学生出校门吗?'],
    ['/pages/enteringSchool/index', '确认进校', '您确定要该学生进校门吗?'],
  ] as const) {
    await as(head, address)
    await type('请输入学生姓名搜索', '白小鹿')
    await tap('搜索')
    await tap(button)
    await sees(`${question} 白小鹿（一年级-1班）`)
    await tap('确定')
    // The button goes once the passage is recorded. Without this wait the next page could be
    // opened while the request is still on its way.
    await seesNot(button)
  }
  const leave = leaveOf('白小鹿', 3)
  // With no exit recorded the left side is returned and the match fails, so both times must exist,
  // though only the date of the entry is compared.
  expect(leave.out && leave.in).toMatch(/^2026-12-22/)

  await as(head, '/pages/studentLeave/index')
  await type('请输入学生姓名搜索', '白小鹿')
  await tap('搜索')
  await seesNot('程望舒')
  // The newest leave stands first.
  for (const hour of [16, 17]) {
    // A recorded return takes the button off its card, so the first match in the second round
    // belongs to another leave. The first leave gets 16:00 and the next 17:00.
    await tap((await page().findAllByText('归校确认'))[0]!)
    await tap('确认')
    await sees('请填写归校时间')
    await choose('归校时间', `${hour}时`)
    // The picker has a 确认 of its own, so the form's button is tapped only after this wait.
    await seesNot('请选择归校时间')
    await tap('确认')
    await sees('您确定要提交学生归校申请吗 白小鹿')
    await tap('确定')
    await seesNot('确认')
    await sees(`2026-12-22 ${hour}:00`)
  }
  const returned = school.sent('/student/studentLeaveNew/return_school').map(({ params }) => params.id)
  expect(returned[0]).toBe(String(leave.id))
  // Different ids prove that the second round did not overwrite the first leave's return.
  expect(returned[1]).not.toBe(returned[0])
  await as(mother, `/pages/student/stuLeave/addLeave?id=${leave.id}`)
  await sees('2026-12-22 16:00')
})

test('a return that a colleague has recorded meanwhile stays, and shows', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/studentLeave/index', { as: head })
  const { studentLeaves } = school.school
  const leave = studentLeaves.all.find(
    ({ status, returned, student, start }) =>
      status === 3 && !returned && student.class.id === 401 && start.startsWith('2026-12'),
  )!
  await type('请输入学生姓名搜索', leave.student.name)
  await tap('搜索')
  const card = (await sees(leave.start)).closest('article')!
  // Other cards can carry the same button, so it is sought inside the card that shows this leave's
  // start.
  await tap([...card.querySelectorAll('button')].find((one) => one.textContent!.trim() === '归校确认')!)
  // The colleague's 16 o'clock goes into the records after the form was opened, and the user then
  // chooses 17 on a page that still shows no return.
  studentLeaves.recordReturn(leave.id, '2026-12-22 16')
  const { returned } = leave
  await choose('归校时间', '17时')
  await seesNot('请选择归校时间')
  const list = '/student/studentLeaveNew/getTeacherList'
  // Confirming reads the list again before anything is recorded. The first attempt meets this
  // refusal and may be repeated; the second reads the real list and discovers the colleague's
  // entry.
  school.next(list, { refuse: '系统繁忙' })
  await tap('确认')
  await tap('确定')
  await sees('系统繁忙')
  await tap('确认')
  await tap('确定')
  await sees('归校时间已被记录，请查看')
  await sees(returned!)
  // The value noted before the user confirmed must still stand: 17 has not replaced 16.
  expect(leave.returned).toBe(returned)
})

test('a leave filed directly shows in the list of its month, has no approval, and is confirmed from the roll call', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/studentLeave/addLeave', { as: head })
  // A student of another class does not stay when the class changes.
  const [other] = school.school.students.inClass(403)
  await choose('班级名称', '二年级1班')
  await choose('学生姓名', other!.name)
  await choose('班级名称', '一年级1班')
  await seesNot(other!.name)
  await tap('确认提交')
  await sees('请填写学生姓名')
  await choose('学生姓名', '白小鹿')
  await choose('开始时间', '08时')
  const hours = '/system/diffDateForHour'
  // Two refusals are used up while the form is filled and submitted. The third request, made by
  // the submission, gets the school's own answer.
  school.next(hours, { refuse: '计算失败' })
  school.next(hours, { refuse: '计算失败' })
  await choose('结束时间', '17时')
  await type('请输入请假原因', reason)
  await sees('计算失败')
  await tap('确认提交')
  await waitFor(() => expect(school.sent(hours)).toHaveLength(3))
  await seesNot('计算失败')
  // The submission that fetched the missing hours stops there, and a second tap is needed to file
  // the leave.
  expect(school.sent('/student/Leave/studentLeave')).toEqual([])
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/studentLeave/index')
  // From 08 to 17 makes the 9 hours, and the class and student are those chosen last, not the pair
  // from the second class.
  expect(school.sent('/student/Leave/studentLeave')[0]!.params).toMatchObject({
    class_id: 401,
    student_id: 2003,
    student_name: '白小鹿',
    time_num: 9,
    unit: 1,
  })
  // Tapping a leave that went through an approval would lead on to it; this one has none, so the
  // page must stay the same.
  await tap(await sees(reason))
  expect(path()).toBe('/pages/studentLeave/index')

  await as(head, '/pages/student/attendance/index')
  await type('请输入学生姓名搜索', '白小鹿')
  await tap('搜索')
  await seesNot('林小米')
  await tap('请假中')
  await tap('班主任确认')
  await seesNot('班主任确认')
  expect(leaveOf('白小鹿', 3).confirmed).toBe(true)
})

// Zero and null both count as not yet confirmed, while the string '1' counts as confirmed, so the
// page must not depend on the value being a number.
test.each([
  [0, true],
  [null, true],
  ['1', false],
])('a leave with the confirmation %j can be confirmed: %s', async (teacher_is_confirm, isOpen) => {
  await openApp('', { as: head })
  // The app is opened without the form first, so that this answer is queued before the form asks
  // for its details.
  school.next('/student/Leave/detail', { data: { leave_id: 5, leave_desc: reason, teacher_is_confirm } })
  await openPage('/pages/studentLeave/addLeave', { id: 5 })
  await sees(reason)
  expect(page().queryAllByText('班主任确认')).toHaveLength(isOpen ? 1 : 0)
})

test('inside a module the gate and the roll call are of today, too', async () => {
  setClock('2026-12-21 17:00')
  await openApp('/pages/index/teacherCommon?id=4440', { as: head })
  await sees('2026-12-21')
  setClock('2026-12-22 08:05')
  comeBack()
  await sees('2026-12-22')
  await seesNot('2026-12-21')
  // There is no comeBack here: a page left open has to notice midnight by itself, whereas the day
  // before it was told by being taken up again.
  setClock('2026-12-23 00:00')
  await sees('2026-12-23')
  setClock('2026-12-22 08:05')

  await as(head, '/pages/index/teacherCommon?id=4430')
  await type('请输入学生姓名搜索', '白小鹿')
  await tap('搜索')
  await seesNot('林小米')
  const { workflow, staff } = school.school
  const leave = leaveOf('白小鹿', 2)
  // The leave is stretched around the clock's 08:05, so that once approved it is under way and the
  // roll call can show it.
  Object.assign(leave, { start: '2026-12-22 08:00', end: '2026-12-22 17:00' })
  const { steps } = workflow.byId(leave.in_id)
  workflow.decide(steps.at(-1)!.id, staff.byPhone(head)!.user_id, { state: 1 })
  comeBack()
  await sees('请假中')
  // The refresh must keep the search, so a child who does not match it may not reappear.
  await seesNot('林小米')
})

test('a truancy is filed for the student who was tapped; a refused one is marked no longer', async () => {
  await openApp('/pages/student/attendance/index', { as: head })
  await type('请输入学生姓名搜索', '林小米')
  await tap('搜索')
  await seesNot('白小鹿')
  school.next('/attendance/roll_call', { refuse: '今日已结束点名' })
  await tap('旷课')
  await sees('您确定提交林小米第1次旷课记录?')
  await tap('确定')
  await sees('今日已结束点名')
  // The plain look is that of an unmarked button: after the refusal the student may not appear as
  // absent.
  expect((await sees('旷课')).closest('button')!.className).toContain('plain')
  await seesNot(/您确定提交/)
  await tap('旷课')
  await tap('确定')
  await sees('记录成功')
  // Index 1 is the second attempt, as the refused one was sent too. toEqual also rules out further
  // fields or students.
  expect(school.sent('/attendance/roll_call')[1]!.params).toEqual({
    school_id: 86,
    class_id: 401,
    student_id: [{ id: 2001, type: 2 }],
  })
  await tap('旷课')
  await sees('您确定提交林小米第2次旷课记录?')
  await tap('取消')

  // Neither a leave nor a number of truancies comes with this one.
  for (let call = 0; call < 2; call++)
    school.next('/attendance/student_list', { data: { list: [{ id: 1, name: '林小麦' }] } })
  await tap('搜索')
  await sees('林小麦')
  await tap('旷课')
  // Without a number in the answer the question leaves out the 第…次 part instead of showing a wrong
  // count.
  await sees('您确定提交林小麦旷课记录?')
  await tap('取消')

  const [other] = school.school.students.inClass(403)
  await type('请输入学生姓名搜索', other!.name)
  // The name is typed but not searched for; the change of class has to load the new list with it.
  await choose('选择班级', '二年级1班')
  await sees(other!.name)
  await seesNot(/您确定提交/)
  await tap('旷课')
  await tap('确定')
  // Cancelled questions send nothing, so this is the third request, after the refused and the
  // recorded one. The optional access lets the wait go on until it exists.
  await waitFor(() =>
    expect(school.sent('/attendance/roll_call')[2]?.params).toMatchObject({
      class_id: 403,
      student_id: [{ id: other!.id }],
    }),
  )

  await as(head, '/pages/student/attendance/stuWorkStatus')
  await type('请输入学生姓名搜索', '林小米')
  await tap('搜索')
  await seesNot('白小鹿')
  // One truancy was recorded for this student; the refused and the cancelled ones must not raise
  // the number.
  expect((await sees('旷课')).nextElementSibling!.textContent).toBe('1')
})

test('a truancy that a colleague has filed meanwhile counts, and a leave filed meanwhile leaves no question', async () => {
  await openApp('/pages/student/attendance/index', { as: head })
  const { students, studentLeaves } = school.school
  const child = students.inClass(401).find((one) => one.name === '林小米')!
  // Row and button are looked up afresh at each use, since a refresh may replace the elements.
  const row = async () => (await sees('林小米')).closest<HTMLElement>('.columns')!
  const button = async () => (await row()).querySelector('button')!
  await button()
  // The list is already on screen when this is added, so the page still counts none while the
  // records hold one.
  studentLeaves.truancies.push({ student: child, date: '2026-12-22' })
  // Taken up again, the phone asks for the students, too.
  const listPath = '/attendance/student_list'
  // Both answers are held to fix the order: the tap falls while the refresh still waits for its
  // classes, and the question may come only from students read afterwards. One truancy on file
  // makes it the second.
  const classes = school.hold('/api/teacherInfo/teacher_class')
  const first = school.hold(listPath)
  comeBack()
  await classes.arrived
  await tap(await button())
  classes.release()
  await first.arrived
  await settled()
  first.release()
  await sees('您确定提交林小米第2次旷课记录?')
  await tap('取消')
  await seesNot(/您确定提交/)

  // What is typed and not searched for yet changes nothing.
  await type('请输入学生姓名搜索', '白小鹿')
  await tap(await button())
  await sees('您确定提交林小米第2次旷课记录?')
  await tap('取消')

  school.next(listPath, { refuse: '点名系统维护中' })
  await tap(await button())
  await sees('点名系统维护中')
  await seesNot(/您确定提交/)

  // A leave in the fresh answer outweighs the tap: the row turns to 请假中 and no truancy is offered,
  // although the answer also carries a count.
  const data = { list: [{ id: child.id, name: '林小米', leave_id: 5, attendance_num: 1 }] }
  school.next(listPath, { data })
  await tap(await button())
  await sees('请假中')
  await seesNot(/您确定提交/)
})

test('of two who ask about the same truancy only one files it, and the other is asked anew', async () => {
  await openApp('/pages/student/attendance/index', { as: head })
  const { students, studentLeaves } = school.school
  const child = students.inClass(401).find((one) => one.name === '林小米')!
  await type('请输入学生姓名搜索', child.name)
  await tap('搜索')
  await seesNot('白小鹿')
  await tap('旷课')
  await sees('您确定提交林小米第1次旷课记录?')
  // The colleague files between the question and its confirmation. Confirming must compare the
  // number again, send nothing and ask with the new one, 2 instead of 1.
  studentLeaves.callAbsent(child.id)
  await tap('确定')
  await sees('您确定提交林小米第2次旷课记录?')
  expect(school.sent('/attendance/roll_call')).toEqual([])
  await tap('取消')
  await seesNot(/您确定提交/)
  // The one entry is the colleague's; a second would mean that the outdated confirmation had been
  // filed as well.
  expect(studentLeaves.truancies.filter(({ student }) => student === child)).toHaveLength(1)
})

test('whoever has no class is told so, and nothing is asked for none', async () => {
  for (const [address, text] of [
    ['/pages/student/attendance/index', '暂无数据'],
    ['/pages/studentLeave/index', '您还没有班级'],
    ['/pages/studentLeave/statics', '您还没有班级'],
  ] as const) {
    await openApp(address, { as: teacher })
    await sees(text)
    await sees('请选择班级')
    await tap('搜索')
    // Looks through the requests to all paths: without a class, neither a class nor a name may
    // have been sent, even after the tap on search.
    expect(school.sent().filter(({ params }) => 'class_id' in params || 'name' in params)).toEqual([])
  }
})

test('the family reads why its leave was rejected; each visit begins with the present month', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/student/stuLeave/index', { as: mother })
  const { workflow, staff } = school.school
  const { in_id } = leaveOf('白小鹿', 2)
  const remarks = '请改到周末 & "周六"'
  workflow.decide(workflow.byId(in_id).steps.at(-1)!.id, staff.byPhone(head)!.user_id, {
    state: 2,
    remarks,
  })
  await tap('去医院复查视力')
  await sees(remarks)
  await as(mother, '/pages/student/stuLeave/index')
  await choose('选择月份', '11月')
  await sees('2026-11')
  await tap('审核拒绝')
  await openPage('/pages/index/about')
  await pressBack()
  const asked = () =>
    school
      .sent('/student/studentLeaveNew/getStudentList')
      .map(({ params: { date, status } }) => [date, status])
  await waitFor(() => expect(asked()).toHaveLength(5))
  await choose('选择月份')
  await waitFor(() => expect(asked()).toHaveLength(6))
  // The first two requests are the December visits and are cut off. Then come the choice of
  // November without a state, the rejected ones, the same again on the way back, and November
  // chosen anew, which drops the state.
  const november = [undefined, '4', '4', undefined].map((state) => ['2026-11', state])
  expect(asked().slice(2)).toEqual(november)
  await as(mother, '/pages/student/stuLeave/index')
  await sees('2026-12')
})

test('the summary of a month and a class opened from it show the same numbers', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/studentLeave/indexClass', { as: principal })
  await choose('选择月份', '11月')
  const card = (await sees('一年级1班')).closest('article')!
  // Zeros could be equal on both screens for no good reason, so the comparison waits for real
  // numbers. The first two values of the card are left out.
  await waitFor(() => expect(numbers(card, 'dd').slice(2)).not.toContain(0))
  const summary = numbers(card, 'dd').slice(2)
  await tap(card)
  await sees('请假原因')
  // The page that was left stays in the document under a covered mark, so its figures have to be
  // excluded.
  expect(numbers(document.querySelector('.page:not(.covered) .counters')!, 'strong')).toEqual(summary)
})

test.each([
  ['/pages/studentLeave/index', head, '审核通过'],
  ['/pages/studentLeave/statics', head, '事假'],
  ['/pages/student/stuLeave/index', mother, '审核通过'],
])('the numbers of another month are not those of the former one: %s', async (address, person, counter) => {
  await openApp(address, { as: person })
  const figures = () =>
    [...document.querySelectorAll('.page:not(.covered) .counters strong')].map((one) => one.textContent)
  await waitFor(() => expect(figures()).not.toContain('--'))
  const before = figures()
  // The path is taken from the requests already made, which lets one test serve pages that count
  // through different addresses.
  const { path: count } = school.sent().find((call) => /leave_num/.test(call.path))!
  // They count all kinds and states, whichever is in the list below.
  await tap(counter)
  await openPage('/pages/index/about')
  const again = school.hold(count)
  await pressBack()
  await again.arrived
  // On return to the same month the old figures stay while the new count is held back; only
  // another month replaces them with dashes.
  expect(figures()).toEqual(before)
  again.release()

  const others = school.hold(count)
  await choose('选择月份', '11月')
  await others.arrived
  // A set of just '--' means that no counter still shows the former month, however many the page
  // has.
  await waitFor(() => expect(new Set(figures())).toEqual(new Set(['--'])))
  others.release()
  await waitFor(() => expect(figures()).not.toContain('--'))
})

test('a reward keeps what was entered during a look at the others, and leads to itself', async () => {
  await openApp('/pages/student/rewards/add', { as: head })
  await choose('学生姓名', '江听雨')
  await choose('班级名称', '二年级1班')
  await seesNot('江听雨')
  await choose('班级名称', '一年级1班')
  await choose('学生姓名', '林小米')
  await choose('奖惩类型', '表扬')
  pick(photo('a.png'))
  await tap('添加附件')
  await type('请输入备注', reason)
  await tap('查看数据')
  // This search belongs to the list of rewards. It must neither change the form waiting beside it
  // nor hide the new reward after it is sent.
  await type('请输入学生姓名', '沈南星')
  await sees('沈南星的表扬申请')
  await tap('发起提交')
  await tap('确认提交')
  await tap('确定')
  await sees('林小米的表扬申请')
  const { params } = school.sent(start)[0]!
  expect(params).toMatchObject({
    flow_type: 31,
    school_id: 86,
    student_id: 2001,
    type_id: 1601,
    cause: reason,
  })
  expect(params.img).toHaveLength(1)
  await tap('发起提交')
  await sees('一年级1班')
  // Once sent, the form starts afresh, so the same reward is not easily filed twice.
  await seesNot('林小米')
})
