/*
 * Compares the growth archive of a teacher with the records behind it, and checks how its filters,
 * lists and detail pages ask the service. The first tests work on the data of the simulated school
 * and recompute the figures from what the detail pages list. The later ones queue answers of their
 * own to reach cases such as refusals, unknown kinds or missing fields. An observer that always
 * reports the end as near stands in for scrolling, so long lists load to their last page by
 * themselves. Requests are compared as well, since a wrong filter can still yield a believable
 * screen.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, pressBack } from '@/platform/pages'
import {
  arrive,
  isVisible,
  openApp,
  page,
  path,
  school,
  sees,
  seesNot,
  settled,
  tap,
  waitFor,
} from '../support/app'
import { head } from '../support/people'

const archive = '/pages/archives/teaching'
const growth = '/api/teacherGrowRecord'
const sent = (call: string) => school.sent(`${growth}/${call}`).map(({ params }) => params)

const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
/**
 * Pages below the top one stay in the document, marked as covered. Without this restriction their
 * figures would be counted along with those of the open page.
 */
const visible = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(`.page:not(.covered) ${selector}`)].filter(isVisible)
/** The numbers that stand beside a label, on the page or in a part of it. */
const figures = (label: string, part: ParentNode = document.querySelector('.page:not(.covered)')!) =>
  [...part.querySelectorAll('dt')]
    .filter((term) => term.textContent === label && isVisible(term))
    .map((term) => parseFloat(term.nextElementSibling!.textContent!))

/** Opens what each of these leads to, and compares it once all records have come. */
async function compare(links: HTMLElement[], check: (index: number) => void) {
  for (const [index, link] of links.entries()) {
    await tap(link)
    await waitFor(() => expect(path()).not.toBe(archive))
    await waitFor(() => check(index))
    await pressBack()
    await arrive(archive)
  }
}

/** The end of a list is always near. */
beforeEach(() => {
  // The callback runs after observe has returned, as with a real observer, and once per call. A
  // list that observes again after a page thus gets the next one.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(private tell: (entries: object[]) => void) {}
      observe() {
        setTimeout(() => this.tell([{ isIntersecting: true }]))
      }
      unobserve() {}
      disconnect() {}
    },
  )
})

test('every figure equals the records behind it', async () => {
  await openApp(archive, { as: head })
  await tap('考评成绩')
  await tap('查看详情')
  // The total at the top has to equal the sum of all the scores listed on the same page.
  const total = visible('section p')[0]!.textContent!
  expect(total).toBe(`总得分：${sum(figures('得分'))}分`)
  // Figures without a button lead nowhere and are left out. The marks are read before the first
  // link is followed, since figures looks at the top page only.
  const majors = visible('.figures').filter((one) => one.querySelector('button'))
  const marks = majors.map((one) => figures('得分', one)[0])
  expect(marks).toHaveLength(3)
  await compare(
    majors.map((one) => one.querySelector('button')!),
    (index) => expect(sum(figures('得分'))).toBe(marks[index]),
  )

  await tap('日常检查成绩')
  const checked = visible('.figures')
  // Each kind of check is kept as a pair of count and total, so a missing record is noticed even
  // if its mark is 0.
  const counts = checked.map((one) => [figures('总检查数', one)[0], figures('总评分', one)[0]])
  // At least one kind needs more than ten checks; with short lists alone, the comparison would say
  // little about loading further pages.
  expect(Math.max(...counts.map(([count]) => count!))).toBeGreaterThan(10)
  await compare(
    checked.map((one) => one.querySelector('button')!),
    (index) => expect([figures('评分').length, sum(figures('评分'))]).toEqual(counts[index]),
  )
  // Only checks of classes name one.
  for (const { type_id, class_id } of sent('teacher_everyday_data'))
    expect(!!class_id, type_id).toBe(type_id === '401')

  await tap('日常工作量')
  // The tiles come from a request of their own, so they are awaited; following too few of them
  // would leave the rest unchecked.
  const tiles = await waitFor(() => {
    const found = visible('.tiles button')
    expect(found.length).toBeGreaterThan(3)
    return found
  })
  const hours = tiles.map((tile) => Number(tile.querySelector('strong')!.textContent))
  await compare(tiles, (index) => expect(sum(figures('上报工时'))).toBe(hours[index]))
})

