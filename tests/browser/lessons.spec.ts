/*
 * Follows one lesson through three users: it is published for chosen colleagues, stays hidden from
 * somebody else, is evaluated, and is read by the person who gave it. Each `signIn` changes the
 * user of the same page, while the school keeps the lesson in between. The lesson is recognised by
 * its name alone, and a counter read before and after shows that the evaluation counts.
 */
import { arrive, confirm, expect, test } from './support'
import { head, principal, teacher } from '../support/people'

const module = '/pages/index/teacherCommon?id=5060'
const name = '《春》50% & "朗读"'

test('a lesson is opened to two colleagues, one evaluates it, and its teacher reads that', async ({
  page,
  top,
  signIn,
}) => {
  const lesson = top.locator('.card', { hasText: name })
  // Without an option the picker is confirmed as it stands, which is enough for the time of the
  // lesson.
  async function choose(label: string, option?: string) {
    await top.locator('.van-field', { has: page.locator('label', { hasText: label }) }).tap()
    const picker = top.getByRole('dialog')
    if (option) await picker.getByText(option, { exact: true }).tap()
    await picker.getByRole('button', { name: '确认' }).tap()
    // A picker that is still closing would be a second dialog for the next call.
    await expect(picker).toBeHidden()
  }
  // A function, so that the counter is looked up on whichever page is open when it is called.
  const observed = () => top.locator('.card', { hasText: '已听次数' }).locator('dd').nth(1)

  await signIn(teacher, '/pages/listen/courseExamine')
  await expect(observed()).toHaveText('0')

  await signIn(head, module)
  await top.getByRole('button', { name: '课程发布' }).tap()
  await choose('班级', '一年级1班')
  await choose('科目', '语文')
  await choose('课程类型', '示范课')
  await choose('上课时间')
  await top.getByPlaceholder('请输入课程名称').fill(name)
  await top.getByText('指定人员').tap()
  await top.getByText('请选择教职工姓名').tap()
  // Searching again for the second name must not lose the first choice; the joined names below
  // prove it.
  for (const colleague of ['叶轻舟', '沈见山']) {
    await top.getByPlaceholder('请输入教职工姓名搜索').fill(colleague)
    await top.getByRole('button', { name: '搜索' }).tap()
    await top.locator('.columns', { hasText: colleague }).getByRole('button').tap()
  }
  await top.getByRole('button', { name: '选中提交' }).tap()
  await expect(top.getByText('叶轻舟/沈见山')).toBeVisible()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await confirm(page)
  await arrive(page, '/pages/listen/mycourse')
  await lesson.tap()
  await expect(top.getByText('暂无评课')).toBeVisible()

  await signIn(principal, module)
  // Wait for some other lesson first: on a list that is still empty the absence below would prove
  // nothing.
  await expect(top.getByText('立即评课').first()).toBeVisible()
  await expect(lesson).toHaveCount(0)

  await signIn(teacher, module)
  await lesson.getByRole('button').tap()
  await top.getByPlaceholder('请输入评课得分').fill('95')
  await choose('评课等级', 'A')
  await top.getByPlaceholder('请输入课程优点').fill('朗读有层次')
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/index/teacherCommon')
  // An evaluated lesson moves from the open list to the other tab.
  await expect(lesson).toHaveCount(0)
  await top.getByRole('tab', { name: '已评课' }).tap()
  await expect(lesson).toBeVisible()
  await top.getByRole('button', { name: '评课考核' }).tap()
  await expect(observed()).toHaveText('1')

  await signIn(head, '/pages/listen/mycourse')
  await lesson.tap()
  await expect(top.getByText('朗读有层次')).toBeVisible()
})
