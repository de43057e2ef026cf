/*
 * Tests the form with which a teacher sets homework, together with the pages it opens for students
 * and for items, and the pure functions behind rules and explanations. A usual test opens the
 * form, enters something and compares the last body sent to save or update, or the stored homework
 * itself. Groups of tests repeat this after a reload, on the next day, or with changes stored from
 * elsewhere between opening and saving. Data passes between the form and its two side pages only
 * when those are confirmed, so helpers such as pick and confirmItems belong to the order of steps.
 * The calendar matters as well: the tests count on 2026-12-22 as today until setClock moves it.
 */
import { describe, expect, test } from 'vitest'
import { $api } from '@/common/request'
import { contentOf, explanationOf } from '@/pages/homeWork/components/items'
import { dailyItem, ruleName, storedRule } from '@/pages/homeWork/components/workForm'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  fireEvent,
  openApp,
  reload,
  school,
  screen,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  trail,
  type,
  visibleText,
  waitFor,
} from '../support/app'
import { head, teacher } from '../support/people'
import { photo, pick as pickFiles } from '../support/files'
import { comeBack } from '../support/phone'
import { sentAfterReload } from '../support/reload'
import { savedOver } from '../support/savedOver'

const [save, update] = ['/teacher/teacherHomework/save', '/teacher/teacherHomework/update']
const teacherList = '/api/classManagement/teacher_class_data'
/**
 * Takes the latest call, as a test may save the same homework more than once.
 */
const lastBody = (path: string) => school.sent(path).at(-1)!.params
const homeworks = () => school.school.homeworks
const named = (name: string) => homeworks().all.find((one) => one.name === name)!

/**
 * Without an id the app starts afresh with an empty form. With one the session is kept, and with
 * it whatever the test has changed in the school data. Waiting for the first class makes sure that
 * the list of classes has arrived.
 */
async function openForm(id?: number) {
  await openApp(id ? `/pages/homeWork/addNow?id=${id}` : '/pages/homeWork/addNow', {
    as: head,
    keep: !!id,
  })
  await sees('一年级1班')
}
/** Opens the picker of a class, taps these students and confirms. */
async function pick(schoolClass: string, ...students: string[]) {
  // The row for students carries the class name and either a request to choose or a number. The
  // anchors keep the pattern off the tick box that bears the class name alone.
  await tap(new RegExp(`^${schoolClass}(请选择学生|已选择\\d+人)$`))
  await arrive('/pages/studentlist/studentlist')
  for (const student of students) await tap(student)
  await tap('确定')
  await arrive('/pages/homeWork/addNow')
}
/**
 * Gives false when the text stands in no check box or radio button, so a false result alone does
 * not prove that there is one.
 */
const isTicked = async (text: string) =>
  (await find(text)).closest('[role=checkbox], [role=radio]')?.getAttribute('aria-checked') === 'true'

/** The sheet of the formats has a button of the same name. */
const confirmItems = () =>
  tap(document.querySelector('.page:not(.covered) .submit-bar .van-button--primary')!)

/**
 * Needs the page of the items to be open, and leaves it open: the sheet of the formats is
 * confirmed here, the items are not.
 */
async function fillItem() {
  await type('请输入分项作业内容', '朗读课文')
  await tap('必交')
  await tap('提交格式要求')
  await tap('视频')
  await tap('确定')
  await settled()
}

test('a homework goes to the classes that are left ticked, with the formats chosen', async () => {
  await openForm()
  // The classes begin ticked, so a tap takes one out; 401 alone is left in the saved body.
  await tap('一年级2班')
  await tap('二年级1班')
  await type('请输入作业内容', '第3页')
  await tap('提交格式要求')
  // The last 视频 in the sheet is the one under the obligatory rule, hence is_required 1. Tapping 视频
  // before 图片 gives 2,1, the order of the taps.
  await tap((await screen.findAllByText('视频')).at(-1)!)
  await tap((await screen.findAllByText('图片')).at(-1)!)
  await tap('确定')
  await sees('视频,图片')
  // What was chosen stays when the app comes back from the background; what nobody has touched follows the day.
  await tap('提交截止时间')
  await sees('2026-12-22 23:59:59')
  // Moves on to the next morning with the form open. Title and deadline, both untouched, become
  // those of the 23rd, while the text, classes and formats stay.
  setClock('2026-12-23 07:10')
  comeBack()
  await settled()
  await tap('确认提交')
  await arrive('/pages/homeWork/success')
  expect(lastBody(save)).toMatchObject({
    name: '12月23日 星期三 日常作业',
    content: '第3页',
    type: 1,
    class_data: [401],
    is_end: 1,
    end_time: '2026-12-23 23:59:59',
    view_state: 2,
    status: 1,
    work_data: [{ name: '', is_required: 1, submit_type: 3, submit_data: '2,1' }],
  })
})

