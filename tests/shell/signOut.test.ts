import { expect, test } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import type { StorageKey } from '@/platform/storage'
import { arrive, openApp, path, put, school, sees, tap, waitFor } from '../support/app'

const signIn: StorageKey[] = [
  'tokenInfo',
  'userInfo',
  'typeVal',
  'typeVals',
  'appUserId',
  'codeId',
  'typeId',
  'phoness',
]
const link: StorageKey[] = ['obj', 'openid', 'selectedIndex', 'applyInfo']
const personal: StorageKey[] = ['menusList', 'loginTearId', 'tablist', 'workTime', 'newsList']
const phone: StorageKey[] = ['cid', 'deviceId', 'firstList', 'teacherIdMenu', 'studentInfo']
const others: StorageKey[] = ['pathUrl', 'teaPhone']

test.each([
  ['/pages/index/myself', '13800000001', phone],
  ['/pages/index/changeRole', '13800000004', [...phone, ...personal, ...others]],
])('signing out on %s takes what belongs to the sign-in and nothing more', async (page, as, kept) => {
  await openApp(page, { as })
  const given = [...signIn, ...link, ...personal, ...phone, ...others].filter(
    (key) => !localStorage.getItem(key),
  )
  put(Object.fromEntries(given.map((key) => [key, []])))
  put({ applyInfo: { name: '上一位' }, deviceId: 'this-phone', codeId: '1234' })
  useUserStore().applyInfo = { name: '上一位' }
  await tap('退出登录')
  await sees('您确定退出账号吗?')
  await tap('取消')
  expect(school.sent('/api/Auth/logout')).toHaveLength(0)

  await tap('退出登录')
  await tap('确定')
  await arrive('/pages/login/login')
  const left = Object.keys(localStorage).filter((key) => key !== 'installation')
  expect(left.sort()).toEqual([...new Set([...kept, 'pathUrl'])].sort())
  expect(useUserStore().applyInfo).toEqual({})
  expect(useUserStore().userInfo).toEqual({})
  const [call] = school.sent('/api/Auth/logout')
  expect(call!.params).toMatchObject({ device_id: 'this-phone', code: '1234' })
  expect(call!.headers.authorization).toMatch(/^Bearer \S+/)
})

test.each([
  ['/pages/index/changeRole', '13800000004'],
  ['/pages/index/myself', '13800000001'],
])('a refused sign-out on %s says why', async (page, as) => {
  await openApp(page, { as })
  school.next('/api/Auth/logout', { refuse: '请稍后再试' })
  await tap('退出登录')
  await tap('确定')
  await sees('请稍后再试')
  await waitFor(() => expect(localStorage.getItem('tokenInfo')).toBeNull())
  expect(path()).toBe(page)
})
