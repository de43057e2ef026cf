/*
 * Opens an assessment item and checks which controls its state, files and records bring up. Two
 * tests queue their own answer to the item's read, laid over `usual`; the other two use the
 * school's data and steer single requests. An answer has to be queued or held before the step that
 * sends its request, because the page asks on opening or on a tap.
 */
import { expect, test } from 'vitest'
import type { Id } from '@/common/types'
import { find, openApp, page, school, sees, seesNot, tap, type } from '../support/app'
import { teacher } from '../support/people'

const address = '/pages/assessment/add?id=705&secondly_id=4331'
const read = '/api/teacherAssess/read'
const usual = {
  id: 9,
  name: '教案',
  is_submit: '1' as Id,
  submit: '1' as Id,
  state: '1' as Id,
  me_remark: '完成',
  path_file: [] as string[],
  record_id: null as number | null,
}

// Numbers and strings occur for the same field, so state 2 and '2' must read alike. The last file
// decides how files show: a.pdf, b.jpg gives a picture, a.jpg, b.pdf a document, and a.PNG counts
// as a document. Names in `shows` must follow the key order of `found`.
test.each<[text: string, item: Partial<typeof usual>, shows: string[], query?: string]>([
  ['an open one', {}, ['remark', 'add', 'submit']],
  ['one opened to be read', {}, ['remark', 'add'], '&typeId=2'],
  ['a locked one', { submit: '2', path_file: ['a.png'] }, ['picture']],
  ['a scored one with pictures', { state: 2, path_file: ['a.pdf', 'b.jpg'] }, ['add', 'picture', 'score']],
  ['a scored one without', { state: '2' }, ['score']],
  ['one whose last file is a document', { path_file: ['a.jpg', 'b.pdf'] }, ['remark', 'document', 'submit']],
  ['one whose ending is in capitals', { path_file: ['a.PNG'] }, ['remark', 'document', 'submit']],
  ['one that takes nothing', { is_submit: 2 }, []],
  ['one that takes records', { record_id: 3 }, ['remark', 'add', 'records', 'submit']],
])('%s', async (_, item, shows, query = '') => {
  await openApp('', { as: teacher })
  school.next(read, { data: { ...usual, ...item } })
  await openApp(address + query, { as: teacher, keep: true })
  await sees('赋分标准')
  // These queries do not wait and give null for what is absent, so the page has to be loaded by
  // now.
  const found = {
    remark: page().queryByPlaceholderText('请输入评语'),
    add: page().queryByLabelText('添加附件上传'),
    picture: page().queryByLabelText(/^查看.*(png|jpg)$/),
    document: page().queryByLabelText('查看附件1'),
    records: page().queryByText('请选择档案资源'),
    score: page().queryByText('评分详情'),
    submit: page().queryByText('确认提交'),
  }
  expect(Object.entries(found).flatMap(([name, element]) => (element ? [name] : []))).toEqual(shows)
})

test('a scored item says which of its figures are not known', async () => {
  await openApp('', { as: teacher })
  // 0 is a known figure and stays 0, while null and an empty string turn into `--`.
  school.next(read, { data: { ...usual, state: 2, average: null, highest_mark: '', minimum_mark: 0 } })
  await openApp(address, { as: teacher, keep: true })
  await sees('评分详情')
  const figures = [...document.querySelectorAll('.counters > *')].map((one) => one.textContent)
  expect(figures).toEqual(['-- 平均数', '-- 最高分', '0 最低分'])
})

test('records of a category never count for another one; a scored item only shows them', async () => {
  await openApp(address, { as: teacher })
  await tap('请选择档案资源')
  await sees(/识字教学/)
  // While the second category's answer is held, the first one's records must already be gone;
  // after the release this could no longer be told.
  const answer = school.hold('/api/teacherAssess/record_read_list')
  await tap('课题')
  await answer.arrived
  await seesNot(/识字教学/)
  answer.release()
  await sees('低年级识字游戏的设计与应用')
  await tap('取消')

  await openApp('/pages/assessment/add?id=705&secondly_id=4322', { as: teacher })
  await tap('请选择档案资源')
  const record = (await find(/识字教学/)).closest('button')!
  expect(record.disabled).toBe(true)
  await sees('关闭')
  await seesNot('确认')
})

test('an item can be handed in though its records could not be loaded', async () => {
  await openApp(address, { as: teacher })
  // Queued just before the tap that loads the records, so the refusal meets that request.
  school.next('/api/teacherAssess/record_list', { refuse: '档案暂不可用' })
  await tap('请选择档案资源')
  await sees('档案暂不可用')
  await tap('取消')
  await seesNot('档案暂不可用')
  await type('请输入评语', '完成')
  await tap('确认提交')
  await sees('提交成功')
})
