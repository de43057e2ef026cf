import { expect, test } from 'vitest'
import { useUserStore } from '@/common/store/modules/user'
import { storage, type StorageKey } from '@/platform/storage'
import {
  arrive,
  inAnotherTab,
  openApp,
  openPaths,
  put,
  school,
  sees,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head, mother, newAccount, teacher } from '../support/people'

const signIn: StorageKey[] = [
  'tokenInfo',
  'userInfo',
  'typeVal',
  'typeVals',
  'appUserId',
  'codeId',
  'typeId',
  'phoness',
  'noticeId',
  'noticeType',
]
const link: StorageKey[] = ['obj', 'openid', 'selectedIndex', 'applyInfo', 'studentInfo']
const personal: StorageKey[] = ['menusList', 'loginTearId', 'tablist', 'workTime', 'newsList']
const phone: StorageKey[] = ['cid', 'deviceId', 'firstList', 'teacherIdMenu']
const others: StorageKey[] = ['pathUrl', 'teaPhone']
/** what pages show of a contract, a notice, a step and its assets */
const papers: StorageKey[] = [
  'pdf',
  'pdfSign',
  'signDetail',
  'stepList',
  'objSign',
  'assets_table',
  'assets_handover_apply',
]
/** those of them that each tab of the browser keeps for itself */
const ofTab: StorageKey[] = ['pdf', 'pdfSign', 'signDetail', 'stepList', 'objSign', 'assets_table']
/** purchases of insurance that are not paid yet */
const unpaid: StorageKey[] = ['from111', 'from113']
const kept = (keys: StorageKey[]) => keys.filter((key) => storage.get(key) !== undefined)

test.each([
  ['/pages/index/myself', head, phone],
  ['/pages/index/changeRole', newAccount, [...phone, ...personal, ...others]],
])('signing out on %s takes what belongs to the sign-in and nothing more', async (page, as, stays) => {
  await openApp(page, { as })
  const given = [...signIn, ...link, ...personal, ...papers, ...unpaid, ...phone, ...others].filter(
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
  expect(left.sort()).toEqual([...new Set([...stays, 'pathUrl'])].sort())
  expect(kept(papers)).toEqual([])
  expect(useUserStore().applyInfo).toEqual({})
  expect(useUserStore().userInfo).toEqual({})
  const [call] = await waitFor(() => {
    expect(school.sent('/api/Auth/logout')).toHaveLength(1)
    return school.sent('/api/Auth/logout')
  })
  expect(call!.params).toMatchObject({ device_id: 'this-phone', code: '1234' })
  expect(call!.headers.authorization).toMatch(/^Bearer \S+/)
})

test.each([
  ['refuses', { refuse: '请稍后再试' }, '/pages/index/changeRole', newAccount],
  ['refuses', { refuse: '请稍后再试' }, '/pages/index/myselfStu', newAccount],
  ['never hears of', 'drop' as const, '/pages/index/myself', head],
  ['is slow to answer', undefined, '/pages/index/myself', mother],
])('a sign-out that the service %s ends the sign-in all the same', async (_, plan, page, as) => {
  await openApp(page, { as })
  if (plan) school.next('/api/Auth/logout', plan)
  else school.hold('/api/Auth/logout')
  await tap('退出登录')
  await tap('确定')
  if (typeof plan === 'object') await sees(plan.refuse)
  await arrive('/pages/login/login')
  await settled()
  expect(openPaths()).toEqual(['/pages/login/login'])
  expect(kept(signIn)).toEqual([])
})

test('the service hears of a sign-out whose token has expired', async () => {
  await openApp('/pages/index/myself', { as: head })
  await sees(/^岗位/)
  await settled()
  school.expireTokens()
  await tap('退出登录')
  await tap('确定')
  await arrive('/pages/login/login')
  await waitFor(() => expect(school.sent('/api/Auth/logout')).toHaveLength(2))
  await settled()
  const token = school.sent('/api/Auth/logout')[1]!.headers.authorization!.replace('Bearer ', '')
  expect(school.school.signIns.isValid(token)).toBe(false)
  expect(kept(signIn)).toEqual([])
})

test('a sign-out in another tab takes what this one keeps, and nothing that all of them share', async () => {
  await openApp('/pages/index/myself', { as: head })
  put(Object.fromEntries([...papers, 'menusList' as const].map((key) => [key, []])))
  inAnotherTab(() => localStorage.removeItem('tokenInfo'))
  await arrive('/pages/login/login')
  expect(kept([...ofTab, 'menusList'])).toEqual(['menusList'])
})

test('a tab that slept while somebody else signed in has lost its papers; a reload keeps them', async () => {
  await openApp('/pages/index/myself', { as: head })
  put(Object.fromEntries(ofTab.map((key) => [key, []])))
  await openApp('/pages/index/myself', { as: head, keep: true })
  expect(kept(ofTab)).toEqual(ofTab)
  await openApp('/pages/index/myself', { as: teacher, keep: true })
  expect(kept(ofTab)).toEqual([])
})
