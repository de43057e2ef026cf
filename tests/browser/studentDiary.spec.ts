/*
 * Files a major event for a pupil with a handling time some days back, then checks the list it
 * leads to. The list must open on the kind just filed, show the chosen time and unfold the entry
 * on a tap.
 */
import { arrive, expect, test } from './support'
import { head } from '../support/people'

test.use({ clock: '2026-12-22 08:05' })

test('a major event that was handled last week is filed from the home, and the list opens on its kind', async ({
  page,
  top,
  signIn,
}) => {
  // Here row is the prompt itself, so it can be found only until a choice replaces it.
  const choose = async (row: string, option: string) => {
    await top.getByText(row, { exact: true }).tap()
    await page.getByRole('radio', { name: option, exact: true }).tap()
    await page.getByRole('button', { name: '确认', exact: true }).tap()
  }
  await signIn(head, '/pages/index/teacherMore')
  await top.getByText('学生日记', { exact: true }).tap()
  await arrive(page, '/pages/index/teacherCommon')
  await choose('请选择班级', '一年级1班')
  await choose('请选择学生', '白小鹿')
  await choose('请选择类型', '大事记记录')
  // Nine characters repeated nine times make 81, enough text for the entry to grow visibly when
  // unfolded.
  await top.getByPlaceholder('请输入事记过程').fill('体育课上扭伤了脚，'.repeat(9))
  await top.getByPlaceholder('请输入处理过程').fill('冰敷后由家长接回')
  await top.getByPlaceholder('请输入处理人').fill('林之远')
  await top.getByText('请选择处理时间').tap()
  // Goes back from the 22nd in steps of two days, and the last tap decides. The time of day stays
  // at the clock's 08:05.
  for (const day of ['20日', '18日', '16日']) await page.getByRole('button', { name: day }).tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(top.getByText('2026-12-16 08:05')).toBeVisible()
  await top.getByRole('button', { name: '确认提交' }).tap()

  await arrive(page, '/pages/class/studentDiary/index')
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(top.getByRole('tab', { selected: true })).toHaveText('大事记记录')
  const event = top.getByRole('article').first()
  await expect(event).toContainText('白小鹿大事记记录')
  await expect(event).toContainText('2026-12-16 08:05')
  // Measured before the tap, as the folded height that the unfolded entry must exceed by more than
  // 40 pixels.
  const { height } = (await event.boundingBox())!
  await event.tap()
  await expect.poll(async () => (await event.boundingBox())!.height).toBeGreaterThan(height + 40)
})
