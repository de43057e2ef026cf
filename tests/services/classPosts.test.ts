/*
 * Checks the class feed, the pictures of a child and the delivery of films by calling the services
 * through `$api`, without working a page. The answers depend on who is signed in, so the tests
 * switch with `actAs` and read the same posts again through `feedOf`. Posts and collected pictures
 * live in `school.school`, where a test can also look up what the services do not tell.
 */
import { expect, test } from 'vitest'
import { $api } from '@/common/request'
import { actAs, openApp, school } from '../support/app'
import { head, mother } from '../support/people'

/**
 * Reads one page of up to 50 posts of the current school year, as seen by whoever is signed in at
 * that moment.
 */
const feedOf = async (class_id: number) => {
  const year_id = school.school.calendar.year.id
  const { data } = await $api('archivesApi.newGetClassImgList', { class_id, year_id, page: 1, pageSize: 50 })
  return data!.items!
}

test('each child has its own hearts, and keeps what it has collected when the post goes', async () => {
  await openApp('/pages/index/about', { as: head })
  const { classPosts, students } = school.school
  const classmate = students.inClass(401)[1]!.guardian.phone
  await actAs(mother)
  const [post] = await feedOf(401)
  const medium = post!.url![1]!
  const before = (await $api('archivesApi.getStudentImgList')).data!.flatMap(({ class_img }) => class_img)
  await $api('archivesApi.addInMy', { class_img_id: medium.id, class_data_id: post!.class_data_id })
  // In `is_exists` 1 means collected and 2 not. The second medium was added, so the second place
  // alone turns to 1.
  expect((await feedOf(401))[0]!.url!.map(({ is_exists }) => is_exists)).toEqual([2, 1, 2, 2])

  await actAs(classmate)
  // The classmate's guardian sees the same post with no heart set, so the mark belongs to the
  // child and not to the picture.
  expect((await feedOf(401))[0]!.url!.map(({ is_exists }) => is_exists)).toEqual([2, 2, 2, 2])

  await actAs(head)
  expect((await feedOf(401))[0]!.url![0]).not.toHaveProperty('is_exists')
  expect(await $api('archivesApi.delete', { ids: [post!.class_data_id] })).toMatchObject({ success: true })
  expect(classPosts.find(post!.class_data_id)).toBeUndefined()
  expect((await feedOf(401)).map(({ class_data_id }) => class_data_id)).not.toContain(post!.class_data_id)

  await actAs(mother)
  const kept = (await $api('archivesApi.getStudentImgList')).data!.flatMap(({ class_img }) => class_img)
  expect(kept).toHaveLength(before.length + 1)
  // The post is gone by now, so the collection must hold id and address of the picture itself
  // rather than look them up in the post.
  expect(kept).toContainEqual({ id: medium.id, url: medium.img })
})

test('the feed has two posts of a day, and the second one leads to the others', async () => {
  await openApp('/pages/index/about', { as: head })
  const posts = await feedOf(401)
  const ofDay = (day?: string) => posts.filter(({ created_ats }) => created_ats === day)
  // The feed shows at most two posts of a day. The second has type 2 and stands for the rest, so
  // asking for its day must bring more than two pictures.
  expect(Math.max(...posts.map(({ created_ats }) => ofDay(created_ats).length))).toBe(2)
  const second = posts.find(({ type }) => type === 2)!
  const { data } = await $api('archivesApi.yearClassImgListInfo', {
    created_ats: second.created_ats,
    class_id: 401,
    year_id: school.school.calendar.year.id,
    page: 1,
    pageSize: 10,
  })
  expect(data!.items![0]!.class_img!.length).toBeGreaterThan(2)
})

test('who leads a class deletes every post of it, others only their own', async () => {
  await openApp('/pages/index/about', { as: head })
  const { all } = school.school.classPosts
  const foreign = all.find((post) => post.class.id === 402)!
  expect(await $api('archivesApi.delete', { ids: [foreign.id] })).toMatchObject({ success: false })
  // `delete_out` tells the page whether to offer deletion. It has to agree with the service: 0
  // throughout class 402, where the deletion was just refused, and 1 throughout class 403.
  expect((await feedOf(402)).every(({ delete_out }) => delete_out === 0)).toBe(true)
  expect((await feedOf(403)).every(({ delete_out }) => delete_out === 1)).toBe(true)
})

// Month and day may come without a leading zero: 2026-3-5 is filed under 2026-03. Month 13 and an
// empty date are refused, which `undefined` stands for.
test.each([
  ['2026-3-5', '2026-03'],
  ['2026-03-05', '2026-03'],
  ['2026-13-05', undefined],
  ['', undefined],
])('pictures added under the date "%s": month %s', async (created_at, month) => {
  await openApp('/pages/index/about', { as: mother })
  const [group] = (await $api('archivesApi.getClassImgListData', { class_id: 401 })).data!
  const img = [group!.img[0]!.img]
  const { success } = await $api('archivesApi.getAddStudentSaveImg', { created_at, img })
  expect(success).toBe(!!month)

  await actAs(head)
  const { id: student_id } = school.school.students.all.find(({ name }) => name === '白小鹿')!
  const { data } = await $api('archivesApi.getStudentImgInfo', { student_id, year_m: '2026-03' })
  // The same month is read in all four cases, so a refused date must leave it empty.
  expect(data!.map(({ url }) => url)).toEqual(month ? img : [])
})

test('a player gets the part of a film that it asks for, and so can jump', async () => {
  await openApp('/pages/index/about', { as: head })
  const film = `${location.origin}/files/school/class/ball.webm`
  const ask = (range?: string) => school.fetch(new Request(film, { headers: range ? { range } : {} }))
  const whole = new Uint8Array(await (await ask()).arrayBuffer())
  const part = await ask('bytes=100-199')
  expect(part.status).toBe(206)
  expect(part.headers.get('content-range')).toBe(`bytes 100-199/${whole.length}`)
  // The end of a byte range is included, the end of `slice` is not: 100-199 are 100 bytes, the
  // same as `slice(100, 200)`. A range that starts at the length lies just behind the last byte
  // and gets 416.
  expect(new Uint8Array(await part.arrayBuffer())).toEqual(whole.slice(100, 200))
  expect((await ask(`bytes=${whole.length}-`)).status).toBe(416)
})
