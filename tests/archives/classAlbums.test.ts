/*
 * Walks through the class album pages of the running app while a scripted school service answers
 * them. Answers are queued for a path before the page that asks is opened or returned to, so the
 * order of the queue decides which request gets which answer. Where timing matters a request is
 * held, the screen is looked at or tapped meanwhile, and the answer is then released. Lists go on
 * when reachEnd is called, which is set up anew before each test. Besides the visible texts, the
 * tests compare the requests the school has received.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import { openPage, pressBack } from '@/platform/pages'
import { picture as fixedCover } from '@/static/img'
import { arrive, isVisible, openApp, school, sees, seesNot, settled, tap, waitFor } from '../support/app'
import { head } from '../support/people'
import { watchListEnd } from '../support/phone'

const calls = '/api/classManagement'
/**
 * Values that travel in an address come back as strings, such as class_id '401', while the ids in
 * the body of a deletion stay numbers.
 */
const sent = (path: string) => school.sent(path).map(({ params }) => params)
const visible = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isVisible)
const titles = () => visible('.card-title').map((title) => title.textContent)

const picture = (name: string) => ({ type: 1, img: `${name}.png` })
const video = (name: string) => ({ type: 2, img: `${name}.mp4`, cover_img: '' })
/**
 * Both ends are included: posts(11, 20) gives ten posts with the ids 11 to 20. The date carries
 * the id as well, so 20号 on the screen tells that post 20 has been drawn.
 */
const posts = (from: number, to: number) =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    class_data_id: from + index,
    created_at: `${from + index}号`,
    teacher_title: '江老师',
    url: [picture('a')],
    delete_out: 1,
  }))
/**
 * By default the answer is page 1 of 1, so the list has nothing further to ask for. The total
 * stays 25 whatever the number of items.
 */
const answerPosts = (items: object[], currentPage = 1, totalPage = 1) =>
  school.next(`${calls}/class_img_list`, {
    data: { items, pageInfo: { currentPage, totalPage, total: 25 } },
  })

let reachEnd: () => void
// The void matters: Vitest runs a function returned by beforeEach as a cleanup, so returning
// reachEnd would call it once more after the test.
beforeEach(() => void (reachEnd = watchListEnd()))

test('a teacher walks from the classes to the posts of an album', async () => {
  // The name holds characters that have a meaning in addresses and in HTML. It has to be read
  // literally in the list and again on the page of the album, which fails if it is encoded twice,
  // cut at the # or rendered as markup.
  const odd = '50% & "<b>x</b>" #1?'
  await openApp('/pages/index/about', { as: head })
  school.next('/api/teacherInfo/teacher_class_img', { data: [{ id: 401, name: '四(1)班', img_num: 38 }] })
  const album = (id: number, name = `相册${id}`) => ({ id, name, img: '', num: 0 })
  const albums = '/student/classClassify/move_index'
  const answerAlbums = (items: object[]) =>
    school.next(albums, { data: { items, pageInfo: { totalPage: 2 } } })
  // Only the first album brings a picture, a count and a remark; the second has to show the fixed
  // cover instead.
  const first = [{ ...album(7, odd), img: 'cover.png', num: 12, remark: 'a&b' }, album(8, '春游'), album(9)]
  answerAlbums(first)
  answerAlbums([album(10), album(11)])
  answerPosts([])
  await openPage('/pages/archives/classAlbum')
  await sees('38张')
  await tap('四(1)班')
  await sees('春游(0张)')
  await sees('四(1)班')
  reachEnd()
  await sees('相册11(0张)')
  // Three albums of page one and two of page two, so the second page was added below and did not
  // replace the first.
  expect(visible('.albums button')).toHaveLength(5)
  const covers = visible('.albums img').map((cover) => cover.getAttribute('src'))
  expect(covers[0]).toMatch(/cover\.png$/)
  expect(covers[1]).toBe(fixedCover)

  await tap(`${odd}(12张)`)
  await sees('暂无班级相册')
  await sees(odd)
  const { school_id } = useUserStore().userInfo
  expect(sent(albums)).toEqual(
    ['1', '2'].map((page) => ({ school_id: String(school_id), class_id: '401', page, pageSize: '50' })),
  )
  expect(sent(`${calls}/class_img_list`)).toEqual([
    { class_id: '401', class_classify_id: '7', page: '1', pageSize: '10' },
  ])

  // On the way back each keeps its place while the later ones are still to come, unless a new one has moved them.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 300, 200))
  answerAlbums(first)
  answerAlbums([album(10), album(11)])
  // The first hold is let go at once and takes the request for page one, so that the second hold
  // catches the request for page two.
  school.hold(albums).release()
  const later = school.hold(albums)
  await pressBack()
  await later.arrived
  const names = () => visible('.albums button').map((button) => button.textContent!.trim())
  // Albums 10 and 11 belong to page two, which is still held, yet they stand in their places.
  expect(names()).toEqual([`${odd}(12张)`, '春游(0张)', ...[9, 10, 11].map((id) => `相册${id}(0张)`)])
  later.release()
  await settled()
  await openPage('/pages/index/about')
  // Now album 6 comes first and pushes the others on. The list is cut to what this answer holds:
  // 6, 7 and 8.
  answerAlbums([album(6), ...first.slice(0, 2)])
  await pressBack()
  await sees('相册6(0张)')
  expect(names()).toEqual(['相册6(0张)', `${odd}(12张)`, '春游(0张)'])
})

