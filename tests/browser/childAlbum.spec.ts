/*
 * Tests the pictures a family keeps of its child. The first test carries two class pictures into
 * another month and removes one, while an older entry of the same picture must survive. The second
 * fills the album with prepared answers to see how many videos are loaded at once and whether a
 * playing one stops when its page is covered.
 */
import { arrive, confirm, expect, test } from './support'
import { mother } from '../support/people'

test.use({ clock: '2026-12-22 08:05' })

test('a family adds two class pictures under a date of last month and removes one of them', async ({
  page,
  top,
  signIn,
}) => {
  const month = (name: string) => top.locator('section').filter({ hasText: name })
  // Pictures are told apart by the end of their source. The slash before the number keeps 2 from
  // matching 12.
  const picture = (name: string, number: number) =>
    month(name)
      .getByRole('button')
      .filter({ has: page.locator(`[src$="/${number}.svg"]`) })

  await signIn(mother, '/pages/index/indexStuNew')
  await top.getByRole('button', { name: '查看更多' }).tap()
  await top.getByRole('button', { name: '班级相册' }).tap()
  await arrive(page, '/pages/archives/selectClassPhoto')
  // The exact name matters, since picture 2 would otherwise match picture 20 as well.
  for (const name of ['选择图片2', '选择图片4'])
    await month('2026-12').getByRole('checkbox', { name, exact: true }).tap()
  await top.getByRole('button', { name: '添加' }).tap()

  await arrive(page, '/pages/archives/addPupilPhoto')
  await top.getByText('自定义时间：').tap()
  // Only the month is turned, so day 22 stays and the date moves from December to November.
  await page.getByText('11月').tap()
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(top.getByText('2026-11-22')).toBeVisible()
  await top.getByRole('button', { name: '确认添加' }).tap()

  await arrive(page, '/pages/archives/pupilPhoto')
  await expect(picture('2026年11月', 4)).toBeVisible()
  await picture('2026年11月', 2).tap()
  await top.getByRole('button', { name: '删除' }).tap()
  await confirm(page)
  await expect(picture('2026年11月', 2)).toHaveCount(0)
  await expect(picture('2026年11月', 4)).toBeVisible()
  // Here it had been before.
  await expect(picture('2026年10月', 2)).toBeVisible()
})

test('an album of many videos loads those near the screen; one that plays ends when another page covers it', async ({
  page,
  top,
  school,
  signIn,
}) => {
  // All two hundred entries name the same film; the id in the query makes each address distinct.
  const class_img = Array.from({ length: 200 }, (_, id) => ({ id, url: `school/class/ball.webm?${id}` }))
  // The answer must be in place before the sign-in opens the album that asks for it.
  school.next('/api/classManagement/student_img_list', { data: [{ created_ats: '2026年12月', class_img }] })
  await signIn(mother, '/pages/archives/pupilPhoto')
  await expect(top.locator('video').first()).toBeVisible()
  // Far fewer than the 200 entries may have a video element, which shows that distant ones are
  // held back.
  expect(await top.locator('video').count()).toBeLessThan(60)

  await top.getByRole('button', { name: '播放视频200' }).tap()
  const film = page.locator('.viewer video')
  await expect(film).toHaveJSProperty('paused', false)
  // The dropped request brings up the network page over the viewer. The film must then leave the
  // document, not merely be hidden, or it could go on playing.
  school.next('/api/classManagement/student_delete_img', 'drop')
  await top.getByRole('button', { name: '删除' }).tap()
  await confirm(page)
  await arrive(page, '/pages/index/network')
  await expect(film).toHaveCount(0)
})
