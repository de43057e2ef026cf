import { expect, test } from 'vitest'
import { arrive, choose, openApp, reload, school, sees, seesNot, settled, tap, type } from '../support/app'
import { photo, pick } from '../support/files'
import { head, principal, teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

async function check(item: string) {
  await choose('请选择考核项', item)
  await choose('学年', '2025-2026学年')
  await choose('学期', '第二学期')
  await choose('请选择检查情况', '需改进')
  await tap('减少评分')
  pick(photo('a.png'))
  await tap('添加图片上传')
  await type('请输入检查说明', '走廊 50% & "积水"')
  await settled()
}
const files = '/api/everydayData/save'
async function send() {
  await tap('确认提交')
  await arrive('/pages/examine/class')
}

test.each<[string, Form]>([
  [
    'a class',
    {
      as: teacher,
      address: '/pages/examine/addClass',
      async fill() {
        await choose('请选择年级', '二年级')
        await choose('请选择班级', '二年级1班')
        await check('教室卫生')
      },
      send,
      files,
    },
  ],
  [
    'a colleague, in whose place another one of the department can be chosen',
    {
      as: principal,
      address: '/pages/examine/teacher',
      async fill() {
        await tap('部门')
        for (const parent of ['羽桥实验学校', '教务处']) await tap(`进入${parent}`)
        await tap('语文组')
        await tap('确认')
        await seesNot('确认')
        await choose('请选择教职工', '叶轻舟')
        await check('值班履职')
      },
      async send() {
        await choose('教职工', '叶望舒')
        await send()
      },
      files,
    },
  ],
])('the check of %s comes back as it was left', (_, form) => sentAfterReload(form))

test('a class teacher who was still being asked for is asked for again, once', async () => {
  const asked = '/api/teacherInfo/getClassTeacherName'
  await openApp('/pages/examine/addClass', { as: teacher })
  const first = school.hold(asked)
  await choose('请选择班级', '一年级1班')
  await first.arrived
  for (let closed = 0; closed < 2; closed++) {
    await reload()
    await sees(school.school.staff.byPhone(head)!.name)
  }
  expect(school.sent(asked)).toHaveLength(2)
})
