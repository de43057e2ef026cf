/*
 * Plays the claim pages through their visible texts against a simulated school, whose records and
 * received requests the tests read directly. A claim is filed with `save`, corrected or sent with
 * `update`, and then judged as the clock moves on. `school.next` sets the coming answer of one
 * address and `school.hold` keeps one back, so a test can place a refusal or a delay exactly.
 * Opening with `keep` carries on with what was there before, which the tests of reopening need.
 * Several tests change a record behind an open page to see whose values are stored in the end.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  page,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head } from '../support/people'
import { savedOver } from '../support/savedOver'

const asHead = { as: head }
const list = '/pages/insure/clamiIndex'
const claims = '/student/studentClass/claim_index'
/**
 * Percent sign, ampersand, quotes and blanks are altered by faulty encoding or escaping, so
 * finding this text unchanged covers the way to the school and back.
 */
const reason = '骨折 50% & "石膏"'
const save = '/insurance/studentClaim/save'
const update = '/insurance/studentClaim/update_move'
const types = '/insurance/claimInsuranceType/list'

/**
 * The photos are set before the tap that asks for them. Waiting for a view label for each name
 * keeps the next step from starting before all pictures are on the page.
 */
const add = async (row: string, ...names: string[]) => {
  pick(...names.map((name) => photo(name)))
  await tap(`添加${row}`)
  for (const name of names) await sees(`查看${name}`)
}
/**
 * The question either begins with 您确定 or lists what the documents must show, beginning with 须有.
 * Waiting for it comes first, because its 确定 button is tapped next.
 */
const confirm = async () => {
  await tap('确认提交')
  await sees(/^(您确定|须有)/)
  await tap('确定')
}
const studentOf = (name: string) => school.school.students.all.find((one) => one.name === name)!
/**
 * Reads the school's claims at each call, so it can be polled in `waitFor`. With several claims
 * for one student it gives the first; with none, the result is undefined despite the `!`.
 */
const claimOf = (name: string) =>
  school.school.insurance.claims().find(({ student }) => student.name === name)!

