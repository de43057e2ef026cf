/*
 * Checks the monthly work report over its whole life: proposing amounts, filing, correcting,
 * resubmitting after a rejection, and reading the figures as charts. Two older forms with their
 * own request path are covered as well. A first filing goes to `save` and a correction to
 * `update`, so many tests hinge on which of the two was sent. Several change the stored report
 * behind an open form, through `school.school.monthlyReports`, to see how typed values and newer
 * stored ones are brought together. What was sent is read back from `school.sent`.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { withDefaults } from '@/pages/report/monthItems'
import {
  arrive,
  choose,
  find,
  fireEvent,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  visibleText,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, principal, teacher } from '../support/people'
import { savedOver } from '../support/savedOver'

const asTeacher = { as: teacher }
const save = '/api/teacherWorkData/save'
const update = '/api/teacherWorkData/update'
const read = '/api/teacherWorkData/audit_read'
const usual = '/api/teacherWorkData/charge_default'
const remark = '代课 50% & "晚自习"'

/** The amount of an item on the form. */
const amount = (name: string) =>
  waitFor(() => {
    const label = page().getByText(new RegExp(`^${name}（`))
    return label.closest('.van-field')!.querySelector('input')!
  })
/**
 * Setting the value from code fires no event, so the input event is dispatched by hand for the
 * form to notice the change.
 */
async function enter(name: string, value: string) {
  const input = await amount(name)
  input.value = value
  input.dispatchEvent(new Event('input', { bubbles: true }))
}
/** What the form reads: once to show it, and once more before it goes back. */
function nextReads(data: object) {
  // One queued answer serves one request, hence the two rounds. With only one, the second reading
  // would get the ordinary answer of the school and the form would compare against different data.
  for (const path of [read, read]) school.next(path, { data })
  for (const path of [usual, usual]) school.next(path, { data: [] })
}
/**
 * Waits for the term and for the end of an earlier submission, since a tap during either would not
 * open the question. It suits only forms that show the first term.
 */
async function confirm() {
  await sees('第一学期')
  await seesNot('提交中 请稍等...')
  await tap('确认提交')
  await tap('确定')
}

// The columns are the stored amount, the usual amount, whether the report is new, and the result.
// For a stored report the larger number wins: 3 against 5 gives 5, and 8 against 5 stays 8. Text
// that is no number is left alone, while a new report takes the usual 5 even over 8.
test.each([
  ['a stored amount below the usual one', 3, 5, false, 5],
  ['a stored amount above it', 8, 5, false, 8],
  ['nothing stored', undefined, 5, false, 5],
  ['a stored zero', 0, 5, false, 5],
  ['a stored amount that is no number', '3场', 5, false, '3场'],
  ['a stored amount without a usual one', 3, undefined, false, 3],
  ['a new report', 8, 5, true, 5],
])('%s', (_, man_hour, num, isNew, expected) => {
  // The id is text here and a number in the item below, so the two must be matched across types.
  const usual = num === undefined ? [] : [{ id: '7', num }]
  const [item] = withDefaults([{ id: 7, name: '监考', unit: '小时', man_hour }], usual, isNew)
  expect(item!.man_hour).toBe(expected)
})

