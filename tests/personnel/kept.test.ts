import { expect, it } from 'vitest'
import { openPage } from '@/platform/pages'
import { arrive, choose, fireEvent, page, school, sees, settled, tap, type, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { head, principal, teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'

const start = '/work/teacherExam/start'
const leaving = '/system/dept/updateTeacherType'
async function submit() {
  await tap('确认提交')
  await tap('确定')
}
const forms: Record<string, Form> = {
  resignation: {
    as: teacher,
    address: '/pages/entry/quit',
    async fill() {
      await type('请输入手机号', '13700000000')
      await tap('是')
      await choose('公寓类型', '宿舍居住')
      await choose('离职时间', '23日')
      await type('请输入离职原因', '随家人迁居\n50% & "外地"')
    },
    async send() {
      await submit()
      await arrive('/pages/workflow/list')
    },
    files: start,
  },
  confirmation: {
    as: '13900000111',
    address: '/pages/entry/regular',
    async fill() {
      await type('请输入手机号', '13700000000')
      await choose('转正时间', '23日')
      await type('请输入转正原因', '已能独立带班')
    },
    async send() {
      await submit()
      await arrive('/pages/workflow/list')
    },
    files: start,
  },
  'another post': {
    as: head,
    address: '/pages/post/postChange?item={"id":1,"name":"林青禾"}',
    async fill() {
      await choose('变动后部门', '数学组')
      await choose('变动后岗位类型', '数学教师')
      await type('请输入变动原因', '数学组缺人')
    },
    async send() {
      await tap('确认提交')
      await waitFor(() => expect(school.sent(start)).toHaveLength(1))
    },
    files: start,
  },
  recruitment: {
    as: head,
    address: '/pages/recruit/apply?current=1',
    async fill() {
      await tap('发起提交')
      await tap('招聘岗位')
      await type('请输入搜索内容', '厨')
      await settled()
      await tap('厨师')
      await tap('确认')
      await type('请输入招聘人数', '2')
      await type('请输入招聘描述', '会做素菜')
      await type('请输入备注', '九月到岗')
    },
    async send() {
      await submit()
      await sees('发起人')
    },
    files: start,
  },
  renewal: {
    as: teacher,
    address: '/pages/entry/signature',
    async fill() {
      await choose('应聘岗位', '数学教师')
      await choose('民族', '回族')
      await type(/请输入家庭成员姓名/, '叶小满')
      await tap(/^删除certificate-2/)
      pick(photo('page.png'))
      await tap('点击上传教师资格证')
      await sees('删除page.png')
      await settled()
    },
    async send() {
      await tap('确认提交')
      await arrive('/pages/workflow/index')
    },
    files: start,
  },
  'how somebody leaves': {
    as: principal,
    address: '/pages/dept/deptList',
    async fill() {
      await openPage('/pages/dept/info', { id: school.school.staff.all.find(({ state }) => state === 2)!.id })
      await type('请输入离职原因', '随家人迁居')
      await tap(page().getAllByRole('radio')[1]!)
      await choose('离职日期:', '23日')
      await tap('保存信息')
      await sees('保存成功')
      // What was saved on this visit can still be taken back.
      await type('请输入离职原因', '')
    },
    async send() {
      await tap('保存信息')
      await waitFor(() => expect(school.sent(leaving)).toHaveLength(2))
    },
    files: leaving,
  },
  'a rejected report of work': {
    as: teacher,
    address: '/pages/workflow/resubmitWorkLoad?id=19014&type=1',
    async fill() {
      const [first] = await waitFor(() => page().getAllByPlaceholderText('0'))
      fireEvent.input(first!, { target: { value: '2.5' } })
      await tap('新增备注')
      await type('请填写备注名称', '代课 50% & "晚自习"')
    },
    async send() {
      await tap('确认提交')
      await arrive('/pages/report/reportList')
    },
    files: '/api/teacherWorkData/update',
  },
}

it.each(Object.entries(forms))('goes out the same after the phone has closed its page: %s', (_, form) =>
  sentAfterReload(form),
)
