/*
 * Covers what a family does with homework: handing it in, changing it, commenting on it and seeing
 * the work of classmates. A large part is about two parents, or one parent and a lost answer,
 * writing to the same submission. There the test alters the school data directly, before or during
 * a call of the page, and then checks that the saved text and pictures join both sides. The page
 * is expected to read the stored work again before it saves a change, so the moment at which the
 * data is altered matters.
 */
import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  openApp,
  openPaths,
  page,
  reload,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { mother } from '../support/people'
import { sentAfterReload } from '../support/reload'

const save = '/teacher/teacherHomeworkData/save'
const update = '/teacher/teacherHomeworkData/update'
const ownWork = '/teacher/teacherHomeworkData/student_read'
/**
 * Looked up at each call, so it gives the pupil from the school data as it stands at that moment;
 * work below relies on it.
 */
const child = () => school.school.students.all.find(({ name }) => name === '白小鹿')!
const work = (name: string) => school.school.homeworks.forChild(child()).find((one) => one.name === name)!

test('a child hands in pictures, one of them removed while it uploads, and the homework then offers to change them', async () => {
  await openApp('/pages/stuHomeWork/homeWork', { as: mother })
  const nothingYet = { data: { id: 0, content: null, work_list: null } }
  // One queued answer serves one call, so the same empty work is queued again for the form, which
  // reads it for itself.
  school.next(ownWork, nothingYet)
  await tap(/口算练习第12页/)
  await sees('我要提交作业')
  school.next(ownWork, nothingYet)
  await tap('我要提交作业')
  await arrive('/pages/stuHomeWork/upHomeWork')
  await sees('图片')
  // Keeps an upload waiting, so that b.png is taken out before the uploads are done. Two different
  // names must be left at the end, which the size of the set confirms.
  const held = school.hold('/system/uploadFile')
  pick(photo('a.png'), photo('b.png'), photo('c.png'))
  await tap('添加图片')
  await held.arrived
  await tap('删除b.png')
  held.release()
  await type('添加作业说明，如没有可不填', '50% & "口算"')
  await tap('确认提交')
  await arrive('/pages/stuHomeWork/success')
  await sees('提交成功')
  const { params } = school.sent(save)[0]!
  expect(params).toMatchObject({ student_id: child().student_id, content: '50% & "口算"' })
  expect(params.work_data).toEqual([
    expect.objectContaining({ subentry_id: expect.any(Number), video: [], doc: [] }),
  ])
  expect(params.work_data[0].pic).toHaveLength(2)
  expect(new Set(params.work_data[0].pic).size).toBe(2)
  // A missing total is shown as -- while the number of those who have handed in still appears:
  // 3/--.
  school.next('/teacher/teacherHomeworkData/homework_condition', { data: { num: null, num_yse: 3 } })
  await tap('返回作业详情页')
  await sees('修改作业')
  await sees('作业提交情况（3/--人）')
  // The form and the success page are gone from the stack, so going back cannot lead into a form
  // that has already been sent.
  expect(openPaths()).toEqual(['/pages/stuHomeWork/homeWork', '/pages/stuHomeWork/workInfo'])
})