test('students chosen by name take the place of the classes, and each picker changes only its own class', async () => {
  await openForm()
  const { students } = school.school
  const [first, second] = [students.inClass(401), students.inClass(402)]
  await type('请输入作业内容', '个别练习')
  await pick('一年级1班', first[0]!.name, first[1]!.name)
  await sees('已选择2人')
  // Picking names switches the form from classes to students by itself.
  expect(await isTicked('学生')).toBe(true)
  await tap('确认提交')
  await sees('请选择发送对象')
  // The refusal shows that no class is ticked any more after the switch, so this tap ticks the
  // class rather than taking it out.
  await tap('一年级1班')
  await pick('一年级2班', second[0]!.name)
  await tap('确认提交')
  await arrive('/pages/homeWork/success')
  // In the order of picking. The third child is in 402 although class_data names 401 alone, so
  // students do not depend on the ticked classes.
  const chosen = [first[0]!.id, first[1]!.id, second[0]!.id]
  expect(lastBody(save)).toMatchObject({
    ...{ type: 2, class_data: [401], student_data: chosen },
    ...{ is_end: 2, end_time: '' },
  })

  // A stored one begins with those who have it.
  const { id } = homeworks().all.at(-1)!
  await openForm(id)
  await pick('一年级1班', first[2]!.name)
  // This child has the homework already and begins ticked, so the tap takes the child out, while
  // the pick before it added one to the first class.
  await pick('一年级2班', second[0]!.name)
  await tap('保存修改')
  await arrive('/pages/homeWork/success')
  expect(lastBody(update)).toMatchObject({ id, class_data: [401] })
  expect([...(lastBody(update).student_data as number[])].sort()).toEqual(
    [first[0]!, first[1]!, first[2]!].map((student) => student.id),
  )
})

test('a homework waits until it is known who may see it, and one that nobody else may see stays so', async () => {
  await openApp('/pages/index/about', { as: head })
  // The list of teachers is asked for twice, and both answers are kept back. Until they arrive the
  // homework cannot be sent.
  const late = [school.hold(teacherList), school.hold(teacherList)]
  await openPage('/pages/homeWork/addNow')
  await sees('一年级1班')
  await type('请输入作业内容', '第3页')
  await tap('确认提交')
  await sees('加载中，请稍后再试')
  await tap('老师可见设置')
  for (const answer of late) answer.release()
  await waitFor(async () => expect(await isTicked('全选')).toBe(true))
  // Everybody is ticked once the list has arrived, so one tap on this box leaves nobody.
  await tap('全选')
  await tap('确定')
  await sees('已选择0人')
  await tap('确认提交')
  await arrive('/pages/homeWork/success')
  expect(school.sent(save).map(({ params }) => params.teacher_data)).toEqual([[]])

  await openForm(homeworks().all.at(-1)!.id)
  await type('请输入作业内容', '第4页')
  await settled()
  await tap('保存修改')
  await arrive('/pages/homeWork/success')
  // An empty list is a choice of its own: reopening and saving must not fill it up with all
  // teachers again.
  expect(lastBody(update)).toMatchObject({ content: '第4页', teacher_data: [] })
})

test('a teacher without classes is told that, and asked for nothing else', async () => {
  await openApp('/pages/homeWork/addNow', { as: teacher })
  await sees('选择发送对象')
  await settled()
  await tap('确认提交')
  await sees('操作失败！当前账号“未绑定班级”')
  // Neither the missing recipients nor the missing subject may be mentioned, since a teacher
  // without classes could do nothing about them here.
  expect(visibleText()).not.toMatch(/请选择发送对象|请选中科目/)
})

