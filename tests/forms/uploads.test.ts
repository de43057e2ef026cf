import { expect, it } from 'vitest'
import { useUploads } from '@/common/use/useUploads'
import { openApp, school, sees } from '../support/app'
import { photo, pick } from '../support/files'

const open = () => openApp('/pages/leave/apply', { as: '13800000005' })
const sent = () => school.sent('/system/uploadImage').map(({ files }) => files!.image!.name)

it('uploads pictures in the order picked and drops the one that the server refuses', async () => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  pictures.set('upload/old.png')
  school.next('/system/uploadImage', () => undefined)
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  pick(photo('a.png'), photo('b.png'), photo('c.png'))
  await pictures.add()
  expect(pictures.busy).toBe(true)
  // Whoever submits now must hear that a picture is missing.
  expect(await pictures.settled()).toBe(false)
  await sees('图片不清晰')
  expect(sent()).toEqual(['a.png', 'b.png', 'c.png'])
  expect(pictures.entries.map(({ name }) => name)).toEqual(['old.png', 'a.png', 'c.png'])
  expect(pictures.paths()).toEqual([
    'upload/old.png',
    expect.stringMatching(/^upload/),
    expect.stringMatching(/^upload/),
  ])
  expect(await pictures.settled()).toBe(true)
})

it('forgets a picture removed while it uploads, whatever comes of it', async () => {
  await open()
  const pictures = useUploads({ kind: 'image' })
  const upload = school.hold('/system/uploadImage')
  pick(photo('a.png'), photo('b.png'))
  await pictures.add()
  await upload.arrived
  pictures.remove(pictures.entries[0]!.key)
  upload.release()
  await pictures.settled()
  expect(pictures.entries.map(({ name }) => name)).toEqual(['b.png'])
})

it('sends nothing larger than the limit', async () => {
  await open()
  const pictures = useUploads({ kind: 'image', max: 1 })
  pick(photo('large.png', 10 * 1048576 + 1))
  await pictures.add()
  await sees('图片最大10M,请重新上传')
  pick(photo('fits.png', 10 * 1048576))
  await pictures.add()
  await pictures.settled()
  expect(sent()).toEqual(['fits.png'])
})
