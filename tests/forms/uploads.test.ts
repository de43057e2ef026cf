/*
 * Drives useUploads on an open page against a simulated school service. Files wait in pick() until
 * add() takes them; add() returns while they still upload, and settled() then tells a form whether
 * it may send. The tests steer the service per call: school.next() queues an answer, and
 * school.hold() stops a call until release(), with arrived resolving once the call is there. A
 * held call takes its queued answer only when released, which several tests rely on to decide
 * which picture fails.
 */
import { expect, it, vi } from 'vitest'
import { allSettled, useUploads } from '@/common/use/useUploads'
import { openPage, pressBack, relaunch } from '@/platform/pages'
import { arrive, openApp, school, sees, settled as settledCalls, visibleText, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { comeBack } from '../support/phone'

const open = () => openApp('/pages/leave/apply', { as: teacher })
const sent = () => school.sent('/system/uploadImage').map(({ files }) => files!.image!.name)

it('uploads pictures in the order picked, no more than fit, and drops the one that the server refuses', async () => {
  await open()
  const pictures = useUploads({ kind: 'image', max: 4 })
  // A picture that is there already takes one of the four places, so three remain: a, b and c go
  // up and d.png is never sent. The comma in the path must not split it into two entries.
  pictures.set('upload/old,1.png')
  // An undefined answer leaves the first upload to the normal reply, so the refusal queued next
  // meets the second one, b.png.
  school.next('/system/uploadImage', () => undefined)
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  pick(photo('a.png'), photo('b.png'), photo('c.png'), photo('d.png'))
  await pictures.add()
  expect(pictures.busy).toBe(true)
  // Whoever submits now must hear that a picture is missing.
  expect(await pictures.settled()).toBe(false)
  await sees('图片不清晰')
  // The missing picture has been reported once and its entry is gone, so the form may go out with
  // what is left.
  expect(await pictures.settled()).toBe(true)
  expect(sent()).toEqual(['a.png', 'b.png', 'c.png'])
  expect(pictures.entries.map(({ name }) => name)).toEqual(['old,1.png', 'a.png', 'c.png'])
  expect(pictures.paths()).toEqual([
    'upload/old,1.png',
    expect.stringMatching(/^upload/),
    expect.stringMatching(/^upload/),
  ])
})

it.each([
  ['succeeds', undefined],
  ['is refused', { refuse: '图片不清晰' }],
  ['is lost', 'drop'],
] as const)('does not miss a picture removed while it uploads when that upload %s', async (_, answer) => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  // The hold stops a.png, so it is still on its way when its entry is removed.
  const upload = school.hold('/system/uploadImage')
  // When the upload is to succeed nothing is queued, and the service answers as usual.
  if (answer) school.next('/system/uploadImage', answer)
  pick(photo('a.png'), photo('b.png'))
  await pictures.add()
  await upload.arrived
  pictures.remove(pictures.entries[0]!.key)
  // Asked before the release, so the promise has to outlast the removed upload and then wait for
  // b.png. How a.png ends must not turn the result false.
  const settled = pictures.settled()
  upload.release()
  expect(await settled).toBe(true)
  expect(pictures.entries.map(({ name }) => name)).toEqual(['b.png'])
})

it('hears at once of a picture that is refused while another field still uploads, and frees the page', async () => {
  await open()
  const [first, second] = [useUploads({ kind: 'image' }), useUploads({ kind: 'image' })]
  const upload = school.hold('/system/uploadImage')
  // The held a.png takes no answer yet, so this refusal goes to b.png in the second field.
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  pick(photo('a.png'))
  await first.add()
  await upload.arrived
  pick(photo('b.png'))
  await second.add()
  const settled = allSettled([first, second])
  expect(document.body.className).toContain('working')
  // One failed field decides the result; the other upload is still held, as first.busy shows
  // below.
  expect(await settled).toBe(false)
  await waitFor(() => expect(document.body.className).not.toContain('working'))
  expect(first.busy).toBe(true)

  // What that form still uploads holds the next one no more, nor frees it.
  await openPage('/pages/goOut/apply')
  const next = useUploads({ kind: 'image' })
  const last = school.hold('/system/uploadImage')
  pick(photo('c.png'))
  await next.add()
  await last.arrived
  const nextSettled = next.settled()
  // This time a.png is released first and takes the refusal, while c.png stays held.
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  upload.release()
  await waitFor(() => expect(first.entries).toEqual([]))
  // Everything the refusal sets off has to be over before the class is checked; otherwise a page
  // freed by mistake a moment later would go unnoticed.
  await settledCalls()
  expect(document.body.className).toContain('working')
  last.release()
  expect(await nextSettled).toBe(true)
  await waitFor(() => expect(document.body.className).not.toContain('working'))
})

