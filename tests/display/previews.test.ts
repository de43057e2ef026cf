/*
 * Drives the pages that show stored files or web addresses in a frame, the preview sheet, and the
 * picture viewer whose heart keeps a class photo. Tests that start from a stored path open the app
 * first, store the path with put, and open the page with keep, so the page finds that path when it
 * starts. What the frame shows and may do is read straight from the iframe in the DOM. The heart
 * tests go by the requests recorded in school and by the labels that are visible.
 */
import { createApp, h, ref } from 'vue'
import { expect, test } from 'vitest'
import IfreamModal from '@/components/ifream-modal/ifream-modal.vue'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  inAnotherTab,
  isVisible,
  openApp,
  page,
  put,
  reload,
  school,
  screen,
  sees,
  seesNot,
  tap,
  waitFor,
} from '../support/app'
import { head, mother } from '../support/people'

/**
 * Gives undefined when there is no iframe, which is how the tests state that pictures are shown
 * without a frame or that the sheet is closed.
 */
const shownAddress = () => document.querySelector('iframe')?.src
/**
 * Splitting gives whole sandbox tokens, so a check cannot match part of a longer one. It throws
 * when the frame or its sandbox attribute is absent.
 */
const rightsOfFrame = () => document.querySelector('iframe')!.getAttribute('sandbox')!.split(' ')
/** What the preview service is asked to show. */
const previewed = () => {
  // The address travels as base64 in the url parameter: searchParams undoes the percent escapes,
  // then Buffer decodes the bytes as UTF-8, so Chinese file names come out readable. While there
  // is no frame this throws, and callers that wait for the frame wrap it in waitFor to try again.
  const url = new URL(shownAddress()!).searchParams.get('url')!
  return Buffer.from(url, 'base64').toString()
}

test('the preview page shows several pictures with their count', async () => {
  await openApp()
  put({ pdf: ['a.png', 'b.png', 'c.png'] })
  await openApp('/pages/workflow/ifreamModal', { as: head, keep: true })
  await sees('预览')
  await sees('1/3')
  expect(shownAddress()).toBeUndefined()
})

test('another tab that opens a document changes nothing here, also when the phone has closed this page', async () => {
  await openApp()
  put({ pdf: 'contract/own.pdf' })
  await openApp('/pages/workflow/ifreamModal', { as: head, keep: true })
  // Storage holds the path as JSON, hence the inner quotes. After the reload own.pdf must still
  // show, although localStorage now names other.pdf.
  inAnotherTab(() => localStorage.setItem('pdf', '"contract/other.pdf"'))
  await reload()
  expect(previewed()).toMatch(/own\.pdf$/)
})

test('the preview page shows one document through the preview service', async () => {
  await openApp()
  // The path is percent-decoded once and a plus stays a plus: "%20" becomes a space, while "+1" is
  // expected back as "+1".
  put({ pdf: 'contract/劳动%20合同+1.pdf' })
  await openApp('/pages/workflow/ifreamModal', { as: head, keep: true })
  await waitFor(() => expect(previewed()).toMatch(/\/files\/contract\/劳动 合同\+1\.pdf$/))
  expect(await find('无法显示？打开原文件')).toHaveProperty('target', '_blank')
  // The local school shows it under the app's own address.
  expect(rightsOfFrame()).not.toContain('allow-same-origin')
})

// In the second row the text before the @ is user info, so the host is evil.example:8443, port
// included. The third row is the app's own origin: with allow-same-origin the framed file would
// share that origin, storage included, so the token must be absent there.
test.each([
  ['https://evil.example/a?b=1', 'evil.example', true],
  ['https://school.example@evil.example:8443/', 'evil.example:8443', true],
  [`${location.origin}/files/stored.html`, location.host, false],
])('the page for "%s" names its host; only a foreign one keeps its origin', async (url, host, isForeign) => {
  await openApp(`/pages/index/webview?${new URLSearchParams({ url })}`, { as: head })
  await sees(`网页由 ${host} 提供`)
  expect(rightsOfFrame().includes('allow-same-origin')).toBe(isForeign)
})

// The second address has the app's host, but its ".." resolves to /elsewhere/menu.pdf. That lies
// outside /files/, so the host is named all the same.
test.each([
  [`${location.origin}/files/menu.pdf`, false],
  [`${location.origin}/files/../elsewhere/menu.pdf`, true],
  ['https://evil.example/menu.txt', true],
])('the preview of "%s" names its host when the school does not keep it', async (address, isForeign) => {
  const query = new URLSearchParams({ url: Buffer.from(address).toString('base64') })
  await openApp(`/pages/homeWork/webView?${query}`, { as: head })
  await sees('无法显示？打开原文件')
  // The line before has waited for the page to be drawn, so a text that is absent now is really
  // not shown.
  expect(!!page().queryByText(`文件由 ${new URL(address).host} 提供`)).toBe(isForeign)
})

