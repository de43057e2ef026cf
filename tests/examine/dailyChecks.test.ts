import { beforeEach, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  fireEvent,
  openApp,
  openPaths,
  page,
  school,
  sees,
  seesNot,
  setClock,
  tap,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, principal, teacher } from '../support/people'
import { comeBack } from '../support/phone'

const index = '/api/everydayData/index'
const save = '/api/everydayData/save'
const classTeacher = '/api/teacherInfo/getClassTeacherName'
const list = '/pages/examine/class'
const text = '走廊 50% & "积水"'

const asked = (call: string) => school.sent(call).map(({ params }) => params)
const row = (label: string) =>
  page().getByText(label, { selector: '.van-field__label *, .van-field__label' }).closest('.van-field')!
const says = (label: string, value: string) => waitFor(() => expect(row(label).textContent).toContain(value))
const rows = () => document.querySelectorAll('.page:not(.covered) .card.rows .van-cell')
const titles = () =>
  [...rows()].map((cell) => cell.querySelector('.van-cell__title span')!.textContent!.trim())
const person = (phone: string) => school.school.staff.byPhone(phone)!

beforeEach(() => setClock('2026-12-22 14:30'))

test('a check of a class goes out with its class teacher and pictures, and stands first in the list', async () => {
  await openApp('/pages/index/index', { as: teacher })
  await openPage('/pages/examine/addClass')
  await says('学期', '第一学期')
  await tap('确认提交')
  for (const message of ['年级', '班级', '教职工', '考核项目', '检查情况', '检查说明'])
    await sees(`请填写${message}`)
  expect(asked(save)).toEqual([])

  await choose('请选择年级', '一年级')
  await choose('请选择班级', '一年级1班')
  await says('班主任', person(head).name)
  await choose('请选择考核项', '教室卫生')
  await choose('请选择检查情况', '需改进')
  for (let i = 0; i < 3; i++) await tap('减少评分')
  pick(photo('a.png'), photo('b.png'))
  await tap('添加图片上传')
  await waitFor(() => expect(page().getAllByLabelText(/^查看/)).toHaveLength(2))
  await seesNot('上传中')
  await type('请输入检查说明', text)
  school.next(save, { refuse: '系统维护中' })
  await tap('确认提交')
  await sees('系统维护中')
  await tap('确认提交')

  await arrive(list)
  const { class_id, teacher_id, img, ...rest } = asked(save).at(-1)!
  expect([class_id, teacher_id, img.length]).toEqual([401, person(head).teacher_id, 2])
  expect(rest).toEqual({
    type_id: 401,
    level_division_id: 71,
    level_division_name: '一年级',
    class_name: '一年级1班',
    teacher_name: person(head).name,
    charge_id: expect.any(Number),
    charge_name: '教室卫生',
    year_id: 33,
    year_name: '2026-2027学年',
    year_term_id: 331,
    year_term_name: '第一学期',
    check_type: 3,
    check_type_name: '需改进',
    mark: -2,
    explain: text,
  })
  await waitFor(() => expect(titles()[0]).toBe('一年级1班-教室卫生'))
  expect(rows()[0]!.textContent).toContain('2026-12-22 14:3')
  await tap(rows()[0]!)
  await arrive('/pages/examine/detailsModal')
  await sees(text)
  await sees(`检查人:${person(teacher).name}`)
  await says('学年', '2026-2027学年')
  await says('学期', '第一学期')
  await tap('查看图片2')
  await sees('2 / 2')
  await pressBack()
  await seesNot('2 / 2')
  await pressBack()
  await arrive(list)
  await pressBack()
  await arrive('/pages/index/index')
})

test('a grade is found by a part of its name', async () => {
  await openApp('/pages/examine/addClass', { as: teacher })
  await tap('请选择年级')
  await sees('一年级')
  await type('请输入搜索内容', '三')
  await seesNot('一年级')
  await tap('三年级')
  await tap('确认')
  await says('年级', '三年级')
})

