/*
 * Tests the typing of scores, where each field is saved when it is left and saves wait for one
 * another. The tests hold, refuse or drop answers to create the awkward moments: a correction
 * during a save, a lost answer, a colleague's entry, a change of class or exam. They then compare
 * three things that must agree: the texts in the fields, the scores sent in order, and the records
 * in the simulated school. Typing and leaving are separate steps here, because a field in use is
 * treated differently from one that was left.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  find,
  fireEvent,
  openApp,
  page,
  school,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head } from '../support/people'
import { comeBack } from '../support/phone'

const save = '/api/examEntering/entering_save'
const list = '/api/examEntering/list'
/**
 * The query form returns an empty list instead of throwing, so a test can also state that there
 * are no fields.
 */
const fields = () => page().queryAllByPlaceholderText<HTMLInputElement>('点击输入分数')
/**
 * Looks the field up anew on each call, so no test holds on to an element that a refreshed list
 * has replaced.
 */
const field = (name: string) => fields().find((one) => one.getAttribute('aria-label') === name)
const count = async (name: string) => Number((await find(name)).querySelector('strong')!.textContent)
/**
 * Does not blur, so the field stays in use until leave is called.
 */
const type = async (name: string, value: string) => {
  await fireEvent.focus(field(name)!)
  await fireEvent.input(field(name)!, { target: { value } })
}
const leave = (name: string) => fireEvent.blur(field(name)!)
const sent = () => school.sent(save).map(({ params }) => params.score_num)

/** Leaves only the students without a score in the list, and names their fields. */
async function listMissing() {
  await tap('未录入')
  return waitFor(async () => {
    const names = fields().map((one) => one.getAttribute('aria-label')!)
    // The list counts as filtered once it is as long as the counter says; before that the names
    // could be those of the unfiltered list.
    expect(names).toHaveLength(await count('未录入'))
    return names
  })
}

test('scores typed from field to field are all saved, one after the other, and none is lost', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const missing = await listMissing()
  const [first, second, third] = missing as [string, string, string]
  // With the first save held, what is left afterwards has to queue behind it.
  const held = school.hold(save)

  await type(first, '91')
  await leave(first)
  await type(second, '101')
  await leave(second)
  await type(third, '7')
  await held.arrived
  // The second field was left too, yet its score must wait for the answer to the first.
  expect(sent()).toEqual(['91'])
  held.release()

  await waitFor(() => expect(sent()).toEqual(['91', '101']))
  await sees(/100/)
  // 101 is above the limit of 100 and refused, so just one student fewer is missing.
  await waitFor(async () => expect(await count('未录入')).toBe(missing.length - 1))
  // Neither the refused text nor the one still being typed may be overwritten when the list is
  // refreshed after the save.
  expect([field(second)!.value, field(third)!.value]).toEqual(['101', '7'])

  await type(second, '100')
  await leave(second)
  await waitFor(async () => expect(await count('未录入')).toBe(missing.length - 2))
  // Saved students keep their place in the filtered list, and the 7 is there though it was never
  // sent because its field was not left.
  expect(fields().map((one) => one.value)).toEqual(['91', '100', '7', ...missing.slice(3).fill('')])
  const students = school.sent(save).map(({ params }) => params.student_id)
  // The refused score and its correction belong to one student.
  expect(students[1]).toBe(students[2])
  expect(students[0]).not.toBe(students[1])
})

test('a field left as it was, or put back after a refusal, sends nothing; one in use is saved when the page closes', async () => {
  await openApp('/pages/index/about', { as: head })
  await openPage('/pages/entry/entry')
  const entered = await waitFor(() => fields()[0]!.getAttribute('aria-label')!)
  await fireEvent.focus(field(entered)!)
  await leave(entered)
  const { value } = field(entered)!
  await type(entered, '101')
  await leave(entered)
  await sees(/不能超过100/)
  // The service still holds this value because 101 was refused, so leaving the field now must send
  // nothing.
  await type(entered, value)
  await leave(entered)
  // Full-width digits and comma have to arrive as 66.5. The field is not left, so closing the page
  // must do the saving.
  await type(entered, '６６，５')
  await pressBack()
  await waitFor(() => expect(sent()).toEqual(['101', '66.5']))
})

