import type { Stored } from '@/platform/storage'

/** Signs in at a school, and tells what that leaves in the phone's storage. */
export async function signedIn(
  phone: string,
  origin: string,
  send: (request: Request) => Promise<Response>,
): Promise<Partial<Stored>> {
  const ask = async (path: string, init: RequestInit) =>
    (await (await send(new Request(`${origin}/services/dev${path}`, init))).json()).data
  const post = (path: string, body: object) =>
    ask(path, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) })

  await post('/api/Auth/sendCode', { mobile: phone })
  const answer = await post('/api/Auth/login', { phone, code: '1234', device_id: 'test-phone', client: 1 })
  const user = await ask('/api/teacherInfo/find', {
    headers: { Authorization: `Bearer ${answer.access_token}` },
  })
  return {
    tokenInfo: answer.access_token,
    typeVals: answer.type,
    typeVal: answer.type,
    appUserId: answer.app_user_id,
    codeId: '1234',
    deviceId: 'test-phone',
    cid: 'test-phone',
    userInfo: user,
    loginTearId: user?.teacher_id,
  }
}
