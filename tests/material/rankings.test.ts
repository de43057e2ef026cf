/*
 * Follows scores through the statistics pages, from the ranking of a group to a single teacher's
 * items. `sent` gives the parameters of the calls made, `row` the cells of a ranking line and
 * `totals` the sum over the items on show, so the tests can compare what was asked with what is
 * displayed. Most tests sign in as the head.
 */
import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import { arrive, choose, find, openApp, page, school, sees, seesNot, tap, waitFor } from '../support/app'
import { head, principal, teacher } from '../support/people'

const path = '/teacher/teacherAssessScoreStatistics'
const sent = (call: string) => school.sent(`${path}/${call}`).map(({ params }) => params)
const row = async (name: string) =>
  [...(await find(name)).closest('.columns')!.children].map((cell) => cell.textContent!.trim())
/**
 * The label's own text is 总分 and its number stands in front, inside a nested element; parseFloat
 * reads the number and stops at the words.
 */
const totals = () =>
  page()
    .getAllByText('总分')
    .reduce((sum, label) => sum + parseFloat(label.textContent!), 0)

test('a teacher has the same total in the own tree, in the ranking and item by item', async () => {
  await openApp('/pages/assessment/checkList', { as: teacher })
  // Waits for a total that starts with a digit from 1 to 9; a 0 shown while loading would make the
  // comparisons meaningless.
  await sees(/总分: [1-9]/)
  // Cuts off the four characters of "总分: ", so "总分: 95" leaves "95".
  const total = parseFloat((await find(/总分/)).textContent!.slice(4))

  await openApp('/pages/teacherExamine/teachering', { as: head })
  await sees('班主任工作组')
  await tap('语文组')
  await sees('一年级')
  expect(await row('叶轻舟')).toEqual(['2', '叶轻舟', String(total), '详情'])
  expect(sent('teaching_list')).toEqual([
    { school_id: '86', teaching_id: '38314', secondly_id: '4322', level_division_id: '71', type: '1' },
  ])
  await tap((await find('叶轻舟')).closest('.columns')!.querySelector('button')!)
  await arrive('/pages/teacherExamine/detailList')
  await sees('语文组-语文组-语文')
  await waitFor(() => expect(totals()).toBe(total))
  await tap(page().getAllByText(/进入详情/)[1]!)
  await sees('教案')
  expect(sent('teaching_charge_list').at(-1)).toMatchObject({ id: '3034322', charge_id: '704' })

  // An item with id 0 and no children is listed, but without a way into details.
  const items = [{ charge_id: 0, charge_name: '公开课', children: [] }]
  school.next(`${path}/teaching_charge_list`, { data: items })
  await openPage('/pages/teacherExamine/detailList', { id: 1 })
  await sees('公开课')
  await seesNot(/进入详情/)
})

test('a choice ranks anew, also the same one, and the newest counts', async () => {
  await openApp('/pages/teacherExamine/detailTeaching?id=38314&name=语文组', { as: head })
  await sees('叶轻舟')
  // Holds the answer for 七年级 until 八年级 is on show; arriving late, it must not replace the newer
  // ranking.
  const slow = school.hold(`${path}/teaching_list`)
  await choose('年级名称', '七年级')
  await slow.arrived
  await seesNot('叶轻舟')
  await choose('年级名称', '八年级')
  await sees('叶望舒')
  slow.release()
  // Without a value the period stays the same, yet it asks again: opening, two grades and this
  // make four calls.
  await choose('考核期次')
  await waitFor(() => expect(sent('teaching_list')).toHaveLength(4))
  await sees('叶望舒')
  await seesNot('林青禾')
})

test('groups show without the name of the whole', async () => {
  await openApp('/pages/groupExamie/teachering', { as: head })
  // The leading 语文组 is dropped and a name without it stays whole. Ids start at 0, so the details
  // opened below belong to id 0. With equal scores the rank is still the position, 1 and 3.
  const names = ['语文组-低年级-写字', '阅读-写作-口语', '书法']
  const items = names.map((teaching_name, id) => ({ id, teaching_name, teacher_name: '叶轻舟', score: 90 }))
  school.next(`${path}/index`, { data: { info: {}, items } })
  await tap('语文组')
  expect(await row('低年级-写字')).toEqual(['1', '低年级-写字', '90', '详情'])
  expect(await row('书法')).toEqual(['3', '书法', '90', '详情'])
  await tap(page().getAllByText('详情')[0]!)
  await sees('叶轻舟')
  await sees('该期次下暂无教研组统计信息')
})

// Without a period the group page asks nothing, while the teacher page asks all the same. A period
// with id 0 counts as a period.
test.each([
  ['groupExamie', 'index', [], 0],
  ['groupExamie', 'index', [{ id: 0, name: '第一期' }], 1],
  ['teacherExamine', 'teaching_list', [], 1],
])('%s asks %s with the periods %j', async (area, call, periods, times) => {
  await openApp('', { as: head })
  school.next('/teacher/teacherAssessSecondly/list_secondly_time', { data: periods })
  await openPage(`/pages/${area}/detailTeaching`, { id: 38314, name: '语文组' })
  // Waiting for the empty result first gives a surplus call the time to be made.
  await sees('暂无数据')
  expect(sent(call)).toHaveLength(times)
})

test('whoever is in no teaching group sees none', async () => {
  await openApp('/pages/teacherExamine/teachering', { as: principal })
  // Proves that the page itself is open before its emptiness is judged.
  await sees('教学考核统计')
  await sees('暂无数据')
})
