import { arrive, expect, test } from './support'
import { head, mother } from '../support/people'

test('a teacher draws on a picture and asks for a revision; what the family adds is marked and passed', async ({
  page,
  top,
  school,
  signIn,
}) => {
  const { submissions } = school.school.homeworks
  const submission = submissions.findLast(({ student }) => student.name === '白小鹿')!
  const detail = `/pages/homeWork/workInfo?id=${submission.homework.id}`
  const card = top.getByRole('article').filter({ has: page.getByText('白小鹿', { exact: true }) })

  await signIn(head, detail)
  await card.getByRole('button', { name: '批改', exact: true }).tap()
  await card.getByRole('button', { name: '批改图片1' }).tap()
  await arrive(page, '/pages/homeWork/correction')
  const frame = top.frameLocator('iframe')
  await expect(frame.getByText('白小鹿')).toBeVisible()
  const paper = (await frame.getByLabel('批改区').boundingBox())!
  await page.mouse.move(paper.x + 60, paper.y + 60)
  await page.mouse.down()
  await page.mouse.move(paper.x + 200, paper.y + 160, { steps: 4 })
  await page.mouse.up()
  await frame.getByRole('button', { name: '保存' }).tap()
  await arrive(page, '/pages/homeWork/workInfo')
  await expect.poll(() => submission.correct?.content).toHaveLength(1)

  await card.getByRole('button', { name: '点评与评优' }).tap()
  await top.getByText('需要订正', { exact: true }).tap()
  await top.getByRole('tab', { name: 'B+', exact: true }).tap()
  await top.getByRole('button', { name: '确定' }).tap()
  await expect(card.getByText('B+')).toBeVisible()

  await signIn(mother, `/pages/stuHomeWork/workInfo?id=${submission.homework.id}`)
  await expect(top.getByText('批改内容')).toBeVisible()
  await top.getByRole('button', { name: '订正作业' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await top.getByRole('button', { name: '添加图片' }).tap()
  await (
    await chooser
  ).setFiles({
    name: '订正.png',
    mimeType: 'image/png',
    buffer: await page.screenshot(),
  })
  await top.getByRole('button', { name: '确认修改' }).tap()
  await arrive(page, '/pages/stuHomeWork/success')

  await signIn(head, detail)
  await expect(card.getByText('new', { exact: true })).toBeVisible()
  await card.getByRole('button', { name: '订正通过' }).tap()
  await expect(card).toHaveCount(0)
  expect(submission.revisal_state).toBe(3)
})