test('an album goes on to its last page, and begins anew after a post has been looked at', async () => {
  await openApp('/pages/index/about', { as: head })
  const [first, ...others] = posts(1, 10)
  // The last of the list leads on, although pictures stand before videos.
  answerPosts([{ ...first, url: [video('b'), picture('a')], conceal_count: 3 }, ...others], 1, 3)
  answerPosts(posts(11, 20), 2, 3)
  answerPosts(posts(21, 25), 3, 3)
  await openPage('/pages/archives/photoDetails', { class_id: 401, class_classify_id: 7 })
  // Each date belongs to the last post of a page, so the end is reached only after that page is
  // drawn. The third call comes on page 3 of 3 and must not ask for a fourth.
  for (const last of ['10号', '20号', '25号']) {
    await sees(last)
    reachEnd()
  }
  await sees('没有更多信息了')
  expect(titles()).toHaveLength(25)
  expect(sent(`${calls}/class_img_list`).map(({ page }) => page)).toEqual(['1', '2', '3'])

  expect(visible('.media')[0]!.textContent).toBe('+3')
  school.next(`${calls}/class_img_info`, { data: { created_at: '今天', img: [] } })
  await tap('+3')
  await arrive('/pages/archives/classDynamicTecDetials')
  // The 25 posts loaded before give way to this single page; nothing of them is kept after the
  // return.
  answerPosts(posts(5, 6))
  await pressBack()
  await waitFor(() => expect(titles()).toEqual(['5号', '6号']))
  expect(sent(`${calls}/class_img_info`)).toEqual([{ class_data_id: '1' }])
})

test('the post whose bin was tapped is deleted, also when a new one takes its place meanwhile', async () => {
  await openApp('/pages/index/about', { as: head })
  // The numbers follow the order: fresh is post 1, old is 2 and kept is 3. At first kept has
  // delete_out 0, which leaves old as the one post with a bin.
  const [fresh, old, kept] = posts(1, 3)
  answerPosts([old!, { ...kept!, delete_out: 0 }])
  await openPage('/pages/archives/photoDetails', { class_id: 401, class_classify_id: 7 })
  await sees('3号')
  expect(visible('[aria-label=删除]')).toHaveLength(1)

  await openPage('/pages/index/about')
  // The list is held while the bin is tapped, so the dialog opens for post 2 in first place. After
  // the release post 1 stands there, and a deletion by position would take the wrong one.
  const { arrived, release } = school.hold(`${calls}/class_img_list`)
  answerPosts([fresh!, old!, kept!])
  await pressBack()
  await arrived
  await tap('删除')
  await sees('您确定要删除照片吗? 2号')
  release()
  await sees('1号')
  school.next('/student/ClassPublish/delete', { body: { code: 200, success: true, message: '删除成功' } })
  // The list is asked for again after the deletion. Even when that is refused, post 2 has to go
  // and the message has to be shown.
  school.next(`${calls}/class_img_list`, { refuse: '相册维护中' })
  await tap('确定')
  await seesNot('2号')
  await sees('相册维护中')
  expect(titles()).toEqual(['1号', '3号'])

  school.next('/student/ClassPublish/delete', { refuse: '稍后再试' })
  // Index 1 is post 3, which got its bin from the second answer. A refused deletion leaves it in
  // the list.
  await tap(visible('[aria-label=删除]')[1]!)
  await tap('确定')
  await sees('稍后再试')
  expect(titles()).toEqual(['1号', '3号'])
  expect(sent('/student/ClassPublish/delete')).toEqual([{ ids: [2] }, { ids: [3] }])
})

// Each row gives a title, the query of the page, the call it makes, the answer and the parameters
// expected. The video comes first in both answers but is numbered 2, after the picture. The second
// answer has no type, so the file ending has to tell, in capitals too.
test.each([
  ['a post', { type: 1, id: 3501 }, 'class_img_info', { img: [video('b'), picture('a')] }, { id: '3501' }],
  [
    'a month of a child',
    { type: 2, id: '2026-12', student_id: 2003 },
    'student_img_info',
    [
      { id: 1, url: 'b.MOV' },
      { id: 2, url: 'a.png' },
    ],
    { year_m: '2026-12', student_id: '2003' },
  ],
])('the record of %s shows its pictures, then its videos', async (_, query, call, data, question) => {
  await openApp('/pages/index/about', { as: head })
  school.next(`${calls}/${call}`, { data })
  await openPage('/pages/archives/photoRecord', query)
  await sees('播放视频2')
  await sees('查看图片1')
  expect(sent(`${calls}/${call}`)).toEqual([expect.objectContaining(question)])
})
