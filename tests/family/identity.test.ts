import { expect, test } from 'vitest'
import { $api } from '@/common/request'
import { useStudentStore } from '@/common/store/modules/student'
import { useUserStore } from '@/common/store/modules/user'
import { openPage, relaunch } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  find,
  fireEvent,
  openApp,
  openPaths,
  path,
  put,
  school,
  screen,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, mother, teacher } from '../support/people'

const stored = <K extends Parameters<typeof storage.get>[0]>(...keys: K[]) =>
  Object.fromEntries(keys.map((key) => [key, storage.get(key)]))

test('switching to a child leaves its token and identity, and nothing of the last one', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  const old = storage.get('tokenInfo')
  // The home below still waits for the teacher's record while the identity changes.
  const late = school.hold('/api/teacherInfo/find')
  void useUserStore().refresh()
  await late.arrived

  // Neither the student whom the teacher looked at nor the teacher's contract is anything to the family.
  useStudentStore().setStudentInfo({ name: '白小鹿' })
  put({ pdf: 'contracts/1.pdf' })
  await tap('林小麦')
  await tap('确定')
  await waitFor(() => expect(storage.get('tokenInfo')).not.toBe(old))
  expect(useStudentStore().info).toEqual({})
  expect(stored('studentInfo', 'pdf')).toEqual({})
  expect(storage.get('tokenInfo')).toBeTruthy()
  late.release()
  await arrive('/pages/index/indexStuNew')

  expect(stored('typeVal', 'typeVals')).toEqual({ typeVal: 3, typeVals: 3 })
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe('林小麦'))
  const counted = () => school.sent('/student/studentDynamic/new_notice_num')
  await waitFor(() => expect(counted()).toHaveLength(1))
  expect(counted()[0]!.headers.authorization).toBe(`Bearer ${storage.get('tokenInfo')}`)
})

test('a refused switch keeps the sign-in', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  const before = stored('tokenInfo', 'typeVal', 'userInfo')
  school.next('/api/Auth/appSwitchAccountChop', { refuse: '该身份已停用' })
  await tap('林小麦')
  await tap('确定')
  await sees('该身份已停用')
  expect(stored('tokenInfo', 'typeVal', 'userInfo')).toEqual(before)
  expect(path()).toBe('/pages/index/changeIdentity')
})

test('a switch whose answer names no account keeps the one that is signed in', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  const { tokenInfo: access_token, appUserId } = stored('tokenInfo', 'appUserId')
  school.next('/api/Auth/appSwitchAccountChop', { data: { access_token, type: 3 } })
  await tap('林小麦')
  await tap('确定')
  await arrive('/pages/index/indexStuNew')
  expect(appUserId).toBeTruthy()
  expect(storage.get('appUserId')).toBe(appUserId)
})

test('the older account list signs in as somebody else; refused, it keeps the sign-in', async () => {
  await openApp('/pages/index/accounct', { as: head })
  const before = stored('tokenInfo', 'typeVal', 'userInfo')
  school.next('/api/Auth/login', { refuse: '账号已停用' })
  await tap('林小麦 --(学生)')
  await sees('账号已停用')
  expect(stored('tokenInfo', 'typeVal', 'userInfo')).toEqual(before)

  await tap('林小麦 --(学生)')
  await arrive('/pages/index/indexStuNew')
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe('林小麦'))
  expect(stored('typeVal', 'obj')).toEqual({ typeVal: 3, obj: { is_menu: 0, type: 2 } })

  const kept = stored('typeVal', 'typeVals', 'appUserId')
  await openPage('/pages/index/accounct')
  school.next('/api/Auth/accountTokenLogin', {
    data: { access_token: storage.get('tokenInfo'), type: null, app_user_id: 1 },
  })
  await tap('林之远 --(老师)')
  await arrive('/pages/index/indexStuNew')
  expect(stored('typeVal', 'typeVals', 'appUserId')).toEqual(kept)
})

test('a refused binding keeps what was entered; corrected, the child joins the list', async () => {
  await openApp('/pages/index/changeIdentity', { as: mother })
  const [child] = school.unboundChildren
  school.next('/student/studentDd/select_info', { refuse: '字典维护中' })
  await tap('添加我的孩子')
  await sees('绑定学生')
  await sees('字典维护中')
  await tap('确认添加')
  await seesNot('您确定要添加学生信息吗?')
  await tap('加载失败，点击重试')
  await sees('居民身份证')
  await type('请输入学生姓名', '田小逗')
  await type('请输入证件信息', child!.id_card_number.replace(/^\d{6}/, '$& '))
  await tap('设为默认')
  await tap('确认添加')
  await tap('确定')
  await sees(/未找到该学生/)
  expect(screen.getByPlaceholderText('请输入证件信息')).toHaveProperty('value', child!.id_card_number)

  await type('请输入学生姓名', child!.name)
  await tap('确认添加')
  await tap('确定')
  await sees(child!.id_card_number)
  expect(school.sent('/api/Auth/appSwitchAccountSave').at(-1)!.params).toMatchObject({
    name: child!.name,
    card_type: '1',
    is_default: '2',
    type: 2,
    app_user_id: storage.get('appUserId'),
  })
})

