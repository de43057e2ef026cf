/*
 * Checks how posts of a class are read by day, in the feed and one at a time: the heart on a
 * picture, the paging of a day and what is left after going back. Each test queues the answers of
 * the service, opens a page as a parent or a teacher and then compares both the screen and the
 * requests sent. The day page works with several hints about its end (total, totalPage, type), so
 * the paging tests vary these and count the requests.
 */
import { beforeEach, expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  find,
  isVisible,
  openApp,
  page,
  school,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head, mother } from '../support/people'
import { watchListEnd } from '../support/phone'

const calls = '/api/classManagement'
const sent = (name: string) => school.sent(`${calls}/${name}`).map(({ params }) => params)
const visible = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isVisible)
const query = { id: '2026-12-22', class_id: 401, year_id: 33 }
/**
 * The day page gets its posts wrapped in a row for the day, while other pages get the posts
 * themselves as rows.
 */
const day = (...class_img: object[]) => ({ created_ats: '2026-12-22', class_img })
/**
 * A day without posts is answered with a bare empty array, without items or pageInfo, so the page
 * has to cope with both shapes.
 */
const answerDay = (items: object[], pageInfo: object = {}) =>
  school.next(`${calls}/class_img_list`, { data: items.length ? { items, pageInfo } : [] })

let reachEnd: () => void
beforeEach(() => void (reachEnd = watchListEnd()))

const post = {
  class_data_id: 9,
  teacher_name: '江老师',
  created_at: '09:30',
  name: '运动会 100% & <b>加油</b>',
  url: [{ id: 91, class_data_id: 9, type: 1, img: 'a.png' }],
}

test('the heart turns when the service has agreed, and the red one takes the picture out', async () => {
  await openApp('/pages/index/about', { as: mother })
  answerDay([day(post)])
  await openPage('/pages/archives/classDynamicDay', query)
  await tap('查看图片1')

  // The refusal comes first: the heart must stay as it was, or the second tap on 收藏 would find
  // nothing.
  school.next(`${calls}/student_save_img`, { refuse: '相册已满' })
  await tap('收藏')
  await sees('相册已满')
  school.next(`${calls}/student_save_img`, { data: null })
  await tap('收藏')
  await sees('收藏成功')
  // Going back closes the picture, not the page. Opened again, it has to show the red heart still,
  // so the change must outlive the viewer.
  await pressBack()
  await seesNot('取消收藏')
  await tap('查看图片1')
  school.next(`${calls}/student_delete_img`, { data: null })
  await tap(await find('取消收藏'))
  await waitFor(() => expect(visible('[aria-label=收藏]')).toHaveLength(1))
  // Saving names the post and the picture, taking out names the picture alone. There are two equal
  // savings because the refused one counts as sent.
  expect(sent('student_save_img')).toEqual(Array(2).fill({ class_data_id: 9, class_img_id: 91 }))
  expect(sent('student_delete_img')).toEqual([{ class_img_id: 91 }])
})

test('teachers see no heart, nor does anybody on the page of one post', async () => {
  const collected = { ...post, url: [{ ...post.url[0]!, is_exists: 2 }] }
  await openApp('/pages/index/about', { as: head })
  // The same picture is put behind three pages, each with its own call and shape of row; only the
  // day page needs the wrapping.
  for (const [page, call, row] of [
    ['classDynamicDay', 'class_img_list', day(collected)],
    ['photoDetails', 'class_img_list', collected],
    ['classDynamicTec', 'class_img_list_sky', collected],
  ] as const) {
    school.next(`${calls}/${call}`, { data: { items: [row] } })
    await openPage(`/pages/archives/${page}`, { ...query, isTea: 1 })
    await tap('查看图片1')
    // A missing button proves something only once the viewer is open, hence the wait. Exactly one
    // also means that the viewer of the page before is no longer visible.
    await waitFor(() => expect(visible('.viewer')).toHaveLength(1))
    expect(visible('.viewer button')).toHaveLength(0)
  }

  // The call for one post carries the pictures under img where the lists use url, so the field is
  // renamed here.
  const { url: img, ...told } = collected
  school.next(`${calls}/class_img_info`, { data: { ...told, img } })
  await openPage('/pages/archives/classDynamicTecDetials', { id: 9 })
  await sees('江老师于09:30上传')
  await sees(post.name)
  await tap('查看图片1')
  await waitFor(() => expect(visible('.viewer')).toHaveLength(1))
  expect(visible('.viewer footer')).toHaveLength(0)
  expect(sent('class_img_info')).toEqual([{ class_data_id: '9' }])
})