test.each(['from another phone', 'by a call whose answer got lost'])(
  'work handed in %s meanwhile stays, and what was entered here is added to it',
  async (way) => {
    await openApp('/pages/index/about', { as: mother })
    const homework = work('口算练习第12页')
    await openApp(`/pages/stuHomeWork/upHomeWork?id=${homework.id}`, { keep: true })
    await type('添加作业说明，如没有可不填', '订正第三题')
    pick(photo('b.png'))
    await tap('添加图片')
    await settled()
    const isLost = way !== 'from another phone'
    const { homeworks } = school.school
    // Runs when the save comes in, before the service answers it. The work is therefore already
    // there when the service looks; undefined lets it answer by itself, and drop loses the answer.
    school.next(save, ({ params }) => {
      const earlier = {
        content: '共12题',
        work_data: [{ subentry_id: homework.items[0]!.id, pic: ['a.png'] }],
      }
      homeworks.handIn(homework, child(), isLost ? params : earlier)
      return isLost ? 'drop' : undefined
    })
    await tap('确认提交')
    if (isLost) {
      await sees('网络不太好')
      await pressBack()
      await tap('确认提交')
    }
    await sees('该作业已提交，请勿重复提交')
    await tap('确认修改')
    await arrive('/pages/stuHomeWork/success')
    // The save was turned down, so what counts is the later call to update.
    const [{ pic }] = school.sent(update)[0]!.params.work_data
    // With a lost answer the stored picture is the family's own, so it is neither doubled nor
    // marked as new. With a.png from another phone, that one stays and the picture from here
    // follows with the mark ?new.
    expect(pic).toEqual(
      isLost ? [expect.not.stringContaining('?')] : ['a.png', expect.stringMatching(/\?new$/)],
    )
    expect(school.sent(update)[0]!.params.content).toBe(isLost ? '订正第三题' : '共12题\n订正第三题')
  },
)

test('a change keeps what the other parent has added or taken out meanwhile', async () => {
  await openApp('/pages/index/about', { as: mother })
  const homework = work('口算练习第12页')
  const { homeworks } = school.school
  const subentry_id = homework.items[0]!.id
  const submission = homeworks.handIn(homework, child(), {
    content: '共12题\n待检查',
    work_data: [{ subentry_id, pic: ['1.png', '2.png', '3.png'] }],
  })
  await openApp(`/pages/stuHomeWork/upHomeWork?id=${homework.id}`, { keep: true })
  await tap('删除1.png')
  pick(photo('4.png'))
  await tap('添加图片')
  await type('添加作业说明，如没有可不填', '共12题，全对\n待检查')
  // Plays the other parent, after this page has read pictures 1, 2 and 3: picture 2 goes, picture
  // 5 comes, and the second line of the text changes.
  homeworks.changeSubmission(submission.id, {
    content: '共12题\n已检查',
    work_data: [{ subentry_id, pic: ['1.png', '3.png', '5.png'] }],
  })
  // The stored work is read again before a change is sent. When that fails nothing may be saved,
  // since the page would not know what it overwrites.
  school.next(ownWork, { refuse: '系统繁忙' })
  await tap('确认修改')
  await sees('系统繁忙')
  expect(school.sent(update)).toEqual([])
  await tap('确认修改')
  await arrive('/pages/stuHomeWork/success')
  // Joined line by line: the first line was changed here, the second one there.
  expect(submission.content).toBe('共12题，全对\n已检查')
  // From 1, 2 and 3, this page removed 1 and added 4, the other parent removed 2 and added 5. That
  // leaves 3, 5 and the new upload.
  expect(submission.entries[0]!.pic).toEqual(['3.png', '5.png', expect.stringMatching(/\?new$/)])
})

test('a change that arrived though its answer got lost is not taken for that of the other parent', async () => {
  await openApp('/pages/index/about', { as: mother })
  const homework = work('口算练习第12页')
  const { homeworks } = school.school
  const submission = homeworks.handIn(homework, child(), { content: '共12题' })
  await openApp(`/pages/stuHomeWork/upHomeWork?id=${homework.id}`, { keep: true })
  const text = '添加作业说明，如没有可不填'
  pick(photo('wrong.png'))
  await tap('添加图片')
  await type(text, '共12题，')
  // Stores the change and then drops the answer, so the page cannot know that its picture and text
  // have arrived.
  school.next(update, ({ params }) => {
    homeworks.changeSubmission(submission.id, params)
    return 'drop'
  })
  await tap('确认修改')
  await sees('网络不太好')
  await pressBack()
  await tap('删除wrong.png')
  await type(text, '共12题，全对')
  await tap('确认修改')
  await arrive('/pages/stuHomeWork/success')
  // Had the stored wrong.png and the half-finished text been taken for work of the other parent,
  // both would have been kept here.
  expect(submission.content).toBe('共12题，全对')
  expect(submission.entries[0]!.pic).toEqual([])
})

