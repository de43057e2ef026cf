/*
 * Drives the teacher's pages for reviewing homework and checks the requests they send as well as
 * the records that result. The simulated school holds those records: the page reads and changes
 * them through its calls, while a test may change the same objects directly to play a colleague or
 * a child. Most scenarios open a homework, find the card of one submission by the child's name and
 * tap its buttons. Timing is steered at the school, where the next answer to a call can be
 * dropped, refused or altered, or held until it is released. Such a step has to be set up before
 * the tap that causes the request.
 */
import { expect, test, vi } from 'vitest'
import type { Submission } from '../../services/school/homeworks.ts'
import { pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  fireEvent,
  openApp,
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
import { photo, pick } from '../support/files'
import { head } from '../support/people'
import { comeBack, watchListEnd } from '../support/phone'
import { savedOver } from '../support/savedOver'

/**
 * The first picture creates the record through save; later ones go to update with the id of that
 * record and the complete list of pictures.
 */
const [correctSave, correctUpdate] = [
  '/teacher/teacherHomeworkCorrect/save',
  '/teacher/teacherHomeworkCorrect/update/',
]
const list = '/teacher/teacherHomeworkData/index'
/**
 * Gives the parameters in the order of sending, so the last one belongs to the latest request.
 */
const bodies = (call: string) => school.sent(call).map(({ params }) => params)
/** How often the page has asked for its submissions; before a correction is saved, the newest one is asked for. */
const loads = () => bodies(list).filter(({ page }) => page).length

/** Opens the detail of the homework for which the whole class has handed in, or of the itemized one; gives the newest first. */
async function openWork(kind: 'daily' | 'itemized' = 'daily') {
  // The records exist only once the app has been opened, and the id for the second opening is read
  // from them. That one therefore keeps what the first has set up.
  await openApp('/pages/index/about', { as: head })
  const { all, submissions } = school.school.homeworks
  const homework =
    kind === 'daily'
      ? submissions[0]!.homework
      : all.find((one) => one.subentry_type === 2 && one.status === 1)!
  await openApp(`/pages/homeWork/workInfo?id=${homework.id}`, { keep: true })
  // The records stand oldest first. The filter makes a new array, so reversing it leaves the order
  // in the school untouched, while the submissions in it are still the school's own objects.
  return submissions.filter((one) => one.homework === homework).reverse()
}
/** The card of a submission. */
const cardOf = ({ student }: Submission) =>
  waitFor(() => {
    // A page that another one covers stays in the document with its cards, so only the uncovered
    // page is searched. Throwing when the card is missing makes waitFor try again until it is
    // drawn.
    const cards = [...document.querySelectorAll<HTMLElement>('.page:not(.covered) article')]
    const card = cards.find((one) => one.querySelector('strong')?.textContent === student.name)
    if (!card) throw new Error(`no card of ${student.name}`)
    return card
  })
/**
 * Despite the assertion this gives undefined when no button fits, and callers use that to tell
 * that a button is absent.
 */
const button = (card: Element, text: string) =>
  [...card.querySelectorAll('button')].find(
    (one) => one.textContent?.trim() === text || one.ariaLabel === text,
  )!

/** A quick second tap on a card counts for nothing. */
const afterSecondTap = () => new Promise((later) => setTimeout(later, 400))

/** Puts a picture beside the work of a child. */
async function correct(submission: Submission, name: string) {
  const card = await cardOf(submission)
  // A card whose correction is already open shows the button for adding, so a second picture for
  // the same child does not tap 批改 again.
  if (!button(card, '添加图片')) await tap(button(card, '批改'))
  // The file has to be ready before the tap that asks for it.
  pick(photo(name))
  await tap(await waitFor(() => button(card, '添加图片')))
}

test('pictures picked one after another make one correction, also when its page has closed', async () => {
  const submissions = await openWork()
  const submission = submissions.find(({ correct, status }) => !correct && status === 2)!
  const card = await cardOf(submission)
  await tap(button(card, '批改'))
  // While the first save is held, its record has no id yet, so the second picture has to wait for
  // the answer instead of creating another record.
  const first = school.hold(correctSave)
  for (const name of ['1.png', '2.png']) {
    pick(photo(name))
    await tap(button(card, '添加图片'))
  }
  await first.arrived
  await waitFor(() => expect(school.sent('/system/uploadFile')).toHaveLength(2))
  // The page is left while the save is still under way; the update with both pictures must follow
  // without it.
  await openApp('/pages/index/about', { keep: true })
  first.release()
  await waitFor(() => expect(bodies(correctUpdate)).toHaveLength(1))
  expect(bodies(correctSave)).toHaveLength(1)
  const [{ id, content }] = bodies(correctUpdate) as [{ id: number; content: string[] }]
  expect(content).toHaveLength(2)
  expect(submission.correct).toEqual({ id, content })
})

test('the page for corrections gets the pictures and gives back a drawing, which stays until it is saved', async () => {
  const [submission] = await openWork('itemized')
  // Quotes, a backslash and a line break would spoil a message put together by hand. The name has
  // to come out of JSON.parse unchanged below.
  submission!.student.name = `O'"\\
小明`
  submission!.entries = submission!.entries.map((entry, i) => ({
    ...entry,
    pic: [`${i}a.png`, `${i}b.png?new`],
  }))
  await openApp(
    `/pages/homeWork/studentWorkInfo?work_id=${submission!.homework.id}&type=student&id=${submission!.student.id}&subentry_type=2`,
    { keep: true },
  )
  await sees('new')
  await tap('批改')
  // The last button with this label is the first picture of the last entry. With two entries of
  // two pictures each, the frame gets one list of four, and this picture has index 2 in it.
  await tap([...document.querySelectorAll('[aria-label="批改图片1"]')].at(-1)!)
  await arrive('/pages/homeWork/correction')
  const frame = document.querySelector('iframe')!
  const post = vi.fn()
  // The page now posts to a recorder, and the same object serves as the sender by which it
  // recognizes messages from its frame.
  Object.defineProperty(frame, 'contentWindow', { value: { postMessage: post } })
  await fireEvent.load(frame)
  const say = (data: unknown, source: unknown = frame.contentWindow) =>
    dispatchEvent(new MessageEvent('message', { data, source: source as Window }))
  // Only the third message may be answered: the first comes from another window and the second is
  // not a list. The single handshake stems from the load event.
  say([{ type: 'reply' }], window)
  say('reply')
  say([{ type: 'reply' }, { type: 'other' }])
  const files = ['0a.png', '0b.png?new', '1a.png', '1b.png?new'].map(
    (path) => `${location.origin}/files/${path}`,
  )
  expect(post.mock.calls.map(([text]) => JSON.parse(text))).toEqual([
    { type: 'handshake' },
    {
      type: 'loadData',
      data: { title: submission!.student.name, fileList: files, currentIndex: 2 },
    },
  ])

  const loaded = loads()
  const upload = '/system/uploadFile'
  // The upload fails once. Although the drawing is sent twice, one upload is made, and the page
  // returns without loading its list anew.
  school.next(upload, 'drop')
  say([{ type: 'save', data: 'data:image/jpeg;base64,AAEC' }])
  say([{ type: 'save', data: 'data:image/jpeg;base64,AAEC' }])
  const again = await find('未保存，点击重试')
  expect([path(), loads(), school.sent(upload).length]).toEqual([
    '/pages/homeWork/studentWorkInfo',
    loaded,
    1,
  ])
  // This time the picture is uploaded but the save is lost, which leads to the network page. The
  // drawing must survive the way back and the reload of the list.
  school.next(correctSave, 'drop')
  await tap(again)
  await arrive('/pages/index/network')
  await pressBack()
  await waitFor(() => expect(loads()).toBe(loaded + 1))
  await tap('未保存，点击重试')
  await waitFor(() => expect(submission!.correct?.content).toHaveLength(1))
  // The first upload was dropped, so the second is the one that carries the drawing.
  const drawn = school.sent(upload)[1]!.files!.file!
  expect([...new Uint8Array(await drawn.arrayBuffer())]).toEqual([0, 1, 2])
  await seesNot('未保存，点击重试')
  await seesNot('new')
  await seesNot('添加图片')
})

test('a remark begins with the former one, so a request for a revision leaves the grade alone', async () => {
  const submissions = await openWork()
  const submission = submissions.find(({ isin, level }) => isin === 1 && level > 1)!
  const { level } = submission
  // The school may give this flag as a string; the remark has to send it as the number 1.
  Object.assign(submission, { isin: '1' })
  await tap(button(await cardOf(submission), '点评与评优'))
  await sees(`点评${submission.student.name}同学`)
  await tap('需要订正')
  // Four characters repeated 150 times make 600, which must be sent and shown uncut.
  const comment = '请重写。'.repeat(150)
  await type('请输入评语', comment)
  const remarkOn = '/teacher/teacherHomework/remark_on'
  // After a refusal the dialog keeps its input, so the second tap on 确定 sends the same remark.
  school.next(remarkOn, { refuse: '系统繁忙' })
  await tap('确定')
  await sees('系统繁忙')
  await tap('确定')
  await sees('评论成功')
  // Only the revision was chosen, yet the request carries the flag and the grade too. Both must
  // equal the former values, or the remark would overwrite them.
  expect(bodies(remarkOn).at(-1)).toEqual({ id: submission.id, status: 2, isin: 1, level, comment })
  expect(submission).toMatchObject({ level, isin: 1, revisal_state: 2 })
  const card = await cardOf(submission)
  await waitFor(() => expect(card.textContent).toMatch(new RegExp(`需订正.*${comment}`)))
})

test('a remark can be taken back while the list still loads', async () => {
  const submission = (await openWork()).find(({ revisal_state, level }) => !revisal_state && level !== 4)!
  await tap(button(await cardOf(submission), '点评与评优'))
  await tap('需要订正')
  await tap('B+')
  const remark = school.hold('/teacher/teacherHomework/remark_on')
  await tap('确定')
  await remark.arrived
  // The list is also asked for before a remark is saved. Holding it only after the remark has
  // arrived catches the reload that follows the save.
  const late = school.hold(list)
  remark.release()
  await late.arrived
  // The dialog closes without waiting for the list, and the next one must start from the remark
  // just saved, not from the older list.
  await seesNot('确定')
  await tap(button(await cardOf(submission), '点评与评优'))
  await tap('无需订正')
  await tap('确定')
  await waitFor(() => expect(submission.revisal_state).toBe(0))
  expect(submission.level).toBe(4)
  late.release()
})

test('a comment takes back neither the revision nor the grade that a colleague has set meanwhile', async () => {
  const submission = (await openWork()).find(({ revisal_state, level }) => !revisal_state && level !== 5)!
  const { homeworks, staff } = school.school
  await tap(button(await cardOf(submission), '点评与评优'))
  await type('请输入评语', '字迹工整')
  await savedOver({
    change: () => tap('推荐'),
    takeBack: () => tap('不推荐'),
    correct(time) {
      const { isin } = submission
      // The grade differs from round to round, 5 for time 1 and 6 for time 2, so a stale grade
      // sent by the page would be noticed. The flag is passed on as it stands, because that is
      // what the page itself changes.
      homeworks.remark(staff.all[1]!, {
        id: submission.id,
        status: 2,
        isin,
        level: 4 + time,
        comment: '请订正',
      })
    },
    // The first group is what this page changes, the second what only the colleague changes.
    stored: () => ({ here: [submission.isin], elsewhere: [submission.revisal_state, submission.level] }),
    save: () => tap('确定'),
    reads: list,
    saves: '/teacher/teacherHomework/remark_on',
  })
  // Remarks add their comments to the submission, so that of the colleague stays beside the own
  // one. Order and repetition do not matter here.
  expect(submission.comments.map(({ content }) => content)).toEqual(
    expect.arrayContaining(['请订正', '字迹工整']),
  )
})

test('a revision that a colleague has just asked for is not passed from an older list', async () => {
  // In revisal_state, 0 means that no revision is wanted, 2 that one is asked for, 1 that it has
  // been handed in and 3 that it has been passed.
  const submission = (await openWork()).find(({ revisal_state }) => revisal_state === 1)!
  const card = await cardOf(submission)
  // Changed behind the page, so the card still offers to pass a revision that is no longer there.
  submission.revisal_state = 2
  // Passing first asks for the current list. If that is refused, nothing may be saved on the
  // strength of the old one.
  school.next(list, { refuse: '系统繁忙' })
  await tap(button(card, '订正通过'))
  await sees('系统繁忙')
  await afterSecondTap()
  await tap(button(card, '订正通过'))
  await sees('订正状态已变化，请确认后再提交')
  expect(submission.revisal_state).toBe(2)
  await waitFor(async () => expect((await cardOf(submission)).textContent).toContain('需订正'))
  await afterSecondTap()
  // The card now shows the new state, so passing is a deliberate decision and goes through, from 2
  // to 3.
  await tap(button(await cardOf(submission), '订正通过'))
  await waitFor(() => expect(submission.revisal_state).toBe(3))
})

test('children stand by class and lead to their work; what has been handed in meanwhile shows on the way back', async () => {
  await openWork('itemized')
  const { homeworks, students } = school.school
  const homework = homeworks.submissions.at(-1)!.homework
  // The second class is put in front of the first, so the expected order of the titles cannot come
  // from the order of the record.
  homework.classes.unshift(school.school.classes.find(402)!)
  const missing = students.inClass(401).at(-1)!
  await openApp(`/pages/homeWork/workInfo?id=${homework.id}`, { keep: true })
  await sees('展开更多学生')
  const titles = () => visibleText().match(/\S+学生作业提交情况/g)
  expect(titles()).toEqual(['一年级1班学生作业提交情况', '一年级2班学生作业提交情况'])
  const handedIn = homeworks.submissions.filter((one) => one.homework === homework).length
  await sees(`已交 ${handedIn}`)

  await tap(missing.name)
  await arrive('/pages/homeWork/upHomeWork')
  // Handed in while the list is covered by another page; going back has to fetch it again.
  homeworks.handIn(homework, missing, {})
  await pressBack()
  await sees(`已交 ${handedIn + 1}`)
  // The child just added counts as handed in: with 60 addressed and 40 in before, the counters
  // read 41 and 19.
  await tap(`未交 ${homeworks.addressed(homework).length - handedIn - 1}`)
  await waitFor(() => expect(titles()).toHaveLength(2))
  await tap('一年级1班学生作业提交情况')
  await arrive('/pages/homeWork/studentWorkInfo')
  await cardOf(homeworks.submissionOf(homework, missing)!)
  expect(bodies(list).at(-1)).toMatchObject({ class_id: '401' })
})

test('no help page covers the work that is handed in for a child whose name and number cannot be reached', async () => {
  const [{ homework, student }] = (await openWork()) as [Submission]
  // Both calls fail once. Here the failure shows within the page and is retried there, first for
  // the name and then for the number.
  for (const service of ['/teacher/teacherHomeworkData/work_index', '/api/teacherInfo/get_class'])
    school.next(service, 'drop')
  await openApp(`/pages/homeWork/upHomeWork?id=${homework.id}&student_id=${student.id}`, { keep: true })
  await tap('加载失败，点击重试')
  await sees(student.name)
  await tap('加载失败，点击重试')
  await sees(`学号 ${student.student_number}`)
})

test('a revision that has been passed leaves the list', async () => {
  const submissions = await openWork()
  const revised = submissions.filter(({ revisal_state }) => revisal_state === 1)
  // The label contains the count, so finding the button also checks the counter.
  await tap(await waitFor(() => button(document.querySelector('.counters')!, `${revised.length} 已订`)))
  const card = await cardOf(revised[0]!)
  await waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(revised.length))
  await tap(button(card, '订正通过'))
  await waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(revised.length - 1))
  expect(revised[0]).toMatchObject({ revisal_state: 3, status: 3 })
})

