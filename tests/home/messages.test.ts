/*
 * Drives the app through the message list, a shared news link, the letter box to the principal and
 * the feed around a child. Each test opens a page as a given person, acts by taps and typing, and
 * then compares what the page shows with the calls and data that the school object of the support
 * module holds. Answers queued with school.next serve a coming call, so they stand before the tap
 * that makes it. The lists from openPaths tell whether a page stayed on the stack or gave way to
 * the next one.
 */
import { expect, test, vi } from 'vitest'
import { pressBack } from '@/platform/pages'
import {
  arrive,
  fireEvent,
  openApp,
  openPaths,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head, mother, principal } from '../support/people'
import { comeBack, watchListEnd } from '../support/phone'

/**
 * Counts anew at each call and gives 0 instead of throwing when no mark is left, so it can be
 * polled inside waitFor.
 */
const unread = () => page().queryAllByLabelText('未读').length

test('a message leads to its application and is read then', async () => {
  await openApp('/pages/index/myself', { as: principal })
  await tap('消息中心')
  await sees('提示消息')
  const [message] = school.school.messages.of(school.school.staff.byPhone(principal)!.user_id, 1)
  await waitFor(() => expect(unread()).toBeGreaterThan(0))
  const before = unread()
  // Refuses only the first attempt to mark the message as read: that tap shows the reason and
  // changes neither page nor count, and the second tap gets through.
  school.next('/api/systemUniPushMessage/update', { refuse: '服务繁忙' })
  const row = () => page().getAllByText(message!.message)[0]!
  await tap(row())
  await sees('服务繁忙')
  expect([path(), unread()]).toEqual(['/pages/index/messageList', before])
  await tap(row())
  await arrive('/pages/workflow/index')
  // The message list has given way to the application, so going back lands on the own page, where
  // 消息中心 has to be tapped again.
  expect(openPaths()).toEqual(['/pages/index/myself', '/pages/workflow/index'])

  await sees('同意')
  await pressBack()
  await tap('消息中心')
  await waitFor(() => expect(unread()).toBe(before - 1))
  await tap('系统通知')
  await tap(/系统维护，期间/)
  await waitFor(() => expect(unread()).toBe(2))
  expect(path()).toBe('/pages/index/messageList')
})

test('a link to school news opens for anybody, and no script in it runs', async () => {
  await openApp('/pages/index/newsInfo?id=6201', { as: head })
  // Stands in for the clipboard before the tap that writes to it, so the link can be read from the
  // recorded call.
  const copied = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await tap('分享')
  await tap('朋友圈')
  await sees('链接已复制，请粘贴发送')
  const [link] = copied.mock.calls[0]!
  expect(link).toBe(`${location.origin}/#/pages/index/wxInfo?id=6201`)

  await openApp(link.split('#')[1])
  await sees(/^发布时间：2026/)
  // The expectation inside makes waitFor try again until the picture is there; its return value
  // then becomes the result.
  const picture = await waitFor(() => {
    const found = document.querySelector<HTMLImageElement>('.rich-text img')
    expect(found).not.toBeNull()
    return found!
  })
  expect(picture.style.width).toBe('100%')
  expect(picture.getAttribute('onload')).toBeNull()
  expect(document.querySelector('.rich-text script')).toBeNull()
})

test('a family writes to the principal; what was refused stays in the form', async () => {
  await openApp('/pages/index/studentMore', { as: mother })
  await tap('校长信箱')
  await arrive('/pages/index/mailboxList')
  await tap(page().getByRole('button', { name: '校长信箱' }))
  await arrive('/pages/index/mailbox')
  // Characters that mean something in addresses and in HTML: wrong encoding or a tag taken as
  // markup would change the subject in the list or in the params.
  const subject = '操场照明 50% & "<b>x</b>" #1?'
  const fill = (label: string, value: string) =>
    fireEvent.input(page().getByText(label).closest('.van-field')!.querySelector('input, textarea')!, {
      target: { value },
    })
  const send = async () => {
    await tap('发送邮件')
    await tap('确定')
  }
  await fill('主题:', subject)
  await send()
  await sees('请填写主题和内容')
  // The subject is not typed again, so the letter can only succeed if the form kept it after the
  // refusal.
  await fill('内容:', '晚上操场太暗。')
  await send()
  await arrive('/pages/index/mailboxList')
  await sees(subject)
  expect(openPaths()).toEqual(['/pages/index/studentMore', '/pages/index/mailboxList'])
  // The refused attempt was sent as well, so the accepted letter is the second call.
  const [, sent] = school.sent('/student/studentSuggestionBox/save')
  const { student } = school.school.signIns.byPhone(mother)!.identities[0]!
  expect(sent!.params).toMatchObject({ title: subject, school_id: 86, student_id: student!.student_id })
})

test('what is new around a child begins at its first page each time it shows, without what has been read', async () => {
  const reachEnd = watchListEnd()
  const articles = () => page().getAllByRole('article').length
  const bell = () => page().findByLabelText(/条未读消息/)
  await openApp('/pages/index/indexStuNew', { as: mother })
  // parseInt stops at the first character that is no digit: 12条未读消息 gives 12.
  const before = parseInt((await bell()).getAttribute('aria-label')!)
  await tap(await bell())
  await arrive('/pages/index/stuNewNews')
  await sees('第七课分项作业')
  await tap((await page().findAllByLabelText('查看图片1'))[0]!)
  // Coming back to the app over an open picture must not start the list again, or page 1 would
  // turn up twice before page 2 in the requests checked below.
  comeBack()
  await settled()
  await pressBack()
  // Posts on the first page count as read by now; the second one follows all the same.
  reachEnd()
  await waitFor(() => expect(articles()).toBe(before))
  await tap('第七课分项作业')
  await sees('【语文】第七课分项作业')
  await pressBack()
  await seesNot('第七课分项作业')
  const left = articles()
  expect(left).toBeLessThan(before - 1)
  await pressBack()
  await waitFor(async () => expect((await bell()).getAttribute('aria-label')).toBe(`${left}条未读消息`))
  const asked = school
    .sent('/student/studentDynamic/index')
    .map(({ params }) => params)
    .filter(({ new_type }) => new_type)
  // Two pages on the first visit, then the first page again once the detail page has been left.
  expect(asked.map(({ page, pageSize }) => `${page}/${pageSize}`)).toEqual(['1/15', '2/15', '1/15'])
})
