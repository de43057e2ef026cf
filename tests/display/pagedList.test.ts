import { createApp, h, nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { RequestFailure } from '@/common/request'
import type { ApiResponse, PagedList } from '@/common/types'
import { type PagedRows, usePagedList } from '@/common/use/usePagedList'
import PagedListView from '@/components/paged-list/paged-list.vue'
import { screen, sees, tap, waitFor } from '../support/app'

type Answer = ApiResponse<PagedList<{ id: string }>>
const answer = (
  ids: string | null,
  totalPage?: number,
  pages: object | 0 | undefined = totalPage && { total: 5, totalPage },
) =>
  ({
    success: true,
    data: {
      items: ids === null ? ids : [...ids].map((id) => ({ id })),
      pageInfo: pages,
    },
  }) as unknown as Answer

/** A service that answers when the test says so. */
function slowService({ more, filters = () => ({}) }: { more?: () => boolean; filters?: () => object } = {}) {
  const calls: {
    page: number
    name?: string
    resolve(answer: Answer): void
    reject(failure: unknown): void
  }[] = []
  const list = usePagedList(
    (question: { page: number; name?: string }) =>
      new Promise<Answer>((resolve, reject) => calls.push({ ...question, resolve, reject })),
    filters,
    { pageSize: 2, more },
  )
  return { list, calls, ids: () => list.rows.map(({ id }) => id).join('') }
}
const offline = new RequestFailure({
  errMsg: 'offline',
  config: {
    url: '',
    baseUrl: '',
    header: {},
    custom: {},
    cause: { tap: 0, entry: 0, isMasked: false, name: '' },
  },
})
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('page 1 replaces the rows, later pages are added, one at a time', async () => {
  const { list, calls, ids } = slowService()
  void list.reload()
  void list.next()
  expect(calls).toHaveLength(1)
  calls[0]!.resolve(answer('ab', 3))
  await settled()
  void list.next()
  void list.next()
  expect(calls.map(({ page }) => page)).toEqual([1, 2])
  calls[1]!.resolve(answer('cd', 3))
  await settled()
  expect([ids(), list.finished, list.total]).toEqual(['abcd', false, 5])

  void list.reload()
  expect(ids()).toBe('abcd')
  calls[2]!.resolve(answer('x', 1))
  await settled()
  expect([ids(), list.finished]).toEqual(['x', true])
})

test('a row that has moved to the next page meanwhile shows once, one without an id each time', async () => {
  const { list, calls, ids } = slowService()
  void list.reload()
  calls[0]!.resolve(answer('ab', 3))
  await settled()
  void list.next()
  const moved = answer('bc', 3)
  moved.data!.items!.push({} as never, {} as never)
  calls[1]!.resolve(moved)
  await settled()
  expect([ids(), list.rows.length]).toEqual(['abc', 5])

  // Whatever moved, the list goes on.
  void list.next()
  calls[2]!.resolve(answer('bc', 4))
  await settled()
  expect([list.rows.length, list.finished]).toEqual([5, false])
})

const outing = (number: number): object => ({ content: `外出${number}` })
test.each([
  ['an application by its number', (number: number): object => ({ in_id: number }), 6, [4, 3], [5, 4, 3]],
  ['another record by all that it says', outing, 6, [4, 3], [5, 4, 3]],
  ['two that say the same both show', outing, 6, [4, 4], [5, 4, 4]],
  [
    'what has no application by that, too',
    (number: number) => ({ in_id: 0, name: `奖励${number}` }),
    6,
    [4, 3],
    [5, 4, 3],
  ],
  ['so they do when none has come', outing, 5, [4, 3], [5, 4, 4, 3]],
  ['and where nobody counts them', outing, undefined, [4, 3], [5, 4, 4, 3]],
  ['a page of nothing else, too', outing, undefined, [4, 4], [5, 4, 4, 4]],
])('what a new record pushes on to the next page shows once: %s', async (_, record, total, next, shown) => {
  const { list, calls } = slowService()
  const page = (total: number | undefined, ...numbers: number[]) =>
    ({ success: true, data: { items: numbers.map(record), pageInfo: { total, totalPage: 3 } } }) as never
  void list.reload()
  calls[0]!.resolve(page(5, 5, 4))
  await settled()
  void list.next()
  calls[1]!.resolve(page(total, ...next))
  await settled()
  expect(list.rows).toEqual(shown.map(record))
})

test('a whole page of new records is no end of the list, and one that says the same for ever is', async () => {
  const { list, calls, ids } = slowService()
  const rows = (ids: string, total: number) => answer(ids, 0, { total })
  void list.reload()
  calls[0]!.resolve(rows('ab', 4))
  await settled()
  for (const next of ['ab', 'cd']) {
    void list.next()
    calls.at(-1)!.resolve(rows(next, 6))
    await settled()
  }
  expect([ids(), list.finished, calls.length]).toEqual(['abcd', false, 3])
  void list.next()
  calls.at(-1)!.resolve(rows('cd', 6))
  await settled()
  expect(list.finished).toBe(true)
})

test('a record that has come anew since it was tapped is taken out all the same', async () => {
  const { list, calls, ids } = slowService()
  void list.reload()
  calls[0]!.resolve(answer('abc'))
  await settled()
  const tapped = list.rows[1]!
  void list.reload()
  calls[1]!.resolve(answer('abc'))
  await settled()
  void list.drop(tapped)
  expect(ids()).toBe('ac')
})

test('an answer that a reload has overtaken is dropped, also when it fails', async () => {
  const { list, calls, ids } = slowService()
  void list.reload()
  void list.reload()
  void list.reload()
  calls[0]!.reject(offline)
  calls[2]!.resolve(answer('new'))
  await settled()
  calls[1]!.resolve(answer('old'))
  await settled()
  expect([ids(), list.failed, list.loading]).toEqual(['new', false, false])
})

test.each([
  ['a refused page', (call: { resolve(answer: Answer): void }) => call.resolve({ success: false } as Answer)],
  ['a lost page', (call: { reject(failure: unknown): void }) => call.reject(offline)],
  [
    'a page that is no list',
    (call: { resolve(answer: Answer): void }) => {
      vi.spyOn(console, 'error').mockReturnValueOnce()
      call.resolve({ success: true, data: { items: { 2: { id: 'a' } } } } as never)
    },
  ],
])('%s is asked for again', async (_, fail) => {
  const { list, calls, ids } = slowService()
  void list.reload()
  fail(calls[0]!)
  await settled()
  expect(list.failed).toBe(true)
  void list.next()
  calls[1]!.resolve(answer('ab'))
  await settled()
  void list.next()
  fail(calls[2]!)
  await settled()
  void list.next()
  expect(calls.map(({ page }) => page)).toEqual([1, 1, 2, 2])
  expect(ids()).toBe('ab')
})

test.each([
  ['the last page', 'ab', 1, undefined, true],
  ['a page before the last', 'a', 2, undefined, false],
  [
    'a short page where pages are shorter than asked for',
    'a',
    { total: 2, totalPage: null },
    undefined,
    false,
  ],
  ['all records of a service that counts no pages', 'ab', { total: '2' }, undefined, true],
  ['a short page of a service that counts nothing', 'a', undefined, undefined, false],
  ['the rule of the screen', 'ab', 1, () => true, false],
  ['an empty page, whatever the rule', '', 9, () => true, true],
])('where a list ends: %s', async (_, ids, pages, more, finished) => {
  const { list, calls } = slowService({ more })
  void list.reload()
  calls[0]!.resolve(typeof pages === 'object' ? answer(ids, 0, pages) : answer(ids, pages))
  await settled()
  expect(list.finished).toBe(finished)
})

test.each([
  ['whatever the rule of the screen', { more: () => true }, [{ id: 'a' }, { id: 'b' }]],
  ['one without ids', {}, [{ in_id: 0, content: '外出' }, { in_id: 0 }]],
])('a service that repeats its last page is not asked for ever: %s', async (_, rule, items) => {
  const { list, calls } = slowService(rule)
  void list.reload()
  for (const call of [0, 1]) {
    calls[call]!.resolve({ success: true, data: { items: structuredClone(items) } } as never)
    await settled()
    expect(list.finished).toBe(call === 1)
    void list.next()
  }
  expect([list.rows, calls.length]).toEqual([items, 2])
})

test('many pages are asked for side by side, and added in their order', async () => {
  const { list, calls, ids } = slowService()
  void list.reload()
  calls[0]!.resolve(answer('ab', 5))
  await settled()
  void list.next(5)
  expect(calls.map(({ page }) => page)).toEqual([1, 2, 3, 4])
  calls[2]!.resolve(answer('ef', 5))
  await settled()
  expect(ids()).toBe('ab')
  calls[1]!.resolve(answer('cd', 5))
  await settled()
  expect(ids()).toBe('abcdef')
  calls[3]!.reject(offline)
  await settled()
  void list.next()
  expect(calls[4]!.page).toBe(4)
})

test('further pages keep to the filters of page 1; a refused filter leaves no rows of another', async () => {
  let name = '林'
  const { list, calls, ids } = slowService({ filters: () => ({ name }) })
  void list.reload()
  calls[0]!.resolve(answer('ab', 3))
  await settled()
  name = '江'
  void list.next()
  calls[1]!.resolve(answer('cd', 3))
  await settled()
  expect(calls.map((call) => call.name)).toEqual(['林', '林'])

  const refusal = { success: false, message: '系统繁忙' } as Answer
  void list.reload()
  calls[2]!.resolve(refusal)
  await settled()
  expect([ids(), list.failed, list.message]).toEqual(['', true, '系统繁忙'])

  void list.next()
  expect(calls[3]).toMatchObject({ page: 1, name: '江' })
  calls[3]!.resolve(answer('x', 1))
  await settled()
  void list.reload()
  calls[4]!.resolve(refusal)
  await settled()
  expect([ids(), list.failed]).toEqual(['x', true])
})

/** Shows a list; `reachEnd` says whether its end is near what the user sees. */
function show(list: PagedRows<{ id: string }>) {
  let tell: IntersectionObserverCallback
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(callback: IntersectionObserverCallback) {
        tell = callback
      }
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  )
  const page = document.body.appendChild(document.createElement('div'))
  const slots = { default: ({ row }: { row: { id: string } }) => `row ${row.id}` }
  createApp(() => h(PagedListView<{ id: string }>, { list, empty: '暂无请假记录' }, slots)).mount(page)
  const reachEnd = (isIntersecting = true) =>
    tell([{ isIntersecting }] as IntersectionObserverEntry[], {} as never)
  return { page, reachEnd }
}