test('of two scores that are refused one after the other the first can be sent again, and what was there before needs no sending', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const entered = await waitFor(() => fields()[0]!.getAttribute('aria-label')!)
  const { value } = field(entered)!
  const held = school.hold(save)
  // Both scores are typed before the first is answered: 101 is on its way while 102 waits.
  for (const score of ['101', '102']) {
    await type(entered, score)
    await leave(entered)
    await held.arrived
  }
  held.release()
  const isRefused = () => waitFor(() => expect(field(entered)!.getAttribute('aria-invalid')).toBe('true'))
  await isRefused()
  // 101 has been sent before, but it was refused and must not be mistaken for a saved score.
  await type(entered, '101')
  await leave(entered)
  await waitFor(() => expect(sent()).toEqual(['101', '102', '101']))
  await isRefused()
  await type(entered, value)
  await leave(entered)
  // A request that should not come cannot be waited for, so the count is taken once everything is
  // at rest.
  await settled()
  expect(sent()).toHaveLength(3)
})

test('a score taken back while it is still being saved, after a lost answer, or after the app was in the background, is sent, too', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const name = (await listMissing())[0]!
  const held = school.hold(save)
  await type(name, '91')
  await leave(name)
  await held.arrived
  // The field was empty before 91, which is still on its way. Compared with the last confirmed
  // score this looks unchanged, and the 91 would remain.
  await type(name, '')
  await leave(name)
  held.release()
  await waitFor(() => expect(sent()).toEqual(['91', '']))

  // The school records 92 but its answer never arrives, so the page cannot know what is stored.
  // Emptying the field afterwards must therefore be sent.
  school.next(save, ({ params }) => {
    school.school.scores.enter(params)
    return 'drop'
  })
  await type(name, '92')
  await leave(name)
  await arrive('/pages/index/network')
  await pressBack()
  await type(name, '')
  await leave(name)
  await waitFor(() => expect(sent()).toEqual(['91', '', '92', '']))

  await type(name, '9')
  // Returning to the app has to save the unfinished 9, though the field was not left; the 95 typed
  // on top of it is then a change of its own.
  comeBack()
  await fireEvent.input(field(name)!, { target: { value: '95' } })
  await leave(name)
  await waitFor(() => expect(sent().slice(4)).toEqual(['9', '95']))
})

test('whoever is entered by a colleague meanwhile stays in place among those missing, with the score', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const missing = await listMissing()
  const [first, second, third] = missing
  const { lines } = school.school.scores.ofClass(401)[0]!.sheets[0]!
  const lineOf = (name?: string) => lines.find(({ student }) => name === `${student.name}的分数`)!
  const line = lineOf(second)
  await type(second!, '8')
  // The colleague's entries are written straight into the school's records, so the page learns of
  // them with the next list, which the save of the first student brings.
  line.score = 70
  lineOf(third).score = 60
  await fireEvent.input(field(first!)!, { target: { value: '90' } })
  await leave(first!)
  await waitFor(() => expect(field(third!)!.value).toBe('60'))
  // The text in use wins over the 70 that came with the list, and leaving the field then stores
  // the 8.
  expect(field(second!)!.value).toBe('8')
  await leave(second!)
  await waitFor(() => expect(line.score).toBe(8))
  expect(fields().map((one) => one.getAttribute('aria-label'))).toEqual(missing)
  // Choosing the filter again is what finally removes the three who now have scores.
  expect(await listMissing()).toEqual(missing.slice(3))

  // What a colleague corrects shows, too, when another list has overtaken the one after the score.
  await tap('已录入')
  await waitFor(() => expect(field(second!)!.value).toBe('8'))
  // The list after the 9 is held and not released here, so the 75 has to come from the one
  // requested by the next tap.
  const late = school.hold(list)
  await type(second!, '9')
  await leave(second!)
  await late.arrived
  line.score = 75
  await tap('总人数')
  await waitFor(() => expect(field(second!)!.value).toBe('75'))
})