test.each(['blob:http://localhost/1', ''])('the page says that "%s" cannot be previewed', async (pdf) => {
  await openApp()
  put({ pdf })
  await openApp('/pages/workflow/ifreamModal', { as: head, keep: true })
  await sees('文件无法预览')
  expect(page().queryByText(/打开原文件/)).toBeNull()
})

test('the salary page shows files of the object store only and leads back to its approval', async () => {
  const query = new URLSearchParams({ url: 'https://elsewhere.example/x', in_id: '5' })
  await openApp(`/pages/workflow/ifreamModals?${query}`, { as: head })
  // The foreign address is taken as a path below /files/, so the frame never points at
  // elsewhere.example itself.
  await waitFor(() => expect(shownAddress()).toMatch(/\/files\/https:/))
  await tap(document.querySelector('.van-nav-bar__left')!)
  await arrive('/pages/workflow/index')
})

test('the preview sheet takes the path that is set right after it was opened, and forgets it when closed', async () => {
  await openApp('/pages/leave/apply', { as: head })
  const sheet = ref<InstanceType<typeof IfreamModal>>()
  let closed = 0
  createApp(() => h(IfreamModal, { ref: sheet, onClose: () => closed++ })).mount(
    document.querySelector('.page-body')!.appendChild(document.createElement('div')),
  )
  // The call is not awaited and the path follows in the same tick, so the sheet must not settle on
  // the path it had when it was called.
  void sheet.value!.showIfeam()
  sheet.value!.imageIfreams = 'honour/1.pdf'
  await waitFor(() => expect(previewed()).toMatch(/\/files\/honour\/1\.pdf$/))
  await tap('关闭')
  expect([closed, sheet.value!.imageIfreams, shownAddress()]).toEqual([1, '', undefined])
})

const save = '/api/classManagement/student_save_img'
const remove = '/api/classManagement/student_delete_img'

test('the heart keeps a class photo once, tells a refusal, and takes the photo out again', async () => {
  await openApp('/pages/index/indexStuNew', { as: mother })
  await tap((await screen.findAllByLabelText('查看图片1'))[0]!)
  school.next(save, { refuse: '相册已满' })
  await tap('收藏')
  await sees('相册已满')

  const heart = await find('收藏')
  // The first tap is not awaited, so the second comes while the save may still be under way.
  // Together they may send one request, which with the refused one before makes two.
  void tap(heart)
  await tap(heart)
  await sees('收藏成功')
  expect(school.sent(save)).toHaveLength(2)
  const { class_img_id } = school.sent(save)[1]!.params
  await tap(document.querySelector('.viewer')!)
  await seesNot('取消收藏')

  // The page's own list knows the new state.
  await tap((await screen.findAllByLabelText('查看图片1'))[0]!)
  await tap('取消收藏')
  await sees('取消成功')
  expect(school.sent(remove)[0]!.params).toEqual({ class_img_id })
})

test('the home follows what another page keeps or takes out; each picture has a heart of its own', async () => {
  // Covered pages stay in the DOM with labels of their own, so a picture or button counts only on
  // the uncovered page and when it can be seen.
  const visible = (label: string) =>
    [...document.querySelectorAll(`.page:not(.covered) [aria-label=${label}]`)].filter(isVisible)
  const show = async (picture: string) => {
    await find(picture)
    await tap(visible(picture)[0]!)
  }
  await openApp('/pages/index/indexStuNew', { as: mother })
  await sees('查看图片1')

  await openPage('/pages/archives/classDynamic')
  // Holds back the answer for the first picture while the second is kept. The first heart must
  // still change after its viewer was closed, and must not affect the second one.
  const { arrived, release } = school.hold(save)
  await show('查看图片1')
  await tap('收藏')
  await arrived
  await pressBack()
  await show('查看图片2')
  await tap('收藏')
  await sees('取消收藏')
  release()
  await pressBack()
  await pressBack()
  await show('查看图片1')
  await sees('取消收藏')
  await pressBack()

  // The second one was the first to arrive.
  await openPage('/pages/archives/pupilPhoto')
  await show('查看图片1')
  await tap('删除')
  await tap('确定')
  await waitFor(() => expect(visible('删除')).toHaveLength(0))
  await pressBack()
  // Entry 1 of the album is the home's second picture, because its save was answered first. Taking
  // it out there must give this heart its 收藏 label back.
  await show('查看图片2')
  await sees('收藏')
})