test('whoever has passed the revision of one child is not offered that again while the list still loads', async () => {
  const submission = (await openWork()).find(({ revisal_state }) => revisal_state === 1)!
  const { homework, student } = submission
  const address = `/pages/homeWork/studentWorkInfo?work_id=${homework.id}&type=student&id=${student.id}`
  await openApp(address, { keep: true })
  const card = await cardOf(submission)
  const pass = school.hold('/teacher/teacherHomeworkData/update')
  await tap(button(card, '订正通过'))
  await pass.arrived
  const late = school.hold(list)
  pass.release()
  await late.arrived
  // The reload is still held, so the button can only vanish because of the answer to the update.
  await waitFor(() => expect(button(card, '订正通过')).toBeUndefined())
  late.release()
})

test('a correction that has not been saved holds up no other one, and can be sent again', async () => {
  const [first, second] = (await openWork()).filter(({ correct, status }) => !correct && status === 2)
  // An answer without a record counts as not saved, even though the request itself succeeded.
  school.next(correctSave, { data: null })
  await correct(first!, '1.png')
  const again = await find('未保存，点击重试')
  await correct(second!, '2.png')
  await waitFor(() => expect(second!.correct?.content).toHaveLength(1))
  expect(first!.correct).toBe(null)
  await tap(again)
  await waitFor(() => expect(first!.correct?.content).toHaveLength(1))
})