test('a tap brings the next honours, and the button goes with the last of them', async () => {
  await openApp(archive, { as: head })
  await sees('点击加载更多')
  // Remembered to prove later that more honours exist than the first page shows; otherwise the
  // button would have nothing to bring.
  const before = visible('li').length
  school.next(`${growth}/teacher_cert_more`, { refuse: '荣誉暂不可用' })
  await tap('点击加载更多')
  await sees('荣誉暂不可用')
  const more = page().getByText('点击加载更多')
  // Neither tap is awaited, so the second comes while the first is still being answered. It must
  // not load a page of its own.
  void tap(more)
  void tap(more)
  const { records, staff } = school.school
  const all = records.of(staff.byPhone(head)!, 'teacherCert').length
  expect(all).toBeGreaterThan(before)
  await waitFor(() => expect(visible('li')).toHaveLength(all))
  await seesNot('点击加载更多')
  // The first request is the refused one, the second the repetition. Both ask for page 2, so a
  // failure does not move the list on and skips no honours.
  expect(sent('teacher_cert_more').map(({ page, pageSize }) => [page, pageSize])).toEqual([
    ['2', '10'],
    ['2', '10'],
  ])
})

test('terms change tiles and chart, work items the chart alone', async () => {
  await openApp(archive, { as: head })
  await tap('日常工作量')
  await sees('工作量上报')
  const [now, last] = school.school.calendar.terms
  // Several options can be chosen in a row, so a tap adds to the choice and takes effect only with
  // the confirmation.
  const choose = async (row: string, option: string) => {
    await tap(row)
    await tap(option)
    await tap('确认')
  }
  // The present term is chosen from the start, so tapping the last one leads to both.
  await choose('学年学期', last!.name)
  await sees(`${now!.name},${last!.name}`)
  // The second chart must be asked for before the next answer is queued, or it would take the
  // empty chart meant for the work item.
  await waitFor(() => expect(sent('teacher_work_picture')).toHaveLength(2))
  school.next(`${growth}/teacher_work_picture`, { data: { categories: [], series: [] } })
  await choose('工作项', '监考')
  await sees('所选工作项暂无工作量')
  const one = { year_term: [now!.id] }
  const both = { year_term: [now!.id, last!.id] }
  // The chart is asked for three times, the tiles only twice: the work item goes to the chart
  // alone, and the terms chosen before stay in force.
  expect(sent('teacher_work_picture')).toEqual([one, both, { ...both, charge_id: [805] }])
  expect(sent('teacher_work_info')).toEqual([one, both])
})

test('without the work items no term is chosen until somebody picks one', async () => {
  await openApp('/pages/index/about', { as: head })
  school.next('/api/teacherWorkData/get_list', { refuse: '工作项维护中' })
  // One tile more than there are colours, so the twelfth shows what happens when they run out.
  const tiles = Array.from({ length: 12 }, (_, i) => ({ type: i, title: `工作${i}`, charge_id: i + 1 }))
  school.next(`${growth}/teacher_work_info`, { data: tiles })
  await openPage(archive)
  await tap('日常工作量')
  await sees('工作项维护中')
  // The tiles depend on a term, and after the refusal none is set. The first request comes with
  // the choice made below.
  expect(sent('teacher_work_info')).toEqual([])
  await tap('学年学期')
  await tap(school.school.calendar.terms[1]!.name)
  await tap('确认')
  // Only the beginning is matched, because the text of a tile can go on after its title.
  await sees(/^工作11/)
  // There are eleven colours.
  expect(visible('.tiles button').map(({ style }) => !!style.background)).toEqual([
    ...Array(11).fill(true),
    false,
  ])
})

