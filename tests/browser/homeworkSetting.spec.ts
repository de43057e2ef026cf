/*
 * Sets homework through the form and the pages above it: a choice of pupils and a page for
 * itemized parts. The first test follows such a homework from the form to its recipients and on to
 * a picture handed in for one child, and compares with the records of the school. The second
 * reloads each page above the form before confirming there, so what was chosen and typed has to
 * survive a fresh start of the app.
 */
import { arrive, expect, test } from './support'
import { head } from '../support/people'

test('an itemized homework goes to two children of two classes, and the teacher hands in for one of them', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const { students, homeworks } = school.school
  // One child from each class, in the order in which `students.all` has them, since the comparison
  // below minds the order.
  const children = [students.inClass(401)[2]!, students.inClass(402)[1]!]
  const button = (name: string) => top.getByRole('button', { name, exact: true })

  await signIn(head, '/pages/homeWork/homeWork')
  await top.getByRole('button', { name: '布置' }).tap()
  await top.getByPlaceholder('请输入作业内容').fill('个别练习')
  await button('设置分项作业').tap()
  await arrive(page, '/pages/homeWork/addWorkItem')
  // Percent sign, ampersand and quotes would be mangled if the text travelled in an address
  // without being encoded.
  await top.getByPlaceholder('请输入分项作业内容').fill('订正 50% & "错题"')
  await top.getByText('必交').tap()
  await top.getByText('提交格式要求').tap()
  await button('不限方式').tap()
  // The sheet and the page beneath both have a button of this name; the sheet's comes last.
  await button('确定').last().tap()
  // Until the sheet has gone, the name matches two buttons and the next tap would fail as
  // ambiguous.
  await expect(button('确定')).toHaveCount(1)
  await button('确定').tap()
  await arrive(page, '/pages/homeWork/addNow')
  for (const child of children) {
    await button(`${child.class.name}请选择学生`).tap()
    await top.getByText(child.name, { exact: true }).tap()
    await button('确定').tap()
    await arrive(page, '/pages/homeWork/addNow')
  }
  for (const child of children) await top.getByText(child.class.name, { exact: true }).tap()
  await button('确认提交').tap()
  await arrive(page, '/pages/homeWork/success')
  // A new homework is appended, so the last one is the one just set.
  const homework = homeworks.all.at(-1)!
  // Asks for each pupil of the school whether the homework reaches them, which also catches
  // classmates who should not have it.
  expect(students.all.filter((student) => homeworks.forChild(student).includes(homework))).toEqual(children)

  await button('返回作业列表').tap()
  await top.getByText('个别练习').tap()
  await arrive(page, '/pages/homeWork/workInfo')
  await top.getByText(children[1]!.name, { exact: true }).tap()
  await arrive(page, '/pages/homeWork/upHomeWork')
  const chooser = page.waitForEvent('filechooser')
  await button('添加图片').tap()
  const picture = { name: '1.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await (await chooser).setFiles(picture)
  await top.locator('.submit-bar').getByRole('button').last().tap()
  // There may be no submission until the upload has been saved, hence the optional access and the
  // polling.
  await expect.poll(() => homeworks.submissionOf(homework, children[1]!)?.entries[0]!.pic).toHaveLength(1)
})

test('a page above the form of a homework that is loaded again hands back what is chosen there', async ({
  page,
  top,
  signIn,
}) => {
  const button = (name: string) => top.getByRole('button', { name, exact: true })
  const content = top.getByPlaceholder('请输入作业内容')
  await signIn(head, '/pages/homeWork/addNow')
  await content.fill('周末完成')
  await button('一年级1班请选择学生').tap()
  await arrive(page, '/pages/studentlist/studentlist')
  await top.getByText('白小鹿').tap()
  // The reload throws away what the app holds in memory, including the form below this page.
  await page.reload()
  await expect(top.getByText('已选择1人')).toBeVisible()
  await button('确定').tap()
  await arrive(page, '/pages/homeWork/addNow')
  await expect(button('一年级1班已选择1人')).toBeVisible()
  // The form was filled before the reload, so its text must have been kept outside that memory.
  await expect(content).toHaveValue('周末完成')

  await button('设置分项作业').tap()
  await arrive(page, '/pages/homeWork/addWorkItem')
  await top.getByPlaceholder('请输入分项作业内容').fill('朗读课文')
  await top.getByText('必交').tap()
  await top.getByText('提交格式要求').tap()
  await button('视频').tap()
  await button('确定').last().tap()
  // Reloaded with the format chosen but the item not yet confirmed.
  await page.reload()
  await expect(top.getByText('视频')).toBeVisible()
  await button('确定').tap()
  await arrive(page, '/pages/homeWork/addNow')
  await expect(top.getByText('1.朗读课文')).toBeVisible()
  // The pupil chosen in the first round must also outlive the second one.
  await expect(button('一年级1班已选择1人')).toBeVisible()
})
