import { beforeEach, expect, test } from 'vitest'
import MultiSelect from '@/components/multi-select/multi-select.vue'
import PickerRow from '@/components/picker-row/picker-row.vue'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, find, path, screen, sees, seesNot, tap, type, waitFor } from '../support/app'
import { place } from './place'

const subjects = [
  { id: 3, name: '语文' },
  { id: '5', name: '数学' },
  { id: 7, name: '英语' },
]
const events = ['submit', 'cancel', 'search', 'clearName']
const button = async () => (await find('确认')).closest('button')!
const marked = () =>
  [...document.querySelectorAll('[aria-checked=true]')].map((row) => row.textContent?.trim())

let told: unknown[][]
let picker: InstanceType<typeof MultiSelect>
beforeEach(async () => ({ told, picker } = await place<typeof picker>(MultiSelect, events)))

test.each([
  ['checkbox', '3,5', ['语文', '数学']],
  ['checkbox', [7, 3], ['英语', '语文']],
  ['checkbox', 5, ['数学']],
  ['checkbox', [3, 99], ['语文']],
  ['radio', '7', ['英语']],
  ['checkbox', undefined, []],
  ['checkbox', '', []],
  ['checkbox', [], []],
  ['radio', undefined, []],
  ['radio', 99, []],
])('%s opened with %j has %j chosen', async (mode, value, names) => {
  picker.init(subjects, value, mode, '选择科目')
  await sees('选择科目')
  expect(marked().sort()).toEqual([...names].sort())
  await tap(await button())
  if (!names.length) {
    await sees('请选择数据')
    await sees('选择科目')
  }
  const rows = names.map((name) => subjects.find((subject) => subject.name === name))
  expect(told).toEqual(names.length ? [['submit', mode === 'radio' ? rows[0] : rows], ['cancel']] : [])
})

test('ticks stay over searches and further pages; emptying the search brings the rows back', async () => {
  picker.init(subjects.slice(0, 2), undefined, 'checkbox')
  await tap('数学')
  picker.dataLists = subjects
  await tap('英语')
  await type('请输入搜索内容', '美')
  picker.dataLists = [{ id: 9, name: '美术' }]
  await tap('美术')
  await seesNot('语文')
  await type('请输入搜索内容', '')
  await sees('语文')
  expect(marked()).toEqual(['数学', '英语'])
  await tap(await button())
  expect(told).toEqual([
    ['search', '美'],
    ['clearName'],
    ['submit', [subjects[1], subjects[2], { id: 9, name: '美术' }]],
    ['cancel'],
  ])

  picker.init(subjects)
  await sees('语文')
  expect(document.querySelector<HTMLInputElement>('input[type=search]')!.value).toBe('')
})

test('a tap that ends the word in the search box reaches nobody who moves under the finger', async () => {
  picker.init(subjects, undefined, 'checkbox')
  const row = (await find('语文')).closest('button')!
  picker.dataLists = subjects.slice(1)
  await seesNot('语文')
  await tap(row)
  picker.dataLists = subjects
  await sees('语文')
  expect(marked()).not.toContain('数学')
})

test('a current value counts as soon as its row is there', async () => {
  picker.init([], 7)
  await tap(await button())
  expect(told).toEqual([])
  picker.dataLists = subjects
  await sees('英语')
  await tap(await button())
  expect(told[0]).toEqual(['submit', subjects[2]])
})

test('locked boxes cannot be changed, and what was chosen is handed back', async () => {
  picker.init(subjects, 3, 'checkbox', '', true)
  await tap('语文')
  await tap('数学')
  await tap(await button())
  expect(told[0]).toEqual(['submit', [subjects[0]]])

  const optional = await place<typeof picker>(MultiSelect, events, { optional: true })
  optional.picker.init(subjects, 99, 'checkbox', '', true)
  await tap(await button())
  await sees('请选择数据')
  expect(optional.told).toEqual([])
})

