/*
 * Feeds series of wheel events to the counter that `notchesOf` returns and compares the signed sum
 * of its answers with the lines expected.
 */
import { expect, test } from 'vitest'
import { notchesOf } from '@/components/picker-sheet/notches'

/** A touchpad after the fingers have left it, in whole pixels. */
const fading = (from: number) =>
  Array.from({ length: 70 }, (_, frame) => Math.round(from * 0.94 ** (frame + 1)))

// `fading(60)` begins at 56, since 60 * 0.94 is 56.4, and still gives 1 in its last frame, so a
// flick keeps sending events long after the push.
test.each([
  { what: 'notches of a mouse', every: 60, steps: [100, 100, -100], lines: 1 },
  { what: 'quick ones', every: 20, steps: Array<number>(8).fill(120), lines: 8 },
  { what: 'those of an enlarged page', every: 60, steps: [-33, -33, -33], lines: -3 },
  { what: 'those that grow with their speed', every: 70, steps: [4, 20, 60, 40, 8], lines: 5 },
  { what: 'a steady pull on a touchpad', every: 16, steps: Array<number>(60).fill(6), lines: 12 },
  { what: 'a flick', every: 16, steps: [1, 18, 36, 60, ...fading(60)], lines: 2 },
  { what: 'a flick on a busy computer', every: 32, steps: [19, 96, ...fading(100)], lines: 2 },
  { what: 'a finger that comes to rest', every: 16, steps: [1], lines: 0 },
  { what: 'a swipe to the side', every: 16, steps: [-1, -2, -4], aside: 40, lines: 0 },
])('$what: $lines lines', ({ every, steps, aside = 0, lines }) => {
  // A new counter for each case, so that no earlier series can influence the count.
  const count = notchesOf()
  const turned = steps.map((deltaY, index) => count({ deltaY, deltaX: aside, timeStamp: index * every }))
  expect(turned.reduce((sum, line) => sum + line, 0)).toBe(lines)
})
