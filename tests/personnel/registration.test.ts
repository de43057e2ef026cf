import { expect, test } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import { openPage, pressBack, topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  choose,
  openApp,
  openPaths,
  page,
  path,
  put,
  reload,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { field, options } from '../../services/school/forms.ts'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'

const start = '/work/teacherExam/start'
const state = '/work/teacherExam/entry_status'
const kinds = '/teacher/teacherInfo/file_list_by_post'
const newcomer = { name: '夏木棉', phone: '13900007777', school_id: 86 }
const filed = () => school.sent(start).map(({ params }) => params)

/** Opens a page as somebody who has signed in to register, but whose record has not arrived yet. */
async function openAsNewcomer(address: string) {
  await openApp('/pages/login/login')
  const tokenInfo = school.school.signIns.apply(newcomer.name, newcomer.phone)
  put({ tokenInfo, applyInfo: newcomer, userInfo: newcomer })
  await openApp('/pages/index/about', { keep: true })
  await openPage(address)
}
async function addPicture(kind: string) {
  pick(photo('page.png'))
  await tap(`点击上传${kind}`)
  await sees('删除page.png')
}
const newestPost = () => school.school.workflow.instances.at(-1)!

test("the school's link signs in whoever joins it, and nothing of the last person stays", async () => {
  await openApp('/pages/index/about', { as: teacher })
  put({ applyInfo: { name: '上一位', school_id: 999 } })
  await openPage('/pages/info/apply?school_id=86')
  await sees('登录')
  for (const key of ['tokenInfo', 'userInfo', 'applyInfo'] as const) expect(storage.get(key)).toBeUndefined()
  expect(useUserStore().userInfo).toEqual({})

  await tap('登录')
  for (const missing of ['请填写手机号', '请填写登记人姓名', '请填写验证码']) await sees(missing)
  await type('请输入登记人姓名', ' 夏木棉 ')
  await type('请输入登记人手机号', '+86 139-0000 7777')
  await type('请输入验证码', '9999')
  await tap('登录')
  await sees('验证码错误')
  await type('请输入验证码', '1234')
  school.next(state, { refuse: '系统繁忙' })
  await tap('登录')
  await arrive('/pages/info/applySelect')
  const sent = { name: '夏木棉', phone: '13900007777', code: '1234', school_id: '86' }
  expect(school.sent('/work/teacherExam/entry')[1]!.params).toEqual(sent)
  await sees('羽桥实验学校入职管理')
  await sees('13900007777')
  expect(school.sent(state).map(({ headers }) => headers['school-id'])).toEqual(['86', '86'])
  expect(openPaths()).toEqual(['/pages/info/applySelect'])

  // There is no home for applicants, and whoever uses the phone next can sign in.
  await openApp('', { keep: true })
  expect(path()).toBe('/pages/login/login')
})

test.each([state, '/work/teacherExam/detail', '/work/teacherExam/addHeader'])(
  'the form waits for the answer of %s, and asks for it again',
  async (call) => {
    await openAsNewcomer('/pages/index/about')
    school.next(call, { refuse: '登记系统维护中' })
    await openPage('/pages/info/applyInfo')
    await sees('登记系统维护中')
    await seesNot('确认提交')
    await tap('加载失败，点击重试')
    await sees('确认提交')
    expect(page().getByPlaceholderText('请输入姓名')).toHaveProperty('value', '夏木棉')
    for (const { params } of school.sent('/work/teacherExam/detail')) expect(params.id).toMatch(/^95/)
  },
)

test('phone numbers and addresses are typed on a keyboard of their own', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  await sees('确认提交')
  const rows = page().getAllByPlaceholderText(/手机号|电子邮箱|家庭成员联系方式/)
  expect(rows.map((row) => row.getAttribute('inputmode'))).toEqual(['tel', 'email', 'tel', 'tel'])
})

test('a newcomer whose sign-in has run out signs in again where their school registers them', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  await sees('确认提交')
  school.school.signIns.signOut(storage.get('tokenInfo')!)
  await choose('岗位类型', '后勤')
  await arrive('/pages/info/apply')
  await sees('登录已过期，请重新登录')
  expect(topPage()!.query).toEqual({ school_id: '86' })
})

test('an answer from before the registration does not offer it again', async () => {
  await openAsNewcomer('/pages/index/about')
  const late = school.hold(state)
  await openPage('/pages/info/applySelect')
  await tap('信息登记')
  await type('请输入证件号码', 'E1234567')
  await choose('证件类型', '护照')
  await tap('男')
  await choose('岗位类型', '后勤')
  await tap('确认提交')
  await sees('查看审核信息')
  await settled()
  school.next(state, { data: { ...newcomer, is_ok: 2 } })
  late.release()
  await settled()
  await seesNot('信息登记')
})

