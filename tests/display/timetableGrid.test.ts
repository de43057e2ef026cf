/*
 * Tests how buildGrid turns the sections of each day into blocks with a length and a colour.
 */
import { expect, test } from 'vitest'
import { buildGrid } from '@/components/week-timetable/grid'

/**
 * Drops the covered sections, which have no length, and writes each block as name, length and
 * colour: A, A and a blank become A2red and 1none.
 */
const drawn = (days: string[][], palette?: string[]) =>
  buildGrid(days, palette).map((cells) =>
    cells.filter((cell) => cell.length).map((cell) => `${cell.name}${cell.length}${cell.backgroundColor}`),
  )

// Colours are dealt per block and run on across days, and blanks use none up: in the first row B
// is still the second colour.
test.each([
  ['equal neighbours join', [['A', 'A', '', 'B', 'B', 'B']], [['A2red', '1none', 'B3blue']]],
  ['a gap parts a course', [['A', '', 'A']], [['A1red', '1none', 'A1blue']]],
  ['blocks never cross days', [['A'], ['A']], [['A1red'], ['A1blue']]],
  ['empty sections stay apart', [['', '']], [['1none', '1none']]],
  ['a trailing blank makes another name', [['A', 'A ']], [['A1red', 'A 1blue']]],
])('%s', (_, days, blocks) => {
  expect(drawn(days, ['red', 'blue'])).toEqual(blocks)
})

test('covered sections point at the start of their block', () => {
  const [cells] = buildGrid([['', 'A', 'A', 'A']])
  expect(cells.map((cell) => cell.sameIndex)).toEqual([undefined, undefined, 1, 1])
})

// There are fifteen colours, so index 15 wraps round to index 0.
test('the sixteenth block takes the first colour again', () => {
  const [cells] = buildGrid([Array.from({ length: 16 }, (_, index) => `课${index}`)])
  expect(cells[0].backgroundColor).toBe('#f05261')
  expect(cells[14].backgroundColor).toBe('#8bc34a')
  expect(cells[15].backgroundColor).toBe('#f05261')
})
