/*
 * Feeds the approval page with made-up answers to see how it presents rows, steps, files and
 * failures. `open` queues one answer for the page's own request, and the tests then queue the
 * answers for whatever their taps load. An answer serves one request, so it is set right before
 * the tap that needs it. The last test turns to the older inbox and works on the school's own
 * applications.
 */
import { expect, it } from 'vitest'
import { pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import {
  arrive,
  isVisible,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head } from '../support/people'

/**
 * The id follows from the state, 39 for -1 and 42 for '2', so two steps with the same state in one
 * list would share an id. The state may be text, as the page has to cope with both.
 */
const step = (state: number | string, remark: string, add_header: object[] = []) => ({
  id: 40 + Number(state),
  types_name: `步骤${state}`,
  user_list_name: '林之远',
  user_list_phone: '',
  state,
  state_text: '',
  short_date: '',
  remark,
  add_header,
  is_my: 0,
  is_type: 15,
})

/** Opens the approval page on an instance made up for the case. */
async function open(data: object[] | null, template: object = []) {
  // The app is opened once to have a school at all. The answer is then queued, and `keep` makes
  // the second opening meet it.
  await openApp('', { as: head })
  school.next('/work/process/index', {
    data: {
      data,
      template,
      form_name: '请假',
      user_info: { name: '叶轻舟', is_my: '1', state: '0', log_id: 7 },
    },
  })
  await openApp('/pages/workflow/index?in_id=1', { as: head, keep: true })
  // Once the title shows, the queued answer has been used, and a test can queue others without
  // mixing them up.
  await sees('请假审批流程')
}

it('shows six rows, and the others on demand', async () => {
  const labels = ['一', '二', '三', '四', '五', '六', '七']
  const rows = Object.fromEntries(labels.map((label) => [label, `第${label}行`]))
  // Nine rows in all: the file, seven numbered ones and an empty list. The seventh numbered row is
  // the eighth and so lies beyond the first six.
  await open(null, { template_content: { 文件: 'plan/a,b.pdf', ...rows, 工资详情: [] } })
  await sees('暂无可审批流程')
  await seesNot('第七行')
  await tap(/点击查看更多/)
  await sees('第七行')
  // An empty list shows as no text at all, not as brackets.
  expect(page().getByText('工资详情').nextElementSibling!.textContent).toBe('')
  await tap(/点击折叠/)
  await seesNot('第七行')
  await tap('查看')
  await arrive('/pages/workflow/ifreamModal')
  // The comma is part of this path and must not split it in two.
  expect(storage.get('pdf')).toBe('plan/a,b.pdf')
})

it('shows the pictures of an application whose service leaves out their row', async () => {
  // The pictures stand beside the template, which has no row for them; the page has to add that
  // row itself.
  await open([{ ...step(1, '同意'), is_type: 31 }], { template_content: { 姓名: '白小鹿' }, img: ['a.png'] })
  expect((await sees('附件')).nextElementSibling!.querySelector('img')).not.toBeNull()
})

it('opens nothing for a step without its record, and does not call that a success', async () => {
  await open(null)
  // The answer reports success but has no record in it. The page must go by the missing record and
  // not show the message of success.
  school.next('/work/teacherExam/info', { body: { code: 200, success: true, message: '操作成功' } })
  await tap('同意')
  await sees('加载失败，请重试')
})

it('shows what the approvers said and filled in', async () => {
  const field = (alias_name: string, prop_value: string, more = {}) => ({
    name_code: alias_name,
    alias_name,
    prop_value,
    ...more,
  })
  const contract = field('合同/协议', '', { select_code: 'upload', view_button: 1, path_url: '/contract' })
  // The steps cover a remark made by the system, a rejection with a reason, a filled form and a
  // step still to come with a notice. A trial period of '3' is shown in months, and an empty
  // opinion gets a text of its own.
  await open([
    step(1, '自动审批'),
    step('2', '材料不全', [field('审批意见', '')]),
    step(5, '', [field('审批意见', ''), field('员工评价', '优秀'), field('实习期', '3'), contract]),
    step(-1, '', [{ name_code: 'attention_matter', alias_name: '注意事项', placeholder: '带好证件' }]),
  ])
  await sees('材料不全')
  await sees('驳回')
  await sees('3个月')
  await sees('无审批意见')
  await sees('带好证件')
  for (const hidden of ['自动审批', /员工评价/, '优秀']) expect(page().queryByText(hidden)).toBeNull()
  expect(page().getAllByText('------------')).toHaveLength(4)

  // The same button gets a different kind of answer each time. A plain list of pictures opens a
  // viewer over the page.
  school.next('/contract', { data: ['a.png', 'b.png'] })
  await tap('查看')
  await sees('1/2')
  await pressBack()
  // Nothing is stored yet: its text shows.
  school.next('/contract', { data: { contract_pdf: '', content: '<p>聘用合同</p>' } })
  await tap('查看')
  await sees('聘用合同')
  await pressBack()
  // Four ways of having nothing: empty fields, an empty list, a list with an empty path and null.
  // None may open an empty sheet; the user gets a message instead.
  for (const nothing of [{ contract_pdf: [], content: '' }, [], [''], null]) {
    school.next('/contract', { data: nothing })
    await tap('查看')
    await settled()
    expect([...document.querySelectorAll('.agreement')].filter(isVisible)).toEqual([])
  }
  await sees('暂无可查看的内容')
  school.next('/contract', { data: { contract_pdf: 'a.png,b.png' } })
  await tap('下载')
  await sees('下载失败，请重试')
  school.next('/contract', { data: { contract_pdf: 'a.png,b.png' } })
  await tap('查看')
  await arrive('/pages/workflow/ifreamModal')
  // Here the comma separates two files, so the text arrives as a list of two.
  expect(storage.get('pdf')).toEqual(['a.png', 'b.png'])
})

it('does not show assets that could not be loaded as an empty list', async () => {
  const assets = { name_code: 'assets_table', alias_name: '资产清单', view_button: 1, path_url: '/assets' }
  await open([step(1, '', [assets])])
  school.next('/assets', { refuse: '资产系统维护中' })
  await tap('查看')
  await sees('资产系统维护中')
  expect(path()).toBe('/pages/workflow/index')
})

it('the older inbox decides with a comment only, and waits for no former steps', async () => {
  await openApp('/pages/post/numberList', { as: head })
  const batch = school.school.workflow.instances.find(({ flow_type }) => flow_type === 27)!
  // The name holds characters with a meaning in addresses. It has to survive the search and the
  // way to the next page.
  batch.applicant = { ...batch.applicant, name: '林 & #50%' }
  await type('请输入姓名搜索', '& #50%')
  await tap('搜索')
  await sees('林 & #50%')
  // Never released: the page has to open and send the decision without the former steps.
  school.hold('/work/process/index')
  await tap(page().getAllByText('待审批')[0]!)
  await arrive('/pages/post/postChangeList')
  await sees('林 & #50%')
  await tap('确认提交')
  await sees('请填写评语')
  expect(school.sent('/work/process/example')).toEqual([])
  await type('请输入评语', '同意')
  await tap('确认提交')
  await waitFor(() => expect(path()).toBe('/pages/post/numberList'))
  await seesNot('林 & #50%')
})
