/*
 * Checks the page that shows a picture in an iframe for drawing on. The page and the frame talk by
 * messages, so the test plays the part of the frame: it asks for the pictures, then sends back a
 * drawing.
 */
import { expect, test, vi } from 'vitest'
import { arrive, find, openApp, page, reload, school, sees, tap, waitFor } from '../support/app'
import { head } from '../support/people'

/** Opens the first picture of a homework for correction. */
async function openPicture() {
  await openApp('/pages/index/about', { as: head })
  const { submissions } = school.school.homeworks
  // Reversed, so the last stored submission of this homework comes first, the one that the first
  // 批改 button opens.
  const [submission] = submissions.filter(({ homework }) => homework === submissions[0]!.homework).reverse()
  submission!.entries[0]!.pic = ['a.png', 'b.png']
  await openApp(`/pages/homeWork/workInfo?id=${submission!.homework.id}`, { keep: true })
  // The newest one stands first.
  await find('批改')
  await tap(page().getAllByText('批改')[0]!)
  await tap(await find('批改图片2'))
  await arrive('/pages/homeWork/correction')
  return submission!
}

test('a page for corrections that the phone has closed comes back with its picture, and saves the drawing', async () => {
  const submission = await openPicture()
  await reload()
  const frame = document.querySelector('iframe')!
  const post = vi.fn()
  // Gives the frame a window whose postMessage can be watched. The messages sent below name the
  // same object as their source, as if they came from the frame.
  Object.defineProperty(frame, 'contentWindow', { value: { postMessage: post } })
  const say = (type: string, data?: string) =>
    dispatchEvent(
      new MessageEvent('message', { data: [{ type, data }], source: frame.contentWindow as Window }),
    )
  say('reply')
  const fileList = ['a.png', 'b.png'].map((path) => `${location.origin}/files/${path}`)
  // The second picture was tapped before the reload, and indexes begin at 0, hence 1.
  expect(JSON.parse(post.mock.calls[0]![0]).data).toMatchObject({ fileList, currentIndex: 1 })
  say('save', 'data:image/jpeg;base64,AAEC')
  await arrive('/pages/homeWork/workInfo')
  await waitFor(() => expect(submission.correct?.content).toHaveLength(1))
})

test('without a picture it leads back and says so', async () => {
  await openApp('/pages/homeWork/correction', { as: head })
  await sees('页面已重新加载，请重新选择图片')
})
