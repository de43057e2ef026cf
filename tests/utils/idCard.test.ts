import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { analyzeIDCard, isIdNumber } from '@/common/utils/idCard'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 11, 22, 0, 30) }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['11010519491231002X', 2, '1949-12-31', 76],
  ['11010519491231002x', 2, '1949-12-31', 76],
  ['440524188001010014', 1, '1880-01-01', 146],
  ['11010520081222101X', 1, '2008-12-22', 18],
  ['110105200812231015', 1, '2008-12-23', 17],
  ['110105198802290011', 1, '1988-02-29', 38],
])('analyzeIDCard reads %s', (number, sex, birth, age) => {
  expect(analyzeIDCard(number)).toEqual({ sex: { id: sex }, birth, age })
})

test.each([
  ['still being typed', '11010519491231002'],
  ['the older form, which a longer number passes on its way', '110105491231002'],
  ['born in the future', '110105299901010014'],
  ['wrong check character', '110105194912310021'],
])('analyzeIDCard gives nothing for a number %s', (_, number) => {
  expect(analyzeIDCard(number)).toBeUndefined()
})

test.each([
  ['11010519491231002X', true],
  ['11010519491231002x', true],
  ['110105491231002', true],
  ['110105299901010014', true],
  ['110105491331002', false],
  ['110105490230002', false],
  ['11010519491231002A', false],
  ['110105194912310020', false],
  ['110105199013010018', false],
  ['11010519900230001X', false],
  ['110105198902290019', false],
  ['1101051949123100', false],
  [' 11010519491231002X', false],
  ['', false],
])('isIdNumber(%j) is %s', (number, valid) => {
  expect(isIdNumber(number)).toBe(valid)
})