test('a month is reported once; opened again the same report is corrected', async () => {
  await openApp('', asTeacher)
  await openPage('/pages/report/report')
  // A teacher cannot fill in this item alone; a head can enter it for colleagues in a later test.
  expect((await amount('周末值班')).disabled).toBe(true)
  await enter('代课', '-3节')
  expect((await amount('代课')).value).toBe('3')
  await type('请填写备注名称', remark)
  // The first save is refused, and the amount typed before must still be there for the second try.
  school.next(save, { refuse: '系统维护中' })
  await confirm()
  await sees('系统维护中')
  expect((await amount('代课')).value).toBe('3')
  await confirm()
  await waitFor(() => expect(path()).not.toBe('/pages/report/report'))
  // The last save is the accepted one, as the refused try was recorded before it.
  expect(school.sent(save).at(-1)!.params).toMatchObject({
    teacher_ids: [1203],
    work_time: '2026-11',
    report_type: 1,
    remark_data: [{ name: remark }],
  })

  // Another month has a report of its own, to which nothing of the first one belongs.
  await openPage('/pages/report/report')
  await waitFor(() => expect(page().getByDisplayValue(remark)).toBeTruthy())
  expect((await amount('代课')).closest('[inert]')).toBeNull()
  // Holding the answer makes the time between two months visible. The fields must be inert then,
  // or an amount could be typed into a report that is about to be replaced.
  const slow = school.hold(read)
  await choose('上报月份', '2026-12')
  await slow.arrived
  expect((await amount('代课')).closest('[inert]')).toBeTruthy()
  slow.release()
  await waitFor(() => expect(page().queryByDisplayValue(remark)).toBeNull())
  await enter('代课', '2')
  await confirm()
  await waitFor(() => expect(path()).not.toBe('/pages/report/report'))
  const december = school.sent(save).at(-1)!.params
  // The remark of November was loaded from its stored report, so it must not travel into December.
  expect(december).toMatchObject({ work_time: '2026-12', remark_data: [{ name: '' }] })
  expect(december.chargeList).toContainEqual(expect.objectContaining({ name: '代课', man_hour: '2' }))

  await openPage('/pages/report/report')
  // Reopened, the form is back on November and shows its 3, not the 2 filed for December.
  await waitFor(async () => expect((await amount('代课')).value).toBe('3'))
  expect(page().getByDisplayValue(remark)).toBeTruthy()
  await enter('代课', '4')
  await confirm()
  await waitFor(() => expect(school.sent(update)).toHaveLength(1))
  const { id, chargeList } = school.sent(update)[0]!.params
  expect(chargeList).toContainEqual(expect.objectContaining({ name: '代课', man_hour: '4' }))
  const mine = school.school.monthlyReports.listOf(school.school.staff.byPhone(teacher)!)
  // Exactly one November report may exist, and it must have the id that the correction named.
  expect(mine.filter((report) => report.work_time === '2026-11').map((report) => report.id)).toEqual([id])
})

test('a month that was reported meanwhile is corrected with the next try', async () => {
  await openApp('', asTeacher)
  await openPage('/pages/report/report')
  await enter('代课', '3')
  const { monthlyReports, staff } = school.school
  // Filed after the form was opened, so the form still takes the month for unreported and tries a
  // first save.
  monthlyReports.save(staff.byPhone(teacher)!, { work_time: '2026-11', chargeList: [] })
  // The reading that follows the turned-down save fails too, so the form cannot learn at once
  // which report to correct.
  school.next(read, { refuse: '系统繁忙' })
  await confirm()
  await sees(/已上报2026-11的工作量/)
  await seesNot('您确定要提交工作量上报申请吗?')
  // The first tap asks again, a later one finds the answer.
  await waitFor(async () => {
    await tap('确认提交')
    expect(visibleText()).toContain('您确定要提交工作量上报申请吗?')
  })
  await tap('确定')
  // Position 6 is the item 代课. The report was stored without any items, so the typed 3 has to come
  // from the form.
  await waitFor(() => expect(school.sent(update)[0]?.params.chargeList[6].man_hour).toBe('3'))
})

test('a report whose answer was lost is corrected with the next try', async () => {
  await openApp('', asTeacher)
  await openPage('/pages/report/report')
  await enter('代课', '3')
  await type('请填写备注名称', remark)
  const { monthlyReports, staff } = school.school
  // Stores the report and then drops the answer, so the school has filed it while the form sees
  // only a broken connection.
  school.next(save, ({ params }) => {
    monthlyReports.save(staff.byPhone(teacher)!, params)
    return 'drop'
  })
  await confirm()
  await arrive('/pages/index/network')
  await settled()
  await pressBack()
  await arrive('/pages/report/report')
  await settled()
  // Changed after the failure, to show that the correction carries the new remark together with
  // the amount typed earlier.
  await type('请填写备注名称', '晚自习')
  await confirm()
  await waitFor(() => expect(school.sent(update)[0]?.params.chargeList[6].man_hour).toBe('3'))
  expect(school.sent(update)[0]!.params.remark_data).toEqual([{ name: '晚自习' }])
  // One save in total: the second try must find the stored report and correct it, not file it
  // twice.
  expect(school.sent(save)).toHaveLength(1)
})

