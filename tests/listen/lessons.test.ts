/*
 * Follows a lesson from its form through publishing to its evaluation, and ends with the quota of
 * lessons attended. Publishing takes two requests, `save` and then, once the question is
 * confirmed, `issue`; the tests count them to show that a repeated attempt does not save again.
 * `openApp` with `keep: true` goes on with the same school, so what one account sent can be looked
 * up by another.
 */
import { expect, test } from 'vitest'
import { pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  openApp,
  page,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, newAccount, principal, teacher } from '../support/people'

const save = '/teacher/courseAccept/save'
const issue = '/teacher/courseAccept/issue'
const evaluate = '/api/courseAccept/info_save'
const count = '/teacher/courseAcceptConfig/count_index'
/** The chooser of colleagues after a reload, which no form waits for any more. */
const begunAnew = '页面已重新加载，表单需要重新填写'
/**
 * Percent sign, ampersand, quotes and # would be cut off or changed if the name travelled in an
 * address unescaped.
 */
const name = '《春》50% & "朗读" #1'

const card = async (text: string) => (await find(text)).closest<HTMLElement>('.card')!
/** The button beside a colleague's name. */
const row = async (colleague: string) => (await find(colleague)).closest('.columns')!.querySelector('button')!

test('a lesson is opened to the colleagues who were chosen, and to nobody else', async () => {
  await openApp('/pages/listen/courseDetail', { as: head })
  await sees(begunAnew)
  await openApp('/pages/listen/addListen', { keep: true })
  await sees('第一学期')
  await tap('确认提交')
  await sees('请填写课程类型')
  // The missing course type is found before anything is sent.
  expect(school.sent(save)).toHaveLength(0)
  await choose('班级', '一年级1班')
  await choose('科目', '语文')
  await choose('课程类型', '公开课')
  // Confirms the time on which the picker stands, which is why the expected request checks its
  // shape and not its value.
  await choose('上课时间')
  await type('请输入课程名称', name)
  await type('请输入课程节次', '第2节')

  await tap('指定人员')
  await tap('教职工姓名')
  await arrive('/pages/listen/courseDetail')
  await seesNot(begunAnew)
  await tap(await row('叶望舒'))
  // Whoever goes back has chosen nobody, and finds the form as it was.
  await pressBack()
  await sees('请选择教职工姓名')
  await tap('教职工姓名')
  for (const colleague of ['叶轻舟', '沈见山', '叶望舒']) {
    // Each search replaces the list with a single row, so earlier choices must outlast rows that
    // are no longer shown.
    await type('请输入教职工姓名搜索', colleague)
    await tap('搜索')
    await waitFor(() => expect(page().getAllByText('选中')).toHaveLength(1))
    await tap(await row(colleague))
  }
  // A second tap takes 叶望舒 out again, leaving two colleagues in the order in which they were
  // chosen.
  await tap(await row('叶望舒'))
  await tap('选中提交')
  await sees('叶轻舟/沈见山')
  expect(page().getByDisplayValue(name)).toBeTruthy()

  school.next(save, { refuse: '系统维护中' })
  await tap('确认提交')
  await sees('系统维护中')
  await tap('确认提交')
  await sees('您确定发布这条评课信息吗')
  // Counted here because the refused attempt is included. From now on the lesson is saved, so
  // confirming it unchanged must ask the question without another `save`.
  const saved = school.sent(save).length
  await tap('确认提交')
  await tap('取消')
  await seesNot('您确定发布这条评课信息吗')
  expect(school.sent(issue)).toHaveLength(0)
  expect(school.sent(save)).toHaveLength(saved)
  await tap('确认提交')
  await sees('您确定发布这条评课信息吗')
  await tap('确定')
  await arrive('/pages/listen/mycourse')
  await sees('发布成功')
  // A lesson saved twice would be listed twice under this name.
  expect(page().getAllByText(name)).toHaveLength(1)
  const { staff } = school.school
  expect(school.sent(save).at(-1)!.params).toEqual({
    year_id: 33,
    year_name: '2026-2027学年',
    year_term_id: 331,
    year_term_name: '第一学期',
    class_id: 401,
    class_name: '一年级1班',
    subject_id: 51,
    subject_name: '语文',
    course_type_id: 36501,
    course_type_name: '公开课',
    name,
    plan_data_name: '第2节',
    attend_class_time: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d$/),
    hearing_type: 2,
    teacher_ids: [teacher, newAccount].map((phone) => staff.byPhone(phone)!.id),
    teacher_name: '叶轻舟/沈见山',
    teacher_id: staff.all[0]!.teacher_id,
    school_id: 86,
  })

  await openApp('/pages/listen/remarkList', { as: teacher, keep: true })
  await sees(name)
  await openApp('/pages/listen/remarkList', { as: principal, keep: true })
  // Another lesson's button shows that the list has loaded; without it the absence of the name
  // would prove nothing.
  await sees('立即评课')
  await seesNot(name)
})