// Each row gives the correction the page has loaded, the one stored since then, and the call
// expected. An id of 0 stands for a record that does not exist yet, so that row must save instead
// of update.
test.each([
  ['keeps what a colleague has added meanwhile', null, { id: 7, content: ['1.png'] }, correctUpdate],
  ['is a new one where its record is yet to come', { id: 0, content: [] }, undefined, correctSave],
])('a correction %s', async (_, before, meanwhile, call) => {
  const submission = (await openWork()).find(({ correct, status }) => !correct && status === 2)!
  submission.correct = before
  await openApp(`/pages/homeWork/workInfo?id=${submission.homework.id}`, { keep: true })
  const card = await cardOf(submission)
  // Set after the card is drawn, so the page learns of it only by asking again before it saves.
  submission.correct = meanwhile ?? before
  school.next(correctSave, () => void (submission.correct = null))
  await correct(submission, '2.png')
  await waitFor(() => expect(bodies(call)).toHaveLength(1))
  const former = meanwhile?.content ?? []
  await waitFor(() => expect(submission.correct?.content).toEqual([...former, expect.any(String)]))
  const pictures = () => card.querySelectorAll('section:last-of-type img')
  // The former pictures and the new one show on the same card: 1 + 1 in the first row, 0 + 1 in
  // the second.
  await waitFor(() => expect(pictures()).toHaveLength(former.length + 1))
})