test('a child is found by its name and number, however they are typed', async () => {
  await openApp('/pages/login/studentLogin', { as: head })
  const { name, id_card_number: number } = school.school.signIns.byPhone(mother)!.identities[0]!.student!
  await type('请输入学生姓名', `${name} `)
  await fireEvent.blur(screen.getByPlaceholderText('请输入学生姓名'))
  await type('请输入身份证号', `${number.slice(0, 6)} ${number.slice(6, 14)} ${number.slice(14)}`)
  // A digit too many pushes none out.
  await type('请输入身份证号', number.replace(/^\d{6}/, '$&7'))
  await tap('登录')
  await arrive('/pages/index/indexStuNew')
})

test('a child whose record is refused has no zeros in place of its class', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  school.next('/api/teacherInfo/find', { refuse: '档案维护中' })
  await tap('林小麦')
  await tap('确定')
  await sees('档案维护中')
  await seesNot('0位')
  await tap('加载失败，点击重试')
  await sees('三年级1班')
  const { students } = school.school
  const { class: own } = students.all.find(({ name }) => name === '林小麦')!
  expect((await sees('学生')).textContent).toContain(`${students.inClass(own.id).length}位`)

  school.next('/api/teacherInfo/find', { data: { ...storage.get('userInfo'), teacher_class_num: null } })
  await relaunch('/pages/index/indexStuNew')
  await sees('--位')
})

test('unbinding a child leads on only where the child was in use', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  const unbind = async (name: string) => {
    const card = (await find(name)).closest('section')!
    await tap([...card.querySelectorAll('button')].at(-1)!)
    await tap('确定')
  }
  await unbind('林小米')
  await seesNot('林小米')
  expect(path()).toBe('/pages/index/changeIdentity')

  await tap('林小麦')
  await tap('确定')
  await arrive('/pages/index/indexStuNew')
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe('林小麦'))
  await tap('切换身份')
  await arrive('/pages/index/changeIdentity')
  await unbind('林小麦')
  await arrive('/pages/index/index')
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe('林之远'))
  expect(openPaths()).toEqual(['/pages/index/index'])
})

test('where nobody else can be entered after unbinding, nothing of the child stays open', async () => {
  await openApp('/pages/index/changeIdentity', { as: head })
  await tap('林小麦')
  await tap('确定')
  await arrive('/pages/index/indexStuNew')
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe('林小麦'))
  await tap('切换身份')
  await arrive('/pages/index/changeIdentity')
  const card = (await find('林小麦')).closest('section')!
  school.next('/api/Auth/appSwitchAccountChop', { refuse: '切换失败' })
  await tap([...card.querySelectorAll('button')].at(-1)!)
  await tap('确定')
  await sees('切换失败')
  await waitFor(() => expect(openPaths()).toEqual(['/pages/index/changeIdentity']))
  await sees('林之远')
})

test('unbinding the last child leads to the home without one, and binding there to the child’s home', async () => {
  await openApp('/pages/index/indexStuNew', { as: mother })
  await tap('切换身份')
  await tap('解绑')
  await sees('您确定要解绑学生信息吗? 白小鹿')
  await seesNot(/切换账号吗/)
  await tap('确定')
  await arrive('/pages/index/indexStuNewY')
  expect(openPaths()).toEqual(['/pages/index/indexStuNewY'])
  expect(await $api('archivesApi.stuNoticeNum')).toMatchObject({ success: false, message: '请先绑定学生' })
  await openApp('/pages/index/index', { keep: true })
  expect(path()).toBe('/pages/index/changeRole')

  await tap('学生')
  const old = storage.get('tokenInfo')
  const [, child] = school.unboundChildren
  await tap('查看更多')
  await sees('居民身份证')
  await type('请输入学生姓名', child!.name)
  await type('请输入证件信息', child!.id_card_number)
  await tap('确认添加')
  await tap('确定')
  await arrive('/pages/index/indexStuNew')
  await waitFor(() => expect(storage.get('userInfo')?.name).toBe(child!.name))
  expect(storage.get('tokenInfo')).not.toBe(old)
})

