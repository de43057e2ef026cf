import { expect, test } from 'vitest'
import { previewAddress, storedFile } from '@/common/utils/files'
import { decode } from '@/common/utils/text'

const store = 'https://oss.example/'
const preview = 'https://preview.example'

test.each([
  ['a/b.png', 'https://oss.example/a/b.png'],
  ['/a/b.png', 'https://oss.example/a/b.png'],
  ['http://other.example/b.png', 'http://other.example/b.png'],
  ['blob:https://app.example/1', 'blob:https://app.example/1'],
  ['data:image/png;base64,AA==', 'data:image/png;base64,AA=='],
  ['javascript:alert(1)', 'https://oss.example/javascript:alert(1)'],
  ['', ''],
  [undefined, ''],
])('storedFile(%j)', (path, address) => {
  expect(storedFile(path, store)).toBe(address)
  expect(storedFile(path, 'https://oss.example')).toBe(address)
})

test.each([
  ['a/b.pdf', 'https://oss.example/a/b.pdf'],
  ['a/%E8%AF%BE%20%E8%A1%A8.pdf', 'https://oss.example/a/课 表.pdf'],
  ['a/100%.pdf', 'https://oss.example/a/100%.pdf'],
  ['https://other.example/b.pdf', 'https://other.example/b.pdf'],
])('the preview service is asked for %s', (path, asked) => {
  const address = new URL(previewAddress(path, preview, store))
  expect(address.origin + address.pathname).toBe('https://preview.example/onlinePreview')
  expect(decode(address.searchParams.get('url')!)).toBe(asked)
})

test.each([
  ['no file', '', preview],
  ['a file that is still on the phone', 'blob:https://app.example/1', preview],
  ['no preview service', 'a/b.pdf', ''],
])('there is no preview address for %s', (_, path, service) => {
  expect(previewAddress(path, service, store)).toBe('')
})