test('a registration goes out with the certificates of its post, and comes back to be corrected', async () => {
  await openAsNewcomer('/pages/info/applyInfo?school_id=86')
  await type('请输入证件号码', '990000199503050019')
  const answer = school.hold(kinds)
  await choose('岗位类型', '教师')
  await answer.arrived
  await tap('确认提交')
  answer.release()
  const missing = await sees('请上传教师资格证')
  expect(missing.closest('.upload-tiles')!.textContent).toMatch(/^\*教师资格证/)

  await addPicture('教师资格证')
  await seesNot('请上传教师资格证')
  await choose('岗位类型', '教师')
  await sees('删除page.png')
  await type(/请输入家庭成员姓名/, '欧阳"小" & 50%')
  await tap('确认提交')
  await sees('请填写证件类型')
  expect(page().getByPlaceholderText('请输入证件号码')).toHaveProperty('value', '990000199503050019')
  await choose('证件类型', '居民身份证')
  await tap('女')
  await tap('确认提交')
  await arrive('/pages/info/applySelect')
  expect(openPaths()).toEqual(['/pages/info/applySelect'])
  await sees('查看审核信息')
  await seesNot('信息登记')

  const { id } = storage.get('applyInfo')!
  const path_img = [expect.stringMatching(/^upload\//)]
  expect(filed()[1]).toMatchObject({
    flow_type: 1,
    page_id: 206,
    id,
    school_id: 86,
    name: '夏木棉',
    post_type: 1,
    photo: '',
    family: [
      { label: '家庭成员一', name: '', is_sos: 1 },
      { label: '家庭成员二', name: '欧阳"小" & 50%', is_sos: 1 },
    ],
    attachment: [
      { type_name: '教师资格证', number: 3, path_img },
      { type_name: '普通话等级证书', path_img: [] },
    ],
  })
  await openPage('/pages/info/applyStep')
  await sees('江晚晴')
  await pressBack()

  const { steps } = newestPost()
  school.school.workflow.decide(steps[1]!.id, steps[1]!.people[0]!.user_id, {
    state: 2,
    remarks: '照片不清楚',
  })
  await openPage('/pages/index/about')
  await pressBack()
  await tap('信息登记')
  await sees(/^删除.*png$/)
  await choose('岗位类型', '后勤')
  await seesNot('证件信息')
  await tap('确认提交')
  await arrive('/pages/info/applySelect')
  expect(filed()[2]).toMatchObject({ id, post_type: 3 })
  expect(filed()[2]).not.toHaveProperty('attachment')

  const { workflow } = school.school
  for (const { id, people } of newestPost().steps.slice(1)) {
    workflow.decide(id, people[0]!.user_id, { state: 1, form_data: { trial: '3', sign: 'a.png' } })
  }
  await openApp('', { as: newcomer.phone, keep: true })
  await tap('通讯录')
  for (const department of [/总务处/, /食堂/]) await tap(department)
  await sees('夏木棉')
})

test('what a newcomer has filled in comes back to them alone, until it is filed or a week has passed', async () => {
  const number = () => page().getByPlaceholderText<HTMLInputElement>('请输入证件号码').value
  /** The school's link signs in whoever opens it. */
  async function register({ name, phone } = newcomer, at = '2026-12-22') {
    setClock(`${at} 09:00`)
    await openApp('/pages/info/apply?school_id=86', { keep: true })
    await type('请输入登记人姓名', name)
    await type('请输入登记人手机号', phone)
    await type('请输入验证码', '1234')
    await tap('登录')
    await tap('信息登记')
    await sees('确认提交')
    await settled()
  }
  await openApp()
  await register()
  await type('请输入证件号码', 'E1234567')
  await choose('证件类型', '护照')
  await tap('女')
  await choose('岗位类型', '教师')
  await addPicture('教师资格证')
  await type(/请输入家庭成员姓名/, '欧阳"小" & 50%')
  await settled()

  await register({ ...newcomer, name: '秋月白', phone: '13900008888' })
  expect(number()).toBe('')
  await seesNot('证件信息')

  await register(newcomer, '2026-12-28')
  expect(number()).toBe('E1234567')
  await sees('删除page.png')
  school.next(start, { refuse: '系统繁忙' })
  await tap('确认提交')
  await sees('系统繁忙')
  await register(newcomer, '2026-12-28')
  // Neither the form nor the page after it hears that it has been filed.
  for (const path of [state, state]) school.next(path, { refuse: '状态查询维护中' })
  await tap('确认提交')
  await sees('状态查询维护中')
  expect(filed().at(-1)).toEqual(filed()[0])
  expect(filed()[0]).toMatchObject({
    id_card_number: 'E1234567',
    card_type: 2,
    sex: 2,
    family: [{}, { name: '欧阳"小" & 50%' }],
    attachment: [{ path_img: [expect.stringMatching(/^upload\//)] }, {}],
  })
  await settled()
  expect(storage.get('registrations')).toMatchObject([{ parts: { record: { here: { name: '秋月白' } } } }])

  setClock('2026-12-30 09:00')
  await openApp('/pages/login/login', { keep: true })
  await waitFor(() => expect(storage.get('registrations')).toBeUndefined())
})

test('a portrait that was still on its way when the phone closed the page is missed aloud', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  const upload = school.hold('/system/uploadImage')
  school.next('/system/uploadImage', 'drop')
  pick(photo('me.png'))
  await tap('点击上传个人照片')
  await upload.arrived
  // Browsers end the calls of a page that goes.
  dispatchEvent(new Event('pagehide'))
  upload.release()
  await settled()
  dispatchEvent(new Event('pageshow'))
  await reload()
  await sees('有图片未上传完成，请重新选择')
})

test('nothing is filed while the certificates of the chosen post are unknown', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  school.next(kinds, { refuse: '证件服务维护中' })
  await choose('岗位类型', '行政')
  await sees('证件服务维护中')
  await tap('确认提交')
  await seesNot('提交中 请稍等...')
  await tap('加载失败，点击重试')
  await sees('学历证书')
  await tap('确认提交')
  await sees('请上传学历证书')
  expect(filed()).toEqual([])
})

test('each required certificate counts, also where two have the same name', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  const degree = { type_name: '学历证书', is_required: 1, number: 1 }
  school.next(kinds, { data: [degree, degree] })
  await choose('岗位类型', '行政')
  // The second one has its picture.
  await addPicture('学历证书')
  await type('请输入证件号码', 'E1234567')
  await choose('证件类型', '护照')
  await tap('男')
  await tap('确认提交')
  await sees('请上传学历证书')

  await choose('岗位类型', '教师')
  await sees('普通话等级证书')
  await seesNot('请上传教师资格证')
})

test('a newcomer registers where the posts cannot be listed and their type asks for no certificates', async () => {
  await openAsNewcomer('/pages/info/applyInfo')
  await type('请输入证件号码', 'E1234567')
  await choose('证件类型', '护照')
  await tap('男')
  school.next('/system/post/list', { refuse: '岗位维护中' })
  school.next(kinds, { refuse: '未找到配置信息' })
  await choose('岗位类型', '后勤')
  await sees('岗位维护中')
  await settled()
  await seesNot('未找到配置信息')
  await tap('确认提交')
  await sees('查看审核信息')
  expect(filed()).toMatchObject([{ post_type: 3 }])
})

test('a post type that goes with another choice takes its certificates along', async () => {
  await openAsNewcomer('/pages/index/about')
  const [group] = school.school.forms.layout(206)
  const grade = field('grade', '学段', 'select', {
    select_data: options('小学', '初中'),
    cascader_item: ['post_type'],
  })
  const type = { ...group!.data.find(({ name_code }) => name_code === 'post_type')!, path_url: '/types' }
  school.next('/work/teacherExam/addHeader', { data: [{ data: [grade, type] }] })
  school.next('/types', { data: type.select_data })
  await openPage('/pages/info/applyInfo')
  await choose('岗位类型', '教师')
  await sees('证件信息')
  school.next('/types', { data: [] })
  await choose('学段', '初中')
  await seesNot('证件信息')
})

test('a renewal is filed once and leads to its approval; agreed, it brings another contract', async () => {
  await openApp('', { as: teacher })
  const { profiles, staff } = school.school
  const me = staff.byPhone(teacher)!
  profiles.change(me, { ...profiles.of(me), photo: 'me.png,earlier.png' })
  await openPage('/pages/index/teacherCommon?id=4920')
  await sees('我的信息')
  await choose('应聘岗位', '数学教师')
  await sees('查看certificate-2.svg')
  expect(school.sent('/work/teacherExam/detail').map(({ params }) => params)).toEqual([{ flow_type: '19' }])
  expect(school.sent('/work/teacherExam/addHeader')[0]!.params).toEqual({
    page_id: '206',
    flow_type: '19',
    school_id: '86',
  })
  await tap('确认提交')
  await arrive('/pages/workflow/index')
  const { in_id, form, steps, applicant } = newestPost()
  expect(form).toMatchObject({ flow_type: 19, page_id: 213, school_id: 86, post_type: 1, photo: 'me.png' })
  expect(form.attachment[0].path_img).toHaveLength(2)
  await sees('人事审核')
  await sees('岗位类型')

  await pressBack()
  const fields = school.school.forms.layout(206)[0]!.data
  const groups = [fields.filter(({ select_code }) => select_code !== 'family'), null, fields]
  school.next('/work/teacherExam/addHeader', { data: groups.map((data) => ({ data })) })
  await openPage('/pages/entry/signature')
  await sees('续签申请正在审批中，暂不能修改')
  await sees('家庭成员信息')
  await sees('数学教师')
  await sees('查看图片2')
  await seesNot('确认提交')
  expect([...document.querySelectorAll('.page:not(.covered) :is(input, textarea):not([readonly])')]).toEqual(
    [],
  )

  const { contracts, workflow } = school.school
  const signed = contracts.of(applicant.staff!).length
  const values = { trial: '3', sign: 'a.png' }
  for (const { id, people } of steps.slice(1)) {
    workflow.decide(id, people[0]!.user_id, { state: 1, form_data: values })
  }
  expect(contracts.of(applicant.staff!)).toHaveLength(signed + 1)
  expect(workflow.byId(in_id).state).toBe('agreed')
})