test('the next page loads near the end, not on a covered page, and a failed one at a tap', async () => {
  const { list, calls } = slowService()
  const { page, reachEnd } = show(list)
  void list.reload()
  await sees('加载中')
  calls[0]!.resolve(answer('ab', 3))
  await settled()
  expect(calls).toHaveLength(1)

  page.className = 'covered'
  reachEnd()
  expect(calls).toHaveLength(1)
  page.className = ''
  reachEnd()
  expect(calls).toHaveLength(2)
  calls[1]!.reject(offline)
  await settled()
  reachEnd()
  expect(calls).toHaveLength(2)
  await tap('加载失败，点击重试')
  calls[2]!.resolve(answer('c', 2))
  await settled()
  expect(page.textContent).toContain('row c')
  page.remove()
})

test.each([
  ['the same filters', '林', true],
  ['other filters', '江', false],
])(
  'rows further down wait for their page after a reload with the same filters only: %s',
  async (_, now, stay) => {
    let name = '林'
    const { list, calls } = slowService({ filters: () => ({ name }) })
    const { page } = show(list)
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 300, 200))
    void list.reload()
    calls[0]!.resolve(answer('abc', 1))
    await settled()
    name = now
    void list.reload()
    calls[1]!.resolve(answer('ax', 2))
    await settled()
    expect(page.textContent!.includes('row c')).toBe(stay)
    vi.restoreAllMocks()
    page.remove()
  },
)

