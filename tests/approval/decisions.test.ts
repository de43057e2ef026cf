/*
 * Plays approvers and applicants who tap through the approval pages, and compares what the screen
 * shows with what reaches the school's service. A decision travels as one request to
 * `/work/process/example`, whose parameters the tests read back. Where a test needs an application
 * of its own, it opens the app once, files the application straight into the school and opens the
 * app again with `keep`, so that the school still has it. Answers of the service can be set
 * beforehand with `school.next` or delayed with `school.hold`, which has to happen before the tap
 * that causes the request.
 */
import { expect, it } from 'vitest'
import { asApplicant } from '../../services/school/workflow.ts'
import {
  arrive,
  choose,
  openApp,
  page,
  path,
  reload,
  school,
  screen,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { pressBack } from '@/platform/pages'
import { photo, pick } from '../support/files'
import { colleague, head, principal, teacher } from '../support/people'
import { comeBack } from '../support/phone'
import { sign } from '../support/signature'

/**
 * Holds refused requests too, in the order they were sent: after one refusal and one success there
 * are two entries, and the second is the one that went through.
 */
const decisions = () => school.sent('/work/process/example').map(({ params }) => params)
const decided = (count = 1) => waitFor(() => expect(decisions()).toHaveLength(count))

/** Files an application as somebody else. */
function file(phone: string, form: object) {
  // Goes to the workflow directly and not through a page, so the app learns of the application
  // when it next loads its list.
  const { workflow, staff } = school.school
  return workflow.start(asApplicant(staff.byPhone(phone)!), form)
}
/**
 * The description holds a percent sign, an ampersand and quotes, which have to come out on the
 * page exactly as they were entered.
 */
const leave = {
  flow_type: 15,
  type: '事假',
  time_num: 1,
  leave_start: '2027-03-05 上午',
  leave_end: '2027-03-05 下午',
  leave_desc: '50% & "事假"',
}
/**
 * Throws while the card is absent because `waitFor` tries again only after an error. With several
 * cards of the same title it takes the first.
 */
const card = (title: string) =>
  waitFor(() => {
    const found = page().queryAllByText(title)[0]?.closest('article')
    if (!found) throw new Error(`no card ${title}`)
    return found as HTMLElement
  })
/**
 * Searches within one card, since other cards in the list carry buttons with the same words. The
 * text has to match in full once the spaces around it are gone.
 */
const button = (within: HTMLElement, name: string) =>
  [...within.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name)!

it('goes from the teacher over two approvers back to the teacher', async () => {
  await openApp('', { as: head })
  const { in_id } = file(teacher, leave)

  await openApp('/pages/workflow/list', { as: head, keep: true })
  await tap(await card('叶轻舟的请假申请'))
  await arrive('/pages/workflow/index')
  await sees('50% & "事假"')
  await tap('同意')
  await type('请输入审批意见', '注意代课')
  await tap(/点击签订/)
  await sign()
  await sees('重新签名')
  await tap('下次同意时继续使用此签名')
  await tap('确认提交')
  await decided()
  const { remarks, form_data } = decisions()[0]!
  expect(remarks).toBe('注意代课')
  // The drawing is uploaded before the decision is sent, so the form carries a stored path and not
  // the picture itself. The same path is then kept with the head for the next agreement, because
  // the box for that was ticked.
  expect(form_data.sign).toMatch(/^upload\//)
  expect(school.school.staff.byPhone(head)).toMatchObject({ sign_type: 1, sign_img: form_data.sign })

  await openApp(`/pages/workflow/index?in_id=${in_id}`, { as: principal, keep: true })
  await tap('驳回')
  await type('请输入拒绝原因', '当天有公开课')
  await tap('确认提交')
  // A rejection is sent only after this question is confirmed, whereas the agreement to the same
  // kind of application above went out at once.
  await sees('您确定驳回该审批吗? 叶轻舟（请假）')
  await tap('确定')
  await decided(2)

  await openApp(`/pages/workflow/index?in_id=${in_id}`, { as: teacher, keep: true })
  await sees('当天有公开课')
  await sees('注意代课')
  // Read without waiting, which works because the two remarks before it show that the page has
  // loaded. An applicant gets no button to decide.
  expect(page().queryByText('同意')).toBeNull()
})

// The last column tells whether a question has to be confirmed before the decision is sent. The
// resignation has a form to fill in and asks nothing.
it.each([
  ['an agreement', '林青禾的教师考核申请', '同意', '同意原因', true],
  ['a rejection', '林青禾的请假申请', '驳回', '请输入拒绝原因', true],
  ['a filled form', '叶望舒的离职申请', '同意', '请输入审批意见', false],
])('keeps what was typed when %s is refused', async (_, title, decision, field, asks) => {
  await openApp('/pages/workflow/list', { as: head })
  await tap(button(await card(title), decision))
  await type(field, '材料齐全')
  // Applies to one request: the first attempt is refused and the second goes through with the text
  // that was kept, not typed again.
  school.next('/work/process/example', { refuse: '系统繁忙，请稍后再试' })
  for (const attempt of [1, 2]) {
    await tap('确认提交')
    if (asks) await tap('确定')
    await decided(attempt)
    if (attempt === 1) await sees('系统繁忙，请稍后再试')
    if (attempt === 1) await waitFor(() => screen.getByDisplayValue('材料齐全'))
  }
  const { remarks, form_data } = decisions()[1]!
  // A filled form carries the comment among its own fields, the other two beside the form.
  expect(remarks || form_data.remarks).toBe('材料齐全')
  // The list is fresh: what was decided is gone from it.
  await waitFor(() => expect(page().queryByText(title)).toBeNull())
  // Another card must show as well, otherwise a list that is empty or still loading would pass for
  // one without the decided application.
  await sees('叶望舒的离职申请' === title ? '林青禾的请假申请' : '叶望舒的离职申请')
})

it('hands over assets for the step they were chosen for and no other', async () => {
  await openApp('', { as: head })
  // A second resignation gives the head two steps of the same kind, between which the chosen
  // receivers could get mixed up.
  file(colleague, { flow_type: 3, remark: '另一位', leave_date: '2027-02-01' })
  const other = school.school.staff.byPhone(colleague)!.name
  await openApp('/pages/workflow/list', { as: head, keep: true })
  await tap(button(await card('叶望舒的离职申请'), '同意'))
  await type('请输入审批意见', '已核对')

  const openAssets = async () => {
    await tap(/点击申请资产交接清单/)
    await arrive('/pages/workflow/assetReturn')
  }
  // The asset service tells of two people at a time.
  for (const page of [1, 2]) {
    // Page 1 holds the ids 1 and 2, page 2 the ids 2 and 3, so one person comes twice. All have
    // the same name and differ in the last digit of the phone: 4 - n makes 3, 2 and 1. The one
    // picked below ends in 1 and is on page 2 alone, so the choice needs both pages.
    const data = [page, page + 1].map((n) => ({ userid: n, name: '林之远', mobile: `1380000000${4 - n}` }))
    school.next('/Velunor/get_user', { status: 200, body: { code: 1, data: { page, data } } })
  }
  await openAssets()
  await tap((await waitFor(() => page().getAllByText('请选择接收人')))[0]!)
  await tap('林之远-13800000001')
  await tap('确认')
  // Here the button belongs to the page of assets: it keeps the choice and leads back to the list.
  // The decision is sent by the button of the same name in the form further down.
  await tap('确认提交')
  await arrive('/pages/workflow/list')
  // The choice shows again, and the form still has what was typed.
  await openAssets()
  await sees('林之远-13800000001')
  await pressBack()
  await waitFor(() => page().getByDisplayValue('已核对'))

  await tap('确认提交')
  await decided()
  const handover = decisions()[0]!.form_data.assets_handover_apply
  // All three assets are sent, also those without a receiver, whose `get_userid` is empty. The
  // label of the chosen receiver travels as `property_name`.
  expect(handover).toHaveLength(3)
  expect(handover[0]).toMatchObject({ property_id: 3301, property_name: '林之远-13800000001' })
  expect(handover[1]).toMatchObject({ property_id: 3302, get_userid: '' })

  // The first one is done with once it has left the list.
  await seesNot('叶望舒的离职申请')
  // The first form has to be gone before the next one is opened, or the later tap could hit its
  // button.
  await seesNot('确认提交')
  await tap(button(await card(`${other}的离职申请`), '同意'))
  await sees(/点击申请资产交接清单/)
  await tap('确认提交')
  await decided(2)
  // Nothing was chosen for this step, so its list is empty and holds none of the first step's
  // receivers.
  expect(decisions()[1]!.form_data.assets_handover_apply).toEqual([])
})

it('keeps the receivers of assets for their step while another one is opened and the app is closed', async () => {
  await openApp('', { as: head })
  file(colleague, { flow_type: 3, remark: '另一位', leave_date: '2027-02-01' })
  const other = school.school.staff.byPhone(colleague)!.name
  await openApp('/pages/workflow/list', { as: head, keep: true })
  const agree = async (name: string) => tap(button(await card(`${name}的离职申请`), '同意'))
  await agree('叶望舒')
  await tap(/点击申请资产交接清单/)
  const rows = () => waitFor(() => page().getAllByText('请选择接收人'))
  await tap((await rows())[1]!)
  await tap(/^林之远/)
  await tap('确认')
  // The reload comes before the choice is confirmed, so the choice must already be stored by then
  // and not just held by the page.
  await reload()
  await sees(/^林之远/)
  await tap('确认提交')
  await arrive('/pages/workflow/list')

  await agree(other)
  await tap(/点击申请资产交接清单/)
  // Waiting for the rows first gives the check after it a meaning: a list that has not loaded
  // shows no receiver either.
  await rows()
  await seesNot(/^林之远/)
  await pressBack()

  // Clearing the session and opening the app again stands for closing it. The receivers have to
  // come from storage that outlives the session.
  sessionStorage.clear()
  await openApp('/pages/workflow/list', { keep: true })
  await agree('叶望舒')
  await type('请输入审批意见', '已核对')
  await tap('确认提交')
  await decided()
  // The page of assets was not opened again after the restart. The receiver still belongs to the
  // second of the three assets, the row that was tapped, and the other two have none.
  expect(decisions()[0]!.form_data.assets_handover_apply).toMatchObject([
    { get_userid: '' },
    { property_name: expect.stringMatching(/^林之远/) },
    { get_userid: '' },
  ])
})

it('sends no form whose assets could not be loaded, and shows none as if there were none', async () => {
  await openApp('/pages/workflow/list', { as: head })
  const field = '/work/process/field'
  const refusal = { refuse: '资产系统维护中' }
  // Three refusals last through opening the form, trying to submit it and tapping the list of
  // assets. The load after them, started by the retry, succeeds.
  for (let call = 0; call < 3; call++) school.next(field, refusal)
  await tap(button(await card('叶望舒的离职申请'), '同意'))
  await type('请输入审批意见', '已核对')
  await sees('资产系统维护中')
  await tap('确认提交')
  // While the assets are unknown the form must not go out, since a list without them would read as
  // if the person had none.
  expect(decisions()).toEqual([])
  await tap(/点击核对资产清单/)
  await waitFor(() => expect(school.sent(field)).toHaveLength(3))
  expect(path()).toBe('/pages/workflow/list')

  await tap('加载失败，点击重试')
  await seesNot('加载失败，点击重试')
  await tap('确认提交')
  await decided()
})

it('offers no second decision when the user comes back to the list', async () => {
  await openApp('/pages/workflow/list', { as: head })
  await type('搜索姓名/审批名称', '林青禾')
  await seesNot('叶望舒的离职申请')
  await tap(await card('林青禾的请假申请'))
  await arrive('/pages/workflow/index')
  await tap('驳回')
  // No reason was typed: a rejection may go without one.
  await tap('确认提交')
  await tap('确定')
  await decided()
  await pressBack()
  await arrive('/pages/workflow/list')
  await waitFor(() => expect(page().queryByText('林青禾的请假申请')).toBeNull())
  await sees('林青禾的教师考核申请')
  // Coming back loads the list from its first page and keeps the search, so the user finds the
  // same selection without the decided card.
  expect(school.sent('/work/process/my_list').at(-1)!.params).toMatchObject({
    page: '1',
    teacher_name: '林青禾',
  })
})

it.each(['驳回', '同意'])(
  'brings back what was entered when the question after "%s" is answered with no',
  async (decision) => {
    await openApp('/pages/workflow/list', { as: head })
    await tap(button(await card('林青禾的教师考核申请'), decision))
    // The fields for both decisions end in the same word, so one pattern fits either case.
    await type(/原因$/, '材料不全')
    for (const answer of ['取消', '确定']) {
      await tap('确认提交')
      await sees(/^(您确定|当前流程)/)
      await tap(answer)
      // After a no the form has to return with its text, because the second round confirms without
      // typing anything.
      if (answer === '取消') await waitFor(() => screen.getByDisplayValue('材料不全'))
    }
    await decided()
    // Comparing with a list of one also proves that the answer no sent nothing.
    expect(decisions()).toMatchObject([{ state: decision === '同意' ? 1 : 2, remarks: '材料不全' }])
  },
)

it('asks no more for a decision that has been made meanwhile', async () => {
  await openApp('/pages/workflow/list', { as: head })
  await tap(await card('林青禾的请假申请'))
  await arrive('/pages/workflow/index')
  await tap('驳回')
  await type('请输入拒绝原因', '当天有考试')
  const { workflow, staff } = school.school
  const { user_id } = staff.byPhone(head)!
  const { log_id } = workflow.waitingFor(user_id).find(({ title }) => title === '林青禾的请假申请')!
  // Decides behind the app's back, as from another device. The open page can't know of it until
  // `comeBack` makes it look again.
  workflow.decide(log_id, user_id, { state: 2, remarks: '改期' })
  comeBack()
  await sees('已驳回')
  // The form closes although a reason had been typed, since there is nothing left to decide.
  await seesNot('审批驳回操作')
  expect(page().queryByText('同意')).toBeNull()
})

it.each(['in the list', 'on its page'])(
  'shows that a colleague has decided an application once that is refused %s',
  async (place) => {
    const title = '林青禾的请假申请'
    await openApp('/pages/workflow/list', { as: head })
    const found = await card(title)
    if (place === 'in the list') await tap(button(found, '驳回'))
    else {
      await tap(found)
      await arrive('/pages/workflow/index')
      await tap('驳回')
    }
    const { workflow, staff } = school.school
    const { user_id } = staff.byPhone(head)!
    const { log_id } = workflow.waitingFor(user_id).find((one) => one.title === title)!
    // Nothing tells the app of this decision, so the form stays open and the refusal of its own
    // request is what brings the news.
    workflow.decide(log_id, user_id, { state: 2, remarks: '改期' })
    await tap('确认提交')
    await tap('确定')
    await sees('该审批已处理，请勿重复操作')
    await seesNot('审批驳回操作')
    // In the list the card disappears. On its own page the application stays and shows the
    // colleague's remark in place of the buttons.
    if (place === 'in the list') return seesNot(title)
    await sees('改期')
    await seesNot('同意')
  },
)

it('leaves the other cards where they are when one is decided in the list', async () => {
  await openApp('/pages/workflow/list', { as: head })
  // Another card was opened before.
  await tap(button(await card('叶望舒的离职申请'), '驳回'))
  await sees('叶望舒（离职）')
  // This reason belongs to a card that is then left undecided. The rejection of the other card
  // below must go out with empty `remarks`, so nothing may carry over between the two.
  await type('请输入拒绝原因', '材料不全')
  await pressBack()
  await seesNot('审批驳回操作')
  await tap(button(await card('林青禾的外出申请'), '驳回'))
  await sees('林青禾（外出）')
  // Holds back the new list, so that the checks up to `release` see what the app does by itself:
  // the decided card goes at once and its neighbour stays. After the release the same must be true
  // of the loaded list.
  const list = school.hold('/work/process/my_list')
  await tap('确认提交')
  await tap('确定')
  await list.arrived
  expect(decisions()).toMatchObject([{ state: 2, remarks: '' }])
  await seesNot('林青禾的外出申请')
  await sees('叶望舒的离职申请')
  list.release()
  await seesNot('加载中')
  await sees('叶望舒的离职申请')
})

it('opens no list of types over a rejection that has been begun meanwhile', async () => {
  await openApp('/pages/workflow/list', { as: head })
  // The card is looked up before the list of types opens, and the element is used again once that
  // list has been cancelled.
  const leave = await card('林青禾的请假申请')
  const types = school.hold('/work/oaFormSchoolType/list')
  await tap('类型')
  await types.arrived
  await sees('请选择表单类型')
  await tap('取消')
  await tap(button(leave, '驳回'))
  await type('请输入拒绝原因', '当天有考试')
  // The answer arrives when its list has long been cancelled and a rejection is being written. It
  // must not open the list over the form.
  types.release()
  await settled()
  await seesNot('请选择表单类型')
  await pressBack()

  // Choosing a type must still work after the cancelled attempt; here it leaves no application to
  // show.
  await choose('类型', '招聘')
  await sees('暂无审批')
})

it('sends the signature of last time by its stored path, also when it was let go and taken up again', async () => {
  await openApp('/pages/workflow/list', { as: head })
  Object.assign(school.school.staff.byPhone(head)!, { sign_img: 'upload/kept.png', sign_type: 1 })
  await tap(button(await card('林青禾的请假申请'), '同意'))
  await sees('重新签名')
  // The box starts ticked because of `sign_type` 1, so the first tap clears it and the second
  // ticks it again. Letting go must not lose the kept signature.
  for (const on of [false, true]) {
    await tap('下次同意时继续使用此签名')
    await waitFor(() => screen.getByRole('checkbox', { checked: on }))
  }
  await tap('确认提交')
  await decided()
  expect(decisions()[0]!.form_data.sign).toBe('upload/kept.png')
  // A kept signature is already stored, so it is not uploaded a second time.
  expect(school.sent('/system/uploadImage')).toEqual([])
})

it('files an agreement with the signature drawn in it, once the picture could be stored', async () => {
  await openApp('', { as: teacher })
  const { workflow, staff } = school.school
  const form = { flow_type: 3, remark: '继续深造', leave_date: '2027-02-01' }
  const agree = { state: 1, form_data: { sign: 'a.png' } }
  // Two agreements take the resignation past its approvers, up to the step where the applicant
  // hands in papers.
  workflow.example(asApplicant(staff.byPhone(teacher)!), form, 1, agree, agree)

  await openApp('/pages/workflow/list', { as: teacher, keep: true })
  await tap('提交资料')
  pick(photo('papers.png'))
  await tap('点击上传')
  await tap('点击签订保密协议')
  await tap('点击签名')
  await sign()
  await waitFor(() => screen.getByAltText('已签名'))
  await tap('确定提交')
  await sees('已签名')
  // The photo must be through before the refusal is set. Set earlier, the refusal would hit the
  // photo and not the signature, which is uploaded on submitting.
  await waitFor(() => expect(school.sent('/system/uploadImage')).toHaveLength(1))
  school.next('/system/uploadImage', { refuse: '图片上传失败，请重试' })
  await tap('确认提交')
  await sees('图片上传失败，请重试')
  expect(decisions()).toEqual([])
  // The drawing stays after the failed upload, so submitting again is enough.
  await sees('已签名')
  await tap('确认提交')
  await decided()
  const stored = expect.stringMatching(/^upload\//)
  expect(decisions()[0]!.form_data).toMatchObject({ secrecy: stored, handover_img: stored })
  await seesNot('提交资料')
})

it('files the name of a choice, not its id', async () => {
  await openApp('', { as: head })
  const { workflow, staff } = school.school
  const { form } = workflow.instances.find(({ flow_type }) => flow_type === 1)!
  // Copies the form of an existing application of this type and gives it another id, under an
  // applicant made up on the spot.
  workflow.start({ user_id: 9600, name: '白露', phone: '13900009600' }, { ...form, id: 9600 })
  await openApp('/pages/workflow/list', { as: staff.personnelOfficer!.phone, keep: true })
  await tap(button(await card('白露的入职登记申请'), '同意'))
  await tap('请选择实习期')
  await tap('6')
  await tap('确认')
  await tap('确认提交')
  await decided()
  expect(decisions()[0]!.form_data.trial).toBe('6')
})

it('goes on to the approver named, with copies for those chosen', async () => {
  await openApp('/pages/workflow/list', { as: head })
  await tap(await card('林青禾的教师考核申请'))
  await tap('抄送人')
  await tap('搜索')
  // The first name is tapped twice, once to choose and once to drop it. One person remains, which
  // the count below and `copy_user` at the end confirm.
  for (const name of ['江晚晴', '叶轻舟', '江晚晴']) {
    await type('输入关键词搜索', name)
    await tap(await waitFor(() => screen.getByRole('checkbox', { name: new RegExp(name) })))
  }
  await tap('确认')
  // More than one button has this text, so the search is limited to the popup that shows the
  // count.
  const chosen = (await sees('已选择：1')).closest<HTMLElement>('.van-popup')!
  await tap(button(chosen, '确认'))
  comeBack()
  // The second request proves that coming back loaded the page anew. The chosen copies have to
  // survive this and the full reload after it.
  await expect.poll(() => school.sent('/work/process/index').length).toBe(2)
  await reload()
  // Whoever changes their mind agrees without the reason of the rejection.
  await tap('驳回')
  await type('请输入拒绝原因', '材料不全')
  await pressBack()
  await seesNot('审批驳回操作')
  await tap('同意')
  await tap('选择')
  await type('请输入姓名', '江晚晴')
  await tap(await waitFor(() => screen.getByRole('checkbox', { name: /江晚晴/ })))
  await tap('确认')
  await tap('确认提交')
  await sees('您确定同意该审批吗? 林青禾（教师考核）')
  await tap('确定')
  await decided()
  const id = (phone: string) => school.school.staff.byPhone(phone)!.user_id
  expect(decisions()[0]).toMatchObject({ state: 1, copy_user: [id(teacher)], optional_user: [id(principal)] })
  // The reason typed for the abandoned rejection must not be sent along with the agreement.
  expect(decisions()[0]).not.toHaveProperty('remarks')
})
