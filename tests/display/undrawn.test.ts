/*
 * Checks that content which throws while it is drawn is replaced by a retry notice, at three
 * levels: a row of a list, a part of a page, and a whole page. Each test queues answers in an
 * array, first with a pupil whose teacher is null and later with the teacher filled in, so that a
 * retry can succeed only by loading again.
 */
import { createApp, defineComponent, h } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ApiResponse, PagedList } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { usePagedList } from '@/common/use/usePagedList'
import AnswerView from '@/components/answer-view/answer-view.vue'
import PagedListView from '@/components/paged-list/paged-list.vue'
import { pages, usePage } from '@/platform/pages'
import PageFrame from '@/platform/pages/page-frame.vue'
import { sees, seesNot, tap } from '../support/app'

type Pupil = { id: number; teacher: { name: string } | null }
const answer = <T>(data: T) => Promise.resolve({ success: true, data } as ApiResponse<T>)
/** A component that takes it for granted that every pupil has a teacher. */
const Card = (pupil: Pupil) => h('p', `${pupil.id} ${pupil.teacher!.name}`)
Card.props = ['id', 'teacher']
const left: Pupil = { id: 2, teacher: null }
const teacher = { name: '林之远' }

/** Shows a screen in a page of its own. */
function show(setup: () => () => unknown) {
  const page = { key: 'k', depth: 0, path: '/pages/own', query: {}, component: defineComponent({ setup }) }
  // Replaces the entries in place, so that whatever holds the shared pages array sees this page as
  // its only one.
  pages.splice(0, Infinity, page)
  createApp(PageFrame, { page, row: { title: '' } }).mount(
    document.body.appendChild(document.createElement('div')),
  )
}
// The drawing errors are provoked on purpose, so their console output is silenced.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())
afterEach(() => document.body.replaceChildren())

test('a card that cannot be drawn says so, and the rest of the list stands', async () => {
  // The first answer breaks the row of pupil 2 only, and pupil 1 must still show. The retry takes
  // the second answer, in which both can be drawn.
  const answers: Pupil[][] = [
    [{ id: 1, teacher }, left],
    [
      { id: 1, teacher },
      { ...left, teacher },
    ],
  ]
  show(() => {
    const list = usePagedList(() => answer<PagedList<Pupil>>({ items: answers.shift() }))
    void list.reload()
    return () => h(PagedListView<Pupil>, { list }, { default: ({ row }: { row: Pupil }) => h(Card, row) })
  })
  await sees('1 林之远')
  await tap('加载失败，点击重试')
  await sees('2 林之远')
  await seesNot('加载失败，点击重试')
})

test('so does a part of a page', async () => {
  const answers = [left, { ...left, teacher }]
  show(() => {
    const pupil = useAnswer(() => answer(answers.shift()!))
    void pupil.load()
    // Throws for the first answer, as its teacher is null. The heading stands outside AnswerView
    // and must remain.
    const slots = { default: ({ data }: { data: Pupil | null }) => `${data!.id} ${data!.teacher!.name}` }
    return () => [h('h2', '学生'), h(AnswerView<Pupil>, { answer: pupil }, slots)]
  })
  await sees('学生')
  await tap('加载失败，点击重试')
  await sees('2 林之远')
  await seesNot('加载失败，点击重试')
})

test('a page that stays blank says so, until an answer has come that it can show', async () => {
  const answers = [left, left, { ...left, teacher }]
  show(() => {
    const pupil = useAnswer(() => answer(answers.shift()!))
    // Loading hangs on onOpen alone, so the retry of the page has to lead to this callback again.
    usePage().onOpen(pupil.load)
    return () => pupil.data && [h('h2', '学生'), h('p', pupil.data.teacher!.name)]
  })
  await tap('加载失败，点击重试')
  // One answer left means that the first retry has taken the second faulty one. Only then is the
  // notice tapped again, for the answer that can be drawn.
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  await tap('加载失败，点击重试')
  await sees('林之远')
  await seesNot('加载失败，点击重试')
})