test('work whose page the phone has closed is handed in as before', async () => {
  // Opened first because the address below is put together from the school data right away.
  await openApp('', { as: mother })
  await sentAfterReload({
    as: mother,
    address: `/pages/stuHomeWork/upHomeWork?id=${work('口算练习第12页').id}`,
    async fill() {
      pick(photo('a.png'), photo('b.png'))
      await tap('添加图片')
      await waitFor(() => expect(school.sent('/system/uploadFile')).toHaveLength(2))
      await settled()
      // Both uploads are finished by now, so the removal itself has to outlast the reload along
      // with b.png and the text.
      await tap('删除a.png')
      await type('添加作业说明，如没有可不填', '50% & "口算"')
      await settled()
    },
    async send() {
      await tap('确认提交')
      await arrive('/pages/stuHomeWork/success')
    },
    files: save,
  })
})

test.each([true, false])(
  'what the other parent has done while the phone had closed the page stays, with earlier work: %s',
  async (hasEarlier) => {
    await openApp('/pages/index/about', { as: mother })
    const homework = work('口算练习第12页')
    const { homeworks } = school.school
    const subentry_id = homework.items[0]!.id
    const work_data = [{ subentry_id, pic: ['1.png'] }]
    if (hasEarlier) homeworks.handIn(homework, child(), { content: '共12题\n待检查' })
    await openApp(`/pages/stuHomeWork/upHomeWork?id=${homework.id}`, { keep: true })
    await type('添加作业说明，如没有可不填', hasEarlier ? '共12题，全对\n待检查' : '全对')
    await settled()
    const done = { content: '共12题\n已检查', work_data }
    if (hasEarlier) homeworks.changeSubmission(homeworks.submissionOf(homework, child())!.id, done)
    else homeworks.handIn(homework, child(), done)
    // The other parent's work is stored before this, so the page comes back with its own draft and
    // finds a submission that has moved on.
    await reload()
    // The button offers a change even if nothing had been handed in when the text was typed, as a
    // submission exists by now.
    await tap('确认修改')
    await arrive('/pages/stuHomeWork/success')
    const { content, entries } = homeworks.submissionOf(homework, child())!
    // With earlier work there is a common starting text, so each changed line is kept once.
    // Without it nothing can be compared, and the text from here is put below the stored one.
    expect(content).toBe(hasEarlier ? '共12题，全对\n已检查' : '共12题\n已检查\n全对')
    expect(entries[0]!.pic).toEqual(['1.png'])
  },
)

test('each item that must be handed in is asked for; what is added later is marked', async () => {
  const itemized = async () =>
    openApp(`/pages/stuHomeWork/upHomeWork?id=${work('第七课分项作业').id}`, { as: mother, keep: true })
  await openApp('/pages/index/about', { as: mother })
  await itemized()
  await sees(/1\.抄写生字/)
  // The list is taken once before the loop; the pause after each tap keeps the removals from
  // running into each other.
  for (const button of await page().findAllByRole('button', { name: /^删除page/ })) {
    await tap(button)
    await new Promise((passed) => setTimeout(passed, 450))
  }
  await tap('确认修改')
  await sees('第1项: 请上传作业内容')
  pick(photo('new.png'))
  await tap('添加图片')
  await tap('确认修改')
  await arrive('/pages/stuHomeWork/success')
  const [first, second] = school.sent(update)[0]!.params.work_data
  expect(first.pic).toEqual([expect.stringMatching(/\?new$/)])
  // The video was there before this change, so it carries no mark, unlike the picture just added.
  expect(second.video).toEqual([expect.not.stringContaining('?')])
})