test('nobody is checked in place of the chosen class’s own teacher', async () => {
  await openApp('/pages/examine/addClass', { as: teacher })
  await choose('请选择班级', '一年级1班')
  await says('班主任', person(head).name)

  const slow = school.hold(classTeacher)
  await choose('班级', '一年级2班')
  await slow.arrived
  await says('班主任', '请选择班主任')
  school.next(classTeacher, { refuse: '查询失败' })
  slow.release()
  await sees('查询失败')
  await tap('确认提交')
  await sees('请填写教职工')

  // The class has been chosen before its grade, which has it; another one has not.
  await choose('请选择年级', '一年级')
  await says('班级', '一年级2班')
  await waitFor(() => expect(row('班主任').textContent).not.toContain('请选择'))
  await choose('年级', '二年级')
  await says('班级', '请选择班级')
  await says('班主任', '请选择班主任')
  await tap('班级')
  await sees('二年级1班')
  await seesNot('一年级1班')
})

test('a check of a colleague is found through the department, and the list opens on its tab', async () => {
  await openApp('/pages/examine/teacher', { as: principal })
  const department = async (name: string) => {
    await seesNot('确认')
    await tap('部门')
    for (const parent of ['羽桥实验学校', '教务处']) await tap(`进入${parent}`)
    await tap(name)
    await tap('确认')
  }
  await department('语文组')
  await tap('请选择教职工')
  await type('请输入搜索内容', '叶轻')
  await tap('叶轻舟')
  await tap('确认')
  await says('教职工', '叶轻舟')
  await department('数学组')
  await says('教职工', '请选择教职工')
  await department('语文组')
  await choose('请选择教职工', '叶轻舟')
  await choose('请选择考核项', '值班履职')
  await choose('请选择检查情况', '合格')
  await type('请输入检查说明', text)
  await tap('确认提交')
  await sees('请填写评分')

  const score = row('评分').querySelector('input')!
  const enter = async (value: string) => {
    score.value = value
    await fireEvent.input(score)
    await nextTick()
    await fireEvent.blur(score)
  }
  for (const [value, message] of [
    ['-', '请填写评分'],
    ['-101', '评分不能低于-100'],
  ]) {
    await enter(value!)
    await tap('确认提交')
    await sees(message!)
  }
  await enter('-100')
  const before = school.school.growth.checks(person(teacher))
  await tap('确认提交')
  await arrive(list)
  expect(asked(save)).toHaveLength(1)
  expect(asked(save)[0]).toMatchObject({ type_id: 403, teacher_id: person(teacher).teacher_id, mark: -100 })
  expect(asked(save)[0]).not.toHaveProperty('class_id')
  await waitFor(() => expect(titles()[0]).toBe('叶轻舟-值班履职'))
  expect(page().getByRole('tab', { selected: true }).textContent).toBe('教职工')
  const counted = (terms: typeof before) => terms[0]!.assess[2]!.content[0]!.data.num
  expect(counted(school.school.growth.checks(person(teacher)))).toBe(counted(before) + 1)
})

test('a picture that could not be uploaded keeps a check back until it is removed', async () => {
  await openApp('/pages/examine/addClass', { as: teacher })
  await choose('年级', '一年级')
  await choose('班级', '一年级1班')
  await choose('考核项', '教室卫生')
  await choose('检查情况', '合格')
  await type('请输入检查说明', text)
  school.next('/system/uploadImage', { refuse: '图片损坏' })
  pick(photo('a.png', 10 * 1048576 + 1), photo('b.png', 10 * 1048576 + 1))
  await tap('添加图片上传')
  await waitFor(() => expect(school.sent('/system/uploadImage')).toHaveLength(2))
  await tap('确认提交')
  await sees('图片上传中或已失败，请检查')
  await tap('删除a.png')
  await tap('确认提交')
  await arrive(list)
  expect(asked(save).map(({ img, mark }) => [img.length, mark])).toEqual([[1, 1]])
})

