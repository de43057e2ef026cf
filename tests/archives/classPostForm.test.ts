/*
 * Covers writing a class post, from the choice of class, students and files to its appearance in
 * the feed. The form is reached in three ways, from the feed, directly or inside a module, and the
 * class, the album and the pages left open depend on that way. Many tests hold an upload, a search
 * or a list to see what the form does while an answer is outstanding. What was published is read
 * from the requests to the save path, so an empty list there means that the form held the post
 * back.
 */
import { expect, test } from 'vitest'
import { leaveIdentity } from '@/common/identity'
import { openPage, pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  actAs,
  arrive,
  choose,
  find,
  openApp,
  openPaths,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'

const home = '/pages/index/about'
const feed = '/pages/archives/classDynamicTec'
const form = '/pages/archives/addClassAlbum'
const save = '/student/ClassPublish/save'
const students = '/api/teacherInfo/get_class'
const text = '运动会 100% & <b>加油</b>'

const saved = () => school.sent(save).map(({ params }) => params)
const inClass = (id: number) => school.school.students.inClass(id)
/**
 * The content is only zero bytes; the name, the type and the size are what the tests use. The size
 * later tells which file an entry of the post belongs to.
 */
const film = (name: string, size = 3) => new File([new Uint8Array(size)], name, { type: 'video/mp4' })
const write = (words: string) => type('请输入内容信息', words)

/**
 * The form stands inside the module here, without a feed beneath it and without a class given in
 * the address.
 */
async function openModule(phone: string) {
  await openApp(home, { as: phone })
  await openPage('/pages/index/teacherCommon', { id: 5132 })
}
/** Searches a student in the picker that is open. */
async function search(name: string, other: string) {
  // Waiting until the other name is gone makes sure that the result of this search is shown before
  // the tap.
  await type('请输入搜索内容', name)
  await seesNot(other)
  await tap(name)
}

test('a post goes out once, with its files and the students of two searches; the feed shows it', async () => {
  await openApp(home, { as: head })
  // The years are listed from the newest on, so the first is the present one and the second the
  // former.
  const [present, former] = school.school.calendar.years
  await openPage(feed)
  await choose('选择学年', former!.name)
  await tap('添加班级相册')
  await arrive(form)
  await sees('一年级1班')
  // Families look at no other year, whatever the feed was about.
  await sees(present!.name)
  await tap('确认提交')
  await sees('请填写内容信息')
  await write(text)

  // Files are picked before the button is tapped, since the tap opens the choice that takes them.
  pick(photo('a.png', 5), photo('b.png', 7))
  await tap('添加图片上传')
  // The video is kept on its way, so that the post is submitted while a file is still unfinished.
  const late = school.hold('/system/uploadFile')
  pick(film('起跑.mp4', 9))
  await tap('添加视频上传')
  await sees('起跑.mp4')
  const [first, second, third] = inClass(401)
  await tap('请选择学生')
  await sees(third!.name)
  await search(first!.name, second!.name)
  // The second search no longer lists the first student, yet both names must be there after the
  // confirmation: what is chosen does not depend on what is listed.
  await search(second!.name, first!.name)
  await tap('确认')
  await sees(`${first!.name},${second!.name}`)

  const button = await find('确认提交')
  // Two taps during the upload lead to a single save once it is through, and that one is refused.
  // The two taps after it lead to one more, so 2 requests are expected, not 4.
  await tap(button)
  await tap(button)
  await late.arrived
  expect(saved()).toEqual([])
  school.next(save, { refuse: '相册维护中' })
  late.release()
  await sees('相册维护中')
  await tap(button)
  await tap(button)
  await arrive(feed)
  await sees('提交成功')
  // The form is gone and the feed is open once, so going back from there leads home and not into a
  // finished form.
  expect(openPaths()).toEqual([home, feed])
  await sees(text)
  await sees(present!.name)
  expect(saved()).toHaveLength(2)
  const { school_id, teacher_id } = storage.get('userInfo')!
  // The service gives the address of the file, so only its beginning is checked; 5, 7 and 9 bytes
  // tell the files apart and show their order.
  const file = (size: number) => ({ url: expect.stringMatching(/^upload/) as string, size })
  // The comparison is complete, so an extra field would fail it too. The year is the present one
  // although the feed showed the former, and the students are joined by a comma in the order they
  // were chosen.
  expect(saved()[1]).toEqual({
    name: text,
    class_id: 401,
    year_id: present!.id,
    school_id,
    teacher_id,
    class_type_id: 1,
    class_img: [file(5), file(7)],
    class_video: [{ ...file(9), cover_img: '' }],
    student_id: `${first!.id},${second!.id}`,
  })
})

// Album 3302 comes from the address together with class 401. It goes along while that class is
// kept and is dropped once another class is chosen.
test.each([
  ['一年级1班', '3302'],
  ['二年级1班', undefined],
])('an album goes along with its own class alone, and the feed follows the post: %s', async (name, album) => {
  await openApp(home, { as: head })
  const [present, former] = school.school.calendar.years
  await openPage(feed, { class_id: 401, class_classify_id: 3302 })
  await choose('选择学年', former!.name)
  await tap('添加班级相册')
  await arrive(form)
  await sees('一年级1班')
  await choose('选择班级', name)
  await write(text)
  // The years are held so that the feed has to show the class of the post before it knows them;
  // year and post follow after the release.
  const late = school.hold('/system/year/get_year')
  await tap('确认提交')
  await arrive(feed)
  await sees(name)
  late.release()
  await sees(present!.name)
  await sees(text)
  expect(saved()[0]!.class_classify_id).toBe(album)
})

test('in a module the form asks for the class; another one has students of its own', async () => {
  await openModule(head)
  await sees('一年级1班')
  await write(text)
  const [former] = inClass(401)
  const [present] = inClass(403)
  await choose('请选择学生', former!.name)
  await sees(former!.name)

  // This search still belongs to class 401. It is answered after the change to class 403, and its
  // students must not turn up in the new list.
  const late = school.hold(students)
  await tap(former!.name)
  await type('请输入搜索内容', former!.name)
  await late.arrived
  await tap('取消')
  await choose('选择班级', '二年级1班')
  await seesNot(former!.name)
  late.release()
  await settled()
  await tap('请选择学生')
  await sees(present!.name)
  await seesNot(former!.name)
  await tap(present!.name)
  await tap('确认')
  // Choosing the same student again takes the choice back, so the prompt returns and the post
  // carries no student.
  await choose('@学生', present!.name)
  await sees('请选择学生')

  await tap('确认提交')
  await arrive(feed)
  expect(openPaths()).toEqual([home, feed])
  await sees('二年级1班')
  await sees(text)
  expect(saved()).toEqual([
    expect.objectContaining({ class_id: 403, student_id: '', class_img: [], class_video: [] }),
  ])
})

test('a file that fails holds the post back; one that is too large leaves the others', async () => {
  await openApp(form, { as: head })
  await write(text)
  pick(photo('a.png'))
  await tap('添加图片上传')
  await find('查看a.png')
  // The second file is one byte over 10 × 1048576 bytes and is refused. b.png comes in the same
  // pick, and in the end one picture is saved.
  pick(photo('b.png'), photo('large.png', 10 * 1048576 + 1))
  await tap('添加图片上传')
  await sees('图片最大10M,请重新上传')
  // The first submission waits for the video, reports the failure and saves nothing, so nobody
  // publishes a post that lacks a file unnoticed. The video is then off the form, and the second
  // submission goes through without it.
  school.next('/system/uploadFile', { refuse: '视频无法读取' })
  pick(film('a.mp4'))
  await tap('添加视频上传')
  await tap('确认提交')
  await sees('视频无法读取')
  await seesNot('a.mp4')
  expect(saved()).toEqual([])
  await tap('确认提交')
  await arrive(feed)
  expect(saved()[0]!.class_img).toHaveLength(1)
  expect(saved()[0]!.class_video).toEqual([])
})

test('whoever leaves the form hears no more of its files; those still waiting are not uploaded', async () => {
  await openApp(feed, { as: head })
  await tap('添加班级相册')
  await arrive(form)
  const late = school.hold('/system/uploadImage')
  // This refusal is for the upload that is held. It arrives when the form is closed and must not
  // show its message over the feed.
  school.next('/system/uploadImage', { refuse: '图片不清晰' })
  pick(photo('a.png'), photo('b.png'))
  await tap('添加图片上传')
  await late.arrived
  await pressBack()
  await arrive(feed)
  late.release()
  await settled()
  await seesNot('图片不清晰')
  // Two pictures were picked but one request is sent: files go up one after the other, and b.png
  // was still waiting when the form was left.
  expect(school.sent('/system/uploadImage')).toHaveLength(1)
})

test('the posts of the former class are gone before those of the new one come', async () => {
  await openApp(feed, { as: head })
  await sees('林之远')
  // While the new list is held, the posts of the old class must be gone already, or they would
  // stand under the name of the new one.
  const late = school.hold('/api/classManagement/class_img_list_sky')
  await choose('选择班级', '一年级2班')
  await late.arrived
  await seesNot('林之远')
  late.release()
  await sees(school.school.classes.find(402)!.teacher.name)
})

test('nothing is published before the kinds are known; a school may have none', async () => {
  const kinds = '/student/classType/get_list'
  await openApp(home, { as: head })
  // The kinds are first outstanding and then refused. A tap during the wait only asks for
  // patience, and the tap after the refusal brings the kinds but publishes nothing yet.
  const late = school.hold(kinds)
  school.next(kinds, { refuse: '类型维护中' })
  await openPage(form)
  await sees('一年级1班')
  await write(text)
  await tap('确认提交')
  await sees('加载中，请稍后再试')
  late.release()
  await sees('类型维护中')
  await tap('确认提交')
  await sees('日常记录')
  expect(saved()).toEqual([])

  await pressBack()
  // An empty list counts as an answer, unlike the refusal before. The post goes out, and
  // class_type_id is left out altogether.
  school.next(kinds, { data: [] })
  await openPage(form)
  await sees('一年级1班')
  await write(text)
  await tap('确认提交')
  await arrive(feed)
  expect(saved()[0]).not.toHaveProperty('class_type_id')
})

test('somebody without a class is told what is missing', async () => {
  await openModule(teacher)
  await write(text)
  await tap('确认提交')
  await sees('请填写班级')
  expect(saved()).toEqual([])
})

test('a chosen school year is remembered until a new one begins', async () => {
  await openApp(home, { as: head })
  const { years } = school.school.calendar
  const [present, former] = years.map(({ name }) => name)
  await openPage(feed)
  await choose('选择学年', former!)
  await pressBack()
  await openPage(feed)
  await sees(former!)
  // The present year is now a choice made by hand. It must still give way when a newer year
  // appears.
  await choose('选择学年', present!)
  await pressBack()
  // The array is that of the school itself, so the next request for the years already begins with
  // the new one.
  years.unshift({ ...years[0]!, id: 99, name: '新学年' })
  await openPage(feed)
  await sees('新学年')
})

test('whoever signs in next begins with a class of their own', async () => {
  await openApp(feed, { as: head })
  await sees('一年级1班')
  await choose('选择班级', '二年级1班')
  await leaveIdentity('signOut')
  await arrive('/pages/login/login')

  const { classes } = school.school
  const shared = classes.find(403)!
  // The colleague also teaches class 403, which was chosen before, but has another class in first
  // place. With somebody who has no access to 403, a choice left over from the last user could go
  // unnoticed.
  const colleague = shared.lessons
    .map((lesson) => lesson.teacher)
    .find((one) => classes.of(one)[0] !== shared)!
  await actAs(colleague.phone)
  await openPage(feed)
  await sees(classes.of(colleague)[0]!.name)
})