test('the back key closes the list and keeps the page', async () => {
  picker.init(subjects, 3)
  await tap('数学')
  await pressBack()
  await seesNot('数学')
  expect(told).toEqual([['cancel']])
  expect(path()).toBe('/pages/leave/apply')
})

test('a list that comes after its page was left opens nowhere, also not on the way back', async () => {
  await openPage('/pages/leave/list')
  await arrive('/pages/leave/list')
  picker.init(subjects)
  await waitFor(() => expect(told).toEqual([['cancel']]))
  await seesNot('语文')
  await pressBack()
  await arrive('/pages/leave/apply')
  await seesNot('语文')
  picker.init(subjects)
  await sees('语文')
})

test('a list that is open on a page below keeps no other page from opening its own', async () => {
  picker.init(subjects)
  await sees('语文')
  await openPage('/pages/goOut/apply')
  await tap('出访时间')
  await tap('确认')
  await sees(/^\d{4}-\d\d-\d\d \d\d:00$/)
})

test('a form row shows names for ids and takes both together', async () => {
  const row = await place(PickerRow, ['update:modelValue', 'update:name', 'change'], {
    label: '科目',
    options: subjects,
    modelValue: 3,
    search: true,
  })
  await sees('语文')
  await tap('科目')
  // What holds the row may slide or cut off what is inside; the list lies on the page itself.
  expect((await button()).closest('.page-body')).toBeNull()
  await type('请输入搜索内容', '英')
  await seesNot('数学')
  await tap('英语')
  await tap('确认')
  expect(row.told).toEqual([
    ['update:modelValue', 7],
    ['update:name', '英语'],
    ['change', subjects[2]],
  ])
  await row.set({ modelValue: undefined })
  await sees('请选择科目')
})

test('several choices show their names joined as the screen says', async () => {
  const row = await place(PickerRow, ['update:modelValue', 'update:name', 'change'], {
    label: '科目',
    options: subjects,
    modelValue: [3, 7],
    multiple: true,
    separator: ',',
  })
  await tap('语文,英语')
  await tap('数学')
  await tap('确认')
  expect(row.told).toEqual([
    ['update:modelValue', [3, 7, '5']],
    ['update:name', '语文,英语,数学'],
    ['change', [subjects[0], subjects[2], subjects[1]]],
  ])
})

test.each([
  { multiple: false, modelValue: 3, none: undefined },
  { multiple: true, modelValue: [3], none: [] },
])('a row that may go back to no choice does so, multiple: $multiple', async ({ none, ...props }) => {
  const row = await place(PickerRow, ['update:modelValue', 'update:name'], {
    label: '科目',
    name: '语文',
    options: subjects,
    optional: true,
    ...props,
  })
  await tap('科目')
  await tap(await screen.findByRole(props.multiple ? 'checkbox' : 'radio', { name: '语文' }))
  await tap('确认')
  expect(row.told).toEqual([
    ['update:modelValue', none],
    ['update:name', ''],
  ])
})

test('a search of the page’s own begins afresh with the next opening', async () => {
  const row = await place(PickerRow, ['search'], {
    label: '科目',
    options: subjects,
    modelValue: 3,
    search: true,
  })
  await tap('科目')
  await type('请输入搜索内容', '美')
  await row.set({ options: [{ id: 9, name: '美术' }] })
  await tap('美术')
  await tap('取消')
  expect(row.told).toEqual([
    ['search', '美'],
    ['search', ''],
  ])
})

test('what was found by an earlier search stays chosen while the options are those of another', async () => {
  const art = { id: 9, name: '美术' }
  const row = await place(PickerRow, ['search', 'update:modelValue'], {
    label: '科目',
    options: subjects,
    modelValue: [3],
    multiple: true,
    search: true,
  })
  await tap('科目')
  await type('请输入搜索内容', '美')
  await row.set({ options: [art] })
  await tap('美术')
  await tap('确认')
  await row.set({ modelValue: [3, 9], options: [subjects[2]] })
  await tap('科目')
  await tap('英语')
  await tap('确认')
  expect(row.told.at(-1)).toEqual(['update:modelValue', [3, 9, 7]])
})