// Each row gives a page, a query that is too short for it and the text left on the page. The
// subject page, for one, lacks the year_term that the test of the reports passes.
test.each([
  ['evaluationDetails', { charge_id: 704, score_id: 1 }, ''],
  ['examineDetails', { year_term_id: 331, type_id: 403 }, ''],
  ['subjectDetails', { charge_id: 801 }, '暂无数据'],
])('%s asks for nothing when its address does not say enough', async (name, query, text) => {
  await openApp('/pages/index/about', { as: head })
  await openPage(`/pages/archives/${name}`, query)
  // That nothing was sent can be told only after the page has come to rest.
  await settled()
  expect(document.querySelector('.page:not(.covered) .page-body')!.textContent).toBe(text)
  // Opening the app sends calls of its own, so only those for the growth records are looked at.
  expect(school.sent().filter((call) => call.path.startsWith(growth))).toEqual([])
})

// Kind 401 is headed as a class and names it, 402 and 403 have fixed headings without a name, and
// 404 stands for a kind the page does not know: it gets the general heading with the name it was
// given.
test.each([
  [401, '一年级1班', '检查班级：一年级1班'],
  [402, undefined, '检查宿舍'],
  [403, undefined, '检查教职'],
  [404, '一年级1班', '检查：一年级1班'],
])('a check of kind %i of the class %s is headed %s', async (type_id, class_name, heading) => {
  await openApp('/pages/index/about', { as: head })
  const check = { class_name, check_type: '优秀', teacher_user_name: '甲', mark: 1, explain: '' }
  school.next(`${growth}/teacher_everyday_data`, { data: { items: [check] } })
  await openPage('/pages/archives/examineDetails', { year_id: 33, type_id, class_id: '' })
  await sees(heading)
  // The address carries the key class_id without naming a class, and the request has to leave it
  // out.
  expect(sent('teacher_everyday_data')[0]).not.toHaveProperty('class_id')
})

// Each row gives a report, the decision, the signature and the opinion. One field, auth_msg,
// serves for the last two: the path of an upload is shown as a picture, other text as an opinion,
// even if it mentions a.png. State 9 is unknown and gets no decision, and the missing message
// counts as 无 for both.
test.each([
  [{ auth_state: 1 }, '待审批', '无', '无'],
  [{ auth_state: 2, auth_user: '甲', auth_msg: 'upload/20261222/a.png' }, '已审批', 'picture', '无'],
  [{ auth_state: 3, auth_user: '甲', auth_msg: '请附图 a.png' }, '审批拒绝', '无', '请附图 a.png'],
  [{ auth_state: 9, auth_user: '甲', auth_msg: null, remark: '补报' }, '', '无', '无'],
])('a report shows what its approver left: %o', async (report, decision, signature, opinion) => {
  await openApp('/pages/index/about', { as: head })
  school.next(`${growth}/teacher_work_data`, { data: [{ content: '早读', man_hour: 2, ...report }] })
  await openPage('/pages/archives/subjectDetails', { year_term: [331], charge_id: 801 })
  // A report that nobody has handled yet has no approver at all, and 空 takes the place of the
  // name.
  await sees(`审批人：${'auth_user' in report ? '甲' : '空'}`)
  // Turns the page into an object from label to value. A value with an image is noted as the word
  // picture, so the signature can be checked without its address.
  const shown = Object.fromEntries(
    visible('dt').map((label) => {
      const value = label.nextElementSibling!
      return [label.textContent, value.querySelector('img') ? 'picture' : value.textContent!.trim()]
    }),
  )
  expect(shown).toMatchObject({ 审批结果: decision, 电子签名: signature, 审核意见: opinion })
  expect(shown['备注']).toBe('remark' in report ? '补报' : '无')
})