it('lets nothing be sent once the page that waited for its files has closed', async () => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  const upload = school.hold('/system/uploadImage')
  pick(photo('a.png'))
  await pictures.add()
  const settled = pictures.settled()
  // The page closes while settled() is pending. The upload itself succeeds and leaves its path, so
  // the false below can only come from the closed page.
  await relaunch('/pages/leave/list')
  upload.release()
  expect(await settled).toBe(false)
  expect(pictures.paths()).toHaveLength(1)
})

// The third answer reports success but carries no path, which counts as a failure too. Only a
// refusal brings its own words; the others get the general one.
it.each([
  ['was refused', { refuse: '图片不清晰' }, '图片不清晰'],
  ['got no answer', 'drop', '上传失败'],
  ['got no path', { body: { code: 200, success: true, message: '操作成功', data: null } }, '上传失败'],
] as const)('a picture that %s stays with a word on it where a form keeps such', async (_, answer, word) => {
  await open()
  // With keepFailed the entry stays and carries status and message; without it a failed picture
  // leaves the list, as in the first test.
  const pictures = useUploads({ kind: 'image', keepFailed: true })
  school.next('/system/uploadImage', answer)
  pick(photo('a.png'))
  await pictures.add()
  expect(await pictures.settled()).toBe(false)
  expect(pictures.entries).toEqual([expect.objectContaining({ status: 'failed', message: word })])
})

it.each([
  ['left out', false, ['before.png', 'fits.png']],
  ['a reason to take none of the choice', true, ['before.png']],
])('a picture larger than the limit is %s', async (_, allOrNone, taken) => {
  await open()
  const pictures = useUploads({ kind: 'image', allOrNone })
  // Taken in an earlier choice, this picture must survive even when allOrNone turns down the whole
  // second choice.
  pick(photo('before.png'))
  await pictures.add()
  // The limit is 10 × 1048576 = 10485760 bytes. A picture of exactly that size still fits, and one
  // byte more is too large.
  pick(photo('fits.png', 10 * 1048576), photo('large.png', 10 * 1048576 + 1))
  await pictures.add()
  await sees('图片最大10M,请重新上传')
  await pictures.settled()
  expect(sent()).toEqual(taken)
  expect(pictures.entries.map(({ name }) => name)).toEqual(taken)
})

it('says of an empty file that it is empty, and takes the others', async () => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  pick(photo('a.png'), photo('empty.png', 0), photo('b.png'))
  await pictures.add()
  // The empty file is never sent, yet the first call reports it as missing; the second finds only
  // pictures that arrived.
  expect(await pictures.settled()).toBe(false)
  await sees('文件为空，请重新选择')
  expect(await pictures.settled()).toBe(true)
  expect(sent()).toEqual(['a.png', 'b.png'])
  expect(pictures.entries.map(({ name }) => name)).toEqual(['a.png', 'b.png'])
})

it.each([
  ['was refused', { refuse: '图片不清晰' }, '图片不清晰'],
  ['got no answer', 'drop', '上传失败，请检查网络后重试'],
] as const)('says that a picture %s where it was picked, not on another page', async (_, answer, word) => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  const upload = school.hold('/system/uploadImage')
  school.next('/system/uploadImage', answer)
  pick(photo('a.png'))
  await pictures.add()
  await upload.arrived
  await openPage('/pages/leave/list')
  await arrive('/pages/leave/list')
  upload.release()
  // The failure has to happen while the other page covers the form, so the test waits for the
  // entry to go before it turns back.
  await waitFor(() => expect(pictures.entries).toEqual([]))
  // The document claims to be hidden while the form returns, so the word must wait although its
  // page is on top again. Only comeBack() lets it show.
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  await pressBack()
  await arrive('/pages/leave/apply')
  expect(visibleText()).not.toContain(word)
  comeBack()
  await sees(word)
})
