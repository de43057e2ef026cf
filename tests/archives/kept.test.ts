/*
 * Puts the album pages through being closed by the phone and looks at what survives. Each row of
 * the table hands `sentAfterReload` a form: who signs in, which address opens, how it is filled,
 * how it is sent, and the request path to look at. The last test follows one selection of pictures
 * through a reload, the upload and the way back to the picker.
 */
import { expect, it } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  reload,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, mother } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const album = '/api/classManagement/student_save_img'
const picking = '/pages/archives/selectClassPhoto'

it.each<[string, Form]>([
  [
    'a post is for the families, with the files and the children, that were chosen',
    {
      as: head,
      address: '/pages/archives/addClassAlbum',
      async fill() {
        await settled()
        await choose('选择班级', '二年级1班')
        await settled()
        await choose('选择学年', school.school.calendar.years[1]!.name)
        await type('请输入内容信息', '运动会 100%')
        pick(photo('a.png', 5), photo('b.png', 7))
        await tap('添加图片上传')
        pick(new File([new Uint8Array(9)], '起跑.mp4', { type: 'video/mp4' }))
        await tap('添加视频上传')
        // `slice(1, 3)` takes the second and third pupil of class 403, so neither a default first
        // entry nor the whole class would match.
        await choose(
          '@学生',
          ...school.school.students
            .inClass(403)
            .slice(1, 3)
            .map(({ name }) => name),
        )
        await settled()
      },
      async send() {
        await tap('确认提交')
        await arrive('/pages/archives/classDynamicTec')
      },
      files: '/student/ClassPublish/save',
    },
  ],
  [
    'pictures go under the date that was chosen',
    {
      as: mother,
      address: '/pages/archives/addPupilPhoto?list=["a.png"]',
      async fill() {
        await tap('自定义时间：')
        await tap('01日')
        await tap('确认')
      },
      async send() {
        await tap('确认添加')
        await waitFor(() => expect(school.sent(album)).toHaveLength(1))
      },
      files: album,
    },
  ],
])('after the phone has closed the page %s', (_, form) => sentAfterReload(form))

it('picked pictures stay picked, but not once they are in the album', async () => {
  await openApp('/pages/index/about', { as: mother })
  await openPage(picking)
  await settled()
  const marks = () => page().getAllByRole('checkbox')
  // Gives the positions of ticked boxes in page order, so tapping 2 and then 1 still reads `[1,
  // 2]`.
  const picked = () =>
    marks().flatMap((mark, index) => (mark.getAttribute('aria-checked') === 'true' ? [index] : []))
  await tap(marks()[2]!)
  await tap(marks()[1]!)
  await reload()
  expect(picked()).toEqual([1, 2])
  await tap('添加')
  await arrive('/pages/archives/addPupilPhoto')
  await reload()
  await tap('确认添加')
  await sees('添加成功')
  await pressBack()
  await arrive(picking)
  await settled()
  // Adding the pictures has used up the selection: the same picker that kept it over a reload must
  // now be empty.
  expect(picked()).toEqual([])
  await seesNot('添加')
})