test('a claim is filed, sent, rejected, sent again with a remark and approved with all its pictures', async () => {
  await openApp(list, asHead)
  await tap('申请理赔')
  await arrive('/pages/insure/applyInsure')
  await sees('出险时间')
  // `??` goes on to the second text only if the first is absent, so this passes only when both
  // are: without a student there is neither an insurance to choose nor a form to submit.
  expect(page().queryByText('保险类型') ?? page().queryByText('确认提交')).toBeNull()
  await choose('学生姓名', '林小米')
  await sees('云朵学生平安险')
  await choose('理赔类型', '意外门诊')
  // No day is named, so the picker's own one is taken; the request below expects 2026-12-22.
  await choose('出险时间')
  await type('请输入理赔原因', reason)
  await tap('确认提交')
  await sees('诊断证明为必填')
  await add('诊断证明', 'a.png', 'b.png')
  // Of the two pictures for this document b.png remains. With c.png that makes two entries in
  // `file_list`, one for each required document.
  await tap('删除a.png')
  await add('医疗费用发票', 'c.png')
  await tap('确认提交')
  // What the documents have to show is read once more.
  await sees('须有医院盖章，盖章清晰可见,须为发票原件的照片，提交后请保留原件 林小米')
  await tap('确定')
  await arrive(list)
  await sees(reason)
  const { id_card_number, id } = studentOf('林小米')
  const { params } = school.sent(save)[0]!
  // The name of an uploaded picture is not known beforehand, so only its folder is compared.
  const image = expect.stringMatching(/^upload\//)
  expect(params).toEqual({
    ...{ student_id: id, student_id_name: '林小米', student_id_card: id_card_number },
    ...{ insurance_id: 5211, insurance_id_name: '云朵学生平安险', type_id: 5241, type_id_name: '意外门诊' },
    ...{ danger_at: '2026-12-22', content: reason },
    file_list: [
      { file_id: 5261, img: image, is_required: 1 },
      { file_id: 5262, img: image, is_required: 1 },
    ],
  })

  // Other claims in the list may have this button too. The new one is expected first, which the
  // check of 林小米's claim below confirms.
  await tap((await page().findAllByText('提交审核'))[0]!)
  await sees('说明:须有医院盖章，盖章清晰可见')
  await confirm()
  await arrive(list)
  await waitFor(() => expect(claimOf('林小米').audit_state).toBe(1))
  expect(school.sent(update)[0]!.params).toMatchObject({ is_submit: 1, submit: 1 })
  // Sending a claim that was not edited leaves the reason out, so it cannot overwrite the stored
  // one. The check after approval shows that the reason is still there.
  expect(school.sent(update)[0]!.params).not.toHaveProperty('content')

  // The school decides as time passes: at 14:40 the claim is found rejected, and ten minutes
  // later, having been sent again, approved.
  setClock('2026-12-22 14:40')
  await tap('审核拒绝')
  await sees(reason)
  await tap((await page().findAllByText('重新提交'))[0]!)
  await sees('驳回原因')
  await sees('请在备注中写明就诊医院和就诊日期')
  await type('请输入备注', '市儿童医院')
  // The remark can be typed before the documents are there, so this waits for them before the
  // claim goes out again.
  await sees('诊断证明')
  await confirm()
  await arrive(list)
  await sees('待审核理赔信息')
  setClock('2026-12-22 14:50')
  await tap('审核通过')
  await sees(reason)
  expect(claimOf('林小米')).toMatchObject({ audit_state: 2, content: reason, danger_at: '2026-12-22' })
  // Compared with the pictures of the very first request: neither the rejection nor the second
  // sending may lose or reorder them.
  expect(claimOf('林小米').files.map(({ img }) => img)).toEqual(
    params.file_list.map(({ img }: { img: string }) => img),
  )
})

test('a correction keeps the pictures until another claim type is chosen, and is not sent without one', async () => {
  await openApp(list, asHead)
  // `is_submit` is 2 as long as a claim has not been sent and 1 afterwards. Two files are needed
  // for the count below.
  const claim = school.school.insurance.claims().find((one) => one.is_submit === 2 && one.files.length === 2)!
  const address = `/pages/insure/detailInfo?id=${claim.id}&type=2&idCard=${claim.student.id_card_number}&studentName=x`
  // The only type offered is not the claim's own, so the type counts as not chosen and nothing may
  // be sent.
  school.next(types, { data: [{ id: 1, name: '别的', relevance: [] }] })
  await openApp(address, { ...asHead, keep: true })
  await sees('云朵学生平安险')
  await tap('确认提交')
  await sees('请填写理赔类型')
  expect(school.sent(update)).toEqual([])

  await openApp(address, { ...asHead, keep: true })
  await sees('诊断证明')
  await choose('理赔类型', '意外门诊')
  await confirm()
  await arrive(list)
  expect(school.sent(update)[0]!.params.file_list).toHaveLength(2)
  // A correction alone does not hand the claim in: `is_submit` is sent only by the way that
  // submits it.
  expect(school.sent(update)[0]!.params).not.toHaveProperty('is_submit')

  await openApp(address, { ...asHead, keep: true })
  await sees('诊断证明')
  // Another type asks for other documents. The pictures of the former type do not count for it, so
  // its own required one is reported missing.
  await choose('理赔类型', '住院医疗')
  await tap('确认提交')
  await sees('出院小结为必填')

  // Without an insurance to choose from, the saved one does not count either. The one request
  // counted below is the earlier correction.
  school.next('/student/studentClass/student_other_insurance', { data: [] })
  await openApp(address, { ...asHead, keep: true })
  await sees('诊断证明')
  await tap('确认提交')
  await sees('请填写保险类型')
  expect(school.sent(update)).toHaveLength(1)

  // The places of a list are no documents.
  const { insurance, type: claimType } = claim
  const company = { insurance_id: insurance.id, insurance_company_id: insurance.insurer.id }
  // The saved picture has no `file_id` and stands at place 0 of its list, while the document
  // offered below has the id 0. Matching by place would show a.png under 门诊病历.
  const saved = { id: claim.id, ...company, type_id: claimType.id, file_list: [{ img: ['a.png'] }] }
  school.next('/insurance/studentClaim/read/', { data: saved })
  school.next(types, {
    data: [{ ...claimType, relevance: [{ file_id: 0, name: '门诊病历', is_required: 0 }] }],
  })
  await openApp(address, { ...asHead, keep: true })
  await sees('门诊病历')
  expect(page().queryByLabelText('查看a.png')).toBeNull()
})

test('whoever corrects or sends a claim undoes nothing that somebody else has corrected meanwhile', async () => {
  await openApp(list, asHead)
  const { insurance } = school.school
  const [first, second] = insurance.claims().filter((one) => one.is_submit === 2 && one.files.length === 2)
  // `typeof first & object` takes undefined out of the type. `way` comes last in the address and
  // says how the claim is opened: type 2 corrects, type 3 sends.
  const open = ({ id, student }: typeof first & object, way: object) =>
    openPage('/pages/insure/detailInfo', { id, idCard: student.id_card_number, studentName: 'x', ...way })

  await open(first!, { type: 2 })
  await sees('诊断证明')
  const isOther = ({ img }: { img: string }) => img.startsWith('other')
  // `change` and `takeBack` act on the open page, while `correct` writes to the school directly,
  // as another person would. `stored` then tells both sides' values apart.
  await savedOver({
    async change() {
      await type('请输入备注', '市儿童医院')
      await add('诊断证明', 'wrong.png')
    },
    async takeBack() {
      await type('请输入备注', '')
      await tap('删除wrong.png')
    },
    correct(time) {
      // Builds on the files stored at that moment, and `time` gives each correction its own
      // picture name, so repeated ones can be told apart.
      const file_list = [...first!.files, { file_id: 5263, img: `other${time}.png` }]
      insurance.change({ id: first!.id, file_list })
    },
    // A function, because the values have to be read after each saving. Pictures whose names begin
    // with `other` belong to the other person, the rest to this page.
    stored: () => ({
      here: [first!.remark, first!.files.filter((file) => !isOther(file))],
      elsewhere: first!.files.filter(isOther),
    }),
    save: confirm,
    reads: '/insurance/studentClaim/read/',
    saves: update,
  })

  await open(second!, { type: 3, is_sumbit: 2 })
  await sees('诊断证明')
  // The page has already loaded two pictures when the school's record goes down to one with a new
  // remark. Sending must not bring back the older state.
  const file_list = second!.files.slice(1)
  insurance.change({ id: second!.id, remark: '区医院', file_list })
  await confirm()
  await arrive(list)
  // `second` is the school's own record, changed in place, so polling it shows the new state
  // without another lookup.
  await waitFor(() => expect(second!.is_submit).toBe(1))
  expect(second).toMatchObject({ remark: '区医院', files: file_list })
})

test('a claim that was sent with another type though nobody heard of it goes back to the former one', async () => {
  await openApp(list, asHead)
  const { insurance } = school.school
  const {
    id,
    student,
    type: former,
  } = insurance.claims().find((one) => one.is_submit === 2 && one.files.length === 2)!
  await openPage('/pages/insure/detailInfo', {
    id,
    idCard: student.id_card_number,
    studentName: 'x',
    type: 2,
  })
  await sees('诊断证明')
  // The school takes the request but its answer is lost. The page sees a network failure while the
  // stored type is already 住院津贴.
  school.next(update, 'lose')
  await choose(former.name, '住院津贴')
  await confirm()
  await sees('网络不太好')
  await pressBack()
  await choose('住院津贴', former.name)
  // Choosing a type drops the pictures of the one before, even when it is the former type again,
  // so each required document needs a new one.
  for (const { name } of former.relevance.filter(({ is_required }) => is_required))
    await add(name, `${name}.png`)
  await settled()
  await confirm()
  await arrive(list)
  // The second request must name the former type although the page was opened with it. Left out as
  // unchanged, it would leave 住院津贴 stored.
  const sent = school.sent(update).map(({ params }) => params.type_id_name)
  expect(sent).toEqual(['住院津贴', former.name])
})

test('a claim for which somebody else has chosen another type shows it before it is sent', async () => {
  await openApp(list, asHead)
  const { insurance } = school.school
  const claim = insurance.claims().find((one) => one.is_submit === 2 && one.files.length === 2)!
  const { id, student } = claim
  await openPage('/pages/insure/detailInfo', {
    id,
    idCard: student.id_card_number,
    studentName: 'x',
    type: 2,
  })
  await sees('诊断证明')
  await type('请输入备注', reason)
  // Changed behind the open page: type 5242 asks for other documents than those on the screen. The
  // first confirmation therefore sends nothing and shows the new state instead.
  insurance.change({ id, type_id: 5242, file_list: [{ file_id: 5264, img: 'school/report.png' }] })
  await confirm()
  await sees('理赔信息已变化，请确认后再提交')
  await sees('出院小结')
  expect(school.sent(update)).toEqual([])
  await confirm()
  await arrive(list)
  // The second confirmation joins both people's work: type and picture from the school, the remark
  // from this page.
  expect(school.sent(update)[0]!.params).toMatchObject({
    type_id: 5242,
    type_id_name: '住院医疗',
    remark: reason,
    file_list: [{ file_id: 5264, img: 'school/report.png', is_required: 1 }],
  })
})

test('another insurer has other claim types; another student begins with an empty form', async () => {
  await openApp('/pages/insure/applyInsure?class_id=401', asHead)
  // Typed before a student is chosen. Choosing the first one keeps it, whereas changing to another
  // student later empties the form.
  await type('请输入备注', reason)
  await choose('出险时间')
  await choose('学生姓名', '林小米')
  expect(page().getByDisplayValue(reason)).toBeTruthy()
  await sees('云朵学生平安险')
  await choose('理赔类型', '意外门诊')
  await sees('诊断证明')
  // Two insurers may number their types alike.
  school.next(types, { data: [{ id: 5241, name: '校园意外', relevance: [] }] })
  await choose('保险类型', '小伞校园意外险')
  await seesNot('诊断证明')
  await sees('请选择理赔类型')
  await choose('保险类型', '云朵学生平安险')
  await choose('理赔类型', '住院津贴')
  await type('请输入理赔原因', reason)
  // When the types of the new insurance fail to load, 住院津贴 of the former one must be gone rather
  // than stay submittable.
  school.next(types, { refuse: '系统繁忙' })
  await choose('保险类型', '小伞校园意外险')
  await sees('系统繁忙')
  await tap('确认提交')
  await sees('请填写理赔类型')
  // The date does not depend on the insurance, so the one chosen at the beginning still counts.
  await seesNot('请填写出险时间')
  expect(page().queryByText('住院津贴')).toBeNull()
  await tap('加载失败，点击重试')
  await seesNot('选择保险类型')
  await choose('理赔类型', '骨折补贴')
  await seesNot('选择理赔类型')
  await choose('学生姓名', '沈南星')
  await seesNot('骨折补贴')
  await tap('确认提交')
  await sees('请选择保险类型')
  await sees('请填写理赔原因')
  await sees('请填写出险时间')
  expect(page().queryByDisplayValue(reason)).toBeNull()
  expect(school.sent(save)).toEqual([])
})

test('the list keeps class and tab; a claim that cannot be deleted stays offered', async () => {
  await openApp(list, asHead)
  await tap('审核通过')
  await sees('审核时间')
  await openApp(list, { ...asHead, keep: true })
  await sees('审核通过理赔信息')
  // Both answers are held back to see the time between: the old class's claims are gone and the
  // four counts show `--`, not the former numbers.
  const late = [school.hold(claims), school.hold('/student/studentClass/claim_num')]
  await choose('选择班级', '二年级1班')
  await seesNot('审核时间')
  expect(page().getAllByText('--')).toHaveLength(4)
  for (const answer of late) answer.release()
  await sees('待提交理赔信息')
  // Changing the class also returns to the first tab, hence `is_submit` 2 and page 1.
  expect(school.sent(claims).at(-1)!.params).toMatchObject({
    ...{ is_type: '1', school_id: '86', class_id: '403', page: '1', pageSize: '5', is_submit: '2' },
  })
  const remove = '/insurance/studentClaim/delete'
  // The explanation stands in `data` while `message` is empty, and it still has to reach the
  // screen.
  school.next(remove, { body: { code: 500, success: false, message: '', data: '删除失败' } })
  await tap('删除理赔')
  await sees(/^您确定要删除该学生的理赔信息吗\? .+（.+）$/)
  await tap('确定')
  await sees('删除失败')
  await waitFor(() => expect(school.sent(remove)).toHaveLength(1))
  // The question stays open after the refusal, so the same button tries again. The prepared
  // refusal held for one request only, and this one succeeds.
  await tap('确定')
  await sees('暂无列表数据')

  await openApp(list, { ...asHead, keep: true })
  await sees('二年级1班')
  await sees('暂无列表数据')
  await choose('选择班级', '一年级1班')
  const [button] = await page().findAllByText('删除理赔')
  const { id, created_at } = school.school.insurance.claims().find((one) => one.is_submit === 2)!
  // The claim is sent elsewhere after the list was loaded, so its delete button is out of date.
  // The school refuses, and closing the question must bring a list without it.
  school.school.insurance.change({ id, is_submit: 1 })
  await tap(button!)
  await tap('确定')
  await sees('该理赔已提交，不能删除')
  await tap('取消')
  await seesNot(created_at)
})

test('families claim without an account, each time for the student whom they name', async () => {
  await openApp('/pages/stuInsure/info')
  // The default number is looked up only when none is given, which is why a name unknown to the
  // school needs its own. A blank is typed after the sixth digit, as people group it.
  const search = async (name: string, card = studentOf(name).id_card_number) => {
    await type('请输入学生姓名搜索', name)
    await type('请输入学生身份证号搜索', `${card.slice(0, 6)} ${card.slice(6)}`)
    await tap('搜索')
  }
  await search('田小豆')
  await choose('保险类型', '云朵学生平安险')
  await choose('理赔类型', '意外门诊')
  await add('诊断证明', 'a.png')
  await search('无此人', '1')
  await sees('未找到该学生，请核对姓名和身份证号')
  await seesNot('确认提交')

  await search('林小米')
  await sees('请选择保险类型')
  // a.png was added for 田小豆 and must not reach the claim of the next student.
  expect(page().queryByText('诊断证明')).toBeNull()
  await choose('保险类型', '云朵学生平安险')
  await choose('理赔类型', '意外门诊')
  await add('诊断证明', 'b.png')
  await add('医疗费用发票', 'c.png')
  // Taking the last picture away makes the document count as missing again.
  await tap('删除c.png')
  await tap('确认提交')
  await sees('医疗费用发票为必填')
  await add('医疗费用发票', 'd.png')
  await confirm()
  await seesNot('确认提交')
  // A family's claim is stored but not yet sent: `is_submit` 2, with no decision made.
  expect(claimOf('林小米')).toMatchObject({
    is_submit: 2,
    audit_state: 0,
    files: [{ file_id: 5261 }, { file_id: 5262 }],
  })
})