test('what was typed becomes the explanation of the items, which keep their ids once they are stored', async () => {
  await openForm()
  // Ends in a line break, which has to survive: the stored content is this text, one more line
  // break and then the numbered item.
  const typed = '周末完成。\n'.repeat(100)
  await type('请输入作业内容', typed)
  await tap('设置分项作业')
  await type('请输入分项作业内容', ' 朗读课文 ')
  await tap('确定')
  await sees('第1项: 请设置分项作业的提交格式要求')
  await tap('提交格式要求')
  // Any format is allowed, but handing in stays optional, so the page refuses; after 必交 the item
  // is stored with type 3 and no formats.
  await tap('不限方式')
  await tap('确定')
  await confirmItems()
  await sees('至少有一个必交项')
  await tap('必交')
  await confirmItems()
  await arrive('/pages/homeWork/addNow')
  await tap('确认提交')
  await arrive('/pages/homeWork/success')
  const item = { name: '朗读课文', is_required: '1', submit_type: '3', submit_data: '' }
  expect(lastBody(save)).toMatchObject({
    content: `${typed}\n1.朗读课文`,
    subentry_type: 2,
    work_data: [item],
  })

  const stored = named('第七课分项作业')
  const ids = stored.items.map(({ id }) => id)
  await openForm(stored.id)
  await tap('设置分项作业')
  await tap('删除第1项')
  await sees('该作业已发布，不可删除分项作业')
  await seesNot('添加一项')
  // Empties the explanation, so the stored content begins with the line break that separates it
  // from the first item.
  await type('添加作业说明，如没有可不填', '')
  await tap('确定')
  await arrive('/pages/homeWork/addNow')
  await tap('保存修改')
  await arrive('/pages/homeWork/success')
  expect(stored.content).toBe('\n1.抄写生字，每个两遍\n2.朗读课文，录一段视频')
  // Children's work refers to an item by its id, so saving must change the existing items and not
  // make new ones.
  expect(stored.items.map(({ id }) => id)).toEqual(ids)
})