test('what another phone has corrected meanwhile stays, unless it is changed here, too', async () => {
  await openApp('', asTeacher)
  const { monthlyReports, staff } = school.school
  const me = staff.byPhone(teacher)!
  const form = { work_time: '2026-11', remark_data: [{ name: '早' }] }
  // Item 807 is 代课 and goes out at position 6; item 805 goes out at position 4.
  const work = (lessons: number, duties: number) => [
    { id: 807, man_hour: lessons },
    { id: 805, man_hour: duties },
  ]
  monthlyReports.save(me, { ...form, chargeList: work(2, 3) })
  await openPage('/pages/report/report')
  await waitFor(async () => expect((await amount('代课')).value).toBe('2'))
  await enter('代课', '6')
  const { id } = monthlyReports.listOf(me).find(({ work_time }) => work_time === '2026-11')!
  // Three versions now exist. 代课 was read as 2, is 6 here and 4 elsewhere, so the local change
  // wins. Item 805 was read as 3, is untouched here and 9 elsewhere, so the 9 is kept, and the
  // remark follows in the same way.
  monthlyReports.update(me, { ...form, id, chargeList: work(4, 9), remark_data: [{ name: '晚' }] })
  await confirm()
  await waitFor(() => expect(school.sent(update)).toHaveLength(1))
  const { chargeList, remark_data } = school.sent(update)[0]!.params
  expect(chargeList).toMatchObject({ 4: { man_hour: 9 }, 6: { man_hour: '6' } })
  expect(remark_data).toEqual([{ name: '晚' }])
})

test('a rejected report keeps what another phone has corrected meanwhile', async () => {
  await openApp('/pages/workflow/resubmitWorkLoad?id=19014&type=1', asTeacher)
  const { monthlyReports, staff } = school.school
  // A function, not a value, so that each use reads the report as it is stored at that moment.
  const report = () => monthlyReports.read(19014)!
  const hours = (name: string) =>
    String(report().chargeList.find((item) => item.name === name)!.man_hour ?? '')
  await amount('代课')
  // Must be read before anything is typed, because taking the change back means entering exactly
  // this amount again.
  const former = hours('代课')
  await savedOver({
    change: () => enter('代课', '9'),
    takeBack: () => enter('代课', former),
    // The number passed in makes every correction distinct: the first time gives 21 hours and a
    // remark naming 1, the second gives 22.
    correct(time) {
      const chargeList = report().chargeList.map((item) =>
        item.name === '周末值班' ? { ...item, man_hour: 20 + time } : item,
      )
      const remark_data = [{ name: `第${time}次核对` }]
      monthlyReports.update(staff.byPhone(teacher)!, { ...report(), chargeList, remark_data })
    },
    // Separates what is changed on this form from what is corrected elsewhere, so that losing
    // either side can be told apart.
    stored: () => ({ here: [hours('代课')], elsewhere: [hours('周末值班'), report().remark_data] }),
    reads: read,
    saves: update,
  })
})

test('a month reported without any item keeps its report', async () => {
  await openApp('', asTeacher)
  // The second remark has no name but carries hours. The form shows nothing of it that could be
  // edited, yet it must go back unchanged.
  const remarks = [{ name: remark }, { name: null, man_hour: 1 }]
  nextReads({ id: 19999, chargeList: null, remark_data: remarks })
  await openPage('/pages/report/report')
  await waitFor(() => expect(page().getByDisplayValue(remark)).toBeTruthy())
  await confirm()
  await waitFor(() =>
    expect(school.sent(update)[0]?.params).toEqual(
      expect.objectContaining({ id: 19999, chargeList: [], remark_data: remarks }),
    ),
  )
  expect(school.sent(save)).toHaveLength(0)
})