test('a revision that has come while the phone was put away shows, and is not sent back unseen', async () => {
  const submissions = await openWork()
  const [first, second] = submissions.filter(({ revisal_state }) => revisal_state === 2)
  const { homeworks } = school.school
  expect((await cardOf(first!)).textContent).toContain('需订正')
  // New content for a submission in state 2 moves it to state 1, which the card shows as 已订正.
  homeworks.changeSubmission(first!.id, { content: '已改' })
  comeBack()
  await waitFor(async () => expect((await cardOf(first!)).textContent).toContain('已订正'))

  // Whoever is in the middle of the list stays there.
  const late = homeworks
    .addressed(first!.homework)
    .find((child) => !homeworks.submissionOf(first!.homework, child))!
  homeworks.handIn(first!.homework, late, {})
  homeworks.changeSubmission(first!.id, { content: '又改了' })
  // Every element now reports a place far above the screen, as if the list had been scrolled.
  // Cards may be refreshed in place, but the child who has just handed in must not be put on top.
  const place = vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect')
  place.mockReturnValue({ top: -900, bottom: 0, height: 0 } as DOMRect)
  comeBack()
  await waitFor(async () => expect((await cardOf(first!)).textContent).toContain('又改了'))
  await tap(button(await cardOf(submissions[0]!), '点评与评优'))
  await tap('确定')
  await waitFor(async () => expect((await cardOf(submissions[0]!)).textContent).toContain('A+'))
  expect(document.querySelector('article')!.textContent).toContain(submissions[0]!.student.name)
  place.mockRestore()

  await tap(button(await cardOf(second!), '点评与评优'))
  // The revision arrives while the dialog is open. The first 确定 fails with the list, the second
  // reports the change, and only the third sends the comment, leaving state 1 as it is.
  homeworks.changeSubmission(second!.id, { content: '已改' })
  await type('请输入评语', '很好')
  school.next(list, { refuse: '系统繁忙' })
  await tap('确定')
  await sees('系统繁忙')
  await tap('确定')
  await sees('订正状态已变化，请确认后再提交')
  await tap('确定')
  await waitFor(() => expect(second!.comments.at(-1)?.content).toBe('很好'))
  expect(second!.revisal_state).toBe(1)
})

