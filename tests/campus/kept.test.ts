/*
 * Fills in application forms and hands each to sentAfterReload, to check that what was entered
 * still goes out after the page was closed. The table gives an address and a way to fill for each
 * form, while the teacher, the endpoint and the usual sending are added by the test that runs it.
 * The last test files a trip itself and looks at what a reload shows afterwards.
 */
import { expect, test } from 'vitest'
import { choose, openApp, reload, school, sees, seesNot, settled, tap, type, waitFor } from '../support/app'
import { photo, pick } from '../support/files'
import { teacher } from '../support/people'
import { type Form, sentAfterReload } from '../support/reload'
import { sign } from '../support/signature'

const files = '/work/teacherExam/start'
/**
 * The percent sign, ampersand and quotes have a meaning of their own in addresses or JSON, so
 * faulty escaping on the way would change this text.
 */
const remark = '接送 50% & "评委"'

/** The form stays open after the filing, below what has been filed. */
async function submit(button = '确认提交') {
  await tap(button)
  await tap('确定')
  // Expects exactly one application so far, so submit() can run only once in a test.
  await waitFor(() => expect(school.sent(files)).toHaveLength(1))
  await sees('查看数据')
}
async function enterTrip() {
  await type('请填写始发地点', '学校东门')
  await type('请填写目的地', '体育中心')
  await choose('用车日期', '31日', '13时')
  await choose('返回时间', '31日', '16时')
  await type('请输入用车事由', remark)
}

/**
 * The shared fields may be left out here, and an entry that has its own, such as send, wins
 * because it is spread last.
 */
const forms: [string, Omit<Form, 'as' | 'files' | 'send'> & Partial<Form>][] = [
  [
    'a school car',
    {
      address: '/pages/vehicle/apply',
      async fill() {
        await choose('车辆信息', '商务车-云A·X2302')
        await choose('车辆类型', '师生活动')
        await enterTrip()
      },
    },
  ],
  [
    'two private cars',
    {
      address: '/pages/privateShare/apply',
      async fill() {
        await enterTrip()
        await type('请填写车辆类型', '小轿车')
        await tap('新增车辆')
        await type('请填写车辆类型', '面包车')
        await type('请填写其他要求', '有儿童座椅')
      },
    },
  ],
  [
    'a lecture hall',
    {
      address: '/pages/letureHall/index',
      async fill() {
        await choose('场所名称', '阶梯教室')
        await type('请输入联系电话', '13700000000')
        await choose('申请使用时间', '31日', '18时')
        await choose('预计结束时间', '31日', '20时')
        await tap('增加话筒数量')
        await choose('开启舞台主副屏幕', '否')
        await choose('开启舞台上方横屏', '否')
        await type('请输入原因', remark)
      },
    },
  ],
  [
    'a subsidy, signed once more',
    {
      address: '/pages/subsidy/index',
      async fill() {
        await choose('补贴类型', '电脑')
        await choose('申请类型', '退还申请')
        await type('请输入电脑序列号', 'SN1')
        pick(photo('a.jpg'))
        await tap('添加上传现用电脑')
        await settled()
        await type('请输入补贴说明', remark)
      },
      // This form needs a signature first and has another button. Waiting for 重新签名 makes sure that
      // the signature was taken before the form is sent.
      async send() {
        await tap('点击签名')
        await sign()
        await sees('重新签名')
        await submit('签字提交')
      },
    },
  ],
  [
    'a guest from outside',
    {
      address: '/pages/offVisitors/add',
      async fill() {
        const visit = { 访客名称: '江摄影师', 访客手机号: '13700000000', 访客单位: '远山影像' }
        // The keys double as the ends of the placeholders: 访客名称 finds the field 请输入访客名称.
        for (const [row, text] of Object.entries(visit)) await type(`请输入${row}`, text)
        await type('请输入随访人员人数', '2')
        await choose('入校时间', '31日')
        await type('请输入车牌号', '云A12345')
      },
    },
  ],
]
test.each(forms)('%s: the same application goes out when the phone has closed the page', (_, form) =>
  sentAfterReload({ as: teacher, files, send: submit, ...form }),
)

test('whoever has filed a trip sees it, and no full form, when the phone opens the page again', async () => {
  await openApp('/pages/privateShare/apply', { as: teacher })
  await enterTrip()
  await submit()
  await sees(remark)
  await reload()
  await sees(remark)
  await seesNot('确认提交')
})
