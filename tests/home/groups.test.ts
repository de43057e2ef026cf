/*
 * Walks through the group pages as owner, administrator and member, all working on one simulated
 * school, so that what one person does can be checked through the eyes of the next. as() changes
 * the person, and bubbles() reads the notices of the stream on top. Where a test needs particular
 * pages of notices or a failure, it queues them with school.next() before the step that makes the
 * app ask.
 */
import { expect, test } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  choose,
  openApp,
  openPaths,
  page,
  path,
  school,
  sees,
  seesNot,
  tap,
  type,
  waitFor,
} from '../support/app'
import { head, principal, teacher } from '../support/people'
import { sign } from '../support/signature'

/** `head` owns it, `principal` administers it, and `teacher` is a member. */
const group = '语文教研群'
/**
 * Angle brackets must appear as text and not be taken for markup.
 */
const title = '周五下午 <停课>'
/**
 * Every sign in here has a meaning in an address, so the text survives only if it is encoded
 * exactly once.
 */
const text = '停课通知 50% & "补课"?'
/**
 * Starts the app again as somebody else. With keep the school retains what earlier people did; a
 * test's first openApp() goes without it.
 */
const as = (phone: string, address = '/pages/index/groupModal') => openApp(address, { as: phone, keep: true })
/**
 * Covered pages stay in the document, so their notices have to be left out of the count.
 */
const bubbles = () => [...document.querySelectorAll('.page:not(.covered) article time')]

test('a notice reaches the members, who confirm it; the publisher sees who has', async () => {
  await openApp('/pages/index/groupModal', { as: head })
  await tap(group)
  await tap('发送群公告')
  await tap('发布')
  await sees('请填写内容')
  await type('请输入标题', title)
  await type('请输入内容', text)
  // Reaching nobody, it is not stored a second time.
  school.next('/teacher/teacherGroupInform/affirm', { refuse: '服务繁忙' })
  await tap('发布')
  await tap('确定')
  await sees('服务繁忙')
  await tap('发布')
  await tap('确定')
  await arrive('/pages/index/groupDetail')
  await sees(text)
  expect(school.sent('/teacher/teacherGroupInform/save')).toHaveLength(1)
  // The page for writing has left the history, so going back from the stream leads to the list and
  // not to a notice already sent.
  expect(openPaths()).toEqual(['/pages/index/groupModal', '/pages/index/groupDetail'])

  await as(teacher)
  const { groups, staff } = school.school
  // Read beforehand because the school starts with unread notices of its own; only the difference
  // of one matters.
  const before = groups.pending(staff.byPhone(teacher)!)
  await tap(group)
  await tap(title)
  await arrive('/pages/index/infoDetail')
  await sees(title)
  await sees(text)
  await tap('确认读取')
  await arrive('/pages/index/groupDetail')
  // Looks inside the article that holds this text, since other notices in the stream may be marked
  // as read too.
  await waitFor(() => expect(page().getByText(text).closest('article')!.textContent).toContain('已读'))
  expect(groups.pending(staff.byPhone(teacher)!)).toBe(before - 1)

  await as(head)
  await tap(group)
  await sees(text)
  // Somebody else reads it while the stream is open: the list has them, the numbers are those of the notice.
  const reader = staff.byPhone(principal)!
  groups.confirm(reader, groups.copiesOf(groups.all[0]!, reader).at(-1)!.id, '')
  await tap(text)
  await arrive('/pages/index/groupPeople')
  await sees(title)
  await sees('叶轻舟')
  await sees('江晚晴')
  await sees('1人已读')
  // The list switches to those who have not read the notice, so the teacher who confirmed it
  // disappears.
  await tap('8人未读')
  await seesNot('叶轻舟')
})

test('the bar marks the groups while something in them is unread', async () => {
  // The service may send the number as text, and the string '0' is truthy in JavaScript; the mark
  // goes away only if the value is treated as a number.
  const unread = (msg_num: number | string) =>
    school.next('/teacher/teacherGroup/me_index', { data: { items: [], msg_num } })
  const mark = () => document.querySelector('.tab-strip .current .dot')
  await openApp('', { as: head })
  unread('2')
  await openPage('/pages/index/groupModal')
  await waitFor(() => expect(mark()).not.toBeNull())
  await openPage('/pages/index/about')
  // Queued while another page covers the groups, because returning to them asks for the number
  // again.
  unread('0')
  await pressBack()
  await waitFor(() => expect(mark()).toBeNull())
})

