/*
 * Follows comments in the class diary from the figures of a subject through a student's list to
 * the form and back. Most checks compare the page on top, read through shown, rows and names, with
 * the data of the simulated school, and the requests in saved() with what was typed. Recurring
 * concerns are which pages remain open, which class, subject and student a page belongs to, and
 * answers that come late or are refused. Tests change the school's data directly where a colleague
 * or the passing of time is meant.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack, topPage, withQuery } from '@/platform/pages'
import {
  arrive,
  find,
  openApp,
  openPaths,
  page,
  put,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  visibleText,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'
import { comeBack } from '../support/phone'
import { savedOver } from '../support/savedOver'

const diary = '/pages/class/evaluate'
const entries = '/pages/class/evaluateinfo'
const form = '/pages/class/addevaluate'
const figures = '/api/examCourse/list'
const save = '/api/examEntering/save'

const saved = () => school.sent(save).map(({ params }) => params)
/**
 * The ids are read from class 403 but are used for class 401 as well, so a subject needs the same
 * id in both.
 */
const subject = (name: string) =>
  school.school.classDiary.subjectsOf(403).find((one) => one.name === name)!.id
/**
 * Counts within class 401: pupil(0) is 林小米 and pupil(2) is 白小鹿, number 2003. A change in the order
 * of the class would break the tests that rely on this.
 */
const pupil = (index: number) => school.school.students.inClass(401)[index]!
/**
 * Pages underneath stay in the document, so each of these readers leaves out the covered ones.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('.page:not(.covered) div.columns')]
/**
 * On the diary this gives two texts, the subject and the number of comments, and an empty list
 * while there are no figures.
 */
const shown = () =>
  [...document.querySelectorAll('.page:not(.covered) .counters strong')].map((one) => one.textContent)
const names = () => document.querySelector('.page:not(.covered) header.card')?.textContent

async function choose(row: string, to: string) {
  await tap(await waitFor(() => page().getByText(row, { selector: 'label' })))
  await tap(to)
  await tap('确认')
}
/** Opens a student's comments from the diary. */
async function openStudent(name: string) {
  const row = (await find(name)).parentElement!
  await tap(row.querySelector('button')!)
  await arrive(entries)
}

test('a new comment begins with the first kind and stays with the staff; it leads back to the diary', async () => {
  await openApp('/pages/index/about', { as: head })
  await openPage(diary)
  // The comma expression lets waitFor try again until both counters are there and then returns
  // them; the second is the number of comments.
  const before = Number((await waitFor(() => (expect(shown()).toHaveLength(2), shown())))[1])
  await openStudent('白小鹿')
  expect(names()).toBe('白小鹿')
  const [kind] = school.school.classDiary.kinds
  // The second kind has the id 0, which counts as false in a condition. The form must still send
  // it as a chosen kind, which the refused request below shows.
  school.next('/api/examCourse/type_list', { data: [kind, { id: 0, name: '其他' }] })
  await tap('添加评价')
  await arrive(form)
  // The student's list is gone from the open pages: the form took its place, so going back from it
  // leads to the diary.
  expect(openPaths()).toEqual(['/pages/index/about', diary, form])
  await sees('优秀')
  await choose('评价类型', '其他')
  await tap('确认提交')
  await sees('请填写评语')
  await type('请输入评语', '进步 50% & "很棒"')
  school.next(save, { refuse: '日记正在归档' })
  await tap('确认提交')
  await sees('日记正在归档')
  expect(saved()[0]).toMatchObject({ type_id: 0, type_id_name: '其他' })
  await choose('评价类型', '优秀')
  const button = await find('确认提交')
  // Two taps without waiting for the first one. Together with the refused attempt only two
  // requests may exist, so the second tap must send nothing.
  void tap(button)
  await tap(button)
  await arrive(diary)
  await sees('提交成功')
  expect(openPaths()).toEqual(['/pages/index/about', diary])
  await waitFor(() => expect(shown()).toEqual(['语文', String(before + 1)]))
  expect(saved()).toHaveLength(2)
  // Nobody touched the question whether the family may read it, so is_student has its initial
  // value 2, which means no.
  expect(saved()[1]).toEqual({
    student_id: String(pupil(2).id),
    subject_id: String(subject('语文')),
    school_id: 86,
    content: '进步 50% & "很棒"',
    type_id: kind!.id,
    type_id_name: kind!.name,
    is_student: 2,
    path: [],
  })
})