test.each([
  ['class', '', { type_id: '401' }, /^.年级\d班-/, true],
  ['class', '?type_id=403', { type_id: '403' }, /^[^-]{2,3}-/, false],
  ['teacherList', '', { type_id: '403' }, /^[^-]{2,3}-/, false],
  ['teacherDetail', '', { type_id: '403', isScope: '1' }, /^林之远-/, false],
  ['quartersList', '', { type_id: '402' }, /^[^-]+$/, false],
  ['dayliyCheck', '', { type_id: '401', isScope: '1', created_at: '2026-12' }, /^.年级\d班-/, false],
  ['dayliyCheck', '?type_id=403', { type_id: '403', isScope: '1', created_at: '2026-12' }, /^林之远-/, false],
])(
  '%s%s asks for its checks, and shows one above or in its place',
  async (name, query, wanted, title, stays) => {
    await openApp('/pages/index/index', { as: head })
    await openPage(`/pages/examine/${name}${query}`)
    await waitFor(() => expect(rows().length).toBeGreaterThan(0))
    expect(asked(index)).toEqual([{ page: '1', pageSize: '50', ...wanted }])
    for (const shown of titles()) expect(shown).toMatch(title)
    await tap(rows()[0]!)
    await arrive('/pages/examine/detailsModal')
    await sees(/^时间:2026-12/)
    expect(openPaths()).toHaveLength(stays ? 3 : 2)
  },
)

test.each([
  [1, '班级日常检查详情', '年级', '部门'],
  [2, '教职工日常检查详情', '部门', '年级'],
  [3, '宿舍日常检查详情', '部门', '班级'],
])('a check of kind %i is headed %s and names its %s', async (kind, title, row, other) => {
  await openApp('/pages/index/index', { as: teacher })
  const check = { teacher_name: '叶轻舟', mark: 0, img: null, updated_at: '2026-12-01 08:10:00' }
  school.next('/api/everydayData/read', { data: check })
  await openPage('/pages/examine/detailsModal', { id: 1, type: kind })
  await waitFor(() => expect(page().getAllByText(title).length).toBe(kind === 1 ? 2 : 1))
  await says('评分', '0')
  await says('备注', '请输入备注')
  await says(row, `请选择${row}`)
  await seesNot(other)
})

test('the own checks follow the month, which is the present one again when the app comes back', async () => {
  await openApp('/pages/examine/dayliyCheck', { as: head })
  await waitFor(() => expect(rows().length).toBeGreaterThan(0))
  await choose('上报月份', '11月')
  await waitFor(() => expect(rows()[0]!.textContent).toContain('2026-11-'))
  await tap('教职工')
  await waitFor(() => expect(titles()[0]).toMatch(/^林之远-/))
  expect(rows()[0]!.textContent).toContain('2026-11-')
  setClock('2027-01-04 08:00')
  comeBack()
  await sees('2027-01')
  await sees('暂无数据')
  expect(asked(index).map(({ type_id, created_at }) => [type_id, created_at])).toEqual([
    ['401', '2026-12'],
    ['401', '2026-11'],
    ['403', '2026-11'],
    ['403', '2027-01'],
  ])
})

test('inside the page of their module, lists and forms load once', async () => {
  await openApp('/pages/index/teacherCommon?id=5510', { as: teacher })
  await waitFor(() => expect(rows().length).toBeGreaterThan(0))
  expect(asked(index)).toHaveLength(1)
  const menus = [{ id: 1, name: '检查', conpomtent_name: 'examineTeacher' }]
  school.next('/api/teacherInfo/module_menu', { data: { module_state: 1, data: { menus } } })
  await openPage('/pages/index/teacherCommon', { id: 1 })
  await says('学期', '第一学期')
  expect(asked('/api/everydayData/charge_list')).toEqual([{ type_id: '403' }])
})
