/*
 * Edits a teacher's personnel file and checks what reaches the school. Values from several tabs go
 * out together under the label of the open tab, so the tests vary the tab, the moment of a reload
 * and the state of the stored profile. `profiles` is read and changed directly, standing for the
 * office or for a school that files only part of a save. Many cases turn on telling the user's own
 * unsaved changes from values that changed elsewhere. The last test covers the contract page.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  actAs,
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
import { field } from '../../services/school/forms.ts'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'

/**
 * A request path here; the support function of the same name is not imported.
 */
const find = '/api/teacherInfo/teacher_find'
const update = '/api/teacherInfo/update'
const name = '叶 50% & "轻舟"'

test('a value changed under one tab is saved under another, and a new name shows everywhere', async () => {
  await openApp('/pages/info/info', { as: teacher })
  await type('请输入姓名', name)
  await tap('男')
  await tap('联系方式')
  await type('请输入电子邮箱', 'ye@example.com')
  // The first save is refused, after which the entries have to be still there for the next
  // attempt.
  school.next(update, { refuse: '档案已锁定' })
  await tap('保存')
  await sees('档案已锁定')
  expect(page().getByPlaceholderText('请输入姓名')).toHaveProperty('value', name)

  const save = page().getByText('保存')
  // Both taps hit the same element at once. Together with the refused save two calls are expected,
  // so the double tap may send just one.
  await Promise.all([tap(save), tap(save)])
  await sees('信息编辑成功')
  await sees(`${name}-${teacher}`)
  expect(school.sent(update)).toHaveLength(2)
  // Name and sex were entered under the first tab, yet they go out with the label 联系方式.
  expect(school.sent(update)[1]!.params).toMatchObject({
    page_id: 205,
    label: '联系方式',
    name,
    sex: 1,
    sex_name: '男',
    email: 'ye@example.com',
    native_place: [330000, 330100, 330106],
    photo: '',
  })

  await openApp('/pages/info/info', { as: teacher, keep: true })
  await sees(`${name}-${teacher}`)
  const { contracts, staff } = school.school
  const [signed] = contracts.of(staff.byPhone(teacher)!)
  const contract = await school.fetch(new Request(`${location.origin}/files/${signed!.labor_path}`))
  // In the contract's HTML the ampersand and quote of the name appear as numeric entities, so the
  // name cannot break the markup.
  expect(await contract.text()).toContain('50% &#38; &#34;')
})

test('a changed file is saved the same after the phone has closed its page', () =>
  sentAfterReload({
    as: teacher,
    address: '/pages/info/info',
    async fill() {
      await type('请输入姓名', name)
      await choose('民族', '回族')
      pick(photo('me.png'))
      await tap('点击上传个人照片')
      // The remove button shows that the picture is in the form before the tab changes.
      await sees(/^删除me/)
      await tap('工作信息')
      await choose('可任教学科', '数学', '语文')
      await tap('书法')
      await settled()
    },
    async send() {
      await tap('保存')
      await sees('信息编辑成功')
    },
    files: update,
  }))

