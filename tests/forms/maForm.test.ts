/*
 * Drives the form component by tapping and typing in the running app, then compares what
 * submitForm gives or what the shared record holds. Fields are described as the service sends
 * them, and the school's answers are queued with next or delayed with hold. Many tests open an
 * empty form first and call init later, so that the answers are in place before the fields ask for
 * their options.
 */
import { describe, expect, it } from 'vitest'
import { uploadDrawn } from '@/components/ma-form/uploadDrawn'
import { pressBack } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { options } from '../../services/school/forms.ts'
import {
  arrive,
  choose,
  isVisible,
  put,
  school,
  screen,
  sees,
  seesNot,
  settled,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { sign } from '../support/signature'
import { field, openForms } from './openForm'

/**
 * The code serves as the label too, so the button for diploma reads 点击上传diploma.
 */
const upload = (code: string, max_num = 3) => field(code, code, 'upload', { max_num })
/**
 * The stored name is not known beforehand, so only its shape is compared.
 */
const stored = expect.stringMatching(/^upload\/\S+\.png$/)

it('every kind of field can be filled, submitted, changed and submitted again', async () => {
  const fields = [
    field('name', '姓名'),
    field('nation', '民族', 'select', { select_data: options('汉族', '回族') }),
    field('subjects', '任教学科', 'multiple', { path_url: '/sso-student#/basics/examSubject/getList' }),
    field('dept', '部门', 'tree-select', {
      select_data: [{ id: 1, name: '学校', children: [{ id: 12, name: '初中部' }] }],
    }),
    field('place', '籍贯', 'city-linkage'),
    field('birth_date', '出生日期', 'date'),
    field('age', '年龄'),
    field('sex', '性别', 'radio', { select_data: options('男', '女') }),
    field('hobby', '特长', 'checkbox', { select_data: options('阅读', '书法', '篮球') }),
    field('address', '住址', 'textarea', { title: '现住址', placeholder: '' }),
    field('photo', '照片', 'upload'),
    field('phone', '手机号', 'input', { is_mobile_disabled: 1 }),
    field('post', '岗位', 'select', { is_mobile_disabled: 1, select_data: options('教师') }),
    field('class_id', '班级', 'multiple', { select_data: options('一班') }),
  ]
  // The form may only look at the classes, one of which is no longer offered.
  const classes = { class_id: ['1', '7'], class_id_name: '一班/七班/' }
  // The date is given without its _name and without an age; both have to come from the form.
  const given = { birth_date: '2001-05-06', phone: '13800000001', ...classes }
  const { form } = await openForms([fields], given)
  // Opens a row, picks the choices and confirms. It then waits until no confirm button is visible,
  // because the next call would otherwise find the button of the popup that is closing.
  const choose = async (label: string, ...choices: string[]) => {
    await tap(label)
    // Some choices are found by their accessible label; the others are tapped by their text.
    for (const choice of choices) await tap(screen.queryByLabelText(choice) ?? choice)
    await tap('确认')
    await waitFor(() => expect(screen.queryAllByText('确认').filter(isVisible)).toHaveLength(0))
  }

  await type('请输入姓名', '林之远')
  await choose('民族', '回族')
  // The order of tapping is kept: 数学 before 语文 gives 52 before 51, and each name is followed by a
  // slash.
  await choose('任教学科', '数学', '语文')
  await choose('部门', '进入学校', '初中部')
  // Confirming with just the first column chosen takes the first entry of the columns after it,
  // hence 北京城区 and 东城区.
  await choose('籍贯', '北京市')
  // Confirming the date unchanged still fills in its _name and works out the age.
  await choose('出生日期')
  await tap('女')
  await tap('阅读')
  await tap('篮球')
  await type('请输入现住址', '青石路 5 号')
  // The photo has to be ready before the tap that asks for a file.
  pick(photo('me.png'))
  await tap('点击上传照片')
  // The field is disabled, so the tap chooses nothing and the result has no post.
  await tap('岗位')
  // Confirming without a change must not drop class 7, although it is missing from the options.
  await choose('班级')
  const first = await form.submitForm()
  // A select gives an id with its _name, a radio here gives the id alone, and a checkbox gives the
  // names themselves.
  expect(first).toEqual({
    name: '林之远',
    nation: 2,
    nation_name: '回族',
    subjects: [52, 51],
    subjects_name: '数学/语文/',
    dept: 12,
    dept_name: '初中部',
    place: [110000, 110100, 110101],
    place_name: '北京市/北京城区/东城区',
    birth_date: '2001-05-06',
    birth_date_name: '2001-05-06',
    age: String(new Date().getFullYear() - 2001),
    sex: 2,
    hobby: ['阅读', '篮球'],
    address: '青石路 5 号',
    photo: stored,
    phone: '13800000001',
    ...classes,
  })

  await type('请输入姓名', '林远')
  await choose('民族', '汉族')
  // Tapping both subjects a second time takes them out again, which leaves an empty list and an
  // empty name.
  await choose('任教学科', '数学', '语文')
  await tap('阅读')
  await type('请输入年龄', '24')
  // The date is confirmed as it was, so the age typed by hand stays at 24.
  await choose('出生日期')
  const second = await form.submitForm()
  expect(second).toEqual({
    ...first,
    name: '林远',
    nation: 1,
    nation_name: '汉族',
    subjects: [],
    subjects_name: '',
    age: '24',
    hobby: ['篮球'],
  })
  // A new year does replace the typed age, while month and day stay as they were.
  await choose('出生日期', '2003年')
  expect(await form.submitForm()).toEqual({
    ...second,
    birth_date: '2003-05-06',
    birth_date_name: '2003-05-06',
    age: String(new Date().getFullYear() - 2003),
  })
})

describe('pictures', () => {
  // The forms share one record, so each of them answers for all fields, including those that
  // another form shows.
  it('come back as stored paths from whichever form over the record is asked', async () => {
    const fields = [
      [upload('photo'), upload('card', 1)],
      [upload('diploma')],
      [field('family', '家庭成员', 'family')],
    ]
    // Where there is one picture at most, a comma belongs to its name.
    const record = { photo: 'a.png,b.png', card: 'a,b.png', family: [{ name: '林母' }] }
    // With up to three pictures a.png,b.png is read as two; with one at most a,b.png is a single
    // name.
    const { forms, values } = await openForms(fields, record)
    pick(photo('c.png'))
    await tap('点击上传diploma')
    for (const form of forms) {
      expect(await form.submitForm()).toEqual({
        photo: 'a.png,b.png',
        card: 'a,b.png',
        diploma: stored,
        family: record.family,
      })
    }
    // Unlike submitForm, this lists just the pictures of the form's own fields, so diploma is
    // absent.
    expect(forms[0]!.getImageList()).toEqual({ photo: ['a.png', 'b.png'], card: ['a,b.png'] })

    // The form stays as it was, to be changed and submitted again.
    await tap('删除a.png')
    // The picture was removed in the first form, and the second one already leaves it out.
    expect(await forms[1]!.submitForm()).toMatchObject({ photo: 'b.png' })
    // A second init over the same record must bring back neither the removed picture nor lose the
    // uploaded one.
    forms[0]!.init(fields[0]!, values)
    expect(await forms[2]!.submitForm()).toMatchObject({ photo: 'b.png', diploma: stored })
  })
})

describe('a signature', () => {
  const fields = [field('sign', '签名', 'signature')]
  const saved = { data: { sign_img: 'sign/saved.png', sign_type: 1 } }

  it('of last time is offered again, until the user draws another or wants it no more', async () => {
    // A drawing left from an earlier form, which init has to clear away.
    put({ tempFilePath: 'blob:old' })
    const { form, values } = await openForms([[]])
    school.next('/system/user/read_sign', saved)
    form.init(fields, values)
    await sees('重新签名')
    // The record holds a full address that can be shown, while the storage keeps the short path as
    // the service sent it.
    expect(values.sign).toMatch(/^http.*sign\/saved\.png$/)
    expect(storage.get('objSign')).toEqual({ sign_img: 'sign/saved.png', sign_type: 1 })
    expect(storage.get('tempFilePath')).toBeUndefined()

    await tap('重新签名')
    // Closing the pad without drawing leaves the saved signature in place.
    await tap('取消')
    expect(values.sign).toMatch(/saved\.png$/)
    await tap('重新签名')
    await sign()
    await waitFor(() => expect(values.sign).toMatch(/^blob:/))
    expect(storage.get('tempFilePath')).toBe(values.sign)

    // The box starts ticked because the saved sign_type is 1; unticking it writes 2 to both
    // storage entries and leaves the path alone.
    await tap('下次同意时继续使用此签名')
    expect(storage.get('objSign')).toEqual({ sign_img: 'sign/saved.png', sign_type: 2 })
    expect(storage.get('objSignType')).toBe(2)
  })

  it('drawn before the saved one is known stays', async () => {
    const { form, values } = await openForms([[]])
    // The answer is held back so that the user can draw before it arrives.
    const answer = school.hold('/system/user/read_sign')
    school.next('/system/user/read_sign', saved)
    form.init(fields, values)
    await tap('点击签订签名')
    await sign()
    await waitFor(() => expect(values.sign).toMatch(/^blob:/))
    answer.release()
    // This entry is written once the answer is in. Without waiting for it, the check below could
    // pass before the answer had a chance to replace the drawing.
    await waitFor(() => expect(storage.get('objSignType')).toBe(1))
    expect(values.sign).toMatch(/^blob:/)
  })
})

it('an agreement is read, signed and leaves the phone as a stored picture', async () => {
  // The script would leave a mark on window if it ran, and {sign_name} is the spot where the
  // signature is put.
  const text = '<p>甲方：学校</p><script>window.stolen = 1</script><p>乙方：{sign_name}</p>'
  const { form, values } = await openForms([[]])
  const agreement = { data: { content: text, signature: '' } }
  // It is no list of options, whatever its address answers to that question.
  school.next('/work/agreement', { refuse: '没有可选项' })
  form.init([field('secrecy', '保密协议', 'agreement', { path_url: '/work/agreement' })], values)
  await waitFor(() => expect(school.sent('/work/agreement')).toHaveLength(1))
  // The refused request for options does not hold up the form.
  expect(await form.settled()).toBe(true)
  // An agreement without content counts as not loaded: the user may try again but gets no button
  // to submit it.
  school.next('/work/agreement', { data: { content: null } })
  await tap('点击签订保密协议')
  await sees('加载失败，请重试')
  await seesNot('确定提交')
  school.next('/work/agreement', agreement)
  await tap('点击签订保密协议')
  await sees('甲方：学校')
  await tap('点击签名')
  await sign()
  // The drawing has to show up in the text before the agreement can be submitted with it.
  await waitFor(() => expect(document.querySelector('#sign_name img')).not.toBeNull())
  await tap('确定提交')
  await sees('已签名')
  expect(window).not.toHaveProperty('stolen')

  const submitted = await form.submitForm()
  // submitForm leaves a drawing as an address on the phone; uploadDrawn is the step that stores
  // it.
  expect(submitted.secrecy).toMatch(/^blob:/)
  school.next('/system/uploadImage', { refuse: '上传失败，请重试' })
  // A refused upload gives undefined and leaves the submitted values as they were, so the same
  // object can be passed again.
  expect(await uploadDrawn(submitted)).toBeUndefined()
  expect(await uploadDrawn(submitted)).toEqual({ secrecy: stored })
})

describe('options that depend on another field', () => {
  const posts = (...names: string[]) => ({ data: options(...names) })
  // A choice in post_type makes the fields named in cascader_item load anew, with {{post_type}} in
  // their address replaced by the value chosen.
  const fields = () => [
    field('post_type', '岗位类型', 'radio', {
      select_data: options('教师', '行政', '后勤'),
      cascader_item: ['post'],
    }),
    field('post', '岗位', 'radio', { path_url: '/work/posts?type={{post_type}}' }),
  ]
  // The types asked for so far, in order. They are strings, as they travel in the address.
  const asked = () => school.sent('/work/posts').map(({ params }) => params.type)

  it('load anew when the user changes it, and a choice that no longer fits goes', async () => {
    const { form, values } = await openForms([[]], { post: 2 })
    const former = school.hold('/work/all')
    school.next('/work/all', { refuse: '岗位维护中' })
    form.init([field('post', '岗位', 'radio', { path_url: '/work/all' })], {})
    await former.arrived
    // The form is given other fields while the first request is under way. With no post_type there
    // is nothing to ask for, so it settles at once, and the late refusal must not be shown.
    form.init(fields(), {})
    expect(await form.settled()).toBe(true)
    former.release()
    await settled()
    await seesNot('岗位维护中')
    values.post_type = 1
    school.next('/work/posts', posts('语文教师', '数学教师'))
    form.init(fields(), values)
    await sees('数学教师')
    expect(asked()).toEqual(['1'])
    // Ids count from 1, so post 2 is 数学教师 in the loaded list and the given value stays.
    expect(values.post).toBe(2)

    // The first answer is overtaken by a second choice.
    const slow = school.hold('/work/posts')
    // Both answers look at the type asked for, so it does not matter which of the two requests
    // takes which.
    school.next('/work/posts', ({ params }) => posts(params.type === '2' ? '会计' : '保安'))
    school.next('/work/posts', ({ params }) => posts(params.type === '2' ? '会计' : '保安'))
    await tap('行政')
    await slow.arrived
    // Nobody files the post of another type meanwhile.
    expect(values.post).toBeUndefined()
    await tap('后勤')
    await sees('保安')
    // The answer for 行政 arrives after that for 后勤 and has to be ignored, or 会计 would be offered
    // under the wrong type.
    slow.release()
    await settled()
    expect(values.post).toBeUndefined()
    await seesNot('会计')

    await tap('保安')
    // The new list also has an entry with id 1, so the choice of 保安 still fits and is kept.
    school.next('/work/posts', posts('保安', '会计'))
    await tap('行政')
    await sees('会计')
    expect(values.post).toBe(1)
  })
})

describe('options that cannot be loaded', () => {
  const refusal = { refuse: '岗位维护中' }
  const sizes = (more: object) => [field('size', '鞋码', 'select', { path_url: '/work/sizes', ...more })]

  // Each row holds what is added to the field, the record, and whether the form counts as ready
  // after the refusal. A field that is required or already filled needs its options.
  it.each([
    ['is optional and empty', {}, {}, true],
    ['is required', { is_required: 1 }, {}, false],
    ['has a value', {}, { size: 2, size_name: '38' }, false],
  ])('hold the form only where somebody needs them: the field %s', async (_, more, given, isReady) => {
    const { form, values } = await openForms([[]], given)
    school.next('/work/sizes', refusal)
    form.init(sizes(more), values)
    await sees('岗位维护中')
    expect(await form.settled()).toBe(isReady)

    school.next('/work/sizes', { data: options('36', '38') })
    // A successful second attempt takes the message away and makes the form ready in all three
    // cases.
    await tap('加载失败，点击重试')
    await seesNot('岗位维护中')
    expect(await form.settled()).toBe(true)
  })

  it('are asked for again by whoever opens the field or fills in what it depends on', async () => {
    const fields = [
      field('post_type', '岗位类型', 'radio', {
        select_data: options('教师', '行政'),
        cascader_item: ['post'],
      }),
      field('post', '岗位', 'select', { path_url: '/work/posts?type={{post_type}}' }),
    ]
    const { form, values } = await openForms([[]], { post_type: '' })
    form.init(fields, values)
    // As long as the type is empty no request is made, and the form is not held up by that.
    expect(await form.settled()).toBe(true)
    expect(school.sent('/work/posts')).toEqual([])

    school.next('/work/posts', refusal)
    await tap('教师')
    await sees('岗位维护中')
    school.next('/work/posts', refusal)
    await tap('行政')
    await waitFor(() => expect(school.sent('/work/posts')).toHaveLength(2))
    await sees('岗位维护中')
    school.next('/work/posts', { data: options('会计') })
    // Opening the field asks again with the type unchanged, which is why 2 appears twice among the
    // requests below.
    await choose('请选择岗位', '会计')
    await seesNot('岗位维护中')
    expect(school.sent('/work/posts').map(({ params }) => params.type)).toEqual(['1', '2', '2'])
    expect(values).toMatchObject({ post: 1, post_name: '会计' })

    // An entry that the form has just taken out is missed before it is sent.
    const answer = school.hold('/work/posts')
    school.next('/work/posts', refusal)
    await tap('教师')
    // Asked while the options are still loading, just after the chosen post was taken out. The
    // refusal makes this answer false; asked again, the field is optional and empty, so the form
    // is ready.
    const early = form.settled()
    answer.release()
    expect(await early).toBe(false)
    expect(await form.settled()).toBe(true)
  })
})

it.each(['radio', 'select'])(
  'an identity number fills in sex (%s), birth date and age, for identity cards only',
  async (kind) => {
    const fields = [
      field('id_card_number', '证件号码'),
      field('sex', '性别', kind, { path_url: '/work/sexes' }),
    ]
    // What the record holds beforehand, to show that a number of another kind of card overwrites
    // none of it.
    const earlier = { sex: 2, sex_name: '女', birth_date: '1988-01-02', birth_date_name: '1988-01-02' }
    const { form, values } = await openForms([[]], { card_type: 2, ...earlier })
    // The options for sex arrive after the number has been typed, and the choice must still get
    // its id and name.
    const sexes = school.hold('/work/sexes')
    school.next('/work/sexes', { data: options('男', '女') })
    form.init(fields, values)
    await type('请输入证件号码', '110101199003077774')
    expect(values).toMatchObject(earlier)
    // The kind of card may come as text or as a number.
    values.card_type = '1'
    await type('请输入证件号码', '11010119900307777')
    // Spaces are ignored. Digits 7 to 14 are the birth date, 19900307, and the seventeenth digit,
    // 7, is odd, which stands for male.
    await type('请输入证件号码', '110101 19900307 7774')
    sexes.release()
    await sees('男')
    const birth = '1990-03-07'
    expect(values).toMatchObject({ sex: 1, sex_name: '男', birth_date: birth, birth_date_name: birth })
  },
)

it('the handover page finds the assets and the choices made earlier in this step', async () => {
  const choice = [{ property_id: 1, get_userid: 5 }]
  const fields = [
    field('assets_handover_apply', '资产交接', 'assets', { select_data: [{ id: 1, name: '电脑' }] }),
  ]
  await openForms([fields])
  const link = () => tap('>>> 点击申请资产交接清单 <<<<')
  // The step whose id equals log_id is the current one, and its prop_value holds the choices made
  // earlier.
  put({
    log_id: 7,
    stepList: [{ id: 7, add_header: [{ name_code: 'assets_handover_apply', prop_value: choice }] }],
  })
  await link()
  await waitFor(() => expect(storage.get('assets_handover_apply')).toEqual(fields[0]!.select_data))
  expect(storage.get('assets_handover_applySS')).toEqual(choice)
  await arrive('/pages/workflow/assetReturn')
  await pressBack()
  // No step has the id 8 yet, so the choices of step 7 must be removed and not shown for another
  // step.
  put({ log_id: 8 })
  await link()
  await waitFor(() => expect(storage.get('assets_handover_applySS')).toBeUndefined())
  await pressBack()
  // Here the step exists but holds null for its choices; the page still has to open and ask for a
  // receiver.
  put({ stepList: [{ id: 8, add_header: [{ name_code: 'assets_handover_apply', prop_value: null }] }] })
  await link()
  await sees('请选择接收人')
})
