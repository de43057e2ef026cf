/*
 * Follows a mother through her child's album: looking at a month, deleting an entry, picking
 * pictures from the class and adding them under a date. The picking page hands its pictures to the
 * adding page, which saves them and gives its place to the album. Answers of the service are
 * queued right before the page or tap that asks for them, and the parameters sent are compared
 * afterwards. The clock is set by hand where a day is part of the request.
 */
import { expect, test } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  isVisible,
  openApp,
  openPaths,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  waitFor,
} from '../support/app'
import { mother } from '../support/people'
import { comeBack } from '../support/phone'

const [album, picking, adding] = ['pupilPhoto', 'selectClassPhoto', 'addPupilPhoto'].map(
  (name) => `/pages/archives/${name}`,
) as [string, string, string]
const calls = '/api/classManagement'
const sent = (name: string) => school.sent(`${calls}/${name}`).map(({ params }) => params)
const answer = (name: string, data: unknown) => school.next(`${calls}/${name}`, { data })
/**
 * Counts what can be seen, as elements that are hidden may still be in the document.
 */
const visible = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isVisible)
const isOff = async () => (await find('确认添加')).closest('button')!.disabled

async function openAlbum(...months: { created_ats: string; class_img: { id: number; url: string }[] }[]) {
  await openApp('/pages/index/about', { as: mother })
  answer('student_img_list', months)
  await openPage(album)
}

test('the path of an entry tells pictures from videos; pictures come first', async () => {
  // Covers capital letters, dots within a name, a path without an ending and an ending that stands
  // at the front. Without an ending an entry counts as a picture, and so does the one with `.jpeg`
  // before `.mp4`. Both groups keep the order in which they came.
  const paths = ['1.mp4', '2.png', '3.MOV', '4.jpeg.mp4', '2024.05.01.mp4', '6', '7.m4v', '8.WebM', 'mp4.jpg']
  await openAlbum({ created_ats: '2026年12月', class_img: paths.map((url, id) => ({ id, url })) })
  await sees('2026年12月')
  const files = visible('.media img, .media video').map(
    (one) => `${one.tagName} ${one.getAttribute('src')!.replace(/^.*\/|#.*$/g, '')}`,
  )
  expect(files).toEqual([
    ...['2.png', '4.jpeg.mp4', '6', 'mp4.jpg'].map((path) => `IMG ${path}`),
    ...['1.mp4', '3.MOV', '2024.05.01.mp4', '7.m4v', '8.WebM'].map((path) => `VIDEO ${path}`),
  ])
})

test('the bin takes out the entry that was tapped, not the same picture of another month', async () => {
  // Both months hold the same path under different ids, so the entry can be told apart by its id
  // alone.
  const april = { created_ats: '2026年4月', class_img: [{ id: 41, url: 'a.png' }] }
  const march = { created_ats: '2026年3月', class_img: [{ id: 31, url: 'a.png' }] }
  await openAlbum(april, march)
  await sees('2026年3月')
  await tap(visible('[aria-label=查看图片1]')[0]!)

  await tap('删除')
  await sees('您确定删除信息吗')
  // Going back closes the question and not the picture, as the bin is tapped again right after.
  await pressBack()
  await seesNot('您确定删除信息吗')
  school.next(`${calls}/student_delete_img`, { refuse: '相册维护中' })
  await tap('删除')
  await tap('确定')
  await sees('相册维护中')
  await sees('2026年4月')

  school.next(`${calls}/student_delete_img`, { body: { code: 200, success: true, message: '删除成功' } })
  // The list is loaded again after the deletion, and this answer has just the other month left.
  answer('student_img_list', [march])
  await tap('删除')
  await tap('确定')
  await sees('删除成功')
  await waitFor(() => expect(visible('[aria-label=删除]')).toHaveLength(0))
  await seesNot('2026年4月')
  await sees('2026年3月')
  // Two requests, the refused one and the successful one, both for the tapped entry. Backing out
  // of the question sent none.
  expect(sent('student_delete_img')).toEqual([{ class_img_id: 41 }, { class_img_id: 41 }])
})

