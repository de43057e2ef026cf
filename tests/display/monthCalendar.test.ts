import { expect, test } from 'vitest'
import MonthCalendar from '@/components/month-calendar/month-calendar.vue'
import { monthGrid } from '@/components/month-calendar/monthGrid'
import { find, page, seesNot, setClock, tap } from '../support/app'
import { place } from '../pickers/place'

test.each([
  ['2024-05', 0, '2024-04-28', '2024-06-01', 5],
  ['2024-03', 0, '2024-02-25', '2024-04-06', 6],
  ['2026-02', 0, '2026-02-01', '2026-03-07', 5],
  ['2026-01', 0, '2025-12-28', '2026-02-07', 6],
  ['2026-12', 0, '2026-11-29', '2027-01-02', 5],
  ['2026-11', 1, '2026-10-26', '2026-12-06', 6],
])('%s, with weeks from weekday %i, reaches from %s to %s', (month, weekstart, first, last, weeks) => {
  const grid = monthGrid(month, weekstart)
  const cells = grid.flat()
  expect([cells[0]!.date, cells.at(-1)!.date]).toEqual([first, last])
  expect(grid).toHaveLength(weeks)
  expect(cells.every((cell) => cell.isCurM === cell.date.startsWith(month))).toBe(true)
})

const inSight = () =>
  [...document.querySelectorAll<HTMLButtonElement>('.page:not(.covered) .week button')]
    .filter((day) => !day.disabled && !day.closest('[inert]'))
    .map((day) => Number(day.textContent))

test('it folds to the week of today, and shows another month whole', async () => {
  setClock('2026-12-22 12:00')
  const { told } = await place(MonthCalendar, ['changeMonth'])
  expect(inSight()).toEqual([20, 21, 22, 23, 24, 25, 26])
  await tap('展开')
  expect(inSight()).toHaveLength(31)
  await tap('收起')
  for (let i = 0; i < 2; i++) await tap('上个月')
  await find('2026年10月')
  expect(inSight()).toHaveLength(31)
  await tap('收起')
  expect(inSight()).toEqual([1, 2, 3])
  for (let i = 0; i < 3; i++) await tap('下个月')
  await find('2027年01月')
  expect(told.map(([, month]) => month)).toEqual(['2026-11', '2026-10', '2026-11', '2026-12', '2027-01'])
})

test('it begins the week, the month and the choice as its page says', async () => {
  setClock('2026-12-22 12:00')
  const { told, set } = await place(MonthCalendar, ['onDayClick'], {
    weekstart: 1,
    open: false,
    headerBar: false,
    collapsible: false,
    disabledAfter: true,
  })
  expect(page().getByText('一').nextElementSibling?.textContent).toBe('二')
  await seesNot('上个月')
  expect(inSight()).toHaveLength(22)
  await set({ disabledAfter: false })
  await tap('23')
  expect(told).toEqual([['onDayClick', { date: '2026-12-23', week: '星期三' }]])
  expect((await find('23')).closest('button')!.getAttribute('aria-pressed')).toBe('true')
})
