import { expect, test, vi } from 'vitest'
import { $api, $upload, RequestFailure } from '@/common/request'
import { keepFile } from '@/platform/files'
import { storage } from '@/platform/storage'
import { settings } from '@/settings'
import { arrive, openApp, path, school, sees, seesNot } from '../support/app'
import { photo } from '../support/files'
import { head } from '../support/people'

const form = '/pages/index/changeModal'
const network = '/pages/index/network'
const refusal = (code: number | string) => ({ code, success: false, message: '不行', data: null })
const failed = (call: Promise<unknown>) => expect(call).rejects.toBeInstanceOf(RequestFailure)

test.each([
  ['a refusal', { body: refusal('400') }, 'answers'],
  ['a refusal with status 500', { status: 500, body: refusal(500) }, 'answers'],
  ['a failure of the service', { status: 500, body: refusal(501) }, 'says so'],
  ['a service without that path', { status: 500, body: refusal(404) }, 'says so'],
  ['a page of a network that wants a sign-in', { body: '<html>' }, network],
  ['status 404', { status: 404, body: refusal(404) }, network],
  ['status 502', { status: 502, body: refusal(502) }, network],
  ['no answer', 'drop' as const, network],
])('%s', async (_, plan, outcome) => {
  await openApp(form, { as: head })
  for (let calls = 0; calls < 2; calls++) school.next('/api/teacherInfo/find', plan)
  const call = (options = {}) => $api('user.info', {}, options)
  if (outcome === 'answers') {
    expect(await call()).toMatchObject({ code: expect.any(Number), success: false, message: '不行' })
    return
  }
  await failed(call({ quiet: true }))
  await seesNot('网络异常')
  expect(path()).toBe(form)
  await failed(call())
  if (outcome === network) await arrive(network)
  else await sees('网络异常')
})

test('what a service refuses to take without a word has one all the same', async () => {
  await openApp(form, { as: head })
  school.next('/system/feedback/save', { refuse: '' })
  const answer = await $api('archivesApi.feedbackSave', { remark: '打卡页面打不开' })
  expect(answer).toMatchObject({ success: false, message: '操作失败，请稍后重试' })
})

test('a service that leaves out the data has none', async () => {
  await openApp(form, { as: head })
  school.next('/api/teacherInfo/find', { status: 200, body: { code: 200, success: true, message: '' } })
  expect(await $api('user.info')).toMatchObject({ success: true, data: null })
})

test('a refused upload is an answer; one that failed is explained and leaves the page', async () => {
  await openApp(form, { as: head })
  const send = () => $upload('/system/uploadImage', { filePath: keepFile(photo('a.png')), name: 'image' })
  school.next('/system/uploadImage', { refuse: '格式不支持' })
  expect(await send()).toMatchObject({ success: false, message: '格式不支持' })
  school.next('/system/uploadImage', { status: 500, body: refusal(500) })
  await failed(send())
  await sees('不行')
  school.next('/system/uploadImage', 'drop')
  await failed(send())
  await sees('上传失败，请检查网络后重试')
  expect(path()).toBe(form)
})

const here = location.origin
test.each([
  ['/api/options', true],
  ['/sso-asset#/options', true],
  ['https://school.example/options', true],
  [`${here}/services/dev/options`, true],
  [`${here}/services/dev/../../options`, false],
  [`${here}/services/developer/options`, false],
  ['https://school.example.evil.example/options', false],
  ['/sso-asset#.evil.example/options', false],
  ['/sso-asset#@evil.example/options', false],
])('a form may name "%s" for its options; it learns who is signed in: %s', async (url, isService) => {
  await openApp(form, { as: head })
  vi.spyOn(settings.services, 'sso-asset', 'get').mockReturnValue('https://school.example')
  const token = storage.get('tokenInfo')
  const sent: Headers[] = []
  vi.stubGlobal('fetch', async (_: string, init: RequestInit) => {
    sent.push(new Headers(init.headers))
    return Response.json(isService ? { code: 200, success: true } : refusal(1001))
  })
  expect((await $api({ url, auth: true })).success).toBe(isService)
  const names = ['Authorization', 'School-id']
  expect(sent.map((headers) => names.map((name) => headers.has(name)))).toEqual([[isService, isService]])
  // A stranger cannot end the sign-in either.
  expect(storage.get('tokenInfo')).toBe(token)
})