test('a service may write 0 for a report that is yet to be filed', async () => {
  await openApp('', asTeacher)
  // The text '0' counts as true in JavaScript, so a plain check for an id would take this for an
  // existing report and send a correction.
  const nothingYet = { id: '0', chargeList: null, remark_data: [] }
  school.next(read, { data: nothingYet })
  await openPage('/pages/report/report')
  await settled()
  await type('请填写备注名称', remark)
  // Queued again for December, since another month causes another reading. The typed remark has to
  // survive that change.
  school.next(read, { data: nothingYet })
  await choose('上报月份', '2026-12')
  await settled()
  await confirm()
  await waitFor(() => expect(path()).not.toBe('/pages/report/report'))
  expect(school.sent(save)[0]!.params).toMatchObject({
    work_time: '2026-12',
    remark_data: [{ name: remark }],
  })
  expect(school.sent(update)).toHaveLength(0)
})

// Both rows place the clock just after a change of term, so the present month and the one before
// belong to different terms. The last two columns are the proposed term and the one somebody picks
// instead.
test.each([
  ['/pages/report/report', '2027-02-02 08:00', '2027-01', '2027-02', '2026-2027学年', '第二学期', '第一学期'],
  [
    '/pages/report/reportDept?type=1',
    '2026-09-01 08:00',
    '2026-08',
    '2026-09',
    '2026-2027学年',
    '第一学期',
    '第二学期',
  ],
])(
  '%s at %s proposes no term for the month before',
  async (address, now, before, present, year, term, chosen) => {
    setClock(now)
    await openApp('', { as: head })
    await openPage(address)
    await sees(before)
    await settled()
    // The form opens on the month before, for which no year is proposed, so submitting stops at
    // the first empty field.
    await tap('确认提交')
    await sees('请填写学年')
    await choose('上报月份', present)
    await sees(year)
    await sees(term)
    await choose('上报月份', before)
    await seesNot(year)
    await seesNot(term)

    // What somebody has chosen stays.
    await choose('学年', year)
    // Deliberately the term that the form would not propose for the present month, so a proposal
    // overwriting the choice would show.
    await choose('学期', chosen)
    await choose('上报月份', present)
    await settled()
    await sees(chosen)
  },
)

test('a report is read once its term is known, and goes back as it was read', async () => {
  await openApp('', asTeacher)
  // Amounts that the form would tidy if they were typed, such as '1,5' or '-2'. Untouched ones
  // must go back exactly as read, including the long decimal.
  const amounts = { 801: '1,5', 802: '-2', 803: '3场', 804: 12.3456789, 807: 1 }
  const chargeList = Object.entries(amounts).map(([id, man_hour]) => ({ id, name: `第${id}项`, man_hour }))
  // The report depends on the term, so while the school year is refused nothing can be read; the
  // retry below sets it going.
  school.next('/system/year/get_year', { refuse: '系统维护中' })
  school.next(read, { data: { id: 19999, chargeList } })
  school.next(usual, { data: [] })
  await openPage('/pages/report/report')
  await tap(/点击重试/)
  await waitFor(() => expect(page().getByDisplayValue('3场')).toBeTruthy())
  await type('请填写备注名称', remark)
  const putBack = page().getByDisplayValue('1')
  // Typing 12 and then 1 ends where it began. The amount must count as unchanged and go back as
  // the number 1, not as text.
  for (const value of ['12', '1']) await fireEvent.input(putBack, { target: { value } })
  // Another term has another report; what was typed stays.
  nextReads({ id: 20000, chargeList, remark_data: [{ name: '上学期' }] })
  await choose('学期', '第二学期')
  await settled()
  // Exactly one reading for either term, and none without a term while the year was missing.
  expect(school.sent(read).map(({ params }) => params.year_term_id)).toEqual(['331', '332'])
  await tap('确认提交')
  await tap('确定')
  await waitFor(() => expect(school.sent(update)).toHaveLength(1))
  expect(school.sent(update)[0]!.params).toMatchObject({
    id: 20000,
    chargeList,
    remark_data: [{ name: remark }],
  })
})