describe('a form whose page the phone has closed sends the same as before', () => {
  // The caption depends on what is being edited: a new homework, a published one or a draft.
  const submit = async () => {
    await tap(/^(确认提交|保存修改|发布草稿)$/)
    await arrive('/pages/homeWork/success')
  }
  // What the cases have in common; each one spreads it and replaces the address, the sending or
  // the expected call where it differs.
  const form = { as: head, address: '/pages/homeWork/addNow', send: submit, files: save }
  // Waits for the upload to come in and then for the page to settle, so a reload that follows
  // finds the file in the saved form.
  const pickFile = async () => {
    pickFiles(photo('a.png'))
    await tap('添加图片')
    await waitFor(() => expect(school.sent('/system/uploadFile')).toHaveLength(1))
    await settled()
  }

  test('for one class of several, with files and a rule', () =>
    sentAfterReload({
      ...form,
      async fill() {
        await tap('一年级1班')
        await tap('二年级1班')
        await type('标题(必填)', '50% & "练习"')
        await type('请输入作业内容', '第3页')
        await pickFile()
        await tap('学生互看设置')
        await tap('提交截止时间')
        await tap('提交格式要求')
        await tap('无需提交')
        await tap('确定')
        await settled()
      },
    }))

  test('for students, item by item, also when it was closed below the page of the items', () =>
    sentAfterReload({
      ...form,
      // Ends on the page of the items with an item not yet confirmed, so the form lies below it
      // when the reload comes. That is why send begins by confirming.
      async fill() {
        await sees('一年级1班')
        await type('请输入作业内容', '周末完成')
        await pick('一年级1班', school.school.students.inClass(401)[1]!.name)
        await tap('一年级2班')
        await tap('设置分项作业')
        await fillItem()
      },
      async send() {
        await confirmItems()
        await arrive('/pages/homeWork/addNow')
        await sees(/1.朗读课文/)
        await settled()
        await submit()
      },
    }))

  /** An edge swipe; after a reload it makes the page anew. */
  const swipe = async (steps: number, to: string) => {
    // 1 goes forward and -1 back. The move through the history takes effect later, so the new page
    // has to be awaited.
    trail.go(steps)
    await arrive(to)
    await settled()
  }

  test('for students of whom another one is chosen after a look forward to their list', () => {
    // Hides the outer function of the same name: here it turns a position in class 401 into the
    // name of a student.
    const named = (index: number) => school.school.students.inClass(401)[index]!.name
    return sentAfterReload({
      ...form,
      async fill() {
        await sees('一年级1班')
        await type('请输入作业内容', '周末完成')
        await pick('一年级1班', named(1))
        await tap('一年级2班')
        await swipe(1, '/pages/studentlist/studentlist')
      },
      async send() {
        // The first name was chosen before, so the tap takes it out again; the second one is
        // added, and only that student is left.
        for (const name of [named(1), named(2), '确定']) await tap(name)
        await arrive('/pages/homeWork/addNow')
        await settled()
        await submit()
      },
    })
  })

  test('items that were deleted in it are there again once their page has confirmed them', async () => {
    await openApp('/pages/homeWork/addHomeWork', { as: head })
    await openPage('/pages/homeWork/addNow')
    await tap('设置分项作业')
    await fillItem()
    await confirmItems()
    await arrive('/pages/homeWork/addNow')
    // Going forward and back after the confirmation leaves the page of the items in the history
    // with its items, so that it can be reached again after they are deleted in the form.
    await swipe(1, '/pages/homeWork/addWorkItem')
    await swipe(-1, '/pages/homeWork/addNow')
    await tap('删除')
    await tap('确定')
    await seesNot(/1.朗读课文/)
    await type('请输入作业内容', '第5页')
    await swipe(1, '/pages/homeWork/addWorkItem')
    // The forward page takes over the newer text of the form, although its items date from before
    // the deletion.
    expect(screen.getByPlaceholderText('添加作业说明，如没有可不填')).toHaveProperty('value', '第5页')
    await confirmItems()
    await arrive('/pages/homeWork/addNow')
    // The new text and the old item together show that confirming puts back the items without
    // undoing what was typed since.
    await sees(/^第5页\s*1.朗读课文$/)
  })

  test.each([
    ['at once', async () => {}],
    [
      'after a look at the form',
      async () => {
        await swipe(-1, '/pages/homeWork/addNow')
        await swipe(1, '/pages/studentlist/studentlist')
      },
    ],
  ])('whoever chooses students above it and confirms %s finds them in the form', async (_, look) => {
    await openForm()
    await type('请输入作业内容', '第3页')
    await tap(/^一年级1班请选择学生$/)
    await arrive('/pages/studentlist/studentlist')
    await tap(school.school.students.inClass(401)[1]!.name)
    // Lets the choice be stored before the page is closed.
    await settled()
    await reload()
    await look()
    await sees('已选择1人')
    await tap('确定')
    await arrive('/pages/homeWork/addNow')
    // The choice was confirmed above a form that the reload had also closed, so the form has to
    // take it up when it is made again.
    await sees('已选择1人')
    expect(await isTicked('学生')).toBe(true)
    expect(screen.getByPlaceholderText('请输入作业内容')).toHaveProperty('value', '第3页')
  })

  test('whoever was chosen before goes also into a form that begins anew on the next day', async () => {
    await openForm()
    const [, second, third] = school.school.students.inClass(401)
    await pick('一年级1班', second!.name)
    await tap(/^一年级1班已选择1人$/)
    await arrive('/pages/studentlist/studentlist')
    // With the day changed the form begins anew on the reload, while the list of students keeps
    // the earlier choice: one child from before and one chosen now make 2.
    setClock('2026-12-23 07:10')
    await reload()
    await tap(third!.name)
    await tap('确定')
    await arrive('/pages/homeWork/addNow')
    await sees('已选择2人')
  })

  test('one that nobody has changed yet takes its items back, too, and is not said to have begun anew', async () => {
    await openApp('', { as: head })
    const stored = named('第七课分项作业')
    await openForm(stored.id)
    await tap('设置分项作业')
    await arrive('/pages/homeWork/addWorkItem')
    // Nothing has been changed so far, so the form has to be made from the stored homework, and
    // saying that it had to be filled in anew would be wrong.
    await reload()
    await seesNot(/重新填写/)
    // Both items have the same placeholder, so the field is found by its content.
    fireEvent.input(screen.getByDisplayValue(stored.items[0]!.name), { target: { value: '朗读两遍' } })
    await confirmItems()
    await arrive('/pages/homeWork/addNow')
    await settled()
    await seesNot(/重新填写/)

    // Whoever goes forward again finds them as they are by now.
    await reload()
    await swipe(1, '/pages/homeWork/addWorkItem')
    // Finding the field by 朗读两遍 also proves that the page reopened with the confirmed items; with
    // the stored ones this would throw.
    fireEvent.input(screen.getByDisplayValue('朗读两遍'), { target: { value: '朗读三遍' } })
    await confirmItems()
    await arrive('/pages/homeWork/addNow')
    await settled()
    await submit()
    expect(stored.items[0]!.name).toBe('朗读三遍')
  })

  test('a published homework keeps its items when their page has forgotten them overnight', async () => {
    await openApp('', { as: head })
    const stored = named('第七课分项作业')
    const before = [...stored.items]
    await openForm(stored.id)
    await tap('设置分项作业')
    await arrive('/pages/homeWork/addWorkItem')
    // A day later the page of the items comes back empty. The item entered now would take the
    // place of the stored ones, so confirming it on a published homework is refused.
    setClock('2026-12-23 07:10')
    await reload()
    await fillItem()
    await confirmItems()
    await sees('该作业已发布，不可删除分项作业')
    await settled()
    await submit()
    expect(stored.items).toEqual(before)
  })

  // The second address ends in a question mark and has &id= added to it; the empty part between
  // them adds no parameter.
  test.each([
    ['a draft', '/pages/homeWork/seaveNow?status=2', '手工：纸盘风车'],
    ['a stored homework', '/pages/homeWork/addNow?', '第七课分项作业'],
  ])('of %s, whatever children do meanwhile', async (_, address, name) => {
    await openApp('', { as: head })
    const { id } = named(name)
    await sentAfterReload({
      ...form,
      address: `${address}&id=${id}`,
      files: update,
      async fill() {
        await sees('一年级1班')
        await type('标题(必填)', '新的标题')
        await tap('学生互看设置')
        await tap('一年级2班')
        await settled()
        // A child opening the homework and a new creation time are not edits of a colleague, so
        // they must not alter what is sent.
        named(name).seenBy.add(school.school.students.inClass(401)[4]!)
        named(name).created_at = '2026-12-20 12:00:00'
      },
    })
  })
})

