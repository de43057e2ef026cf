import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import { arrive, choose, find, openApp, path, school, sees, seesNot, tap, type } from '../support/app'

const teacher = '13800000001'
const save = '/teacher/examConfig/save'
const issue = '/teacher/examConfig/issue'
const list = '/pages/entry/examinationList'
const form = '/pages/entry/addExamination'
const name = '50% & "口算"'

async function fillIn() {
  await choose('科目', '语文')
  await type('请输入考试名称', name)
}

test('a quiz for two classes is saved, issued and opens from the list', async () => {
  await openApp('/pages/index/about', { as: teacher })
  await openPage(list)
  await tap('添加小考信息')
  await arrive(form)
  await sees('平时小考')
  await choose('班级', '二年级1班')
  await sees('一年级1班/二年级1班/')
  await fillIn()
  const held = school.hold(issue)
  await tap('确认提交')
  await held.arrived
  await seesNot('提交成功')
  held.release()
  await sees('提交成功')
  await arrive(list)

  expect(school.sent(save)[0]!.params).toMatchObject({
    class_ids: [401, 403],
    class_name: '一年级1班/二年级1班/',
    subject_ids: [51],
    subject_name: '语文/',
    name,
    exam_type: 1,
    move: 1,
    school_id: 86,
  })
  await tap(`一年级1班/二年级1班-${name}-语文`)
  await arrive('/pages/entry/examinationDetail')
  await sees(name)
  await pressBack()
  await pressBack()
  expect(path()).toBe('/pages/index/about')
})

test.each([
  ['refused', { refuse: '下发失败，请联系教务处' }, '下发失败，请联系教务处'],
  ['dropped', 'drop', '小考已保存，但未能下发'],
] as const)(
  'a quiz whose issue is %s leads to the list, so that it is not saved twice',
  async (_, answer, said) => {
    await openApp(form, { as: teacher })
    await fillIn()
    school.next(issue, answer)
    await tap('确认提交')
    await sees(said)
    await arrive(list)
    await seesNot('提交成功')
    expect(school.sent(save)).toHaveLength(1)
  },
)

test('a subject that none of the chosen classes learns is no choice any more', async () => {
  await openApp(form, { as: teacher })
  await choose('科目', '语文', '数学')
  school.next('/api/examEntering/class_subject', { data: [{ id: 52, name: '数学' }] })
  await choose('班级', '二年级1班')
  await sees('数学/')
  expect(school.sent('/api/examEntering/class_subject').at(-1)!.params.class_id).toEqual([401, 403])
})

test('the form says what is missing, and keeps what was entered when the save is refused', async () => {
  await openApp(form, { as: teacher })
  await sees('一年级1班')
  await tap('确认提交')
  await sees('请填写科目')
  await sees('请填写考试名称')
  await fillIn()
  school.next(save, { refuse: '名称重复' })
  await tap('确认提交')
  await sees('名称重复')
  expect(path()).toBe(form)
  await find('语文/')
})
