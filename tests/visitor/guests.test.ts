import { expect, test } from 'vitest'
import { openPage } from '@/platform/pages'
import {
  arrive,
  choose,
  inAnotherTab,
  openApp,
  page,
  put,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, teacher } from '../support/people'
import { comeBack } from '../support/phone'
import { signedIn } from '../support/signIn'

const save = '/sso/safetyGuest/save'
const matter = '参观 50% & "书法展" #2'

async function fill(fields: Record<string, string>) {
  for (const [label, value] of Object.entries(fields)) await type(`请输入${label}`, value)
}
const visit = {
  访客姓名: '谷雨生',
  访客人数: '3',
  访客电话: '13712345678',
  车牌号: '云A12345',
  访问事由: matter,
}

test('a visitor without an account enters a visit and sees no other guest; the staff see it', async () => {
  await openApp(`/pages/visitor/addVistor?teacher_name=${encodeURIComponent('林之远')}`)
  await tap('保存')
  await sees('请填写访客姓名')
  expect(school.sent(save)).toHaveLength(0)

  await fill({ ...visit, 预约人电话: '13800000001' })
  await choose('预约时间', '16时', '45分')
  school.next(save, { refuse: '今日不接待访客' })
  await tap('保存')
  await sees('今日不接待访客')
  // Nobody takes the form from them, nor files it as their own.
  const staff = await signedIn(head, location.origin, school.fetch)
  inAnotherTab(() => put({ ...staff, signIns: 1 }))
  school.next(save, { status: 401, body: { code: 1001, success: false, message: '请到门卫处登记' } })
  await tap('保存')
  await sees('请到门卫处登记')
  await tap('保存')
  await arrive('/pages/visitor/index')
  await sees('暂无数据')
  const { params, headers } = school.sent(save)[2]!
  expect(params).toEqual({
    name: '谷雨生',
    appointment: '林之远',
    appointment_phone: '13800000001',
    date: '2026-12-22 16:45:00',
    user_num: '3',
    phone: '13712345678',
    car_number: '云A12345',
    matter,
  })
  expect(headers.authorization?.trim()).toBe('Bearer')

  await openApp('/pages/visitor/index', { as: head, keep: true })
  await tap('谷雨生-13712345678')
  await arrive('/pages/visitor/addVistor')
  await sees(matter)
  await seesNot('保存')
})

test('a renewed sign-in still shows the register', async () => {
  await openApp('', { as: head })
  school.expireTokens()
  await openPage('/pages/visitor/index')
  await waitFor(() => expect(page().getAllByText('访客信息').length).toBeGreaterThan(5))
})

test('an authorised visitor is greeted until the notice shows again', async () => {
  await openApp('/pages/visitor/empowerRemind', { as: teacher })
  await sees('尊敬的叶轻舟，您有访客需要授权：')
  await fill(visit)
  await choose('预约时间')
  await tap('授权')
  await sees('授权成功')
  await sees('尊敬的谷雨生，您有访客需要授权：')
  expect(Object.keys(school.sent(save)[0]!.params).sort()).toEqual(
    ['car_number', 'date', 'matter', 'name', 'phone', 'school_id', 'user_num'].sort(),
  )
  comeBack()
  await sees('尊敬的叶轻舟，您有访客需要授权：')
  await sees('授权成功')
})