test('scrolled up to the oldest notice, each stands there once', async () => {
  await openApp('/pages/index/groupModal', { as: teacher })
  await tap(group)
  await sees('查看更早的公告')
  const count = () => bubbles().length
  expect(count()).toBe(10)
  // New ones push on to the next page what shows already.
  const { groups, staff } = school.school
  const by = staff.byPhone(head)!
  for (let i = 0; i < 10; i++)
    groups.publish(by, groups.write(by, { group_id: 23001, name: '通知', content: text }).id)
  // The first request for older notices fails, so the retry must fetch that same page and not skip
  // to the following one.
  school.next('/teacher/teacherGroupMsg/me_index', { refuse: '服务繁忙' })
  await tap('查看更早的公告')
  await tap('加载失败，点击重试')
  // bubbles() would count a repeated notice twice, so the exact numbers show that the overlap
  // between pages was dropped.
  await waitFor(() => expect(count()).toBe(20))
  await tap('查看更早的公告')
  await waitFor(() => expect(count()).toBe(26))
  await seesNot('查看更早的公告')
  const times = bubbles().map((time) => time.textContent)
  // sort() works in place and therefore gets a copy; otherwise the list would be compared with
  // itself. The oldest notice comes first.
  expect(times).toEqual([...times].sort())
})

test('notices stand in the order of the service, without those that have been deleted', async () => {
  await openApp('', { as: teacher })
  // Without a date the copy has no notice behind it, which is how a deleted one arrives.
  const copy = (id: number, created_at?: string) => ({
    group_inform_id: id,
    updated_at: null,
    group_inform: created_at ? { type: 1, content: text, created_at } : null,
  })
  school.next('/teacher/teacherGroupMsg/me_index', {
    data: { items: [copy(3, '12月10日'), copy(2), copy(1, '12月2日')] },
  })
  await openPage('/pages/index/groupDetail', { group_id: 23001, name: group })
  // The service lists the newest first and the stream turns that round. Sorting the dates as text
  // would put 12月10日 before 12月2日 and fail here.
  await waitFor(() => expect(bubbles().map((time) => time.textContent)).toEqual(['12月2日', '12月10日']))
})

test('a notice that has been withdrawn leaves an open stream; older ones stay', async () => {
  await openApp('', { as: teacher })
  // Three notices to a page and six in all, so the second page is the last.
  const answer = (...days: number[]) =>
    school.next('/teacher/teacherGroupMsg/me_index', {
      data: {
        items: days.map((id) => ({ group_inform_id: id, group_inform: { type: 1, created_at: `${id}日` } })),
        pageInfo: { total: 6, totalPage: 2 },
      },
    })
  const days = () => bubbles().map((time) => time.textContent)
  answer(9, 8, 7)
  await openPage('/pages/index/groupDetail', { group_id: 23001, name: group })
  answer(6, 5, 4)
  await tap('查看更早的公告')
  await waitFor(() => expect(days()).toEqual(['4日', '5日', '6日', '7日', '8日', '9日']))
  // In the first round 8 is missing between 9 and 7, so it was withdrawn, while 5 and 4 lie beyond
  // the fetched page and stay. In the second, 6 is missing between 7 and 5 and goes, while 4
  // stays.
  for (const [page, left] of [
    [
      [9, 7, 6],
      ['4日', '5日', '6日', '7日', '9日'],
    ],
    [
      [9, 7, 5],
      ['4日', '5日', '7日', '9日'],
    ],
  ] as const) {
    // Covering the stream and returning to it makes it fetch its newest page again.
    await openPage('/pages/index/about')
    answer(...page)
    await pressBack()
    await waitFor(() => expect(days()).toEqual(left))
  }
})

// The counts may come as strings, as a number of pages or of notices, or not at all.
test.each([
  ['pages', { total: 4, totalPage: '2' }],
  ['notices', { total: '4' }],
  ['nothing', null],
])('older notices are offered while there are any, where a service counts %s', async (_, pageInfo) => {
  await openApp('', { as: teacher })
  const copy = (id: number) => ({ group_inform_id: id, group_inform: { type: 1, created_at: `12月${id}日` } })
  // The last page comes again when one more is asked for.
  for (const items of [
    [copy(4), copy(3)],
    [copy(2), copy(1)],
    [copy(2), copy(1)],
  ])
    school.next('/teacher/teacherGroupMsg/me_index', { data: { items, pageInfo } })
  await openPage('/pages/index/groupDetail', { group_id: 23001, name: group })
  await tap('查看更早的公告')
  await waitFor(() => expect(bubbles()).toHaveLength(4))
  // Without any count the stream cannot know that it has reached the end. It offers one more page,
  // gets only notices it already shows, and then stops offering; hence three requests instead of
  // two.
  if (!pageInfo) await tap('查看更早的公告')
  await seesNot('查看更早的公告')
  expect(bubbles().map((time) => time.textContent)).toEqual(['12月1日', '12月2日', '12月3日', '12月4日'])
  expect(school.sent('/teacher/teacherGroupMsg/me_index')).toHaveLength(pageInfo ? 2 : 3)
})

