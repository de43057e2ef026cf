/*
 * Exercises the page where teachers keep pictures of their certificates: adding, removing and
 * saving the whole set, also with refused, lost or slow answers. Adding takes an upload, a change
 * and a new reading of the list; saving reads the list and then sends it whole. The tests break or
 * hold one of these requests and compare `stored()` or the calls sent. They first wait for a
 * picture where the opening's own reading must not use up the planned answer.
 */
import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import {
  actAs,
  arrive,
  find,
  openApp,
  page,
  reload,
  school,
  sees,
  seesNot,
  tap,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'

const files = '/api/teacherInfo/file_list'
const change = '/api/teacherInfo/file_update'
const whole = '/api/teacherInfo/file_update_whole'
const upload = '/system/uploadImage'

/** The stored pictures of each kind, as the school has them. */
const stored = () => {
  // Looks up the teacher by phone number, whoever is signed in, and leaves out pictures without a
  // path.
  const { certificates, staff } = school.school
  const kinds = certificates.of(staff.byPhone(teacher)!)
  return Object.fromEntries(
    kinds.map(({ name, img }) => [name, img.map(({ path_img }) => path_img).filter(Boolean)]),
  )
}
/**
 * Takes the newest save and brings it into the name and paths pairs that `stored` is built from,
 * so both can be compared. Fails if nothing was saved yet.
 */
const sentWhole = () =>
  (school.sent(whole).at(-1)!.params.list as { name: string; img: string[] }[]).map(({ name, img }) => [
    name,
    img,
  ])
const open = () => openApp('/pages/user/paper', { as: teacher })
/**
 * The number in the label is the place in the list, so after a removal the next picture answers to
 * 0.
 */
async function removeFirst() {
  await tap('删除身份证0')
  await tap('确定')
}
async function addBooklet() {
  // Two pictures are picked although the kind takes one; the first test expects a single upload
  // from it.
  pick(photo('a.png'), photo('b.png'))
  await tap('点击上传户口簿')
}

test('a picture is added, another removed, and what is saved is the whole set', async () => {
  await open()
  await tap('删除身份证0')
  await tap('取消')
  expect(school.sent(change)).toHaveLength(0)
  await removeFirst()
  await sees('删除成功')
  await addBooklet()
  await sees('上传成功')
  expect(school.sent(upload)).toHaveLength(1)
  // Shows that the list has been read again, so the snapshot and the save below both include the
  // new picture.
  await find('查看户口簿0')

  const before = stored()
  await tap('保存证件信息')
  await sees('保存成功')
  expect(Object.fromEntries(sentWhole())).toEqual(before)
  expect(stored()).toEqual(before)
  // `certificates/teaching` has no picture ending and is not displayed, but it must be part of the
  // saved set or saving would lose it.
  expect(before).toEqual({
    身份证: ['certificates/id-2.svg'],
    户口簿: [expect.stringMatching(/^upload\/.+\.png$/)],
    教师资格证: ['certificates/teaching', 'certificates/teaching.svg'],
  })
})

test('a kind offers room as long as it holds more, and hides what is no picture', async () => {
  await open()
  await find('删除身份证1')
  await seesNot('点击上传身份证')
  await tap('资格证书')
  await find('查看教师资格证0')
  expect(page().queryByLabelText('查看教师资格证1')).toBeNull()
  await seesNot('户口簿')
})

test('a kind without a name still takes its pictures', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const { certificates, staff } = school.school
  const [kind] = certificates.of(staff.byPhone(teacher)!)
  // Cut to one picture so that there is room for another; without a name the labels shrink to 点击上传
  // and 查看0.
  school.next(files, { data: [{ ...kind, name: null, img: kind!.img.slice(0, 1) }] })
  await openPage('/pages/user/paper')
  await find('点击上传')
  await find('查看0')
})

test('a kind that does not say how many pictures it holds takes one', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const { certificates, staff } = school.school
  const kinds = certificates.of(staff.byPhone(teacher)!)
  // With `number` null the limit is one: the kind holding one picture is full, the empty 户口簿 still
  // offers its button.
  const data = kinds.map((kind) => ({ ...kind, img: kind.img.slice(0, 1), number: null }))
  school.next(files, { data })
  await openPage('/pages/user/paper')
  await find('查看身份证0')
  await find('点击上传户口簿')
  await seesNot('点击上传身份证')
})

