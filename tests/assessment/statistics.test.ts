/*
 * Mounts single parts of the statistics pages without the rest of the app and checks their rows,
 * marks and chart options. show() builds a small Vue app with a signed-in teacher and returns the
 * element and its props; changing those props makes the part render again. The chart library is
 * replaced by one whose setOption is the mock drawn, so a chart is judged by the options it was
 * given. The app and the mock are shared by the tests and are put back around each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type App, type Component, createApp, h, nextTick, reactive } from 'vue'
import { createPinia } from 'pinia'
import { useUserStore } from '@/common/store/modules/user'
import KeyFigures from '@/pages/assessmentNew/statistics/KeyFigures.vue'
import RankingComp from '@/pages/assessmentNew/statistics/rankingComp.vue'
import ScoreCategoryComp from '@/pages/assessmentNew/statistics/scoreCategoryComp.vue'
import ScoreComp from '@/pages/assessmentNew/statistics/scoreComp.vue'
import ScoreTimePointComp from '@/pages/assessmentNew/statistics/scoreTimePointComp.vue'
import ScoreTrendComp from '@/pages/assessmentNew/statistics/scoreTrendComp.vue'
import TrendCard from '@/pages/assessmentNew/statistics/TrendCard.vue'
import { medalFirst, medalSecond, medalThird, rankWarning } from '@/static/img'

const drawn = vi.fn()
// Vitest moves this call above the imports. That works because drawn is read when a chart is made,
// not when the factory runs.
vi.mock('@/platform/libraries/charts', () => ({
  createChart: () => ({ setOption: drawn, resize() {}, dispose() {} }),
}))

/**
 * Holds the app that afterEach() unmounts. A second show() in one test would replace it and leave
 * the first one mounted.
 */
let app: App
function show(component: Component, given: object) {
  // A reactive copy: a test can change a prop later and have the part render again, while the
  // object passed in stays as it was.
  const props = reactive({ ...given })
  const page = document.createElement('div')
  const pinia = createPinia()
  app = createApp({ render: () => h(component, props) }).use(pinia)
  // Set after Pinia is in use and before mounting, so the first render already knows whose row is
  // their own.
  useUserStore(pinia).userInfo = { teacher_id: 1202 }
  app.mount(page)
  return { page, props }
}
beforeEach(() => {
  // The mock outlives a test. Calls left from the one before would upset the check for exactly one
  // drawing.
  drawn.mockClear()
  // Every chart has room from the start.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(300)
  // Reports a size as soon as something is observed, so a chart that waits for room is drawn at
  // once.
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private resized: () => void) {}
      observe() {
        this.resized()
      }
      disconnect() {}
    },
  )
})
afterEach(() => {
  app.unmount()
  vi.unstubAllGlobals()
})

const medals = [medalFirst, medalSecond, medalThird]
// With five places the fourth and fifth are warned. Without the warning their numbers show, and
// with minRankIcon 4 the fourth keeps its number and just the fifth is warned.
test.each([
  { given: {}, marks: [...medals, rankWarning, rankWarning] },
  { given: { isShowLastIcon: false }, marks: [...medals, '4', '5'] },
  { given: { minRankIcon: 4 }, marks: [...medals, '4', rankWarning] },
])('the first three have medals, the last a warning: $given', ({ given, marks }) => {
  const dataList = [1, 2, 3, 4, 5].map((ranking) => ({ ranking, score: 9, teacher_name: '林之远' }))
  const { page } = show(RankingComp, { ...given, dataList })
  const shown = [...page.querySelectorAll('button')].map((row) => row.firstElementChild!)
  // A mark is either a picture or a number, so its source is read first and its text if there is
  // none.
  expect(shown.map((mark) => mark.getAttribute('src') ?? mark.textContent)).toEqual(marks)
})

