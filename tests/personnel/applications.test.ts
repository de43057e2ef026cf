/*
 * Files personnel applications, such as resignation, end of probation, transfer and a request for
 * staff, and follows them through approval. A form is filled in, `submit` confirms it, `filed`
 * shows the parameters the school received, and `agree` lets the deciders accept the newest
 * application so that its effect on the staff can be read. Several tests also check what the page
 * stack and the forms keep afterwards.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  openPaths,
  page,
  path,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, teacher } from '../support/people'

const start = '/work/teacherExam/start'
const filed = () => school.sent(start).map(({ params }) => params)
const staff = () => school.school.staff
const reason = () => page().getByPlaceholderText('请输入离职原因')

/**
 * For forms that ask back before sending; the transfer form sends on the first tap, so its test
 * does without this.
 */
async function submit() {
  await tap('确认提交')
  await tap('确定')
}
/** Everybody who has to decide on the newest application agrees. */
function agree() {
  const { workflow } = school.school
  const form_data = { sign: 'a.png', handover_img: 'b.png', secrecy: 'c.png' }
  // Goes through the steps in order and reads `state` when it reaches one; those already decided
  // are skipped. The first person of a step decides for it, and one set of form data serves all
  // steps.
  for (const { id, state, people } of workflow.instances.at(-1)!.steps) {
    if (state < 1) workflow.decide(id, people[0]!.user_id, { state: 1, form_data })
  }
}

test('a resignation carries the own entry with a corrected number, and going back cannot file it again', async () => {
  // Fixed before the app opens: a date chosen without a value is today, here 2026-12-22.
  setClock('2026-12-22 08:05')
  await openApp('', { as: teacher })
  await openPage('/pages/index/teacherCommon?id=4940')
  await type('请输入手机号', '13700000000')
  await choose('离职时间')
  await type('请输入离职原因', '随家人迁居\n50% & "<b>外地</b>"')
  await tap('公寓类型')
  await tap('宿舍居住')
  await tap('确认')
  await submit()
  await arrive('/pages/workflow/list')
  const { id, name, id_card_number, sex } = staff().byPhone(teacher)!
  // One call with exactly these fields. Phone number, date, housing and reason come from the form,
  // and the corrected phone replaces the stored one.
  expect(filed()).toEqual([
    {
      flow_type: 3,
      school_id: 86,
      school_name: '羽桥实验学校',
      real_id: id,
      name,
      id_card_number,
      sex,
      sex_name: '女',
      phone: '13700000000',
      department_name: '语文组',
      post_id_name: '语文教师',
      is_child_attend: 2,
      apartment_type: 3,
      apartment_type_name: '宿舍居住',
      leave_date: '2026-12-22',
      remark: '随家人迁居\n50% & "<b>外地</b>"',
    },
  ])
  // The form has left the stack, so going back leads to the start page and not to a filled-in
  // application.
  expect(openPaths()).toEqual(['/pages/index/index', '/pages/workflow/list'])
  await openPage('/pages/entry/quitDetail', { id: school.school.workflow.instances.at(-1)!.in_id })
  // The tag is looked for as text; if the page rendered it as HTML, the second pattern would find
  // nothing.
  for (const shown of ['13700000000', /<b>外地/]) await sees(shown)

  await openPage('/pages/entry/quit')
  await choose('离职时间')
  await type('请输入离职原因', '再来一次')
  await submit()
  // While the first application is undecided a second one is refused, and the typed reason must
  // survive that.
  await sees('离职申请正在审批中，请勿重复提交')
  expect(reason()).toHaveProperty('value', '再来一次')
  expect(staff().byPhone(teacher)!.state).toBe(1)
  agree()
  // The staff state changes from 1 to 2 with the approvals, not with the filing.
  expect(staff().byPhone(teacher)!.state).toBe(2)
})

// A leading space is checked before emptiness: two spaces get the message about spaces and the
// field is cleared, while text after a space is left as typed. A line break alone counts as empty,
// but in front of text it is accepted and leads to the question, which stays unanswered here, so
// nothing is filed.
test.each([
  [' 离家太远', '离职原因开头不能有空格。', ' 离家太远'],
  ['  ', '离职原因开头不能有空格。', ''],
  ['\n', '请填写离职原因', '\n'],
  ['\n离家太远', '您确定要提离职申请吗', '\n离家太远'],
])('the reason %j is answered by "%s"', async (text, answer, left) => {
  await openApp('/pages/entry/quit', { as: teacher })
  await choose('离职时间')
  await type('请输入离职原因', text)
  await tap('确认提交')
  await sees(answer)
  expect(reason()).toHaveProperty('value', left)
  expect(filed()).toEqual([])
})

test('the name searched for among the resignations lasts until the page shows again; the form keeps its entries', async () => {
  await openApp('/pages/entry/quit', { as: teacher })
  await type('请输入离职原因', '离家太远')
  await type('请输入手机号', '13700000000')
  await tap('查看数据')
  await sees('叶望舒提交的离职交接')
  await type('请输入姓名', '沈见山')
  await seesNot('叶望舒提交的离职交接')
  await tap('发起提交')
  expect(reason()).toHaveProperty('value', '离家太远')
  // Switching between form and list keeps the search, in contrast to the switch after coming back
  // from the details.
  await tap('查看数据')
  await waitFor(() => page().getByDisplayValue('沈见山'))
  await tap('沈见山提交的离职交接')
  await arrive('/pages/workflow/index')
  await sees('考取了研究生，九月入学')
  await pressBack()
  await waitFor(() => page().getByDisplayValue('沈见山'))
  await tap('发起提交')
  expect(page().getByPlaceholderText('请输入手机号')).toHaveProperty('value', '13700000000')
  await tap('查看数据')
  // The other person's entry is listed again, so the search is gone, although the form kept its
  // phone number.
  await sees('叶望舒提交的离职交接')
})