test.each([
  ['a refused upload', upload, { refuse: '图片损坏' }, '图片损坏'],
  ['an upload without a path', upload, { data: null }, '上传失败'],
  ['a lost upload', upload, 'drop', '上传失败，请检查网络后重试'],
  ['a refused change', change, { refuse: '档案已锁定' }, '档案已锁定'],
] as const)('%s leaves every picture, also when the set is saved then', async (_, path, plan, said) => {
  // The picture is lost at the upload in three cases and at the change in the last; either way the
  // later save must send the old set, not a half-made one.
  await open()
  const before = stored()
  await find('查看身份证0')
  school.next(path, plan)
  await addBooklet()
  await sees(said)
  await find('查看身份证0')
  await tap('保存证件信息')
  await sees('保存成功')
  expect(stored()).toEqual(before)
})

test('the set is not saved while a new picture is missing in it', async () => {
  await open()
  await find('查看身份证0')
  // Meets the reading after the upload, so the school has the new picture while the page does not
  // know it.
  school.next(files, { refuse: '系统繁忙' })
  await addBooklet()
  await sees('上传成功')
  // Each save reads the list first. A refusal and an empty list both have to stop it, since
  // sending either on would drop stored pictures.
  for (const [plan, said] of [
    [{ refuse: '系统繁忙' }, '系统繁忙'],
    [{ data: [] }, '暂无证件'],
  ] as const) {
    school.next(files, plan)
    await tap('保存证件信息')
    await sees(said)
  }
  expect(school.sent(whole)).toHaveLength(0)
  await find('查看身份证0')

  // With no planned answer left the reading succeeds, and the new booklet picture is in the saved
  // set.
  await tap('保存证件信息')
  await sees('保存成功')
  expect(stored()['户口簿']).toHaveLength(1)
})

test('without a network nothing holds the user back, and the pictures are there again', async () => {
  await open()
  await find('查看身份证0')
  school.next(change, 'drop')
  // Stays unanswered while the refresh button is used, so a page that waited for the list would
  // get stuck here.
  const answer = school.hold(files)
  await removeFirst()
  await answer.arrived
  await find('刷新页面')
  await waitFor(() => expect(document.body.className).not.toContain('working'))
  await tap('刷新页面')
  await arrive('/pages/user/paper')
  answer.release()
  // Number 1 exists again because the lost removal left both pictures.
  await find('查看身份证1')
})

test('a picture is removed by its id as it was written, and the group stays open', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const { certificates, staff } = school.school
  const kind = certificates.of(staff.byPhone(teacher)!).at(-1)!
  // Zero is a valid group; a check for truth would take the open group for none.
  kind.type_id = 0
  // If the first id is 12, the second becomes 012: the same number but another string. The
  // displayed picture is the second one, so an id turned into a number would remove the hidden
  // first.
  kind.img[1]!.id = `0${kind.img[0]!.id}`
  await openPage('/pages/user/paper')
  await tap('资格证书')
  await tap('删除教师资格证0')
  await tap('确定')
  await sees('删除成功')
  expect(stored()['教师资格证']).toEqual(['certificates/teaching'])
  await find('点击上传教师资格证')
  // The phone may close the page while its camera is open.
  await reload()
  await find('点击上传教师资格证')
})

test('two quick taps on the cross remove one picture', async () => {
  await open()
  await removeFirst()
  // Once number 1 is gone, 删除身份证0 belongs to the picture that was second, and the next tap lands
  // on that one.
  await waitFor(() => expect(page().queryByLabelText('删除身份证1')).toBeNull())
  await tap('删除身份证0')
  await sees('删除成功')
  await seesNot('删除中')
  expect(stored()['身份证']).toEqual(['certificates/id-2.svg'])
})

// `slow` is the request held back and `path` the one that would follow it. The user changes in
// between, so the follow-up would write one person's pictures under another's sign-in.
test.each([
  ['saved', files, whole, () => tap('保存证件信息')],
  ['added', upload, change, addBooklet],
])('what one person %s never reaches the file of the next one', async (_, slow, path, act) => {
  await open()
  await find('查看身份证0')
  const answer = school.hold(slow)
  await act()
  await answer.arrived
  await actAs(head)
  answer.release()
  // Until the page is idle a missing call proves nothing, as it could still be on its way.
  await waitFor(() => expect(document.body.className).not.toContain('working'))
  expect(school.sent(path)).toHaveLength(0)
})
