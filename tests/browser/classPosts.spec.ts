/*
 * Follows posts of a class from the teacher who writes them to the family who keeps parts of them,
 * and then reads long lists to their ends. What a family has kept must outlive the deleted post,
 * so the addresses sent on saving are compared with those in its album. The second test checks the
 * deletion in the page and in the school's data.
 */
import { arrive, confirm, expect, test } from './support'
import { head, mother } from '../support/people'

test.use({ clock: '2026-12-22 08:05' })

/**
 * The tags must appear as written. Were they taken for markup, they would be missing from the text
 * and the post would not be found.
 */
const text = '运动会 100% & <b>加油</b>'

test('a teacher posts for a class; a family keeps a picture and the video, also after the post is gone', async ({
  page,
  top,
  school,
  signIn,
}) => {
  // Starts to wait for the chooser before tapping the button, and hands over one or more files
  // with the same content.
  const pick = async (label: string, mimeType: string, buffer: Buffer, ...names: string[]) => {
    const chooser = page.waitForEvent('filechooser')
    await top.getByRole('button', { name: label }).tap()
    await (await chooser).setFiles(names.map((name) => ({ name, mimeType, buffer })))
  }
  const post = top.getByRole('article').filter({ hasText: text })

  await signIn(head, '/pages/archives/classDynamicTec')
  await top.getByRole('button', { name: '添加班级相册' }).tap()
  await arrive(page, '/pages/archives/addClassAlbum')
  await top.getByPlaceholder('请输入内容信息').fill(text)
  await pick('添加图片上传', 'image/png', await page.screenshot(), '起跑.png', '冲刺.png', '领奖.png')
  await pick('添加视频上传', 'video/mp4', Buffer.from('film'), '接力.mp4')
  await expect(top.getByText('接力.mp4')).toBeVisible()
  await top.getByText('请选择学生').tap()
  for (const name of ['白小鹿', '林小米']) {
    await page.getByPlaceholder('请输入搜索内容').fill(name)
    // The list must have narrowed to one entry before the tap, as it may still be changing while
    // the search runs.
    await expect(page.getByRole('checkbox')).toHaveCount(1)
    await page.getByRole('checkbox', { name }).tap()
  }
  await page.getByRole('button', { name: '确认', exact: true }).tap()
  await expect(top.getByText('白小鹿,林小米')).toBeVisible()
  await top.getByRole('button', { name: '确认提交' }).tap()
  await arrive(page, '/pages/archives/classDynamicTec')
  await expect(post).toBeVisible()

  await signIn(mother, '/pages/index/indexStuNew')
  await expect(top.getByText(text)).toBeVisible()
  await page.goto('./#/pages/archives/classDynamic')
  await arrive(page, '/pages/archives/classDynamic')
  // Pictures and videos are numbered together: after three pictures the video is number 4.
  for (const name of ['查看图片2', '播放视频4']) {
    await post.getByRole('button', { name }).tap()
    await top.getByRole('button', { name: '收藏', exact: true }).tap()
    await expect(top.getByRole('button', { name: '取消收藏' })).toBeVisible()
    await page.goBack()
  }

  await signIn(head, '/pages/archives/classDynamicTec')
  await post.getByRole('button', { name: '删除' }).tap()
  await confirm(page)
  await expect(post).toHaveCount(0)

  await signIn(mother, '/pages/archives/pupilPhoto')
  // The upload decides the addresses, so they are taken from the request that saved the post.
  // Index 1 is picture 2, and index 0 of the videos is the film kept above.
  const { class_img, class_video } = school.sent('/student/ClassPublish/save')[0]!.params
  for (const { url } of [class_img[1], class_video[0]])
    await expect(top.locator(`section [src*="${url}"]`)).toBeVisible()
  // The first and third picture were not kept and must not have slipped into the album with the
  // others.
  for (const { url } of [class_img[0], class_img[2]])
    await expect(top.locator(`section [src*="${url}"]`)).toHaveCount(0)
})

test('a teacher reads an album and the feed to their ends, where the last post can be deleted, too', async ({
  page,
  top,
  school,
  signIn,
}) => {
  // Scrolling to the end may load more posts, which pushes the end away again. The whole step is
  // therefore repeated until the closing words stay in view, and the short timeout of 200
  // milliseconds keeps each attempt brief.
  const readOn = () =>
    expect(async () => {
      await top.locator('.end').scrollIntoViewIfNeeded()
      await expect(top.getByText('没有更多信息了')).toBeInViewport({ timeout: 200 })
    }).toPass()

  await signIn(head, '/pages/archives/classAlbum')
  await top.getByRole('button', { name: '一年级1班' }).tap()
  await top.getByRole('button', { name: '日常点滴' }).tap()
  await arrive(page, '/pages/archives/photoDetails')
  await readOn()
  await page.goBack()
  await top.getByRole('button', { name: '运动会' }).tap()
  await top.getByRole('button', { name: '还有2张，查看全部' }).tap()
  await arrive(page, '/pages/archives/classDynamicTecDetials')
  await expect(top.getByRole('button', { name: '播放视频8' })).toBeVisible()
  await page.goBack()
  await arrive(page, '/pages/archives/photoDetails')

  await page.goto('./#/pages/archives/classDynamicTec')
  await arrive(page, '/pages/archives/classDynamicTec')
  await readOn()
  const { calendar, classPosts } = school.school
  // Looked up before the deletion, because its id is needed afterwards to show that the post is
  // gone from the data too.
  const last = classPosts.feed(401, calendar.year.id).at(-1)!.post
  await top.getByRole('article').last().getByRole('button', { name: '删除' }).tap()
  await confirm(page)
  await expect(page.getByText('删除成功')).toBeVisible()
  expect(classPosts.find(last.id)).toBeUndefined()
  // With the last post removed, the feed must still come to its end.
  await readOn()
})