test('documents and videos of a form show inside the app, over what was entered', async () => {
  await openApp('/pages/index/about', { as: head })
  const stored = named('第七课分项作业')
  // Set before the form opens, which reads the stored homework only then.
  stored.video = ['homework/reading.webm']
  await openForm(stored.id)
  await type('标题(必填)', '第八课')
  await tap('查看reading.webm')
  await waitFor(() => expect(document.querySelector('video')!.src).toMatch(/homework\/reading\.webm$/))
  // Closes the video alone. The form beneath stays, as the next tap on one of its documents
  // requires.
  await pressBack()
  await waitFor(() => expect(document.querySelector('video')).toBeNull())
  await tap('查看tasks.svg')
  await arrive('/pages/homeWork/webView')
  expect(document.querySelector('iframe')!.src).toContain('/onlinePreview?url=')
  await pressBack()
  await arrive('/pages/homeWork/addNow')
  expect(screen.getByPlaceholderText('标题(必填)')).toHaveProperty('value', '第八课')
})

test('a draft keeps its deadline and its children when it is saved again, and when it is published', async () => {
  await openApp('/pages/homeWork/addHomeWork', { as: head })
  const [craft, reading] = [named('手工：纸盘风车'), named('阅读补充练习')]
  // Copied, because saving changes these objects in place and there would be nothing left to
  // compare with.
  const before = { craft: { ...craft }, reading: { ...reading } }
  await tap('草稿箱')
  await tap(craft.name)
  await sees(craft.end_time)
  await settled()
  // The one change made here: view_state becomes 1, and everything else has to be saved as it was.
  await tap('学生互看设置')
  await tap('保存草稿')
  await arrive('/pages/homeWork/addHomeWork')
  expect(craft).toMatchObject({
    status: 2,
    is_end: 1,
    end_time: before.craft.end_time,
    view_state: 1,
    pic: before.craft.pic,
  })

  await tap(reading.name)
  await sees('图片或文档')
  await settled()
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')
  const { students, classes, items } = before.reading
  // Publishing alters the status only; recipients and items, ids included, are those from before.
  expect(reading).toMatchObject({ status: 1, type: 2, students, classes, items })
})

test('a draft is not sent while it is unknown who may see it; for whole classes it names no students', async () => {
  await openApp('/pages/homeWork/addHomeWork', { as: head })
  const draft = named('阅读补充练习')
  draft.teachers = []
  await tap('草稿箱')
  school.next(teacherList, { refuse: '教师名单暂不可用' })
  await tap(draft.name)
  await sees('教师名单暂不可用')
  // No update goes out with this tap. The message disappears and the stored choice of nobody
  // shows, so the teachers are known before the next attempt.
  await tap('发布草稿')
  await seesNot('教师名单暂不可用')
  expect(school.sent(update)).toEqual([])
  await sees('已选择0人')

  await tap('班级')
  await seesNot('已选择1人')
  await tap('学生')
  await sees('已选择1人')
  // Switching to classes hides the chosen student without forgetting the choice. Publishing in
  // this state sends an empty student_data all the same.
  await tap('班级')
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')
  expect(lastBody(update)).toMatchObject({ type: 1, student_data: [], teacher_data: [] })
})

