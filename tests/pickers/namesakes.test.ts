import { h, reactive } from 'vue'
import { expect, test } from 'vitest'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { namesIn } from '@/common/utils/namesakes'
import type { Id } from '@/common/types'
import ApproverField from '@/components/approver-field/approver-field.vue'
import PeoplePicker from '@/components/people-picker/people-picker.vue'
import { openPage } from '@/platform/pages'
import { asApplicant } from '../../services/school/workflow.ts'
import {
  arrive,
  choose,
  find,
  openApp,
  school,
  screen,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'
import { place } from './place'

/** Two children of one class, and two colleagues. */
const child = '松向阳'
const colleague = '田海棠'
const namesake = (at = 1) => school.school.students.all.filter(({ name }) => name === child)[at]!

test.each([
  [
    'the first that differs',
    [
      { class_name: '1班', student_number: '1' },
      { class_name: '1班', student_number: 2 },
    ],
    ['a（1）', 'a（2）'],
  ],
  [
    'one that differs for all',
    [{ student_number: '1' }, { student_number: '1' }, {}].map((row, i) => ({ ...row, class_name: i })),
    ['a（0）', 'a（1）', 'a（2）'],
  ],
  ['nothing where nothing differs', [{ class_name: '1班' }, { class_name: '1班' }], ['a', 'a']],
  ['no identity number', [{ id_card_number: '1' }, { id_card_number: '2' }], ['a', 'a']],
  [
    'nothing where it is missing',
    [{ department_name: null }, { department_name: '食堂' }],
    ['a', 'a（食堂）'],
  ],
])('namesakes are told apart by %s', (_, rows, expected) => {
  const list = [{ name: 'b', student_number: '1' }, ...rows.map((row) => ({ name: 'a', ...row })), {}]
  expect(list.map(namesIn(list))).toEqual(['b', ...expected, ''])
})

interface Filing {
  address: string
  /** the first of them is insured */
  at?: 0
  fill(called: string): Promise<unknown>
  to: string
  sent(student: ReturnType<typeof namesake>): object
}
const addPhoto = (row: string) => {
  pick(photo('a.png'))
  return tap(`添加${row}`)
}
const filings: Record<string, Filing> = {
  'a punishment': {
    address: '/pages/student/rewards/add',
    async fill(called) {
      await choose('学生姓名', called)
      await choose('奖惩类型', '表扬')
      await addPhoto('附件')
      await type('请输入备注', '捡到钱包')
    },
    to: '/work/teacherExam/start',
    sent: ({ id }) => ({ flow_type: 31, student_id: id }),
  },
  'a claim': {
    address: '/pages/insure/applyInsure?class_id=401',
    at: 0,
    async fill(called) {
      await choose('学生姓名', called)
      await choose('理赔类型', '住院津贴')
      await choose('出险时间')
      await type('请输入理赔原因', '骨折')
    },
    to: '/insurance/studentClaim/save',
    sent: ({ id, id_card_number }) => ({
      student_id: id,
      student_id_name: child,
      student_id_card: id_card_number,
    }),
  },
  'a leave': {
    address: '/pages/studentLeave/addLeave',
    async fill(called) {
      await choose('学生姓名', called)
      await choose('开始时间', '08时')
      await choose('结束时间', '17时')
      await type('请输入请假原因', '看病')
    },
    to: '/student/Leave/studentLeave',
    sent: ({ id }) => ({ student_id: id, student_name: child }),
  },
  'a policy': {
    address: '/pages/insure/info',
    async fill(called) {
      const card = (await find(called)).closest('article')!
      await tap([...card.querySelectorAll('button')].at(-1)!)
      await sees(`提交${called}投保单`)
      await addPhoto('保单图片')
      await choose('开始时间')
      await choose('结束时间', '2027年')
    },
    to: '/student/studentClass/other_submit',
    sent: ({ id }) => ({ student_id: id }),
  },
}
test.each(Object.entries(filings))('%s reaches the right one of two classmates', async (_, filing) => {
  setClock('2026-12-22 08:05')
  await openApp(filing.address, { as: head })
  const student = namesake(filing.at)
  const called = `${child}（${student.student_number}）`
  await filing.fill(called)
  await sees(called)
  await tap('确认提交')
  await sees(new RegExp(`您确定要提交.* ${called}`))
  await tap('确定')
  await waitFor(() => expect(school.sent(filing.to)[0]?.params).toMatchObject(filing.sent(student)))
})

test('until the class list comes, the end of the identity number says for whom a claim is', async () => {
  await openApp('/pages/index/about', { as: head })
  const classList = school.hold('/api/teacherInfo/get_class')
  await openPage('/pages/insure/applyInsure', { class_id: 401 })
  await tap('学生姓名')
  await sees(`${child}（${namesake().id_card_number.slice(-4)}）`)
  classList.release()
  await sees(`${child}（${namesake().student_number}）`)
})

test('a service whose ids mean other children tells nobody apart', async () => {
  await openApp('/pages/index/about', { as: head })
  const data = school.school.students.inClass(401).map(({ id, name, student_number }) => ({
    id: id + namesake().id - namesake(0).id,
    name,
    student_number,
  }))
  school.next('/api/teacherInfo/get_class', { data })
  await openPage('/pages/insure/applyInsure', { class_id: 401 })
  await settled()
  await tap('学生姓名')
  await sees(`${child}（${namesake().id_card_number.slice(-4)}）`)
})

test('homework is set for one of two classmates, and handed in for the right one', async () => {
  await openApp('/pages/studentlist/studentlist?info={"id":401,"list":[]}', { as: head })
  const { homeworks, classes } = school.school
  const called = `${child}（${namesake().student_number}）`
  await sees(called)
  await sees('白小鹿')

  const homework = homeworks.all.find(
    (one) => one.classes[0] === classes.all[0] && !homeworks.submissionOf(one, namesake()),
  )!
  await openPage('/pages/homeWork/workInfo', { id: homework.id })
  await tap(called)
  await arrive('/pages/homeWork/upHomeWork')
  await sees(child)
  await sees(`学号 ${namesake().student_number}`)
})

test('an approver found by name is known by the department, also once chosen', async () => {
  const form = reactive({ people: [] as PeopleTreeNode[] })
  const row = () =>
    h(ApproverField, { modelValue: form.people, 'onUpdate:modelValue': (people) => (form.people = people) })
  await place({ render: row })
  await tap('选择')
  await type('请输入姓名', colleague)
  await tap(`${colleague}（保卫科）`)
  await tap('确认')
  await seesNot('确认')
  await sees(`${colleague}（保卫科）`)
  const guard = school.school.staff.all.filter(({ name }) => name === colleague)[1]!
  expect(form.people).toMatchObject([{ id: guard.user_id, name: colleague }])
})

test('colleagues of one name are known by their photos in a department, and by it once both are chosen', async () => {
  const form = reactive({ ids: [] as Id | Id[] | null | undefined, names: '' })
  const row = () =>
    h(PeoplePicker, {
      label: '同行人员',
      multiple: true,
      modelValue: form.ids,
      'onUpdate:modelValue': (ids?: Id | Id[] | null) => (form.ids = ids),
      name: form.names,
      'onUpdate:name': (names: string) => (form.names = names),
    })
  await place({ render: row })
  const { staff } = school.school
  const [one, guard] = staff.all.filter(({ name }) => name === colleague)
  const [, , beside] = staff.inDepartment(one!.department)
  Object.assign(beside!, { name: colleague, avatar: 'upload/beside.png' })
  Object.assign(one!, { avatar: 'upload/one.png' })
  staff.byPhone(teacher)!.avatar = 'upload/teacher.png'

  await tap('同行人员')
  for (const department of ['羽桥实验学校', '教务处', '语文组']) await tap(`进入${department}`)
  await sees('叶轻舟')
  const photos = [...document.querySelectorAll<HTMLImageElement>('.picker li img')].map(({ src }) => src)
  expect(photos.filter((src) => src.includes('upload'))).toEqual([
    expect.stringContaining('beside.png'),
    expect.stringContaining('one.png'),
  ])
  await tap(screen.getAllByLabelText(colleague).at(-1)!)
  await tap('羽桥实验学校')
  for (const department of ['总务处', '保卫科']) await tap(`进入${department}`)
  await tap(colleague)
  await tap('确认')
  await sees(`${colleague}（语文组）,${colleague}（保卫科）`)
  expect(form).toEqual({ ids: [one!.user_id, guard!.user_id], names: `${colleague},${colleague}` })
})

test('approvals of two applicants with one name say whose they are, those of one person do not', async () => {
  await openApp('', { as: head })
  const { staff, workflow } = school.school
  const [one, other] = staff.all.filter(({ name }) => name === colleague)
  other!.department = one!.department
  const leave = {
    flow_type: 15,
    type: '事假',
    time_num: 1,
    leave_start: '2027-03-05',
    leave_end: '2027-03-06',
  }
  const outing = { flow_type: 16, start_time: '2027-03-05 09:00', end_time: '2027-03-05 10:00', time_num: 1 }
  const applicants = [
    [one, leave],
    [other, leave],
    [staff.byPhone(teacher), leave],
    [staff.byPhone(teacher), outing],
  ] as const
  for (const [person, form] of applicants) workflow.start(asApplicant(person!), form)

  await openApp('/pages/workflow/list', { as: head, keep: true })
  const card = (await find(`${colleague}（${one!.phone}）`)).closest('article')!
  await sees(`${colleague}（${other!.phone}）`)
  await seesNot(/^叶轻舟（/)
  await tap([...card.querySelectorAll('button')].find(({ textContent }) => textContent?.includes('驳回'))!)
  await tap('确认提交')
  await sees(`您确定驳回该审批吗? ${colleague}（${one!.phone}）（请假）`)
  await tap('确定')
  await waitFor(() =>
    expect(workflow.waitingFor(staff.byPhone(head)!.user_id).map(({ phone }) => phone)).not.toContain(
      one!.phone,
    ),
  )
})