test('a tap on a row that has just moved up reaches nobody', async () => {
  const { list, calls } = slowService()
  const { page } = show(list)
  const tapped: string[] = []
  page.addEventListener('click', ({ target }) => tapped.push((target as Element).textContent!))
  const tapFirst = () => (page.querySelector('.block') as HTMLElement).click()
  for (const [call, ids] of ['abc', 'abc', 'bc'].entries()) {
    void list.reload()
    calls[call]!.resolve(answer(ids))
    await settled()
    tapFirst()
  }
  expect(tapped).toEqual(['row arow brow c', 'row arow brow c'])
  await waitFor(() => expect(page.querySelector('[aria-busy=true]')).toBeNull())
  tapFirst()
  expect(tapped[2]).toBe('row brow c')
  page.remove()
})

test('old rows stay until page 1 answers; an empty list says so', async () => {
  const { list, calls } = slowService()
  const { page } = show(list)
  void list.reload()
  await nextTick()
  expect(screen.queryByText('暂无请假记录')).toBeNull()
  calls[0]!.resolve(answer('a', 1))
  await settled()
  void list.reload()
  await nextTick()
  expect(page.textContent).toContain('row a')
  calls[1]!.resolve(answer(null))
  await sees('暂无请假记录')
  expect(page.textContent).not.toContain('row a')
  page.remove()
})