test('nothing of the former subject stands beside a new one until its own figures come', async () => {
  await openApp(diary, { as: head })
  await sees('白小鹿')
  // Holding the answer back gives time to look at the page between the choice of a subject and the
  // arrival of its figures.
  const late = school.hold(figures)
  await choose('科目', '数学')
  await late.arrived
  expect([shown(), rows()]).toEqual([[], []])
  // Whoever changes their mind does not get the subject that comes late.
  school.next(figures, { refuse: '统计暂不可用' })
  await choose('科目', '英语')
  await sees('统计暂不可用')
  // The figures for 数学 arrive only now, after 英语 was chosen and refused. They must not replace the
  // error, or there would be nothing to tap for another try.
  late.release()
  await tap(/点击重试/)
  await sees('白小鹿')
  expect(shown()[0]).toBe('英语')
  await openStudent('白小鹿')
  await waitFor(() => expect(school.sent('/api/examCourse/student_list')).toHaveLength(1))
  expect(school.sent('/api/examCourse/student_list')[0]!.params).toMatchObject({
    subject_id: String(subject('英语')),
    class_id: '401',
  })
})

test('the diary keeps to its class and subject, so that one comment after another goes there', async () => {
  await openApp('/pages/index/about', { as: head })
  await openPage(diary)
  await choose('选择班级', '二年级1班')
  await choose('科目', '书法')
  // Waits for the diary first, then for its class and subject, since both have to be restored
  // after the page is shown again.
  const staysThere = async () => {
    await arrive(diary)
    await sees('二年级1班')
    await waitFor(() => expect(shown()[0]).toBe('书法'))
  }
  await staysThere()
  // Coming back to the app must not reset the choice to the first class and subject.
  comeBack()
  await settled()
  await staysThere()
  const [first, second] = school.school.students.inClass(403)
  await openStudent(first!.name)
  await pressBack()
  await staysThere()

  const comment = async (text: string) => {
    await type('请输入评语', text)
    await tap('确认提交')
  }
  await openStudent(second!.name)
  await tap('添加评价')
  await sees('优秀')
  await comment('横平竖直')
  await staysThere()
  // The second way to a comment leads through the list of the whole class and opens an existing
  // one, and it has to end in the same diary.
  await tap(/^总评价记录数/)
  await tap((await waitFor(() => page().getAllByText('点击查看详情')))[0]!)
  await arrive(form)
  // The field stays disabled until the existing comment is loaded. Typing earlier would fail or be
  // overwritten.
  await waitFor(() => expect(page().getByPlaceholderText('请输入评语')).toHaveProperty('disabled', false))
  await comment('横平竖直，很有力')
  await staysThere()
  expect(openPaths()).toEqual(['/pages/index/about', diary])

  // After a reload only the form itself is there.
  const query = `student_id=${second!.id}&subject_id=${subject('书法')}&class_id=403`
  await openApp(`${form}?${query}`, { keep: true })
  await sees('优秀')
  await comment('笔画有进步')
  await staysThere()
})

test('a class without subjects has neither figures nor students, one without comments has its students', async () => {
  await openApp(diary, { as: head })
  await sees('白小鹿')
  // Without a subject there is nothing to ask figures for, so the former class's students have to
  // go as well.
  school.next('/api/examEntering/class_subject', { data: [] })
  await choose('选择班级', '二年级1班')
  await sees('暂无数据')
  expect([shown(), rows()]).toEqual([[], []])
  // Empty figures are another case: the subject exists, nobody has written yet, and the count
  // reads 0 above the full list of students.
  school.next(figures, { data: [] })
  await choose('选择班级', '一年级1班')
  await sees('白小鹿')
  expect(shown()[1]).toBe('0')
})

test('a teacher without classes is asked for nothing more', async () => {
  await openApp(diary, { as: teacher })
  await sees('暂无数据')
  await seesNot('科目')
  // Without a class there is no class_id to send, so the request for subjects must not go out at
  // all.
  expect(school.sent('/api/examEntering/class_subject')).toEqual([])
})