test('picked pictures go into the album once each, which then takes the place of the page', async () => {
  setClock('2024-03-05 09:00')
  await openApp('/pages/index/about', { as: mother })
  const odd = 'a 100% & #1?.png'
  answer('class_img_list_data', [
    { title: '运动会', img: [{ img: odd }, { img: 'b.png' }] },
    { title: '春游', img: [{ img: 'b.png' }, { img: 'c.png' }] },
  ])
  await openPage(picking)
  await sees('春游')
  const marks = visible('[role=checkbox]')
  const [first, second, again, last] = marks as [HTMLElement, HTMLElement, HTMLElement, HTMLElement]
  await tap(first)
  await sees('添加')
  await tap(first)
  await seesNot('添加')
  // The last mark is set, cleared and set again, which moves its picture to the end. The order
  // becomes b, b again, the odd name, c; with the repeated one dropped, three pictures are sent.
  for (const mark of [last, second, again, first, last, last]) await tap(mark)
  expect(marks.map((mark) => mark.getAttribute('aria-checked'))).toEqual(Array(4).fill('true'))
  // The adding page opens on the evening before and is used the next morning. The request must
  // carry the new day, so the date may not be fixed when the page opens.
  setClock('2024-03-04 21:00')
  await tap('添加')
  await arrive(adding)
  setClock('2024-03-05 09:00')
  comeBack()

  school.next(`${calls}/student_save_img`, { refuse: '相册已满' })
  await tap('确认添加')
  await sees('相册已满')
  answer('student_save_img', null)
  answer('student_img_list', [{ created_ats: '2024年3月', class_img: [{ id: 1, url: 'b.png' }] }])
  await tap('确认添加')
  // The second tap must not save again: of the two requests compared below, one is the refused
  // attempt and one the success.
  await tap('确认添加')
  await sees('添加成功')
  await sees('2024年3月')
  // The album replaces the adding page, so going back leads to the picking page, whose marks are
  // cleared by then.
  expect(openPaths().slice(-2)).toEqual([picking, album])
  const { school_id, class_id, student_id } = useUserStore().userInfo
  const request = { school_id, class_id, student_id, created_at: '2024-3-5', img: ['b.png', odd, 'c.png'] }
  expect(sent('student_save_img')).toEqual([request, request])

  await pressBack()
  await arrive(picking)
  await seesNot('添加')
})

test('picking a date chooses its row; nothing is sent while it has none', async () => {
  setClock('2024-03-05 09:00')
  await openApp('/pages/index/about', { as: mother })
  await openPage(adding, { list: ['a.png'] })
  await tap('自定义时间：')
  await tap('取消')
  await seesNot('取消')
  // The row for a chosen date is active but has no date, since the picker was cancelled. The
  // button is off and the tap on it sends nothing.
  expect(await isOff()).toBe(true)
  await tap('确认添加')
  await tap('当前时间：')
  expect(await isOff()).toBe(false)

  await tap('请选择时间')
  // Cancelling must leave the row for the current time chosen, which the first request shows by
  // its date.
  await tap('取消')
  await seesNot('取消')
  school.next(`${calls}/student_save_img`, { refuse: '稍后再试' })
  await tap('确认添加')
  await sees('稍后再试')
  await tap('请选择时间')
  await tap('确认')
  await sees('2024-03-05')
  await seesNot('确认')
  // The date picked before counts again as soon as it is confirmed.
  await tap('当前时间：')
  await tap('2024-03-05')
  await tap('确认')
  await seesNot('确认')
  school.next(`${calls}/student_save_img`, { refuse: '相册已满' })
  await tap('确认添加')
  await sees('相册已满')
  await tap('当前时间：')
  answer('student_save_img', null)
  answer('student_img_list', [])
  await tap('确认添加')
  await sees('暂无学生相册')
  const days = sent('student_save_img').map(({ created_at }) => created_at)
  // The form of the date tells which row was used: the current time gives month and day without
  // zeros, the picker gives them with zeros. So the three requests came from current, picked and
  // current.
  expect(days).toEqual(['2024-3-5', '2024-03-05', '2024-3-5'])
})

// The list is handed over as text here. The third case breaks off in the middle, so it can't be
// parsed and counts as no pictures chosen.
test.each([
  ['no class', { class_id: undefined }, '["a.png"]', '未找到学生信息'],
  ['no student', { student_id: undefined }, '["a.png"]', '未找到学生信息'],
  ['a broken list', {}, '["a.png', '请先选择照片'],
])('%s: the page says so and sends nothing', async (_, missing, list, message) => {
  await openApp('/pages/index/about', { as: mother })
  // Has to come after the app is open, because the signed-in user's data must be there to be
  // overwritten.
  Object.assign(useUserStore().userInfo, missing)
  await openPage(adding, { list })
  await tap('确认添加')
  await sees(message)
  expect(sent('student_save_img')).toEqual([])
})

test('without a class there is nothing to pick from', async () => {
  await openApp('/pages/index/about', { as: mother })
  useUserStore().userInfo.class_id = undefined
  await openPage(picking)
  await sees('暂无班级')
  // The page must not ask for the pictures of a class it does not know.
  expect(sent('class_img_list_data')).toEqual([])
})