test('who is on probation asks for a day from today on, and is at work once everybody agrees', async () => {
  const phone = '13900000111'
  await openApp('/pages/entry/regular', { as: phone })
  // Puts the person on probation, state 3; the approvals at the end turn it into 1.
  staff().byPhone(phone)!.state = 3
  await sees('转正原因')
  await tap('确认提交')
  for (const missing of ['请填写转正时间', '请填写转正原因']) await sees(missing)
  await choose('转正时间')
  // Unlike the reason for leaving, this one may begin with a space and is sent with it.
  await type('请输入转正原因', ' 已能独立带班')
  await submit()
  await arrive('/pages/workflow/list')
  expect(filed()).toMatchObject([
    { flow_type: 18, regular_date: dayjs().format('YYYY-MM-DD'), remark: ' 已能独立带班', phone },
  ])
  agree()
  expect(staff().byPhone(phone)!.state).toBe(1)
})

test('a colleague found by phone number is moved, and with them who decides on their next application', async () => {
  const phone = '13900000104'
  const colleague = '林青禾'
  await openApp('/pages/post/postList', { as: head })
  await type('请输入职工姓名/手机号搜索', phone)
  await tap('搜索')
  await seesNot('叶轻舟')
  await tap('岗位调动')
  await arrive('/pages/post/postChange')
  await tap('确认提交')
  for (const missing of ['请填写变动后部门', '请填写变动后岗位类型']) await sees(missing)
  await tap('变动后部门')
  // The school as a whole is not offered as the new department.
  await seesNot('羽桥实验学校')
  await tap('数学组')
  await tap('确认')
  await tap('变动后岗位类型')
  await tap('数学教师')
  await tap('确认')
  // Meets the first attempt. The second tap sends again without new input, so the form must have
  // kept its choices, and the call to look at is `filed()[1]`.
  school.next(start, { refuse: '编制已满' })
  await tap('确认提交')
  await sees('编制已满')
  await tap('确认提交')
  await arrive('/pages/post/postList')

  const person = staff().byPhone(phone)!
  const maths = school.school.departments.named('数学组')
  // Old and new post travel together: `dept_name` and `post_name` are the present ones,
  // `department_name` and `post_id_name` the chosen ones.
  expect(filed()[1]).toEqual({
    flow_type: 2,
    real_id: person.id,
    school_id: 86,
    name: colleague,
    id_card_number: person.id_card_number,
    sex_name: '女',
    phone,
    dept_name: '语文组',
    post_name: '语文教师',
    department_id: maths.id,
    department_name: '数学组',
    post_id: staff().posts.find(({ name }) => name === '数学教师')!.id,
    post_id_name: '数学教师',
  })
  await tap('审批详情')
  await arrive('/pages/workflow/index')
  await sees('校长审批')
  // The head's own step passed by itself, with nothing filled in.
  await seesNot('签名:')
  agree()
  await pressBack()
  await sees('岗位调动')
  await sees('数学教师')
  // Whoever heads the maths group now heads this person's department too, which decides who gets
  // their next application.
  expect(staff().headOf(person.department)).toBe(staff().headOf(maths))
})

test('people are asked for a post found by its name, and the request stands first in the list', async () => {
  await openApp('', { as: head })
  await openPage('/pages/recruit/apply')
  await tap('招聘岗位')
  await sees('校长')
  // A refused search leaves the former choices in place, so 校长 can still be seen until the next
  // search succeeds.
  school.next('/system/post/list', { refuse: '岗位维护中' })
  await type('请输入搜索内容', '教师')
  await sees('岗位维护中')
  await sees('校长')
  await type('请输入搜索内容', '厨')
  await seesNot('校长')
  await tap('厨师')
  await tap('确认')
  await tap('确认提交')
  await sees('请填写招聘人数')
  await type('请输入招聘人数', '2')
  await submit()
  await sees('发起人')
  const { teacher_id, department } = staff().byPhone(head)!
  const post = staff().posts.find(({ name }) => name === '厨师')!
  // The number of people goes out as the string that was typed, and the applicant's own department
  // is filled in from the staff data.
  expect(filed()).toEqual([
    { flow_type: 23, school_id: 86, teacher_id, dept_id: department.id, post_id: post.id, num: '2' },
  ])
  expect(openPaths()).toEqual(['/pages/index/index', '/pages/recruit/apply'])
  // The first entry must be the new request; its details below name the applicant and the post.
  await tap((await waitFor(() => page().getAllByText('招聘申请详情')))[0]!)
  await arrive('/pages/workflow/index')
  await sees('林之远')
  await sees('厨师')
  await pressBack()
  expect(path()).toBe('/pages/recruit/apply')
  await type('请输入发起人姓名', '林之远')
  // The list narrows after a delay, hence the repeated check for a single entry.
  await waitFor(() => expect(page().getAllByText('招聘申请详情')).toHaveLength(1))

  const { in_id, subject: items } = school.school.workflow.instances.at(-1)!
  // The same request opened directly, with its subject handed over by the caller; the way to the
  // approval must work from here as well.
  await openPage('/pages/recruit/index', { teach: 1, in_id, items })
  await sees('厨师')
  await tap('审批流程')
  await arrive('/pages/workflow/index')
})
