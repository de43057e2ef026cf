import { expect, test } from 'vitest'
import { decode, encode, isNull } from '@/common/utils/text'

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