// Three rounds on one profile: a replacement cut off by a reload keeps the old portrait, a plain
// removal empties it, and a finished upload replaces it.
test('a portrait is only lost to one that has arrived, or when it is removed', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const { profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  // The spread passes the other fields on unchanged; this must happen before the page opens and
  // reads the profile.
  profiles.change(me, { ...profiles.of(me), photo: 'me.png' })
  await openPage('/pages/info/info')
  await tap('删除me.png')
  const upload = school.hold('/system/uploadImage')
  pick(photo('new.png'))
  await tap('点击上传个人照片')
  // The reload falls between the arrival of the upload and its answer, so the page has removed the
  // old picture but has no path for the new one.
  await upload.arrived
  await reload()
  await sees('有图片未上传完成，请重新选择')
  await tap('保存')
  await sees('信息编辑成功')
  expect(profiles.of(me)).toMatchObject({ photo: 'me.png' })
  upload.release()

  await tap('删除me.png')
  await settled()
  await reload()
  await tap('保存')
  await waitFor(() => expect(school.sent(update)).toHaveLength(2))
  expect(profiles.of(me)).toMatchObject({ photo: '' })

  // There is room for one, also where the office has stored another one meanwhile.
  await settled()
  pick(photo('new.png'))
  await tap('点击上传个人照片')
  await settled()
  // The office's portrait arrives after the own upload. The pattern allows no comma, so the stored
  // value must be the own path alone and not a list of two.
  profiles.change(me, { ...profiles.of(me), photo: 'office.png' })
  await reload()
  await tap('保存')
  await waitFor(() => expect(school.sent(update)).toHaveLength(3))
  expect(profiles.of(me)).toMatchObject({ photo: expect.stringMatching(/^upload[^,]+$/) })
})