test('a list that was asked for before a correction takes no picture away, however late it comes', async () => {
  const [first, second] = (await openWork()).filter(({ correct, status }) => !correct && status === 2)
  await tap(button(await cardOf(first!), '点评与评优'))
  const old = school.hold(list)
  await tap('确定')
  await old.arrived
  await correct(second!, '1.png')
  await waitFor(() => expect(second!.correct).not.toBe(null))
  const { correct: saved } = second!
  // The record is emptied so that the held list answers as it would have before the correction,
  // and put back once that answer has been shown.
  Object.assign(second!, { correct: null })
  old.release()
  await waitFor(async () => expect((await cardOf(first!)).textContent).toContain('A+'))
  Object.assign(second!, { correct: saved })
  await correct(second!, '2.png')
  // One picture instead of two would mean that the late list had made the page forget the first.
  await waitFor(() => expect(second!.correct!.content).toHaveLength(2))
})

// The last value counts the cards that disappear: a passed revision leaves the page, while the
// other two decisions keep their card in view.
test.each([
  ['未批', (submission: Submission) => correct(submission, '1.png'), correctSave],
  [
    '标记',
    async (submission: Submission) => tap(button(await cardOf(submission), '取标')),
    '/teacher/teacherHomeworkData/update',
  ],
  [
    '标记',
    async (submission: Submission) => tap(button(await cardOf(submission), '订正通过')),
    '/teacher/teacherHomeworkData/update',
    1,
  ],
])('whoever leaves "%s" makes none of the others be skipped', async (filter, decide, call, passed = 0) => {
  const submissions = await openWork()
  const fits = { correct: null, status: 2, is_sign: 1, revisal_state: 1 }
  for (const one of submissions) Object.assign(one, fits)
  // The oldest submission fits neither filter at first. It takes the place of the decided one
  // later, so the total alone does not reveal that the list has shifted.
  const late = Object.assign(submissions.at(-1)!, { status: 3, is_sign: 2 })
  const reachEnd = watchListEnd()
  await openApp(`/pages/homeWork/workInfo?id=${submissions[0]!.homework.id}`, { keep: true })
  await tap(new RegExp(filter))
  const cards = (count: number) =>
    waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(count))
  await cards(20)
  await settled()
  // Twenty cards are shown when the first submission stops fitting. The 21st then moves up to
  // place 20, and a second page counted from place 21 would skip it.
  await decide(submissions[0]!)
  await waitFor(() => expect(school.sent(call)).toHaveLength(1))
  await settled()
  // As many as before: another one has come instead.
  Object.assign(late, fits)
  reachEnd()
  await cards(submissions.length - passed)
})