test('without open months nothing is sent', async () => {
  await openApp('', asTeacher)
  school.next('/api/teacherWorkData/get_work_data', { data: [] })
  await openPage('/pages/report/report')
  await sees('未设置上报月份！')
  await confirm()
  // This text ends in a half-width mark and the one on the form in a full-width mark, so the
  // earlier message cannot satisfy this check.
  await sees('未设置上报月份!')
  expect(school.sent(save)).toHaveLength(0)
})

test('a rejected report goes back into review, as the list below says', async () => {
  await openApp('', asTeacher)
  await openPage('/pages/report/reportList')
  const card = (await find('已驳回')).closest('article')!
  // The last button on the rejected card is the one that leads to the reason and the resubmission.
  await tap([...card.querySelectorAll('button')].at(-1)!)
  await sees('代课节数与教务处记录不符，请核对')
  await tap('重新提交')
  await enter('代课', '1,5')
  const { monthlyReports, staff } = school.school
  // The id is taken from what the form has just read, so that the change elsewhere hits the same
  // report.
  const { id } = school.sent('/api/teacherWorkData/audit_read').at(-1)!.params
  const elsewhere = [805, 808].map((item, index) => ({ id: item, man_hour: [9, 2][index] }))
  // Changes items 805 and 808 to 9 and 2 while the form is open. They must turn up in the
  // resubmission next to the typed '1,5', which goes out as '1.5'.
  monthlyReports.update(staff.byPhone(teacher)!, { id, chargeList: elsewhere })
  await tap('确认提交')
  await arrive('/pages/report/reportList')
  await seesNot('已驳回')
  const { params } = school.sent(update)[0]!
  expect(params).toMatchObject({ report_type: '1', is_update: 1, teacher_ids: [1203], work_time: '2026-09' })
  expect(params.chargeList).toMatchObject({ 6: { man_hour: '1.5' }, 7: { name: '周末值班', man_hour: 2 } })
  expect(params.chargeList[4], 'what another phone has corrected meanwhile').toMatchObject({ man_hour: 9 })
  // These belong to the report as it was read and must be left out when it is sent back.
  for (const key of ['teacher_id', 'teacher_name', 'audit_state', 'audit_msg_tow', 'updated_at'])
    expect(params).not.toHaveProperty(key)
})

test('a head reports for colleagues, who find it under their own names', async () => {
  await openApp('', { as: head })
  await openPage('/pages/report/reportDept')
  await tap('上报人')
  const { staff, monthlyReports } = school.school
  const colleagues = staff.all.filter(({ department }) => department.name === '语文组').slice(2, 4)
  for (const { name } of colleagues) await tap(name)
  await tap('确认')
  await enter('周末值班', '3')
  await confirm()
  await arrive('/pages/index/index')
  // Ids and names are expected in the same order, with the names joined by commas into one text.
  expect(school.sent(save)[0]!.params).toMatchObject({
    report_type: 2,
    teacher_ids: colleagues.map(({ user_id }) => user_id),
    teacher_name: colleagues.map(({ name }) => name).join(','),
  })
  // Reads the store for each colleague, which shows that the single save produced a report under
  // both names.
  expect(colleagues.map((person) => monthlyReports.listOf(person)[0]!.work_time)).toEqual([
    '2026-11',
    '2026-11',
  ])
})

test('charts and rows follow the chosen unit and fail each for itself; money has none of its own', async () => {
  const rows = '/teacher/teacherWorkData/index_move_info'
  await openApp('', { as: principal })
  await openPage('/pages/report/deptMonth')
  await waitFor(() => expect(school.sent(rows)).toHaveLength(1))
  // Only the rows are refused for the next unit. The charts must load regardless, and the message
  // may appear only on the tab with the rows.
  school.next(rows, { refuse: '明细维护中' })
  await tap('按节计')
  const asked = () =>
    school.sent('/teacher/teacherWorkData/month_picture_data').map(({ params }) => params.unit)
  await waitFor(() => expect(asked()).toEqual(['hour', 'lesson']))
  // Money triggers no request, so the charts and rows of the unit chosen before stay in place.
  await tap('实际费用')
  await settled()
  await seesNot('明细维护中')
  await tap('数据列表')
  await sees('明细维护中')
  await tap(/点击重试/)
  await waitFor(() => expect(page().getAllByText('代课').length).toBeGreaterThan(9))
  // Retrying the rows must not load the charts a second time; the units asked for are still hour
  // and lesson.
  expect(asked()).toHaveLength(2)
  expect(school.sent(rows).at(-1)!.params).toMatchObject({
    dept_id: '11',
    post_type: '1',
    unit: 'lesson',
    work_time: '2026-11',
  })
})