test('a draft reaches only classes and children that its form shows', async () => {
  await openApp('/pages/homeWork/addHomeWork', { as: head })
  const { classes, students } = school.school
  const [craft, reading] = [named('手工：纸盘风车'), named('阅读补充练习')]
  const [own, other] = [classes.find(401)!, classes.find(405)!]
  const [child, gone] = [students.inClass(401)[2]!, students.inClass(405)[0]!]
  craft.classes = [other]
  reading.students = [gone]
  // In each pair the only recipient is in class 405, which this form does not show, so the draft
  // counts as having none.
  for (const [draft, message] of [
    [craft, '请选择发送对象'],
    [reading, '请选择学生'],
  ] as const) {
    await openApp('/pages/homeWork/addHomeWork', { keep: true })
    await tap('草稿箱')
    await tap(draft.name)
    await sees('一年级1班')
    await settled()
    await tap('发布草稿')
    await sees(message)
  }
  expect(school.sent(update)).toEqual([])

  const openReading = async (...children: (typeof child)[]) => {
    // Set back to a draft each time, as a successful publication changes the status to 1.
    Object.assign(reading, { status: 2, students: children, classes: [own, other] })
    await openApp(`/pages/homeWork/seaveNow?id=${reading.id}&status=2`, { keep: true })
    await sees('已选择1人')
    await settled()
  }
  await openReading(gone, child)
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')
  // The recipients that the form cannot show are left out: 405 from the classes and its pupil from
  // the students.
  expect(lastBody(update)).toMatchObject({ class_data: [401], student_data: [child.id] })

  // A class that cannot be read holds up only a draft for somebody who might be in it.
  const refuseOthers = () =>
    classes
      .of(own.teacher)
      .forEach(() =>
        school.next('/api/classManagement/class_student_list', ({ params }) =>
          String(params.class_id) === '401' ? undefined : { refuse: '名单更新中' },
        ),
      )
  await openReading(gone, child)
  // One answer is queued for each class of the teacher. For 401 it is undefined, so the service
  // answers normally, and the lists of the other classes are refused.
  refuseOthers()
  await tap('发布草稿')
  await sees('加载失败，请重试')
  // The only student is found in the list of 401, which can be read, so the refused lists do not
  // matter. The pupil missing from it might have been in one of them.
  await openReading(child)
  refuseOthers()
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')
})

test('a draft whose deadline has passed is not published until it has another one, for which the wheels begin today', async () => {
  await openApp('/pages/homeWork/addHomeWork', { as: head })
  const draft = named('手工：纸盘风车')
  draft.end_time = '2026-11-30 23:59:59'
  await tap('草稿箱')
  await tap(draft.name)
  await sees('一年级1班')
  await settled()
  await tap('发布草稿')
  const late = '提交截止时间已过，请重新选择'
  await sees(late)
  expect(school.sent(update)).toEqual([])
  // Only the hour is chosen. The day stays where the wheels begin, which is today, the 22nd, and
  // not the past date of the draft.
  await choose('截止时间', '23时')
  await sees(/^2026-12-22 23:/)
  await seesNot(late)
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')

  // What is out already may be changed at any time.
  draft.end_time = '2026-11-30 23:59:59'
  await openForm(draft.id)
  await settled()
  await tap('保存修改')
  // The first update was the publication, so a second one shows that a passed deadline does not
  // stop the saving of a published homework.
  await waitFor(() => expect(school.sent(update)).toHaveLength(2))
})

test('a draft that was published by a call without an answer stays published, with its rule', async () => {
  await openApp('/pages/homeWork/addHomeWork', { as: head })
  const draft = named('手工：纸盘风车')
  await tap('草稿箱')
  await tap(draft.name)
  await sees('一年级1班')
  await settled()
  // 图片 is already ticked in this draft, so the tap takes it out and 文档, stored as 4, is left.
  await chooseRule('必交', '图片')
  // The service carries out the call and only the answer is lost: the homework is published, but
  // the page still takes it for a draft.
  school.next(update, 'lose')
  await tap('发布草稿')
  await arrive('/pages/index/network')
  await pressBack()
  // The stored homework is read before saving. While that read fails the page cannot tell the true
  // status, so it stops with the reason.
  school.next('/teacher/teacherHomework/read', { refuse: '系统繁忙' })
  await tap('保存草稿')
  await sees('系统繁忙')
  await tap('保存草稿')
  await sees('该作业已发布，不能再存为草稿')
  expect(draft.status).toBe(1)
  const rule = [expect.objectContaining({ submit_type: 3, submit_data: '4', is_required: 1 })]
  expect(draft.items).toEqual(rule)
  // Publishing again is allowed and changes nothing, so the user gets out of the unclear state.
  await tap('发布草稿')
  await arrive('/pages/homeWork/success')
  expect(draft.items).toEqual(rule)
  expect(lastBody(update)).toMatchObject({ type_name: '文档' })
})

