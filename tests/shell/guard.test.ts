import { expect, test } from 'vitest'
import { guard } from '@/common/router/guard'
import { parseAddress } from '@/platform/pages'
import { storage, type Stored } from '@/platform/storage'
import { openApp, put, school } from '../support/app'

const home = '/pages/index/index'
const list = '/pages/leave/list'
const signIn = { to: '/pages/login/login', replace: true }
const account = (typeVals?: string | number) => ({ tokenInfo: 't', appUserId: 8, typeVals })

test.each<[Partial<Stored>, string, object | undefined]>([
  [account(1), home, { to: '/pages/index/changeRole?id=8' }],
  [account('1'), home, { to: '/pages/index/changeRole?id=8' }],
  [account(3), home, { to: '/pages/index/indexStuNew?typeVal=3&id=8' }],
  [account(2), home, undefined],
  [account(), home, undefined],
  [{ tokenInfo: 't', applyInfo: { id: 9501 } }, home, signIn],
  [{ tokenInfo: 't', applyInfo: { id: 9501 } }, '/pages/info/applySelect', undefined],
  [{ ...account(2), applyInfo: { id: 9501 } }, home, undefined],
  [account(1), list, undefined],
  [account(3), list, undefined],
  [{}, '/pages/visitor/index', undefined],
  [{}, '/pages/Visitor/index', signIn],
  [{}, home, signIn],
  [{}, `${list}?openid=o`, signIn],
  [
    {},
    `${list}?typeVal=3&name=a%26b`,
    { to: '/pages/index/indexStuNew?typeVal=3&name=a%26b', replace: true },
  ],
  [
    {},
    `${list}?typeVal=3&school_id=1`,
    { to: '/pages/index/indexStuNew?typeVal=3&school_id=1', replace: true },
  ],
])('with %o, %s is answered by %o', async (stored, address, answer) => {
  await openApp()
  put(stored)
  expect(await guard(parseAddress(address))).toEqual(answer)
})

test.each([
  [0, signIn],
  ['0', signIn],
  ['', signIn],
  [1, { to: home }],
  [null, { to: home }],
  [undefined, { to: home }],
])('a link from WeChat whose binding is %o', async (is_wx, answer) => {
  await openApp()
  school.next('/api/Auth/is_wx', { data: { is_wx, is_menu: 1 } })
  expect(await guard(parseAddress(`${list}?openid=o&school_id=5&type=2&typeVal=3`))).toEqual(answer)
  expect(school.sent('/api/Auth/is_wx')[0]!.params).toEqual({ openid: 'o', school_id: '5', type: '2' })
  expect(storage.get('openid')).toBe('o')
  expect(storage.get('obj')).toEqual({ school_id: '5', menu_id: '', is_menu: 1, type: '2' })
})