test('an older form is filed for the present month, whenever it was opened', async () => {
  setClock('2026-11-30 23:50')
  await openApp('/pages/report/peopleList', asTeacher)
  await enter('监考', '2,5')
  await choose('单位', '节')
  // The month turns while the form is filled in. After another page has been shown and left, the
  // form must show December and file for it, with the entered values kept.
  setClock('2026-12-01 07:50')
  await openPage('/pages/index/about')
  await pressBack()
  await sees('2026-12')
  await tap('确认提交')
  await arrive('/pages/report/reportList')
  const { params } = school.sent('/work/teacherExam/start')[0]!
  expect(params).toMatchObject({ flow_type: 4, work_time: '2026-12', remark_data: [{ unit: '节' }] })
  // Items left alone go out as the number 0, whereas the typed '2,5' goes out as the text '2.5'.
  expect(params.chargeList.map((item: { man_hour: unknown }) => item.man_hour)).toEqual([
    0,
    0,
    0,
    0,
    '2.5',
    0,
  ])
})

test('an older form proposes no term for a month of another one', async () => {
  setClock('2027-02-02 08:00')
  await openApp('/pages/report/peopleList', asTeacher)
  await sees('第二学期')
  // January belongs to the term before, so the proposed second term must vanish and submitting
  // must ask for the year.
  await choose('上报月份', '01月')
  await seesNot('第二学期')
  await tap('确认提交')
  await sees('请填写学年')
})

test('hours and photos for two kinds of work stand in parallel lists', async () => {
  await openApp('', asTeacher)
  await openPage('/pages/report/peopleListDetails')
  await choose('上报类型', '监考', '课后服务')
  pick(photo('a.jpg'))
  await tap('添加监考图片')
  const hours = page().getByRole('spinbutton', { name: '监考工时' })
  // Collects the fields and buttons that the Tab key reaches, in document order. Both hour fields
  // should come first, in the order in which the kinds are listed and not the one in which they
  // were chosen.
  const stops = [
    ...page()
      .getByText('上报内容')
      .closest('.card')!
      .querySelectorAll<HTMLElement>('.work :is(input, button)'),
  ]
    .filter(({ tabIndex }) => tabIndex === 0)
    .map((stop) => stop.getAttribute('aria-label'))
  expect(stops.slice(0, 2)).toEqual(['课后服务工时', '监考工时'])
  // The field is also left after typing, because some handling of a number may happen only on
  // blur.
  const count = async (number: string) => {
    fireEvent.input(hours, { target: { value: number } })
    await fireEvent.blur(hours)
  }
  // With both the hours and the text missing, the text is reported first; the hours are named only
  // once it is filled in.
  await count('')
  await tap('确认提交')
  await sees('请填写检查说明')
  await type('请输入上报内容', remark)
  await tap('确认提交')
  await sees('请填写工时')
  await count('2,5')
  await tap('确认提交')
  await arrive('/pages/report/reportList')
  const { params } = school.sent('/work/teacherExam/start')[0]!
  // The same position means the same kind of work in all lists. 课后服务 comes first with its
  // untouched 1 hour and no photo, 监考 second with 2.5 hours and the one photo. Leaving out the
  // empty photo list would shift the photo to the wrong kind.
  expect(params).toMatchObject({
    flow_type: 4,
    charge_id: [801, 805],
    charge_name: '课后服务,监考',
    man_hour: [1, 2.5],
    img: [[], [expect.stringMatching(/./)]],
    content: remark,
  })
  await sees('审批中')
})
