/*
 * Drives a teacher's list of rewards and the detail page behind it, checking both what is
 * displayed and which queries reach the simulated school. Answers queued beforehand stand in for
 * records with gaps.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, openApp, page, school, sees, tap, type, waitFor } from '../support/app'
import { teacher } from '../support/people'

const path = '/teacher/teacherRewardsPunishment/index'
const fields = () =>
  page()
    .getAllByPlaceholderText('请输入名称')
    .map((field) => (field as HTMLInputElement).value)
/**
 * Leaves out pages that lie covered under another, since their articles are still in the document.
 */
const cards = () => document.querySelectorAll('.page:not(.covered) article').length

test('a record is found by the name of the person, and what is typed into it is kept nowhere', async () => {
  await openApp('/pages/entry/rewards', { as: teacher })
  await waitFor(() => expect(cards()).toBeGreaterThan(5))
  await type('请输入姓名', '叶轻舟')
  await waitFor(() => expect(cards()).toBe(2))
  const texts = ['100% "优秀" & <b>进步</b>', '叶轻舟', '13800000005']
  // The second round opens the same record again: had the 改 typed in the first been kept, the
  // comparison with texts would fail here.
  for (let time = 0; time < 2; time++) {
    await tap(page().getAllByText('进入详情')[0]!)
    await arrive('/pages/entry/rewardsDetail')
    expect(fields()).toEqual(texts)
    expect(page().getAllByLabelText(/^查看图片/)).toHaveLength(3)
    await type('请输入名称', '改')
    await pressBack()
  }

  await type('请输入姓名', '')
  await waitFor(() => expect(cards()).toBeGreaterThan(5))
  const asked = school.sent(path).map(({ params }) => params)
  const [first, named] = asked
  expect(first).toEqual({ school_id: '86', page: '1', pageSize: '10' })
  expect(named).toEqual({ ...first, teacher_name: '叶轻舟' })
  // An emptied name has to drop out of the query; an empty teacher_name would not equal the first
  // request.
  expect(asked.at(-1)).toEqual(first)
})

test('a record may say nothing of person and pictures', async () => {
  await openApp('/pages/index/about', { as: teacher })
  // Without a person or pictures the two other fields must come out empty.
  school.next(path, { data: { items: [{ type_name: '奖励', name: '先进集体', content: '' }] } })
  await openPage('/pages/entry/rewards')
  await tap('进入详情')
  await sees('图片')
  expect(fields()).toEqual(['先进集体', '', ''])
})