test('a stream that a search opened begins there; publishing leads to the newest notices, and back to the list', async () => {
  const stream = '/pages/index/groupDetail'
  await openApp('/pages/index/search', { as: head })
  await openPage(stream, {
    group_id: 23001,
    name: group,
    group_jump_type: 0,
    row_id: 25010,
    searchName: '听写',
  })
  await waitFor(() => expect(bubbles()).toHaveLength(9))
  await tap('返回')
  await arrive('/pages/index/searchGroupDtailRecord')
  await tap(/听写比赛/)
  await arrive(stream)
  await tap('发送群公告')
  await type('请输入标题', '通知')
  await type('请输入内容', text)
  await tap('发布')
  await tap('确定')
  await sees('发布成功')
  await sees(text)
  await pressBack()
  await arrive('/pages/index/groupModal')
  // Publishing has cleared the search pages from the history, so only the list of groups remains.
  expect(openPaths()).toHaveLength(1)
})

test('whoever is made an ordinary member publishes no more; only the owner renames the group', async () => {
  // Opens the information page of the group as the given person, by way of the stream.
  const infoOf = async (phone: string) => {
    await as(phone)
    await tap(group)
    await tap('群组信息')
    await arrive('/pages/index/groupInfo')
  }
  await openApp('/pages/index/groupModal', { as: principal })
  await tap(group)
  await sees('发送群公告')
  // A state of null must count as no right to publish, even for an administrator who had that
  // right a moment ago.
  school.next('/teacher/teacherGroupInfo/group_state', { data: { state: null } })
  await as(principal)
  await tap(group)
  await sees('群组信息')
  await sees('禁止发布群公告')

  await infoOf(head)
  await openPage('/pages/index/morePeople', { id: 23001, status: 1, name: group })
  await tap('江晚晴')
  await choose('人员状态', '普通人员')
  await tap('确认修改')
  await sees('您确定要修改成员状态吗 江晚晴')
  await tap('确定')
  await sees('修改成功')
  await pressBack()
  await tap('群组名称')
  await type('请输入群组名称', '语文组 & "朋友"')
  await tap('确定')
  await arrive('/pages/index/groupModal')

  await as(principal)
  await tap('语文组 & "朋友"')
  await sees('禁止发布群公告')
  await tap('群组信息')
  await tap('群组名称')
  // The administrator gets only a message to dismiss, and no form for the name opens.
  await tap('我知道了')
  expect(path()).toBe('/pages/index/groupInfo')
})

test('a file is signed with a drawing, which the next one offers again', async () => {
  await openApp('/pages/index/groupModal', { as: teacher })
  await tap('全体教职工')
  await tap('安全责任书')
  await arrive('/pages/index/signDetail')
  await sees('安全责任书')
  await tap('请点击并查看文件')
  await arrive('/pages/index/ifreamModal')
  await pressBack()
  // Confirming without a drawing is turned down and leaves the page open for signing.
  await tap('确认签字')
  await sees('请签名')
  await tap('点击签名')
  await sign()
  await sees('重新签名')
  await tap('下次同意时继续使用此签名')
  await tap('确认签字')
  await arrive('/pages/index/groupDetail')
  await sees('已签字')
  const update = '/teacher/teacherGroupMsg/update'
  const { sign: path } = school.sent(update)[0]!.params
  // A blob: address works only in the document that made it, so the drawing must have been
  // uploaded and its stored path sent.
  expect(path).not.toMatch(/^blob:/)
  await tap('师德承诺书')
  // The kept signature is in place at once, and the comparison below shows that the same path is
  // sent again without a new drawing.
  await sees('重新签名')
  await tap('确认签字')
  await waitFor(() => expect(school.sent(update)).toHaveLength(2))
  expect(school.sent(update)[1]!.params.sign).toBe(path)
})

test('an owner adds a colleague; whoever is ticked for removal stays chosen over a search', async () => {
  await openApp('/pages/index/groupModal', { as: head })
  await openPage('/pages/index/groupInfo', { id: 23001, status: 1, name: group })
  await tap('新增')
  await choose('教职工', '沈见山')
  await choose('人员状态', '管理员')
  await tap('确认提交')
  await arrive('/pages/index/groupInfo')
  await sees('群组信息（11）')
  await tap('删除')
  await arrive('/pages/index/peopleDetail')
  await tap('沈见山')
  await type('搜索', '叶')
  // The search hides a member who is already ticked. The button must still count two, and the
  // question must name both in the order they were ticked.
  await seesNot('沈见山')
  await tap('叶轻舟')
  await tap('移出·2')
  await sees('您确定要移除成员吗? 沈见山、叶轻舟')
  await tap('确定')
  await sees('移除成功')
  await sees('移出')
  // Removal stays on this page, and the button has lost its count because nobody is ticked any
  // more.
  expect(path()).toBe('/pages/index/peopleDetail')
  await pressBack()
  // Eleven members after the addition, less the two removed.
  await sees('群组信息（9）')
})