test('a stored homework keeps all that nobody has changed, and a choice changes all that names it', async () => {
  await openApp('/pages/index/about', { as: head })
  const { id } = homeworks().all.find(
    ({ teacher, status, subentry_type }) => teacher.phone === head && status === 1 && subentry_type === 1,
  )!
  const { data } = await $api('homeWorkApi.read', { id })
  // Five characters 700 times make 3500, so a text cut on the way would be noticed.
  const content = '熟读课文。'.repeat(700)
  const rule = { submit_type: 1, submit_data: [], type_name: '不限' }
  const subjects = ['语文', '数学'].map((name) => ({ id: homeworks().subjectId(name), name }))
  // It is read for the form, and once more before it is saved.
  for (let call = 0; call < 2; call++)
    school.next('/teacher/teacherHomework/read', {
      data: { ...data, ...rule, content, teacher_data: null },
    })
  school.next('/basics/examSubject/move_user_subject', { data: subjects })
  await openForm(id)
  await settled()
  await tap(data!.subject_name)
  // One choice has to change the id and the name of the subject together; the rule below likewise
  // changes the type, its name and the item.
  await tap('数学')
  await tap('确定')
  await tap('提交格式要求')
  await tap('无需提交')
  await tap('确定')
  await tap('保存修改')
  await arrive('/pages/homeWork/success')
  expect(lastBody(update)).toMatchObject({
    content,
    teacher_data: [],
    subject_id: String(subjects[1]!.id),
    subject_name: '数学',
    submit_type: 4,
    type_name: '无需提交',
    work_data: [{ submit_type: 4 }],
  })
})

const reads = '/teacher/teacherHomework/read'
/** The sheet has each format once for each rule. */
async function chooseRule(rule: string, format: string) {
  await tap('提交格式要求')
  // Goes from the heading of the rule to its surroundings, so that only the formats of this rule
  // are searched.
  const formats = (await find(rule)).parentElement!.querySelectorAll('button')
  await tap([...formats].find(({ textContent }) => textContent!.includes(format))!)
  await tap('确定')
}
test.each([
  ['a published homework', 'addNow?', '保存修改', 1],
  ['a draft', 'seaveNow?status=2&', '保存草稿', 2],
])('%s keeps what was changed on another phone meanwhile', async (_, address, button, status) => {
  await openApp('/pages/index/about', { as: head })
  const daily = homeworks().all.find(
    (one) => one.teacher.phone === head && one.status === status && one.subentry_type === 1,
  )!
  // Gives both homeworks the same starting rule, pictures by choice, so that takeBack returns to
  // it exactly.
  Object.assign(daily.items[0]!, { submit_type: 2, submit_data: '1', is_required: 2 })
  const { name } = daily
  await openApp(`/pages/homeWork/${address}id=${daily.id}`, { as: head, keep: true })
  await savedOver({
    async change() {
      await type('标题(必填)', '周二作业')
      await chooseRule('必交', '图片')
    },
    async takeBack() {
      await type('标题(必填)', name)
      await chooseRule('选交', '图片')
    },
    correct(time) {
      // The values depend on the round, so an earlier correction cannot be mistaken for a later
      // one.
      const fields = { content: `第${time}页`, end_time: '2026-12-30 23:59:59', pic: [`${time}.png`] }
      Object.assign(daily, { ...fields, is_end: 1, view_state: time })
    },
    stored() {
      const { content, end_time, is_end, pic, view_state, items } = daily
      // Kept apart by origin: title and rule are changed on this phone, the other fields
      // elsewhere. Saving must not carry one side's old values over the other's new ones.
      return {
        here: [daily.name, items[0]!.submit_type],
        elsewhere: [content, end_time, is_end, pic, view_state],
      }
    },
    save: () => tap(button),
    reads,
    saves: update,
  })
})