test('a notice from a link opens with the home of an only child, once', async () => {
  await openApp('/pages/index/changeIdentity?notice=2&notice_type=1&notice_id=7', { as: mother })
  await arrive('/pages/index/indexStuNew')
  const asked = () => school.sent('/student/studentDynamic/index').map(({ params }) => params.type)
  await waitFor(() => expect(asked()).toEqual(['1']))
  expect(stored('noticeId', 'noticeType')).toEqual({})
  // Other tabs of the browser would leave their pages for a new sign-in.
  expect(school.sent('/api/Auth/appSwitchAccountChop')).toEqual([])

  await openApp('/pages/index/indexStuNew', { keep: true })
  await waitFor(() => expect(asked()).toEqual(['1', undefined]))
})

/** A link to a homework, for an account that acts as these people. */
async function openLink(...names: string[]) {
  await openApp('/pages/index/about', { as: head })
  const account = school.school.signIns.byPhone(head)!
  const isNamed = ({ staff, student }: (typeof account.identities)[number]) =>
    names.includes((staff ?? student)!.name)
  account.identities = account.identities.filter(isNamed)
  account.startsAs = account.identities[0]
  const child = account.identities.at(-1)!.student!
  const { id } = school.school.homeworks.forChild(child)[0]!
  return `/pages/index/changeIdentity?notice=2&notice_type=3&notice_id=${id}`
}

test('a teacher’s only child is entered before its notice opens', async () => {
  const link = await openLink('林之远', '林小麦')
  await openApp(link, { as: head, keep: true })
  await arrive('/pages/stuHomeWork/workInfo')
  await sees('我的作业')
  expect(storage.get('userInfo')?.name).toBe('林小麦')
  await seesNot('请先绑定学生')
})

test('whoever has two children chooses whose notice it is, also after signing in for it', async () => {
  const link = await openLink('林小米', '林小麦')
  await openApp(link, { as: head, keep: true })
  await sees('林小麦')
  await settled()
  expect(path()).toBe('/pages/index/changeIdentity')
  // The child that was used last has nothing to do with it.
  await relaunch('/pages/index/indexStuNew')
  await sees('一年级1班')
  await settled()
  expect(path()).toBe('/pages/index/indexStuNew')

  storage.remove('tokenInfo', 'userInfo', 'typeVal', 'typeVals')
  await openApp(link, { keep: true })
  await tap('添加我的孩子')
  await type('请输入手机号', head)
  await type('请输入验证码', '1234')
  await tap('同意')
  await tap('登录')
  await arrive('/pages/index/changeIdentity')
  await tap('林小麦')
  await tap('确定')
  await arrive('/pages/stuHomeWork/workInfo')
  expect(storage.get('userInfo')?.name).toBe('林小麦')
})

test('a notice about a child is forgotten with whoever goes on without one', async () => {
  await openApp('/pages/index/changeIdentity?notice=2&notice_type=3&notice_id=7', { as: teacher })
  expect(stored('noticeId')).toEqual({ noticeId: '7' })
  await tap('叶轻舟')
  await tap('确定')
  await arrive('/pages/index/index')
  expect(stored('noticeId', 'noticeType')).toEqual({})
})

test('after a phone change this phone signs in again', async () => {
  await openApp('/pages/index/changeModal', { as: head })
  put({ teaPhone: 'kept', typeId: 5 })
  await tap('验证码')
  await sees('请输入手机号')
  await type('请输入新手机号', '+86 139 0000-0099')
  await tap('立即绑定')
  await sees('请填写验证码')
  await tap('验证码')
  await sees('验证码获取成功')
  await tap('验证码')
  expect(school.sent('/api/Auth/sendCode').slice(1)).toHaveLength(1)

  await type('请输入验证码', '9999')
  await tap('立即绑定')
  await tap('确定')
  await sees('验证码错误')
  expect(storage.get('tokenInfo')).toBeTruthy()

  await type('请输入验证码', '1234')
  await tap('立即绑定')
  await tap('确定')
  await arrive('/pages/login/login')
  const gone = stored('tokenInfo', 'userInfo', 'typeVal', 'typeVals', 'codeId')
  expect(Object.values(gone).filter(Boolean)).toEqual([])
  expect(stored('teaPhone', 'typeId')).toEqual({ teaPhone: 'kept', typeId: 5 })
  expect(school.school.signIns.byPhone('13900000099')).toBeTruthy()
})

test('from a page that lies over the home, the first tab leads to the only home', async () => {
  await openApp('/pages/index/indexStuNew', { as: mother })
  await openPage('/pages/studentContact/index')
  await tap('首页')
  await waitFor(() => expect(openPaths()).toEqual(['/pages/index/indexStuNew']))
})
