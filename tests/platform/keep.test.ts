/*
 * Checks when a page gets back what the user had entered after the app was reloaded, and when it
 * has to start empty. Input returns after a reload or a refusal, but not after leaving, filing, a
 * change of day or of user. If the outcome of a filing is unknown, a message tells the user to
 * look first. Most tests fill in the leave form, disturb a request or the page, reload, and then
 * read `reason`.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { pressBack, openPage } from '@/platform/pages'
import type { KeptPage } from '@/platform/pages/keep'
import { storage } from '@/platform/storage'
import {
  actAs,
  arrive,
  choose,
  openApp,
  page,
  reload,
  school,
  sees,
  seesNot,
  setClock,
  settled,
  tap,
  trail,
  type,
  waitFor,
} from '../support/app'
import { photo, pick } from '../support/files'
import { head, teacher } from '../support/people'
import { sentAfterReload } from '../support/reload'

const start = '/work/teacherExam/start'
const reason = () => page().getByPlaceholderText<HTMLTextAreaElement>('请输入请假事由').value

async function fillIn() {
  await choose('请假类型', '年休假')
  // The percent sign and the quotes would show any step of storing or addressing that mangles
  // special characters.
  await choose('开始时间')
  await choose('结束时间', '23日', '上午')
  await type('请输入请假事由', '50% & "家中有事"')
}
async function submit() {
  await tap('确认提交')
  await tap('确定')
}

it('a form whose page the phone has closed files the same as before', () =>
  sentAfterReload({
    as: teacher,
    address: '/pages/leave/apply',
    async fill() {
      await fillIn()
      pick(photo('note.png'))
      await tap('添加相关证件')
      // The picture must have been uploaded before the page goes, or it would count as unfinished,
      // as in the next test.
      await waitFor(() => expect(school.sent('/system/uploadImage')).toHaveLength(1))
      await settled()
      await type('请输入备注', '补假条')
    },
    async send() {
      await submit()
      await arrive('/pages/leave/list')
    },
    files: start,
  }))

it('a picture that was still on its way is missed aloud', async () => {
  await openApp('/pages/leave/apply', { as: teacher })
  const upload = school.hold('/system/uploadImage')
  pick(photo('note.png'))
  await tap('添加相关证件')
  await upload.arrived
  await reload()
  await sees('有图片未上传完成，请重新选择')
  upload.release()
})

it('a rejection stays one', () =>
  sentAfterReload({
    as: head,
    address: '/pages/post/postChangeList?item={"in_id":7001,"id":1}',
    async fill() {
      await tap('拒绝')
      await type('请输入评语', '材料不全')
    },
    async send() {
      await tap('确认提交')
      await waitFor(() => expect(school.sent('/work/process/example')).toHaveLength(1))
    },
    files: '/work/process/example',
  }))

it('a lost answer is no matter any more where nothing could be sent again', async () => {
  await openApp('/pages/entry/classGrade', { as: head })
  await choose('考试名称', '2026秋第二次月考')
  school.next('/api/examEntering/save_issue', 'lose')
  await tap('发布成绩')
  await tap('确定')
  await sees('网络不太好')
  // This closes the message about the network; the page beneath stays.
  await pressBack()
  await sees('已发布')
  await reload()
  await sees('已发布')
  await seesNot(/^上次提交时/)
})

describe('what a page held', () => {
  beforeEach(async () => {
    await openApp('/pages/leave/list', { as: teacher })
    await openPage('/pages/leave/apply')
    await fillIn()
    // Lets the page finish storing its input before a test leaves or reloads it.
    await settled()
  })

  it('comes back after an edge swipe, also when the app was closed below it', async () => {
    trail.go(-1)
    await arrive('/pages/leave/list')
    // The reload happens on the list, so the form ahead can't come from memory and has to be read
    // from storage.
    await reload()
    trail.go(1)
    await arrive('/pages/leave/apply')
    await waitFor(() => expect(reason()).toContain('家中有事'))
  })

  it.each<[string, () => unknown]>([
    ['whoever leaves the form', () => pressBack()],
    ['a filing', submit],
  ])('%s leaves an empty form ahead', async (_, leave) => {
    await leave()
    await arrive('/pages/leave/list')
    await settled()
    // Going forward reaches the same entry as after a swipe, but leaving with the back key or
    // filing has given up its input.
    trail.go(1)
    await arrive('/pages/leave/apply')
    await settled()
    expect(reason()).toBe('')
  })

  it.each<[string, () => unknown]>([
    ['on another day', () => setClock('2026-12-23 07:00')],
    ['for somebody else', () => actAs(head)],
  ])('does not come back %s', async (_, change) => {
    await change()
    await reload()
    await arrive('/pages/leave/apply')
    expect(reason()).toBe('')
  })

  it('comes back after a refusal, and not while nobody knows whether it was filed', async () => {
    school.next(start, { refuse: '本月请假已达上限' })
    await submit()
    await sees('本月请假已达上限')
    await reload()
    expect(reason()).toContain('家中有事')

    // The answer is held across the reload, so nobody knows whether the form was filed. It stays
    // empty, as filled it would invite a second filing.
    const filing = school.hold(start)
    await submit()
    await filing.arrived
    await reload()
    await sees('上次提交时页面已关闭，请先查看是否已经成功')
    expect(reason()).toBe('')
    await tap('确定')
    await seesNot(/^上次提交时/)
    // The message is shown once; after it has been confirmed, another reload stays silent.
    await reload()
    await seesNot(/^上次提交时/)
    filing.release()
  })

  it('comes back with a word when the answer to its filing was lost', async () => {
    school.next(start, 'lose')
    await submit()
    await sees('网络不太好')
    await pressBack()
    await arrive('/pages/leave/apply')
    await reload()
    await sees('上次提交时页面已关闭，请先查看是否已经成功')
    expect(reason()).toContain('家中有事')
  })

  it('comes back with that word also when the next try was refused with its sign-in', async () => {
    school.next(start, 'lose')
    await submit()
    await sees('网络不太好')
    await pressBack()
    // The second try fails at signing in, which says nothing about the first. Its lost answer
    // still counts, so the message has to come.
    school.next(start, { status: 401, body: {} })
    school.next('/api/Auth/accountTokenLogin', 'drop')
    await submit()
    await sees('网络连接失败，请稍后再试')
    await reload()
    await sees('上次提交时页面已关闭，请先查看是否已经成功')
  })

  it('counts as nothing when the form has got another part since', async () => {
    const [[key, page]] = Object.entries(storage.get('keptPages')!) as [[string, KeptPage]]
    // Makes the stored input look as if it came from a form without `pictures`. A part that
    // doesn't fit is dropped whole, so even the reason isn't restored.
    delete (page.parts.leave!.values as Record<string, unknown>).pictures
    storage.set('keptPages', { [key]: page })
    await reload()
    await arrive('/pages/leave/apply')
    expect(reason()).toBe('')
  })
})
