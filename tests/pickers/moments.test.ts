import { expect, test } from 'vitest'
import MaCity from '@/components/ma-city/ma-city.vue'
import MomentPicker from '@/components/moment-picker/moment-picker.vue'
import { fireEvent, sees, tap, waitFor } from '../support/app'
import { place } from './place'

const noon = new Date(2024, 2, 5, 12, 30)
test.each([
  { kind: 'day', from: '2024-01-31', turn: ['02月'], to: '2024-02-29' },
  { kind: 'day', from: '1999/3/5', turn: [], to: '1999-03-05', same: true },
  { kind: 'month', from: '2024-03', turn: ['2025年'], to: '2025-03' },
  { kind: 'year', from: '2024', turn: ['2023年'], to: '2023' },
  { kind: 'minute', from: '2024-03-05 09:07:30', turn: ['10时'], to: '2024-03-05 10:07' },
  { kind: 'hour', from: '2024-03-05 09:00', turn: ['10时'], to: '2024-03-05 10:00' },
  { kind: 'hour', from: '2024-03-06 08:00', min: noon, turn: ['05日'], to: '2024-03-05 13:00' },
  { kind: 'half-day', from: '2024-03-05下午', turn: ['06日'], to: '2024-03-06 下午' },
  { kind: 'half-day', from: '2024-03-06 上午', min: noon, turn: ['05日'], to: '2024-03-05 下午' },
  { kind: 'minute', from: '2024-03-06 08:00', min: noon, turn: ['05日'], to: '2024-03-05 12:30' },
  { kind: 'minute', from: '2024-03-05 18:45', max: noon, turn: [], to: '2024-03-05 12:30' },
  {
    kind: 'minute',
    from: '2024-03-05 18:45',
    max: new Date(2024, 2, 5),
    turn: [],
    to: '2024-03-05 18:45',
    same: true,
  },
])('$kind: from $from over $turn to $to', async ({ from, turn, to, same = false, ...props }) => {
  // As with v-model, the value that comes back is a moment late.
  const given = { ...props, modelValue: from, 'onUpdate:modelValue': () => {}, label: '时间' }
  const { told } = await place(MomentPicker, ['change', 'confirm'], given)
  await tap('时间')
  for (const option of turn) await tap(option)
  await tap('确认')
  await waitFor(() => expect(told).toEqual([...(same ? [] : [['change', to]]), ['confirm', to]]))
})

test('confirmed while a wheel still swings, the moment is the one where it stops', async () => {
  const { told } = await place(MomentPicker, ['change'], { kind: 'year', modelValue: '2024', label: '时间' })
  await tap('时间')
  const wheel = await sees('2024年')
  // A short, quick push, after which nothing here ever comes to rest.
  const at = (clientY: number) => ({ touches: [{ clientX: 0, clientY }] })
  fireEvent.touchStart(wheel, at(100))
  fireEvent.touchMove(wheel, at(60))
  fireEvent.touchEnd(wheel)
  await tap('确认')
  await waitFor(() => expect(told).toEqual([['change', expect.not.stringMatching('2024')]]))
})

test('arrow keys go on from where a mouse has left the wheel', async () => {
  const { told } = await place(MomentPicker, ['change'], { kind: 'year', modelValue: '2024', label: '时间' })
  await tap('时间')
  const pressed = await sees('2024年')
  await tap('2027年')
  fireEvent.keyDown(pressed, { key: 'ArrowUp' })
  await tap('确认')
  await waitFor(() => expect(told).toEqual([['change', '2026']]))
})

test('without a label only the value shows, and opens the wheels on now when it is empty', async () => {
  const { told } = await place(MomentPicker, ['change'], { kind: 'year', placeholder: '选择年份' })
  await tap('选择年份')
  await tap('确认')
  await waitFor(() => expect(told).toEqual([['change', String(new Date().getFullYear())]]))
})

test.each([
  { after: '2026-12-29 上午', to: '2026-12-29 上午' },
  { after: '2026-12-22 上午', to: '2026-12-22 下午' },
])('the end of what begins at $after is looked for from $to on', async ({ after, to }) => {
  const given = { kind: 'half-day', after, label: '结束时间' }
  const { told } = await place(MomentPicker, ['change'], given)
  await tap('结束时间')
  await tap('确认')
  await waitFor(() => expect(told).toEqual([['change', to]]))
})

test.each([
  { codes: undefined, turn: [], code: [370000, 370100, 370102], name: '山东省/济南市/历下区' },
  {
    codes: ['130000', '130100', '130102'],
    turn: [],
    code: [130000, 130100, 130102],
    name: '河北省/石家庄市/长安区',
  },
  {
    codes: [130000, 130200, 130203],
    turn: ['山西省'],
    code: [140000, 140200, 140213],
    name: '山西省/大同市/平城区',
  },
  {
    codes: [130000, 130800, 130802],
    turn: ['北京市'],
    code: [110000, 110100, 110101],
    name: '北京市/北京城区/东城区',
  },
])('a place: from $codes over $turn to $name', async ({ codes, turn, code, name }) => {
  const { told, picker } = await place<InstanceType<typeof MaCity>>(MaCity, ['confirm'])
  await picker.initData(codes)
  await sees('选择地区')
  for (const option of turn) await tap(option)
  await tap('确认')
  await waitFor(() => expect(told).toEqual([['confirm', { code, name }]]))
})