test('the page of a student stays theirs, whoever is opened from the pages above it', async () => {
  await openApp(diary, { as: head })
  await openStudent('白小鹿')
  await tap((await waitFor(() => page().getAllByText('点击查看详情')))[0]!)
  await arrive(form)
  await waitFor(() => expect(page().getByPlaceholderText('请输入评语')).toHaveProperty('disabled', false))
  await type('请输入评语', '改过的评语')
  await tap('是')
  await tap('确认提交')
  await arrive(diary)
  await openStudent('白小鹿')
  await sees('改过的评语')
  // Opens the same kind of page for another student on top of the first, so state shared between
  // the two would show after going back.
  await openPage(entries, { student_id: pupil(0).id, subject_id: subject('语文'), class_id: 401 })
  await waitFor(() => expect(names()).toBe('林小米'))
  await pressBack()
  await sees('改过的评语')
  expect(names()).toBe('白小鹿')
  await tap('添加评价')
  await sees('优秀')
  await type('请输入评语', '又一条')
  await tap('确认提交')
  await arrive(diary)
  const [changed, added] = saved()
  // The new comment now stands first in the student's list, so the changed one has moved to index
  // 1.
  const { id, kind } = school.school.classDiary.ofStudent(2003, subject('语文'))[1]!
  // A change names the comment by its id and sends neither student nor subject. is_student is 1
  // because 是 was tapped.
  expect(changed).toEqual({
    id,
    content: '改过的评语',
    type_id: kind.id,
    type_id_name: kind.name,
    is_student: 1,
    path: [],
  })
  expect(added!.student_id).toBe(String(pupil(2).id))
})

test('a page that is loaded again names its own student, not the one looked at in another tab', async () => {
  // Stores another student, as a second tab would, and then loads the page on top from its own
  // address. A page that trusted the stored student would show 林小米.
  const loadAgain = async () => {
    const { path, query } = topPage()!
    put({ studentInfo: { id: pupil(0).id, name: pupil(0).name, id_card_number: pupil(0).id_card_number } })
    await openApp(withQuery(path, query), { keep: true })
    await waitFor(() => expect(names()).toBe('白小鹿'))
  }
  const openComment = async () => {
    await tap((await waitFor(() => page().getAllByText('点击查看详情')))[0]!)
    await arrive(form)
  }
  await openApp(diary, { as: head })
  await openStudent('白小鹿')
  await loadAgain()
  await tap('添加评价')
  await arrive(form)
  await loadAgain()

  const question = { class_id: 401, subject_id: subject('语文') }
  await openPage(entries, { student_id: pupil(2).id, ...question })
  await openComment()
  await loadAgain()
  await openPage('/pages/class/allevaluate', question)
  await openComment()
  await loadAgain()
  const asked = school.sent('/api/examCourse/student_list').filter(({ params }) => params.id)
  // Only requests for a single comment carry an id. The form opened from the student's own list
  // and its reload ask without the student; the one opened from the list of the class and its
  // reload name 2003.
  expect(asked.map(({ params }) => params.student_id)).toEqual([undefined, undefined, '2003', '2003'])
})

test('in a closed subject comments can only be read', async () => {
  await openApp(diary, { as: head })
  await choose('科目', '科学')
  await waitFor(() => expect(rows()[0]!.textContent).toContain('查看'))
  await tap(/^总评价记录数/)
  await arrive('/pages/class/allevaluate')
  const [entry] = school.school.classDiary.ofClass(401, subject('科学'))
  // Gives the stored comment a picture before the form loads it, so that there is one to show
  // without buttons to add or remove.
  entry!.img = [{ path: 'diary/page-1.svg' }]
  await tap(entry!.student.name)
  await arrive(form)
  await sees(entry!.kind.name)
  expect(names()).toBe(entry!.student.name + entry!.student.id_card_number)
  expect(visibleText()).toContain(entry!.content)
  expect(page().queryByPlaceholderText('请输入评语')).toBeNull()
  // Neither tap may have an effect in a closed subject: no sheet opens, and the answer stays as it
  // is stored.
  await tap('评价类型')
  await tap('否')
  expect(document.querySelector('.van-radio[aria-checked=true]')!.textContent).toBe(
    entry!.is_student === 1 ? '是' : '否',
  )
  expect(document.querySelectorAll('.upload-tiles img')).toHaveLength(1)
  expect(document.querySelector('.upload-tiles .add, .upload-tiles .remove')).toBeNull()
  expect(visibleText()).not.toMatch(/选择评价类型|确认提交/)
  // Shown again the diary counts anew. Art is closed for one child alone.
  await pressBack()
  // Moves the comment to another subject behind the app's back. The list just uncovered still
  // gives the old count, and the diary below must ask again to show one less.
  entry!.subject = school.school.classDiary.subjectsOf(401)[0]!
  const count = Number(shown()[1])
  await pressBack()
  await waitFor(() => expect(shown()).toEqual(['科学', String(count - 1)]))
  await choose('科目', '美术')
  // The last cell of a row holds its button: the first student can only be looked at, the second
  // can still be commented on.
  await waitFor(() =>
    expect(
      rows()
        .map((row) => row.lastElementChild!.textContent)
        .slice(0, 2),
    ).toEqual(['查看', '评价']),
  )
})

