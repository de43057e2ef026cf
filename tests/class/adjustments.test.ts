/*
 * Drives the request to change a student's record from the form through the list to the detail
 * page, as the head. The tests fill the form through choose and submit, read its errors through
 * messages, and compare what reached the simulated school with what was entered. Reviews advance
 * with the clock, so the test of them sets the time before it looks at the list again. The student
 * is mostly 白小鹿, number 2003.
 */
import { within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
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
import { head } from '../support/people'

const save = '/student/studentAdjustment/save'
/**
 * Looks the name up at each call. Once an approved request has renamed the student, only the new
 * name finds them.
 */
const student = (name: string) => school.school.students.all.find((one) => one.name === name)!
const openForm = () => openApp('/pages/class/studentAdjust?studentId=2003', { as: head })

/** A sheet that is on its way down still lies in the document: each is known by its title. */
async function choose(row: string, ...options: string[]) {
  await tap(page().getByText(row, { selector: 'label' }))
  // The 请 is optional, so both 选择班级 and 请选择班级 fit the row 班级, while the anchors keep out longer
  // titles.
  const title = new RegExp(`^请?选择${row}$`)
  const sheet = within(await waitFor(() => page().getByRole('dialog', { name: title })))
  // Options are tapped in the order given. In a sheet that allows several, tapping a chosen one
  // takes it back.
  for (const option of options) await tap(await sheet.findByText(option))
  await tap(sheet.getByText('确认'))
}
async function submit() {
  await tap('确认提交')
  // The question must begin with the student's name, so a form that asks about somebody else fails
  // here.
  await sees(/^确定要提交学生信息吗\? 白小鹿/)
  await tap('确定')
}
/**
 * Reads only the page on top, because covered pages stay in the document with their own errors.
 * Without errors it gives an empty list.
 */
const messages = () =>
  [...document.querySelectorAll('.page:not(.covered) .van-field__error-message')].map(
    (one) => one.textContent,
  )

test('a new state is asked for by its code, without what was entered for another type; the list takes the form’s place', async () => {
  await openForm()
  await sees('白小鹿')
  await tap('确认提交')
  await sees('请选择调整类型')
  await choose('调整类型', '信息')
  await choose('修改类型', '身份证号')
  await type('请输入身份证号', '123')
  await choose('调整类型', '状态')
  await sees('请选择调整状态')
  // The half-typed identity number must not leave its error behind, and the new type shows none
  // before the next attempt to submit.
  expect(messages()).toEqual([])
  await tap('确认提交')
  expect(messages()).toEqual(['请选择调整状态'])
  await choose('调整状态', '休学')
  // The refusal leaves the form open and filled, so the second submit needs no new input. That is
  // why the accepted request is number 1 in the list, after the refused number 0.
  school.next(save, { refuse: '该学生已有调整申请' })
  await submit()
  await sees('该学生已有调整申请')
  expect(path()).toBe('/pages/class/studentAdjust')
  await submit()
  await arrive('/pages/class/adjustList')
  expect(openPaths()).toEqual(['/pages/class/adjustList'])
  expect(school.sent(save)[1]!.params).toEqual({
    type: 1,
    state: '2',
    state_name: '休学',
    update_type: [],
    update_type_name: [],
    student_id: '2003',
    school_id: 86,
  })
})

test('a new state can be asked for while the kinds of information are refused', async () => {
  await openApp('/pages/class/adjustList', { as: head })
  // The app starts on the list so that the refusal is in place before the form asks for the kinds.
  school.next('/student/studentAdjustmentType/list', { refuse: '服务繁忙' })
  await openPage('/pages/class/studentAdjust?studentId=2003')
  await sees('服务繁忙')
  await choose('调整类型', '状态')
  await seesNot('服务繁忙')
  await choose('调整状态', '休学')
  await tap('确认提交')
  await sees(/^确定要提交学生信息吗\? 白小鹿/)
  await tap('取消')
  // The refusal was used up by the first request. That the kinds can be chosen now shows that they
  // were asked for again.
  await choose('调整类型', '信息')
  await choose('修改类型', '身份证号')
})

test('fields of the chosen kinds come back with their values and checks; another grade empties the class', async () => {
  await openForm()
  await choose('调整类型', '信息')
  await tap('确认提交')
  expect(messages()).toEqual(['请选择修改类型'])
  await choose('修改类型', '身份证号', '级部班级', '姓名学号')
  await type('请输入姓名', '白小路')
  // A kind that is taken back takes its fields with it.
  await choose('修改类型', '姓名学号')
  await choose('级部', '小学二年级')
  await choose('班级', '二年级2班')
  await seesNot('三年级1班')

  await choose('调整类型', '状态')
  await seesNot('二年级2班')
  await choose('调整类型', '信息')
  await sees('二年级2班')
  // Grade and class survived the change of type, so the empty identity number is the only error
  // left.
  await tap('确认提交')
  expect(messages()).toEqual(['请输入正确的身份证号'])

  await choose('级部', '小学三年级')
  // A class belongs to one grade, so 二年级2班 may not stay once the grade is 小学三年级, and the class
  // becomes a required field again.
  await seesNot('二年级2班')
  await tap('确认提交')
  expect(messages()).toEqual(['请输入正确的身份证号', '请输入班级'])
  await choose('班级', '三年级1班')
  await type('请输入身份证号', student('白小鹿').id_card_number)
  await submit()
  await arrive('/pages/class/adjustList')
  const { classes } = school.school
  // Only the kinds still chosen are sent: the name typed before 姓名学号 was taken back must not
  // appear, nor its code in update_type.
  expect(school.sent(save)[0]!.params).toEqual({
    type: 2,
    update_type: [3091, 3092],
    id_card_number: student('白小鹿').id_card_number,
    level_division_id: classes.all[4]!.grade.id,
    level_division_id_name: '小学三年级',
    class_id: classes.all[4]!.id,
    class_id_name: '三年级1班',
    student_id: '2003',
    school_id: 86,
  })
})

test('an identity number has 15 digits, or 18 characters of which the last one checks the others', async () => {
  await openForm()
  await choose('调整类型', '信息')
  await choose('修改类型', '身份证号')
  // Submitting once makes the errors appear. After that they follow the typing, so the loop below
  // needs no further tap.
  await tap('确认提交')
  // The last character follows from the weighted sum of the 17 digits before it: here 167, which
  // leaves 2 when divided by 11, and 2 is written as X. So the same number ending in 1 fails, and
  // a small x is not accepted either. Spaces do no harm. The short form has no check character,
  // but its date must exist: 491331 would be month 13.
  const numbers = {
    '11010519491231002X': true,
    '110105 19491231 002X': true,
    '11010519491231002x': false,
    '110105194912310021': false,
    '110105491231002': true,
    '110105491331002': false,
  }
  for (const [number, isRight] of Object.entries(numbers)) {
    await type('请输入身份证号', number)
    // The number itself is part of the list, so a failure shows which one it was: length 1 means
    // no error, length 2 means one.
    await waitFor(() => expect([number, ...messages()]).toHaveLength(isRight ? 1 : 2))
  }
})

test('a request passes two reviews and changes the student; a number of somebody else is rejected', async () => {
  setClock('2026-12-22 08:05')
  await openApp('/pages/class/adjustList', { as: head })
  const file = (form: object) => school.school.adjustments.file({ student_id: 2003, type: 2, ...form })
  // This request also carries a state, though its type and kind are only about name and number.
  // The check further down that the student is still 在读 shows that the state was ignored.
  file({ update_type: [3093], name: '白小路', student_number: '20269999', state: '2' })
  file({ update_type: [3091], id_card_number: student('林小米').id_card_number })
  await type('请输入学生姓名', '白小鹿')
  const states = () => page().getAllByText(/^(待|审核)(初审|复审|通过|拒绝)$/, { selector: '.tag' })
  await waitFor(() => expect(states().map((one) => one.textContent)).toEqual(['待初审', '待初审']))

  // Forty seconds on, the first review is over. Only one request waits for the second, as the one
  // with 林小米's number was rejected.
  setClock('2026-12-22 08:05:40')
  await tap('待复审')
  await waitFor(() => expect(states().map((one) => one.textContent)).toEqual(['待复审']))
  // The expected figure counts the requests of all students in that state, not just those found by
  // the name typed above.
  const count = school.school.adjustments.all.filter(({ state }) => state === 2).length
  expect(document.querySelector('[aria-pressed=true]')!.textContent).toMatch(
    new RegExp(`^${count}\\s*待复审`),
  )
  setClock('2026-12-22 08:06:10')
  await tap(page().getByText('调整详情'))
  await sees('调整后信息')
  await sees('审核通过')
  expect([...document.querySelectorAll('.change')].map((one) => one.textContent)).toEqual([
    '白小鹿20260003调整前信息白小路20269999调整后信息',
  ])
  expect(student('白小路')).toMatchObject({ student_number: '20269999', state: { name: '在读' } })
  await pressBack()
  // The approved request has left the state the list is filtered by, so nothing remains there.
  await sees('暂无数据')
})

test('a page names its own student, also when it is shown again', async () => {
  await openApp('/pages/class/adjustDetail?id=8301', { as: head })
  const shown = () => document.querySelector('.page:not(.covered) header.card')?.textContent
  const named = (id: number) => {
    const { name, id_card_number } = school.school.adjustments.all.find((one) => one.id === id)!.student
    return name + id_card_number
  }
  await waitFor(() => expect(shown()).toBe(named(8301)))
  await openPage('/pages/class/adjustDetail?id=8305')
  await waitFor(() => expect(shown()).toBe(named(8305)))
  await pressBack()
  await waitFor(() => expect(shown()).toBe(named(8301)))
  // The stored student must follow the page on top, too. The card begins with the name, and
  // slice(0, 3) cuts it out, which works only for a name of three characters.
  expect(JSON.parse(localStorage.getItem('studentInfo')!).name).toBe(student(named(8301).slice(0, 3)).name)
})