// Each row gives a title, the pageInfo of the answers, the first three requests, the posts left at
// the end and the fourth answer.
test.each([
  [
    'pages are added below the first, and one that comes again ends the day',
    { total: 3 },
    ['1 of 10', '2 of 10', '3 of 10'],
    'abc',
    [day({ ...post, class_data_id: 'c' })],
  ],
  [
    'a first answer of type 1 makes the list start over',
    { type: 1 },
    ['1 of 10', '1 of 15', '2 of 15'],
    'bc',
    [],
  ],
])('%s; coming back shows its beginning', async (_, pageInfo, pages, names, end) => {
  // Each letter becomes a post whose id and name are that letter: answer('bc') is one day with the
  // posts b and c.
  const answer = (names: string) =>
    answerDay([day(...[...names].map((name) => ({ ...post, class_data_id: name, name })))], pageInfo)
  const shown = () => visible('article p').map((text) => text.textContent)
  await openApp('/pages/index/about', { as: mother })
  // A new post has pushed the second one on to the last page.
  for (const names of ['a', 'b', 'bc']) answer(names)
  answerDay(end, pageInfo)
  await openPage('/pages/archives/classDynamicDay', query)
  // Every letter is awaited before the end is reached again, so one request follows the other.
  // With total 3 the answers a, b and bc add up to abc. With type 1 the page asks again for page
  // 1, now 15 long, drops a for b, and page 2 then adds c.
  for (const name of 'abc') {
    await sees(name)
    reachEnd()
  }
  await waitFor(() => expect(sent('class_img_list')).toHaveLength(4))
  await settled()
  // The fourth answer brought nothing new, either c once more or no posts, so reaching the end
  // again must not send a fifth request.
  reachEnd()
  await settled()
  expect(sent('class_img_list')).toHaveLength(4)
  expect(shown()).toEqual([...names])

  await openPage('/pages/index/about')
  answer('d')
  await pressBack()
  await waitFor(() => expect(shown()).toEqual(['d']))
  const asked = sent('class_img_list').map(({ page, pageSize }) => `${page} of ${pageSize}`)
  expect(asked.slice(0, 3)).toEqual(pages)
  // The fifth request is the one after coming back. It starts from page 1 with the first page size
  // of 10, even where the list had gone over to 15.
  expect(asked[4]).toBe('1 of 10')
})

test('a page that new posts have pushed on as a whole hides none after it', async () => {
  await openApp('/pages/index/about', { as: mother })
  // The second page repeats post a entirely and adds nothing, but totalPage 3 says that more is to
  // come. The list must go on to b and must not show a twice, which makes two articles.
  for (const id of ['a', 'a', 'b'])
    answerDay([day({ ...post, class_data_id: id, name: id })], { totalPage: 3 })
  await openPage('/pages/archives/classDynamicDay', query)
  // Page two changes nothing on the screen, so the progress is told by the number of requests and
  // not by a text.
  for (const asked of [1, 2]) {
    await waitFor(() => expect(sent('class_img_list')).toHaveLength(asked))
    await settled()
    reachEnd()
  }
  await sees('b')
  expect(visible('article')).toHaveLength(2)
})

test('the day of a post goes back as the service wrote it', async () => {
  await openApp('/pages/index/about', { as: mother })
  // The time of day is part of the value. The day page must send the string back unchanged, not
  // shortened to the date.
  const created_ats = '2026-12-21 00:00:00'
  school.next(`${calls}/class_img_list_sky`, { data: { items: [{ ...post, type: 2, created_ats }] } })
  await openPage('/pages/archives/classDynamic')
  await tap('点击查看更多')
  await waitFor(() => expect(sent('class_img_list')).toMatchObject([{ created_ats }]))
})

test('a heart that is answered after its page has closed shows on the feed below', async () => {
  await openApp('/pages/archives/classDynamic', { as: mother })
  await tap((await waitFor(() => page().getAllByText('点击查看更多')))[0]!)
  await arrive('/pages/archives/classDynamicDay')
  // The post is taken from the data of the school itself, so that its text can be looked up on the
  // day page and on the feed alike.
  const [first] = school.school.classPosts.ofDay('2026-12-21', 401, school.school.calendar.year.id)
  const openPicture = async () => {
    const post = (await find(first!.text)).closest('article')!
    await tap(post.querySelector('[aria-label=查看图片1]')!)
  }
  await openPicture()
  // The answer is held until the viewer and the day page are closed. The first step back closes
  // the picture, the second leaves the page.
  const late = school.hold(`${calls}/student_save_img`)
  await tap('收藏')
  await late.arrived
  await pressBack()
  await pressBack()
  await arrive('/pages/archives/classDynamic')
  await openPicture()
  // Before the release the heart is still unset. It then has to turn in the open viewer of the
  // feed, without a new request for the posts.
  await find('收藏')
  late.release()
  await find('取消收藏')
})