test('the items of a published homework keep what was changed on another phone meanwhile', async () => {
  await openApp('/pages/index/about', { as: head })
  const itemized = named('第七课分项作业')
  await openForm(itemized.id)
  const [first, second] = itemized.items
  const rename = async (name: string) => {
    await tap('设置分项作业')
    // The text goes into the second item, which is why here reads items[1] and elsewhere reads
    // items[0].
    await type('请输入分项作业内容', name)
    await confirmItems()
    await arrive('/pages/homeWork/addNow')
  }
  await savedOver({
    change: () => rename('朗读两遍'),
    takeBack: () => rename(second!.name),
    correct(time) {
      // Takes the second item as it is stored at that moment, so the correction from elsewhere
      // does not undo a name saved from this phone.
      itemized.items = [{ ...first!, name: `抄写${time}遍` }, itemized.items[1]!]
      itemized.content = contentOf(`周${time}前完成`, itemized.items)
    },
    stored: () => ({
      here: [itemized.items[1]!.name],
      elsewhere: [itemized.items[0]!.name, itemized.content.split('\n').slice(0, 2)],
    }),
    save: () => tap('保存修改'),
    reads,
    saves: update,
  })
  // After round 2 the explanation and the first item are those from elsewhere, and the second item
  // has its first name again, since the change here was taken back.
  expect(itemized.content).toBe(`周2前完成\n1.抄写2遍\n2.${second!.name}`)
})

test('what a colleague has changed in the items stays, also when the phone has closed their page', async () => {
  await openApp('/pages/index/about', { as: head })
  const itemized = named('第七课分项作业')
  const [first, second] = itemized.items
  await openForm(itemized.id)
  await tap('设置分项作业')
  await type('请输入分项作业内容', '朗读两遍')
  await settled()
  // Stored after the change was typed and before the reload, so the page comes back with an older
  // first item than the service has.
  itemized.items = [{ ...first!, name: '抄写三遍' }, second!]
  itemized.content = contentOf('周五前完成', itemized.items)
  await reload()
  await confirmItems()
  await arrive('/pages/homeWork/addNow')
  await settled()
  await tap('保存修改')
  await arrive('/pages/homeWork/success')
  // Explanation and first item come from the colleague, the second item from this phone, and the
  // content is put together from all three.
  expect(itemized.content).toBe('周五前完成\n1.抄写三遍\n2.朗读两遍')
})

// Type 2 is optional and joins its formats with 或, type 3 is obligatory and lists them with
// commas. Formats may come as text or as an array and leave in rising order, so [4, 1] becomes
// 1,4. Types 1 and 4 drop them, and no rule at all counts as type 1.
test.each([
  [{ submit_type: '2', submit_data: '1,2' }, '图片或视频', { is_required: 2, submit_data: '1,2' }],
  [{ submit_type: 3, submit_data: [4, 1] }, '图片,文档', { is_required: 1, submit_data: '1,4' }],
  [{ submit_type: 3, submit_data: '' }, '必交', { is_required: 1, submit_data: '' }],
  [{ submit_type: 1, submit_data: '1' }, '不限', { is_required: 2, submit_data: '' }],
  [{ submit_type: 4, submit_data: null }, '无需提交', { is_required: 2, submit_data: '' }],
  [undefined, '不限', { submit_type: 1, submit_data: '' }],
])('the rule %o is named %s', (stored, name, item) => {
  expect(ruleName(storedRule(stored))).toBe(name)
  expect(dailyItem(storedRule(stored))).toMatchObject(item)
})

test('an explanation comes back whole, whatever lines it has', () => {
  const items = ['抄写\n两遍', '朗读'].map((name) => ({
    name,
    is_required: 1,
    submit_type: 3,
    submit_data: '1',
  }))
  // The third text looks like numbered items itself and the last one ends in a line break. The
  // explanation can therefore be found only by taking off exactly the lines that belong to the
  // items.
  for (const explanation of ['', '完成后拍照。', '1.先读\n2.再写', '末行为空\n']) {
    expect(explanationOf({ content: contentOf(explanation, items), items })).toBe(explanation)
  }
  // Stored content may have lost the leading line break of an empty explanation, and the result
  // must still be empty.
  expect(explanationOf({ content: contentOf('', items).trim(), items })).toBe('')
  expect(explanationOf({ content: '还没有分项', items: [] })).toBe('还没有分项')
})