test('a submission shows once when another one is corrected while the next page is on its way', async () => {
  const submissions = await openWork()
  for (const one of submissions) Object.assign(one, { correct: null, status: 2 })
  const reachEnd = watchListEnd()
  await openApp(`/pages/homeWork/workInfo?id=${submissions[0]!.homework.id}`, { keep: true })
  await tap(/未批/)
  const names = () => [...document.querySelectorAll('article')].map((card) => card.textContent)
  await waitFor(() => expect(names()).toHaveLength(20))
  await settled()
  // The second page comes first, then the one before it.
  school.next(list, () => undefined)
  // Returning nothing lets the school answer as usual. Once the first submission has left, the
  // first page reaches up to the former 21st, which the second page has already brought, so it
  // must not be added twice.
  school.next(list, () => void Object.assign(submissions[0]!, { status: 3 }))
  reachEnd()
  await waitFor(() => expect(names()).toHaveLength(submissions.length))
  expect(new Set(names()).size).toBe(submissions.length)
})

test('the work of a class shows to its last child, however few come at a time', async () => {
  const submissions = await openWork()
  const { homework, student } = submissions[0]!
  const reachEnd = watchListEnd()
  // The school gives ten at a time whatever size the page asks for, so a short page must not be
  // taken for the last one. Three answers suffice for 21 to 30 submissions.
  for (let page = 1; page <= 3; page++)
    school.next(list, ({ params }) => void Object.assign(params, { page: params.page ?? 1, pageSize: 10 }))
  await openApp(
    `/pages/homeWork/studentWorkInfo?work_id=${homework.id}&type=class&id=${student.class.id}&subentry_type=1`,
    { keep: true },
  )
  for (const count of [10, 20, submissions.length]) {
    await waitFor(() => expect(document.querySelectorAll('article')).toHaveLength(count))
    reachEnd()
  }
})
