/*
 * Checks that what was entered on the pages of a class survives the closing of the page. Each
 * entry of the table fills a page and names how it is sent and which endpoint receives it;
 * sentAfterReload runs them as the head. The two tests at the end call reload themselves, because
 * there the school's data or answers change between closing and opening.
 */
import { expect, it } from 'vitest'
import { openPage } from '@/platform/pages'
import { arrive, choose, openApp, page, reload, school, settled, tap, type, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { head } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const diary = '/api/examEntering/save'
const record = '/student/studentRecord/save'
const adjustment = '/student/studentAdjustment/save'
const reward = '/work/teacherExam/start'
/**
 * For the forms that ask once more before sending. Comments and records go out with the first tap.
 */
const submit = async () => {
  await tap('确认提交')
  await tap('确定')
}

it.each<[string, Form]>([
  [
    'a comment goes into the diary that was open',
    {
      address: '/pages/class/evaluate',
      // Only the class and subject are chosen before the page closes. The comment is written in
      // send, so it reaches the right place only if the diary has kept both.
      async fill() {
        await choose('选择班级', '二年级1班')
        await settled()
        // The figures below say it, too.
        await tap(page().getByText('科目', { selector: 'label' }))
        await tap('数学')
        await tap('确认')
        await settled()
      },
      async send() {
        // Takes the first student who can still be commented on, whoever that is in the class
        // chosen.
        await tap(page().getAllByText('评价')[0]!)
        await tap('添加评价')
        await type('请输入评语', '进步 50%')
        await settled()
        await tap('确认提交')
        await arrive('/pages/class/evaluate')
      },
      files: diary,
    },
  ],
  [
    'a comment is what was written',
    {
      address: '/pages/class/addevaluate?student_id=2003&subject_id=51&class_id=401',
      async fill() {
        await type('请输入评语', '进步 50% & "很棒"')
        await choose('评价类型', '良好')
        await tap('是')
        pick(photo('a.png'))
        await tap('添加附件上传')
        // Waits for the upload, since a picture still on its way would hold the comment back.
        await settled()
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/class/evaluate')
      },
      files: diary,
    },
  ],
  [
    'a record is about the same student',
    {
      address: '/pages/class/studentDiary/add',
      async fill() {
        await settled()
        await choose('学期', '第二学期')
        await choose('班级', '二年级1班')
        // The students depend on the class, so they must have loaded before one of them can be
        // chosen.
        await settled()
        // Read inside fill and not in the table, because the table is built before a test has
        // opened the app.
        await choose('学生', school.school.students.inClass(403)[1]!.name)
        await choose('类型', '心理记录')
        await type('请输入谈话记录', '谈心')
        await tap('是')
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/class/studentDiary/index')
      },
      files: record,
    },
  ],
  [
    'a change of what the school knows is the same',
    {
      address: '/pages/class/studentAdjust?studentId=2003',
      async fill() {
        await settled()
        await choose('调整类型', '信息')
        await choose('修改类型', '姓名学号', '级部班级')
        await type('请输入姓名', '白小路')
        await type('请输入学号', '20260099')
        // The grade goes first: choosing another one empties the class, so the reverse order would
        // lose it.
        await choose('级部', '小学二年级')
        await settled()
        await choose('班级', '二年级2班')
      },
      async send() {
        await submit()
        await arrive('/pages/class/adjustList')
      },
      files: adjustment,
    },
  ],
  [
    'a punishment is for the same student',
    {
      // After another one the page begins with what has been filed.
      address: '/pages/student/rewards/add?current=1',
      async fill() {
        // Moves from the list of what has been filed to the form. After a reload the entered
        // values have to be there for sending without this being filled in again.
        await tap('发起提交')
        await settled()
        await choose('班级名称', '二年级1班')
        await settled()
        await choose('学生姓名', school.school.students.inClass(403)[1]!.name)
        await choose('奖惩类型', '批评')
        pick(photo('a.png'))
        await tap('添加附件')
        await settled()
        await type('请输入备注', '迟到')
      },
      async send() {
        await submit()
        // This page does not lead elsewhere after filing, so the request itself is what to wait
        // for.
        await waitFor(() => expect(school.sent(reward)).toHaveLength(1))
      },
      files: reward,
    },
  ],
])('after the phone has closed the page %s', (_, form) => sentAfterReload({ as: head, ...form }))

it('what was begun on a comment comes back, but not over what a colleague has made of it meanwhile', async () => {
  const { classDiary } = await openApp('/pages/index/about', { as: head }).then(({ school }) => school)
  // This is the school's own object and not a copy: changing it below changes what the form is
  // told after the next reload.
  const entry = classDiary.ofStudent(2003, 51)[0]!
  await openPage('/pages/class/addevaluate', { id: entry.id, class_id: 401, subject_id: 51 })
  await settled()
  // Looks the field up at each call, because a reload puts a new one in its place.
  const text = () => page().getByPlaceholderText<HTMLTextAreaElement>('请输入评语').value
  await type('请输入评语', '改到一半')
  await reload()
  expect(text()).toBe('改到一半')
  // The draft was begun on the old text. Once the school has another one, bringing the draft back
  // would hide the colleague's work, so the new text wins.
  entry.content = '同事的新评语'
  await reload()
  expect(text()).toBe('同事的新评语')
})

it('another state is asked for after a reload, too, while nobody knows what else could be changed', async () => {
  await openApp('/pages/class/studentAdjust?studentId=2003', { as: head })
  await settled()
  await choose('调整类型', '状态')
  await choose('调整状态', '休学')
  // Set before the reload, so that it is the reopened page whose request for the kinds fails. A
  // change of state needs no kinds and must still be sent with the kept choice.
  school.next('/student/studentAdjustmentType/list', { refuse: '系统繁忙' })
  await reload()
  await submit()
  await arrive('/pages/class/adjustList')
  expect(school.sent(adjustment).map(({ params }) => params.state_name)).toEqual(['休学'])
})