test.each([
  ['at once', () => undefined, settled],
  ['after the phone has closed the page', () => undefined, reload],
  ['also when the file could not be read again', { refuse: '档案系统维护中' }, reload],
])('what was not filed with another group goes out with its own %s', async (_, readAgain, goOn) => {
  await openApp('/pages/info/info', { as: teacher })
  const { forms, profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  // Plays a school that files just the fields of the group named in `label`: saved under 联系方式, the
  // email is stored and the name is not.
  school.next(update, ({ params }) => {
    const { data } = forms.layout(205).find(({ type: group }) => group === params.label)!
    const filed = data.map(({ name_code }) => [name_code, params[name_code]])
    profiles.change(me, { ...profiles.of(me), ...Object.fromEntries(filed) })
    // Queued inside the handler, so it meets the reading that follows this save and not an earlier
    // one.
    school.next(find, readAgain)
    return { data: null }
  })
  await type('请输入姓名', name)
  await tap('联系方式')
  await type('请输入电子邮箱', 'ye@example.com')
  await tap('保存')
  await sees('信息编辑成功')
  await settled()
  // The save was reported as successful, but the name was not filed; the page has to keep it as an
  // open change.
  expect(profiles.of(me)).toMatchObject({ name: '叶轻舟', email: 'ye@example.com' })
  // Either carries on in the same page or reloads it, after which the unfiled name must still be
  // known.
  await goOn()
  await tap('基本信息')
  await tap('保存')
  await waitFor(() => expect(school.sent(update)).toHaveLength(2))
  expect(profiles.of(me)).toMatchObject({ name, email: 'ye@example.com' })
})

test('a change whose answer was lost can be taken back', async () => {
  await openApp('/pages/info/info', { as: teacher })
  const { profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  const before = profiles.of(me)
  // The change is stored and then the answer dropped, so the page cannot know whether it took
  // effect.
  school.next(update, ({ params }) => {
    profiles.change(me, params)
    return 'drop'
  })
  await type('请输入姓名', name)
  await tap('保存')
  await arrive('/pages/index/network')
  expect(profiles.of(me)).toMatchObject({ name })
  await pressBack()
  // This is the value first loaded. Compared with that alone nothing would seem changed, yet the
  // school holds the new name, so it has to be sent.
  await type('请输入姓名', before.name)
  await tap('保存')
  await sees('信息编辑成功')
  expect(profiles.of(me)).toMatchObject({ name: before.name })
})

test('what the office corrects while its owner has the file open stays, before and after a save', async () => {
  await openApp('/pages/info/info', { as: teacher })
  const { profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  // Builds on the profile as stored at that moment, so a later correction keeps the earlier ones
  // and what the user saved.
  const correct = (fields: object) => profiles.change(me, { ...profiles.of(me), ...fields })
  await type('请输入姓名', name)
  correct({
    id_card_number: '990000199503050019',
    nation: 2,
    nation_name: '回族',
    hobby: ['阅读', '篮球'],
    title: '组长',
  })
  await tap('工作信息')
  await tap('书法')
  await tap('保存')
  await sees('信息编辑成功')
  const corrected = { title: '组长', id_card_number: '990000199503050019', nation: 2, nation_name: '回族' }
  // Lists are merged by entry: the office's 阅读 and 篮球 stay and the own 书法 is added. Single values
  // not touched here keep the office's version.
  expect(profiles.of(me)).toMatchObject({ name, ...corrected, hobby: ['阅读', '篮球', '书法'] })
  await tap('基本信息')
  // The corrected number on display shows that the page has taken over the file after its save;
  // the second round starts from there.
  await waitFor(() => page().getByDisplayValue('990000199503050019'))
  await settled()

  correct({ name: '叶轻舟', address: '湖滨路 20 号' })
  await type('请输入年龄', '40')
  await reload()
  // Set after the reload, so it hits the reading that the save makes first. If that fails, nothing
  // may be sent, and the count of updates stays at 1.
  school.next(find, { refuse: '档案系统维护中' })
  await tap('保存')
  await sees('档案系统维护中')
  expect(school.sent(update)).toHaveLength(1)
  await tap('保存')
  await waitFor(() => expect(school.sent(update)).toHaveLength(2))
  // The own name was saved in the first round and is no longer an open change, so the office's 叶轻舟
  // wins while the new age goes in.
  expect(profiles.of(me)).toMatchObject({ ...corrected, name: '叶轻舟', address: '湖滨路 20 号', age: '40' })
})

test('a group without fields takes nothing from those after it', async () => {
  await openApp('/pages/index/about', { as: teacher })
  // The empty group comes first with null for its fields; the save must still carry 基本信息 as its
  // label.
  const groups = [{ type: '教育经历', data: null }, ...school.school.forms.layout(205)]
  school.next('/api/teacherInfo/add_header', { data: groups })
  await openPage('/pages/info/info')
  await tap('基本信息')
  await type('请输入姓名', name)
  await tap('保存')
  await sees('信息编辑成功')
  expect(school.sent(update)[0]!.params).toMatchObject({ label: '基本信息', name })
})

test('pictures from before the school took fewer of them stay', async () => {
  await openApp('/pages/index/about', { as: teacher })
  const { forms, profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  // Three stored pictures against a limit of two: saving another field must not cut the list.
  profiles.change(me, { ...profiles.of(me), papers: 'a.png,b.png,c.png' })
  const data = [...forms.layout(205)[0]!.data, field('papers', '证书', 'upload', { max_num: 2 })]
  school.next('/api/teacherInfo/add_header', { data: [{ type: '基本信息', data }] })
  await openPage('/pages/info/info')
  await type('请输入姓名', name)
  await tap('保存')
  await sees('信息编辑成功')
  expect(school.sent(update)[0]!.params).toMatchObject({ name, papers: 'a.png,b.png,c.png' })
})

test('a profile whose picture was slow is not saved for somebody who signed in meanwhile', async () => {
  await openApp('/pages/info/info', { as: teacher })
  const answer = school.hold('/system/uploadImage')
  pick(photo('me.png'))
  await tap('点击上传个人照片')
  await answer.arrived
  // The save is tapped while the picture is still on its way, so it is pending when the user
  // changes.
  await tap('保存')
  await actAs(head)
  answer.release()
  // Waits for the page to be idle, because the update would follow the released upload.
  await waitFor(() => expect(document.body.className).not.toContain('working'))
  expect(school.sent(update)).toHaveLength(0)
})

test('the current contract is open at once; without one the page says so', async () => {
  await openApp('/pages/user/contract', { as: teacher })
  // Tapped without opening anything first, which proves that the contract is already open.
  await tap('关闭')
  await seesNot('关闭')
  school.next('/work/contract/user_content', { data: null })
  await openApp('/pages/user/contract', { as: teacher, keep: true })
  await sees('暂无合同')
  await seesNot('关闭')
})