test('a lesson whose publishing found no answer is published once', async () => {
  await openApp('/pages/listen/addListen', { as: head })
  await choose('课程类型', '公开课')
  await choose('上课时间')
  await type('请输入课程名称', name)
  const publish = async () => {
    await tap('确认提交')
    await tap('确定')
  }
  // The lesson is saved, but the answer to its publishing gets lost, which leads to the network
  // page. Back on the form, the second attempt must recall the saved lesson: one `save` in the
  // end, two `issue`.
  school.next(issue, 'drop')
  await publish()
  await arrive('/pages/index/network')
  await settled()
  await pressBack()
  await arrive('/pages/listen/addListen')
  await publish()
  await arrive('/pages/listen/mycourse')
  expect(school.sent(save)).toHaveLength(1)
  expect(school.sent(issue)).toHaveLength(2)
})

test('another class keeps only a subject that it is taught', async () => {
  await openApp('/pages/listen/addListen', { as: head })
  await choose('课程类型', '公开课')
  await choose('班级', '二年级1班')
  await choose('科目', '书法')
  await seesNot('确认')
  // While the new class's subjects are unknown, 书法 might not be among them, so confirming is put
  // off instead of sending it. Once the answer lacks the subject, the field is emptied.
  const answer = school.hold('/api/examEntering/class_subject')
  await choose('班级', '一年级1班')
  await answer.arrived
  await tap('确认提交')
  await sees('加载中，请稍后再试')
  answer.release()
  await sees('请选择科目')
  expect(school.sent(save)).toHaveLength(0)
  await choose('科目', '语文')
  await seesNot('确认')
  await choose('班级', '二年级1班')
  // The third request belongs to the third choice of a class. 语文 is taught there too, so it stays
  // chosen.
  await waitFor(() => expect(school.sent('/api/examEntering/class_subject')).toHaveLength(3))
  await seesNot('请选择科目')
})

test('a lesson waits until it is evaluated; the evaluation can be read by both', async () => {
  await openApp('/pages/index/teacherCommon?id=5060', { as: teacher })
  // Taken from the school's data, so the title and id expected below follow whatever lesson it
  // holds for the first of the staff.
  const lesson = school.school.lessons.all.find(({ teacher }) => teacher === school.school.staff.all[0])!
  await tap((await card(lesson.introduce)).querySelector('button')!)
  await sees('林之远')
  await tap('确认提交')
  await sees('请填写评课分值')
  await sees('请选择评课等级')
  expect(school.sent(evaluate)).toHaveLength(0)
  await type('请输入评课得分', '92.5')
  await choose('评课等级', 'B')
  await type('请输入课程优点', '朗读 50% & "留白"')
  school.next(evaluate, { refuse: '评课已截止' })
  await tap('确认提交')
  await sees('评课已截止')
  await tap('确认提交')
  await arrive('/pages/index/teacherCommon')
  await seesNot(lesson.introduce)
  // The typed score goes out as a number, the grade as both 2 and 'B', and the field left
  // untouched as empty text.
  expect(school.sent(evaluate).at(-1)!.params).toEqual({
    course_accept_id: lesson.id,
    score: 92.5,
    class: 2,
    class_name: 'B',
    merit: '朗读 50% & "留白"',
    content: '',
    is_student: 2,
    teacher_name: '林之远',
    train_at: lesson.attend_class_time,
    subject_name: lesson.name,
    introduce: lesson.introduce,
  })

  await tap('已评课')
  await waitFor(() => page().getAllByText('查看评课详情'))
  await tap((await card(lesson.introduce)).querySelector('button')!)
  await sees('92.5')
  await seesNot('确认提交')

  await openApp('/pages/listen/mycourse', { as: head, keep: true })
  await tap(lesson.introduce)
  await sees('朗读 50% & "留白"')
  await sees('已评课人数')
})

test('the quota follows the range and its days, and comes back with them', async () => {
  await openApp('/pages/listen/courseExamine', { as: teacher })
  const asked = () =>
    school
      .sent(count)
      .map(({ params: { time_type, start_time, end_time } }) => [time_type, start_time, end_time])
  await sees('听课次数')
  expect(asked()).toEqual([['1', undefined, undefined]])

  await choose('时间范围', '本学期')
  await waitFor(() => expect(page().getAllByText('听课次数')).toHaveLength(5))
  await choose('时间范围', '自定义')
  await choose('开始时间')
  // One end of the range is not enough to ask with: there are still just the requests for the
  // first view and for 本学期.
  expect(asked()).toHaveLength(2)
  await choose('结束时间')
  await waitFor(() => expect(page().getAllByText('听课次数')).toHaveLength(1))
  await seesNot('确认')
  await choose('开始时间', '2025年')
  await waitFor(() => expect(asked()).toHaveLength(4))
  const [, , third, fourth] = asked()
  // Both days were confirmed as they stood, so start and end are equal. The end is read from the
  // request itself and serves to derive the fourth, whose start differs in the year alone.
  expect(third).toEqual(['4', third![2], third![2]])
  expect(fourth).toEqual(['4', third![2].replace('2026', '2025'), third![2]])
})