test('a family comments on its work and takes the comment back; that of the teacher stays', async () => {
  await openApp('/pages/index/about', { as: mother })
  const homework = work('第七课分项作业')
  const detail = () => openApp(`/pages/stuHomeWork/workInfo?id=${homework.id}`, { as: mother, keep: true })
  const { name } = school.school.homeworks.submissions.find(
    (one) => one.homework === homework && one.student !== child(),
  )!.student
  await detail()
  expect((await find(name)).tagName).toBe('BUTTON')
  // With this setting the classmate's name is plain text, whereas before it was a button.
  homework.view_state = 2
  await detail()
  expect((await find(name)).tagName).toBe('SPAN')
  await sees(/林之远老师/)
  await tap('评论')
  await tap('发送')
  await sees('请输入评论内容')
  await type('请输入评语', '谢谢老师 <b>')
  await tap('发送')
  await sees('白小鹿本人:')
  // One button for two comments: only the family's own can be taken back.
  expect(page().getAllByText('删除')).toHaveLength(1)
  await tap('删除')
  await tap('确定')
  await seesNot('白小鹿本人:')
  await waitFor(() => sees(/林之远老师/))
})

test('on the page that classmates see, no revision is asked for, and a tap on the own comment leads to its end', async () => {
  await openApp('/pages/index/about', { as: mother })
  const { homeworks } = school.school
  const submission = homeworks.submissionOf(work('第七课分项作业'), child())!
  // Set so that the hint 需订正 would have a reason to show; the classmates' page must leave it out
  // all the same.
  submission.revisal_state = 2
  homeworks.comment(submission, { type: 3, name: '白小鹿', content: '已收到', student: child() })
  const query = `work_id=${submission.homework.id}&student_id=${child().student_id}`
  await openApp(`/pages/stuHomeWork/studentWorkInfo?${query}`, { keep: true })
  await tap(/林之远老师/)
  await tap('已收到')
  await seesNot('需订正')
  await tap('删除该评论')
  await tap('确定')
  await seesNot('已收到')
  // The family's comment, type 3, is gone and the teacher's, type 2, is left.
  expect(submission.comments.map(({ type }) => type)).toEqual([2])
})

test('a form waits for the homework and its items; what was handed in shows, whatever is asked for since', async () => {
  await openApp('/pages/index/about', { as: mother })
  const homework = work('第七课分项作业')
  // Narrows the second item so that no further video may be added, although one was handed in
  // earlier.
  homework.items[1]!.submit_data = '1'
  // Both parents have written.
  const content = '已朗读两遍。'.repeat(600)
  // Six characters 600 times make 3600, a text that has to come through loading and saving without
  // being cut.
  school.school.homeworks.submissionOf(homework, child())!.content = content
  const nothing = { code: 200, success: true, message: '操作成功', data: [] }
  // An empty list of items counts as a failed load even though the call succeeded, so the page
  // offers another try and does not show the success message.
  school.next('/teacher/teacherHomework/subentry_list', { body: nothing })
  const read = school.hold('/teacher/teacherHomework/read')
  await openApp(`/pages/stuHomeWork/upHomeWork?id=${homework.id}`, { keep: true })
  await read.arrived
  await waitFor(() => expect(school.sent(ownWork)).toHaveLength(1))
  await settled()
  await sees('加载失败，点击重试')
  await seesNot('操作成功')
  await seesNot('日常作业')
  // The homework itself is still held back. Sending now would save work without its items, so the
  // tap only asks for patience.
  await tap('确认修改')
  await sees('加载中，请稍后再试')
  read.release()
  await sees(/2\.朗读课文/)
  expect(school.sent(update)).toEqual([])
  // Nothing can be added here, but the stored video still shows and can be removed; once it is
  // gone, its section goes too.
  await seesNot('添加视频')
  await tap('删除reading.webm')
  await seesNot('视频')
  await tap('确认修改')
  await arrive('/pages/stuHomeWork/success')
  expect(school.sent(update)[0]!.params.content).toBe(content)
  expect(school.sent(update)[0]!.params.work_data[1].video).toEqual([])
})
