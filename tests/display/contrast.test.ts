// @vitest-environment node
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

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
const contrast = (text: string, ground: string) => (light(ground) + 0.05) / (light(text) + 0.05)

test.each(['blue', 'ink', 'second', 'faint', 'green', 'orange', 'red'])(
  'texts in %s can be read on cards and on the page',
  (name) => {
    for (const ground of ['card', 'page'])
      expect(contrast(colour(name), colour(ground)), ground).toBeGreaterThanOrEqual(4.5)
  },
)
