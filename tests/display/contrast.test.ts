// @vitest-environment node
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { palette } from '@/common/utils/echartOption'
import { COLORS, inkOn } from '@/components/week-timetable/grid'

const theme = readFileSync('src/theme.css', 'utf8')
const colour = (name: string) => theme.match(new RegExp(`--${name}: #(\\w+);`))![1]!

function light(hex: string) {
  const full = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex
  const [red, green, blue] = full.match(/../g)!.map((part) => {
    const value = parseInt(part, 16) / 255
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}
function contrast(text: string, ground: string) {
  const [dark, pale] = [light(text), light(ground)].sort((one, other) => one - other)
  return (pale! + 0.05) / (dark! + 0.05)
}

test.each(['blue', 'ink', 'second', 'faint', 'green', 'orange', 'red'])(
  'texts in %s can be read on cards and on the page',
  (name) => {
    for (const ground of ['card', 'page'])
      expect(contrast(colour(name), colour(ground)), ground).toBeGreaterThanOrEqual(4.5)
  },
)

test('the name of a course can be read on each colour of the timetable', () => {
  for (const ground of COLORS)
    expect(contrast(inkOn(ground).slice(1), ground.slice(1)), ground).toBeGreaterThanOrEqual(4.5)
})

test('white text can be read on the colours of charts, which tiles have, too', () => {
  for (const ground of palette) expect(contrast('fff', ground.slice(1)), ground).toBeGreaterThanOrEqual(4.5)
})
