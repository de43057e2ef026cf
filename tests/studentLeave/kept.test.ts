/*
 * Drives forms of the real app against a simulated school and checks what reaches it when the page
 * is closed halfway or the count of hours fails. The table describes forms as data, with a person,
 * a time, an address, and steps to fill and to send, and hands each to sentAfterReload. The two
 * tests after it work the leave form directly: they queue faulty answers with school.next before
 * the step that asks for them, and read the requests afterwards from school.sent.
 */
import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  reload,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, mother } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'
import { sign } from '../support/signature'

/**
 * The degree sign, ampersand and quotes would arrive changed if the text were encoded or escaped
 * wrongly on its way.
 */
const reason = '发烧 39° & "咳嗽"'
const save = '/student/Leave/studentLeave'
const hours = '/system/diffDateForHour'
const at = '2026-12-22 08:05'

test.each<[string, Form]>([
  [
    'a teacher files for a child of the second class',
    {
      as: head,
      at,
      address: '/pages/studentLeave/addLeave',
      async fill() {
        await choose('班级名称', '二年级1班')
        // The class has to be chosen before this, because a change of class drops the student.
        await choose('学生姓名', school.school.students.inClass(403)[1]!.name)
        await choose('请假类型', '病假')
        await choose('开始时间', '10时')
        await choose('结束时间', '15时')
        await type('请输入请假原因', reason)
        await type('请输入备注', '家长已知')
      },
      async send() {
        await tap('确认提交')
        await tap('确定')
        await arrive('/pages/studentLeave/index')
      },
      files: save,
    },
  ],
  [
    'a family asks for its child',
    {
      as: mother,
      at,
      address: '/pages/student/stuLeave/addLeave',
      async fill() {
        await choose('请假类型', '外出假')
        await choose('开始时间', '10时')
        await choose('结束时间', '15时')
        pick(photo('a.png'))
        await tap('添加附件')
        // Waits out the answers under way, so that typing begins after the added file has been
        // dealt with.
        await settled()
        await type('请输入请假原因', reason)
      },
      // Nobody else finds a signature: it is drawn again.
      async send() {
        await tap('点击签名')
        await sign()
        await sees('重新签名')
        await tap('确认提交')
        await tap('确定')
        await arrive('/pages/student/stuLeave/index')
      },
      files: '/work/teacherExam/start',
    },
  ],
  [
    'a truancy in the class whose roll is called',
    {
      as: head,
      at,
      address: '/pages/student/attendance/index',
      async fill() {
        await choose('选择班级', '二年级1班')
        await settled()
      },
      async send() {
        // A tap by text would take the last match; this one takes the first student's button.
        await tap(page().getAllByText('旷课')[0]!)
        await tap('确定')
        await sees('记录成功')
      },
      files: '/attendance/roll_call',
    },
  ],
])('%s: the same goes out when the phone has closed the page meanwhile', (_, form) => sentAfterReload(form))

test('a leave is filed while nobody counts its hours, and not with its end before its start', async () => {
  const counts = (times: number) => {
    for (let i = 0; i < times; i++) school.next(hours, { status: 502, body: null })
  }
  await openApp('/pages/studentLeave/addLeave', { as: head })
  counts(3)
  await choose('学生姓名', '白小鹿')
  await choose('开始时间', '15时')
  await choose('结束时间', '14时')
  await type('请输入请假原因', reason)
  await sees('结束时间不能早于开始时间')
  await choose('结束时间', '17时')
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/studentLeave/index')
  // Though 502 answers are queued for the count, the leave carries 17 − 15 = 2, and the refused
  // end at 14 has left no request.
  expect(school.sent(save).map(({ params }) => params.time_num)).toEqual([2])
})

test('hours without an answer are asked for once more when the leave is sent', async () => {
  await openApp('', { as: head })
  // openApp makes a new school, so the hold can be set only after it, and must be set before the
  // form asks for its classes.
  const classes = school.hold('/api/teacherInfo/teacher_classes')
  await openPage('/pages/studentLeave/addLeave')
  await classes.arrived
  for (let lost = 0; lost < 2; lost++) school.next(hours, 'drop')
  school.next(hours, { refuse: '暂时无法计算时长' })
  school.next(hours, { data: { hours: 1 } })
  await choose('开始时间', '15时')
  await choose('结束时间', '17时')
  await type('请输入请假原因', reason)
  // The phone closes the page before it has a class.
  await reload()
  await choose('学生姓名', '白小鹿')
  await tap('确认提交')
  await tap('确定')
  await sees('暂时无法计算时长')
  await seesNot('确定')
  expect(school.sent(save)).toEqual([])
  await tap('确认提交')
  await tap('确定')
  await arrive('/pages/studentLeave/index')
  // The 1 comes from the last queued answer; the bare difference 17 − 15 would give 2. Two drops,
  // one refusal and this answer make the four requests.
  expect(school.sent(save).map(({ params }) => params.time_num)).toEqual([1])
  expect(school.sent(hours)).toHaveLength(4)
})