test('a picture that could not be uploaded holds the comment back until it is removed', async () => {
  await openApp(`${form}?student_id=2003&subject_id=51&class_id=401`, { as: head })
  await sees('优秀')
  await type('请输入评语', '作品很美')
  const upload = '/system/uploadImage'
  // Answers are used up in order. This one lets the first upload through, so the refusal meets
  // b.png.
  school.next(upload, () => undefined)
  school.next(upload, { refuse: '图片太模糊' })
  pick(photo('a.png'), photo('b.png'), photo('c.png'))
  await tap('添加附件上传')
  // The first attempt comes while pictures are still on their way, the next one after b.png has
  // failed. Both are held back with the same message.
  await tap('确认提交')
  await sees('图片上传中或已失败，请检查')
  await waitFor(() => expect(school.sent(upload)).toHaveLength(3))
  await sees('图片太模糊')
  await tap('确认提交')
  await sees('图片上传中或已失败，请检查')
  await tap('删除b.png')
  await tap('确认提交')
  await arrive(diary)
  expect(saved()).toHaveLength(1)
  // Of three pictures, the removed one is missing from the request.
  expect(saved()[0]!.path).toHaveLength(2)
})

test('a comment leads back to the diary inside its module, too', async () => {
  const module = '/pages/index/teacherCommon'
  await openApp('/pages/index/about', { as: head })
  await openPage(module, { id: 5110 })
  await choose('科目', '数学')
  await waitFor(() => expect(shown()[0]).toBe('数学'))
  const before = Number(shown()[1])
  await openStudent('白小鹿')
  await tap('添加评价')
  await sees('优秀')
  await type('请输入评语', '算得又快又对')
  await tap('确认提交')
  // The diary was opened as part of a module here, so saving must lead back to that page and not
  // to the address of the diary itself.
  await arrive(module)
  await waitFor(() => expect(shown()).toEqual(['数学', String(before + 1)]))
  expect(openPaths()).toEqual(['/pages/index/about', module])
})

test('whoever changes the kind of a comment leaves alone what a colleague has changed meanwhile', async () => {
  await openApp('/pages/index/about', { as: head })
  const { classDiary } = school.school
  // Starts from a comment that is kept from the family, so that tapping 是 is a real change and 否
  // takes it back.
  const entry = classDiary.ofStudent(2003, subject('语文')).find(({ is_student }) => is_student === 2)!
  const former = entry.kind
  const [kind] = classDiary.kinds.filter((one) => one !== former)
  const reads = '/api/examCourse/student_list'
  await openPage(form, { id: entry.id, class_id: 401, subject_id: subject('语文') })
  await settled()
  // The form reads the comment again before it saves. If that answer lacks the comment, it must
  // stop with an error instead of sending what it loaded earlier.
  school.next(reads, { data: { items: [] } })
  await tap('确认提交')
  await sees('加载失败，请重试')
  expect(saved()).toEqual([])
  await savedOver({
    async change() {
      await choose('评价类型', kind!.name)
      await tap('是')
    },
    // The family is not to read it after all.
    async takeBack() {
      await choose('评价类型', former.name)
      await tap('否')
    },
    // The colleague's correction touches text and pictures only, and time makes each one different
    // from the last.
    correct: (time) => Object.assign(entry, { content: `已面谈${time}次`, img: [{ path: `${time}.png` }] }),
    // The kind and the reader are changed on this page, text and pictures elsewhere. Saving the
    // first pair must not put back old values of the second.
    stored: () => ({ here: [entry.kind, entry.is_student], elsewhere: [entry.content, entry.img] }),
    reads,
    saves: save,
  })
})
