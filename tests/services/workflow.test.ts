// @vitest-environment node
import { expect, test } from 'vitest'
import { createSchool } from '../../services/index.ts'

function people(school: ReturnType<typeof createSchool>) {
  const call = async (token: string, method: string, path: string, body: Record<string, unknown> = {}) => {
    const query = method === 'GET' ? `?${new URLSearchParams(body as Record<string, string>)}` : ''
    const answer = await school.fetch(
      new Request(`http://school/services/dev${path}${query}`, {
        method,
        headers: { 'content-type': 'application/json', Authorization: `Bearer ${token}` },
        body: method === 'GET' ? undefined : JSON.stringify(body),
      }),
    )
    return answer.json()
  }
  return async (phone: string) => {
    const { data } = await call('', 'POST', '/api/Auth/login', { phone, code: '1234' })
    return {
      get: (path: string, params = {}) => call(data.access_token, 'GET', path, params),
      post: (path: string, params = {}) => call(data.access_token, 'POST', path, params),
    }
  }
}
const leave = {
  flow_type: 15,
  type: '事假',
  unit: 2,
  time_num: 1,
  leave_start: '2027-03-05 上午',
  leave_end: '2027-03-05下午',
  leave_desc: '50% & "事假"',
}

test('a leave goes from the head of the department to the principal and is agreed', async () => {
  const signIn = people(createSchool())
  const teacher = await signIn('13800000005')
  const head = await signIn('13800000001')
  const principal = await signIn('13800000002')
  const { in_id } = (await teacher.post('/work/teacherExam/start', leave)).data

  const state = async () => (await teacher.get('/api/teacherLeave/index')).data.items[0]
  expect(await state()).toMatchObject({ in_id, approval_status: 2, leave_end: '2027-03-05 18:00:00' })
  const [card] = (await head.get('/work/process/my_list')).data.items
  expect(card).toMatchObject({ in_id, state: 0, title: '叶轻舟的请假申请' })

  const decide = { log_id: card.log_id, state: 1, remarks: '同意' }
  expect((await teacher.post('/work/process/example', decide)).message).toBe('您不是该步骤的审批人')
  expect((await head.post('/work/process/example', decide)).message).toBe('请填写签名')
  const signed = { ...decide, form_data: { sign: 'a.png' } }
  expect((await head.post('/work/process/example', signed)).success).toBe(true)
  expect((await head.post('/work/process/example', signed)).message).toBe('该审批已处理，请勿重复操作')

  const seen = (await principal.get('/work/process/index', { in_id })).data
  expect(seen.user_info).toMatchObject({ is_my: 1, state: 0, is_type: 15 })
  expect(seen.data.map((step: { state: number }) => step.state)).toEqual([5, 1, 0])
  await principal.post('/work/process/example', { log_id: seen.user_info.log_id, state: 1 })
  expect(await state()).toMatchObject({ approval_status: 3, cancel_status: 0, time_status: 1 })
})

test('nobody decides on an application of their own', async () => {
  const signIn = people(createSchool())
  const head = await signIn('13800000001')
  const { in_id } = (await head.post('/work/teacherExam/start', leave)).data
  const { data } = (await head.get('/work/process/index', { in_id })).data
  expect(data[1]).toMatchObject({ state: 1, remark: '自动审批' })
  expect(data[2].state).toBe(0)
})