/** A school that begins the record of a class with its first score, and a student's line there with their own. */
function beginWithFirstScore() {
  const { scores } = school.school
  const sheet = scores.ofClass(401)[0]!.sheets[0]!
  const records = [sheet, ...sheet.lines].map((record) => ({ record, id: record.id }))
  const begin = (one: object) => Object.assign(one, { id: records.find(({ record }) => record === one)!.id })
  // The ids are remembered above and taken away, leaving a class whose record has yet to begin.
  for (const { record } of records) Object.assign(record, { id: undefined })
  const { enter } = scores
  scores.enter = (params) => {
    const line = sheet.lines.find(({ student }) => student.id === params.student_id)!
    // Another one would begin a second record.
    expect([params.exam_entering_id, params.exam_entering_info_id]).toEqual([sheet.id, line.id])
    // Restores the ids before handing on to the real method. For later scores this changes
    // nothing, as the sheet has its id already.
    enter({ ...params, exam_entering_id: begin(sheet).id, exam_entering_info_id: begin(line).id })
  }
  return sheet
}

test('a record that the service begins with the first score belongs to those after it, and no text is lost', async () => {
  await openApp('/pages/index/about', { as: head })
  const sheet = beginWithFirstScore()
  const scoreOf = (name: string) => sheet.lines.find(({ student }) => name === `${student.name}的分数`)!.score
  await openPage('/pages/entry/entry')
  const missing = await listMissing()
  const [first, second, third] = missing as [string, string, string]

  await type(first, '90')
  await leave(first)
  await type(second, '8')
  // The count drops when the list has been refreshed after the first save; the half-typed 8 must
  // outlive that, and so must the field's link to its student.
  await waitFor(async () => expect(await count('未录入')).toBeLessThan(missing.length))
  expect(field(second)!.value).toBe('8')
  await type(second, '85')
  const held = school.hold(save)
  await leave(second)
  await held.arrived
  // Both wait for their turn: a correction, and a score of an exam that is left meanwhile.
  await type(second, '86')
  await leave(second)
  await type(third, '77')
  await choose('考试名称', /第二次月考/)
  held.release()
  // The 77 was typed for the exam that was left, so it must land in that exam's sheet and not in
  // the newly chosen one.
  await waitFor(() => expect([first, second, third].map(scoreOf)).toEqual([90, 86, 77]))
  expect(sent()).toEqual(['90', '85', '86', '77'])
})

test('another class brings its own exams', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const ofGrade = (id: number) => school.school.classes.all.find((one) => one.id === id)!.grade.name
  await waitFor(() => expect(fields().length).toBeGreaterThan(0))
  await tap('考试名称')
  await sees(new RegExp(`${ofGrade(401)}学业监测`))
  await tap('取消')
  const slow = school.hold('/api/examEntering/exam_config_class_list')
  await choose('班级', '二年级1班')
  await slow.arrived
  // Until the exams of the new class are there, fields may remain on screen but must lie in an
  // inert part, where no score can be typed for the wrong class.
  expect(fields().filter((one) => !one.closest('[inert]'))).toEqual([])
  slow.release()
  await waitFor(() => expect(fields().some((one) => !one.closest('[inert]'))).toBe(true))
  await tap('考试名称')
  await sees(new RegExp(ofGrade(403)))
  await seesNot(new RegExp(`${ofGrade(401)}学业监测`))
})

test('a class without exams has no list, nor gets one when a score of the former class is saved', async () => {
  await openApp('/pages/entry/entry', { as: head })
  const [name] = await listMissing()
  const held = school.hold(save)
  await type(name!, '64')
  await leave(name!)
  await held.arrived
  school.next('/api/examEntering/exam_config_class_list', { data: [] })
  await choose('班级', '二年级1班')
  await sees('暂无数据')
  // Counted before the held save is answered. Its success normally refreshes the list, but here
  // the class on screen has no exam to ask for.
  const asked = school.sent(list).length
  held.release()
  await settled()
  expect(school.sent(list)).toHaveLength(asked)
})
