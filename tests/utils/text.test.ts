import { expect, test } from 'vitest'
import { about, amount, decode, encode, isNull, period } from '@/common/utils/text'
import { mobileNumber, plainNumber } from '@/platform/typedNumbers'

test('encode gives the Base64 of the UTF-8 text', () => {
  expect(encode('https://a.cn/课表.pdf')).toBe('aHR0cHM6Ly9hLmNuL+ivvuihqC5wZGY=')
})

test.each(['', '期末 通知?.docx', '😀', '\uFEFFa'])('decode gives back %j', (text) => {
  expect(decode(encode(text))).toBe(text)
})

test('decode of a damaged text is empty', () => {
  expect(decode('%%')).toBe('')
})

test.each([undefined, null, '', [], {}])('isNull(%j) is true', (value) => {
  expect(isNull(value)).toBe(true)
})

test.each([0, false, ' ', [undefined], { a: undefined }, new Date(), new File([], 'a')])(
  'isNull(%j) is false',
  (value) => {
    expect(isNull(value)).toBe(false)
  },
)

test.each([
  [amount(2.5, '天'), '2.5天'],
  [amount(0, null), '0'],
  [amount(null, '天'), ''],
  [period('12-01', '12-31', ' 至 '), '12-01 至 12-31'],
  [period(undefined, '12-31'), '-12-31'],
  [period(null, ''), ''],
  [about('您确定吗?', '林小米', '1班'), '您确定吗?\n林小米（1班）'],
  [about('您确定吗?', '林小米'), '您确定吗?\n林小米'],
  [about('您确定吗?', '', '1班'), '您确定吗?\n1班'],
  [about('您确定吗?', null), '您确定吗?'],
])('what is missing hides no more than its own part: "%s"', (text, expected) => {
  expect(text).toBe(expected)
})

test.each([
  ['2,5', '2.5'],
  ['2，', '2.'],
  ['2。5', '2.5'],
  ['－１２．５', '-12.5'],
  ['1,500', '1500'],
  ['0,125', '0.125'],
  ['¥1，234，500.50', '¥1234500.50'],
  ['12,5000', '12.5000'],
])('the copied number %j is %j', (text, number) => {
  expect(plainNumber(text)).toBe(number)
})

test.each([
  ['+86 138 0000 0003', '13800000003'],
  ['\u202d138-0000-0003\u202c', '13800000003'],
  ['0571-8800 1234', '0571-8800 1234'],
  ['+1 415 555 2671', '+1 415 555 2671'],
  ['138 0000 0003 / 139 0000 0004', '138 0000 0003 / 139 0000 0004'],
  ['13800000003转2', '13800000003转2'],
])('any field for phones, filled in with %j, holds %j', (text, number) => {
  const field = Object.assign(document.createElement('input'), { type: 'tel', value: text })
  document.body.append(field)
  field.dispatchEvent(new Event('input', { bubbles: true }))
  expect(field.value).toBe(number)
})

test.each([
  ['+86 138-0000 00034', '13800000003'],
  ['+852 9123 4567', '+85291234567'],
  ['+44 7911 123456', '+447911123456'],
  ['无', ''],
])('a field for mobile numbers makes %j %j', (text, number) => {
  expect(mobileNumber(text)).toBe(number)
})

test('a comma typed among the digits is the point', () => {
  expect(plainNumber('1,500', false)).toBe('1.500')
})
