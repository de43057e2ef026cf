import { expect, test } from 'vitest'
import { merged, mergedList, mergedText, overNewest } from '@/common/merged'

const before = {
  id: 7,
  height: 56,
  note: '',
  type_id: 1,
  type_id_name: '鼓励',
  staff: 3,
  staff_name: '甲',
  img: ['1.png', '2.png'],
  rows: [
    { id: 1, hours: 2, remark: '' },
    { id: 2, hours: 4, remark: '' },
  ],
}
const changed = (fields: object) => ({ ...before, ...fields })
test.each([
  ['nobody changed anything', { height: '56', note: null }, { height: '56.0', img: ['2.png', '1.png'] }, {}],
  [
    'the form writes numbers as texts',
    { height: 60 },
    { height: '56', type_id: '1', note: '好' },
    { height: 60, type_id: '1', note: '好' },
  ],
  ['each changed another field', { height: 60 }, { note: '左撇子' }, { height: 60, note: '左撇子' }],
  ['both changed the same one', { height: 60 }, { height: '58' }, { height: '58' }],
  [
    'somebody emptied what was not touched here',
    { height: null },
    { note: '好' },
    { height: null, note: '好' },
  ],
  [
    'a choice was changed elsewhere, and its name written anew here',
    { type_id: 2, type_id_name: '提醒' },
    { type_id_name: '鼓励（旧）', note: '好' },
    { type_id: 2, type_id_name: '提醒', note: '好' },
  ],
  [
    'two chose differently',
    { staff: 4, staff_name: '乙', type_id: 2, type_id_name: '提醒' },
    { staff: 5, staff_name: '丙' },
    { staff: 5, staff_name: '丙', type_id: 2, type_id_name: '提醒' },
  ],
  [
    'both changed a list',
    { img: ['2.png', '3.png'] },
    { img: ['1.png', '2.png', '4.png'] },
    { img: ['2.png', '3.png', '4.png'] },
  ],
  [
    'both changed rows of a list',
    { rows: [{ ...before.rows[0], hours: 3 }, before.rows[1], { id: 3, hours: 1 }] },
    { rows: [{ ...before.rows[0], remark: '早读' }, { name: '新增' }] },
    { rows: [{ id: 1, hours: 3, remark: '早读' }, { id: 3, hours: 1 }, { name: '新增' }] },
  ],
  ['the service tells more than the form sends', { author: 9, note: '好' }, {}, { note: '好' }],
])('over the newest record goes what was changed here: %s', (_, newest, here, result) => {
  const isUntouched = !Object.keys(result).length
  expect(merged(before, changed(newest), changed(here))).toEqual(changed(isUntouched ? here : result))
})

const comment = { text: '好', shown: 2, img: ['1.png'] }
const second = { text: '很好 ', shown: 1, img: ['1.png', '2.png'] }
test.each([
  ['it arrived', second, {}, comment],
  ['it arrived with a text that was cut', { ...second, text: '很好' }, {}, comment],
  [
    'somebody has gone on from there',
    { ...second, text: '非常好', img: ['1.png', '2.png', '3.png'] },
    { text: second.text },
    // Both have changed the text.
    { text: second.text, shown: 2, img: ['1.png', '3.png'] },
  ],
  [
    'only a part was filed',
    { ...comment, shown: 1 },
    { text: second.text },
    { ...comment, text: second.text },
  ],
  [
    'it did not arrive, and somebody has made one of the changes, too',
    { ...comment, text: '非常好', shown: 1 },
    second,
    second,
  ],
  [
    'it did not arrive, and somebody has added a picture',
    { ...comment, img: ['1.png', '3.png'] },
    second,
    { ...second, img: ['1.png', '3.png', '2.png'] },
  ],
])('the next try after a lost answer changes what is changed here by then: %s', (_, newest, here, result) => {
  const over = overNewest(comment)
  expect(over({ ...comment }, second)).toEqual(second)
  expect(over(newest, { ...comment, ...here })).toEqual(result)
})

test.each([
  ['as it was entered', merged, ['2.png', '3.png', '1.png']],
  ['behind what is stored', mergedList, ['1.png', '2.png', '3.png']],
])('a list that nobody else has changed goes out %s', (_, join, result) => {
  const stored = ['1.png', '2.png']
  expect(join(stored, [...stored], ['2.png', '3.png', '1.png'])).toEqual(result)
})

test.each([
  ['nobody else has changed it', '对\n\n\n对\n', '对\n\n\n对\n', '\n对\n对\n\n', '\n对\n对\n\n'],
  [
    'lines repeat',
    '对\n错\n\n对\n错',
    '对\n错\n\n对\n错\n已检查',
    '对\n对\n\n对\n错',
    '对\n对\n\n对\n错\n已检查',
  ],
  [
    'each corrects another answer',
    '1. 5\n2. 6\n3. 7',
    '1. 5\n2. 6\n3. 8',
    '1. 4\n2. 6\n3. 7',
    '1. 4\n2. 6\n3. 8',
  ],
  ['both write the first text', null, '已检查', '共12题', '已检查\n共12题'],
  ['both correct the same answer', '1. 5\n2. 6', '1. 5\n2. 7', '1. 5\n2. 8', '1. 5\n2. 7\n2. 8'],
])('of two texts nothing gets lost or out of order when %s', (_, before, newest, here, result) => {
  expect(mergedText(before, newest, here)).toBe(result)
})
