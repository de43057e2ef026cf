import { test } from 'vitest'
import { arrive, choose, sees, tap, type } from '../support/app'
import { teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

async function fill() {
  const visit = { 访客姓名: '谷雨生', 访客人数: '3', 访客电话: '13712345678', 车牌号: '云A12345' }
  for (const [label, text] of Object.entries(visit)) await type(`请输入${label}`, text)
  await choose('预约时间', '31日', '16时')
  await type('请输入访问事由', '参观 50% & "书法展"')
}
const files = '/sso/safetyGuest/save'

test.each<[string, Form]>([
  [
    'a guest without an account',
    {
      address: '/pages/visitor/addVistor?teacher_name=林之远',
      async fill() {
        await type('请输入预约老师', '江晚晴')
        await type('请输入预约人电话', '13800000002')
        await fill()
      },
      async send() {
        await tap('保存')
        await arrive('/pages/visitor/index')
      },
      files,
    },
  ],
  [
    'a teacher who lets a guest in',
    {
      as: teacher,
      address: '/pages/visitor/empowerRemind',
      fill,
      async send() {
        await tap('授权')
        await sees('授权成功')
      },
      files,
    },
  ],
])('%s files the same visit when the phone has closed the page', (_, form) => sentAfterReload(form))
