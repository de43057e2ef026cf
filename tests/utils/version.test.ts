// @vitest-environment node
import { expect, test } from 'vitest'
import { numberOf } from '../../scripts/version.mjs'

test('each later version has a greater number of its own, which the stores take', () => {
  const versions = [
    '1.2.68',
    '1.2.69',
    '1.2.100',
    '1.2.999',
    '1.3.0',
    '1.4.0',
    '1.10.0',
    '2.0.0',
    '999.999.999',
  ]
  const numbers = versions.map(numberOf)
  expect(numbers[0]).toBe(1268)
  expect(numbers).toEqual([...new Set(numbers)].sort((a, b) => a - b))
  expect(numbers.at(-1)).toBeLessThan(2_100_000_000)
  for (const odd of ['1.3', '1.2.1000', '1.3.0-beta']) expect(() => numberOf(odd)).toThrow(odd)
})