test.each([
  [false, ['之远林之远8分', '轻舟叶轻舟7.5分']],
  [true, ['一年级1班【林之远】8分', '一年级2班【叶轻舟】7.5分']],
])('teachers and classes are named, and the own ones stand out (of classes: %s)', (ofClasses, names) => {
  // Both kinds of name are given each time, so the row has to pick by ofClasses. A teacher's row
  // begins with the last two characters of the name, then the full name.
  const one = { teacher_name: '林之远', class_name: '一年级1班', teacher_class_name: '林之远' }
  const own = { teacher_name: '叶轻舟', class_name: '一年级2班', teacher_class_name: '叶轻舟' }
  const { page } = show(RankingComp, {
    ofClasses,
    dataList: [
      { ranking: 4, score: 8, teacher_id: 1201, ...one },
      { ranking: 5, score: 7.5, teacher_id: '1202', ...own },
    ],
  })
  const rows = [...page.querySelectorAll('button')]
  expect(rows.map((row) => row.textContent)).toEqual(names)
  expect(rows.map((row) => row.classList.contains('own'))).toEqual([false, true])
})

test.each([
  [false, '12月考核'],
  [true, '全校'],
])('a trend names its tasks, whatever else a point holds (for managers: %s)', async (forManagers, name) => {
  // The point has a name and a task's name. Managers get the first on the axis, others the second.
  const points = [{ name: '全校', secondly: { date_time_name: '12月考核' }, score: 8 }]
  show(TrendCard, { points, forManagers })
  // Nothing may have been drawn at first; lastCall is then undefined, the check throws, and it is
  // tried again.
  await vi.waitFor(() => expect(drawn.mock.lastCall![0].xAxis.data).toEqual([name]), 30_000)
})

test('places won and lost are marked, also when they come as text; 0 is neither', () => {
  // '2' is a place won and -3 one lost, shown without its sign. Zero as text or number and a
  // missing change all give "-".
  const { page } = show(KeyFigures, {
    figures: ['2', -3, '0', 0, undefined].map((change, index) => ({ name: `${index}`, change })),
  })
  const shown = [...page.querySelectorAll('dd')].map(
    (figure) => (figure.querySelector('img')?.alt ?? '') + figure.textContent,
  )
  expect(shown).toEqual(['上升2', '下降3', '-', '-', '-'])
})

const figures = { add_score: 5, minus_score: 2 }
const task = { date_time: '12月', score: 3, ...figures }
const day = { date_time: '12-22', add_score_data: 5, minus_score_data: 2 }
// Each case changes the data in its own way: another number, an emptied list, or one more entry.
// All have to lead to a new drawing.
test.each([
  { name: 'shares', chart: ScoreComp, first: [5, 2], then: [5, 4] },
  { name: 'items', chart: ScoreCategoryComp, first: [{ name: '备课', ...figures }], then: [] },
  { name: 'days', chart: ScoreTimePointComp, first: [day], then: [day, day] },
  { name: 'tasks', chart: ScoreTrendComp, first: [task], then: [task, task] },
])('a chart of $name draws its figures from the start, and the next ones', async ({ chart, first, then }) => {
  const { props } = show(chart, { dataList: first })
  await vi.waitFor(() => expect(drawn).toHaveBeenCalledTimes(1), 30_000)
  Object.assign(props, { dataList: then })
  await nextTick()
  // The first two options are compared as text. If there was no second drawing, after is undefined
  // and JSON's text for the first would still differ from it.
  const [before, after] = drawn.mock.calls.map(([option]) => JSON.stringify(option))
  expect(before).toMatch(/5/)
  expect(after).not.toBe(before)
})

test('the ring changes to the deducted points', async () => {
  const { props } = show(ScoreCategoryComp, { dataList: [{ name: '备课', ...figures }] })
  const ring = () => {
    const { title, series } = drawn.mock.lastCall![0]
    return [title.text, series[0].data]
  }
  await vi.waitFor(() => expect(ring()).toEqual(['加分占比', [{ name: '备课', value: 5 }]]), 30_000)
  // The data stays the same and just the kind changes: the slice goes from the 5 points added to
  // the 2 deducted.
  Object.assign(props, { showType: '2' })
  await nextTick()
  expect(ring()).toEqual(['减分占比', [{ name: '备课', value: 2 }]])
})
