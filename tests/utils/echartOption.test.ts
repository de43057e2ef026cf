// @vitest-environment node
import { init, type EChartsOption } from 'echarts'
import { expect, test } from 'vitest'
import { along, curve } from '@/pages/assessmentNew/statistics/charts'
import { barOption, initData, initData2, pieOption, pieOption1 } from '@/common/utils/echartOption'

/** The texts and pictures that a chart of this option shows */
function drawn(option: EChartsOption) {
  const chart = init(null, null, { renderer: 'svg', ssr: true, width: 600, height: 400 })
  chart.setOption({ ...option, animation: false })
  const svg = chart.renderToSVGString()
  chart.dispose()
  return {
    texts: [...svg.matchAll(/<text[^>]*>([^<]*)</g)].map(([, text]) => text.trim()),
    pictures: svg.match(/<image/g)?.length ?? 0,
    /** of smooth curves, from one point to the next */
    bends: svg.match(/C\d/g)?.length ?? 0,
  }
}

const slices = { data: [{ name: '优秀', value: 12.5 }] }

test.each([
  ['pieOption', pieOption(slices), ['优秀', '12.5%']],
  ['pieOption1', pieOption1(slices), ['优秀', '优秀:12.5']],
  ['initData2', initData2({ data: ['期中', '期末'], value: [7, 3] }), ['期中', '期末']],
  ['barOption', barOption({ titles: ['备课', '上课'], values: [31, 47] }), ['备课', '上课', '31', '47']],
])('%s shows names and values', (_, option, texts) => {
  expect(drawn(option).texts).toEqual(expect.arrayContaining(texts))
})

test('a ring says so when there is nothing to share, and its legend names small slices, too', () => {
  const ring = (...values: number[]) =>
    drawn(pieOption({ data: values.map((value, index) => ({ name: `等级${index + 1}`, value })) })).texts
  expect(ring(0, 0)).toEqual(expect.arrayContaining(['各项均为0', '等级1', '等级2']))
  expect(ring(99.5, 0.5)).toEqual(expect.arrayContaining(['等级2', '0.5%']))
  expect(ring(99.5, 0.5)).not.toContain('各项均为0')
})

test('a ring tells items of one name apart, and says nothing of a value that is missing', () => {
  const items = [
    { name: '作业', value: 3 },
    { name: '作业', value: '5' },
    { name: '备课', value: null },
  ]
  // Each value stands in the legend and in its slice.
  const { texts } = drawn(pieOption({ data: items }))
  expect(texts.sort()).toEqual(['3%', '3%', '5%', '5%', '作业', '作业', '备课'])
  expect(drawn(pieOption({ data: items.slice(2) })).texts.sort()).toEqual(['备课', '暂无数据'])
})

test('the first place is at the top, and each place stands at its point, also a single one', () => {
  const chart = init(null, null, { renderer: 'svg', ssr: true, width: 360, height: 300 })
  chart.setOption({ ...initData2({ data: ['月考', '期中'], value: [12, 1] }), animation: false })
  const height = (place: number) => chart.convertToPixel({ yAxisIndex: 0 }, place) as unknown as number
  expect(height(1)).toBeLessThan(height(12))
  chart.dispose()
  expect(drawn(initData2({ data: ['月考'], value: [12] })).texts).toEqual(['月考', '12'])
})

test.each([0, '0', null])('a place of %j is none, and leaves a gap in its curve', (none) => {
  const data = ['月考', '期中', '模拟', '期末']
  const { texts, bends } = drawn(initData2({ data, value: [12, none, '3', 4] }))
  expect(texts).toEqual([...data, '12', '3', '4'])
  expect(bends).toBe(1)
})

test('tasks that are called the same stand beside each other, in the order sent', () => {
  const tasks = [3.1, 7.1, 5.1].map((score) => ({ date_time: '期中考核', score }))
  const line = { ...curve('总分', 'score'), showSymbol: true, label: { show: true } }
  const chart = init(null, null, { renderer: 'svg', ssr: true, width: 360, height: 300 })
  chart.setOption({ ...along(tasks, [line]), animation: false })
  const labels = [...chart.renderToSVGString().matchAll(/translate\((\S+) [^>]*>(\d\.1)</g)]
  const places = new Map(labels.map(([, place, score]) => [Number(place), score]))
  expect([...places.keys()].sort((a, b) => a - b).map((place) => places.get(place))).toEqual([
    '3.1',
    '7.1',
    '5.1',
  ])
  chart.dispose()
})

test('a curve draws its own field, also when the first row leaves it out', () => {
  const days = [{}, { score: 7.1 }, { score: 3.2 }].map((day, i) => ({
    id: 4711 + i,
    date_time: '期中',
    ...day,
  }))
  const line = { ...curve('总分', 'score'), showSymbol: true, label: { show: true } }
  const { texts } = drawn(along(days, [line]))
  expect(texts.filter((text) => /^\d\.\d|47/.test(text))).toEqual(['7.1', '3.2'])
})

test('a point between two gaps stands in its curve', () => {
  const points = [null, 7.1, '', 3.2, 4.3].map((score) => ({ date_time: '期中考核', score }))
  const line = { ...curve('总分', 'score'), label: { show: true } }
  expect(drawn({ ...along(points, [line]), dataZoom: [] }).texts).toContain('7.1')
  // Others need no marks.
  expect(drawn({ ...along(points.slice(3), [line]), dataZoom: [] }).texts).not.toContain('3.2')
})

test.each([
  barOption({}),
  barOption({ titles: null, values: null }),
  initData2({ data: null, value: null }),
  initData({ subject: null, level: [] }),
])('without data a chart is empty', (option) => {
  expect(drawn(option).texts).toEqual([])
})

test('grouped bars carry value and series name, and marks only where there are some', () => {
  const { texts, pictures } = drawn(
    initData({
      subject: ['语文', '数学'],
      level: [
        { name: '我的', data: [91, 88], subjects: [{ key: '数学', score: 88 }] },
        { name: '班级', data: [81, 78], subjects: [] },
        { name: '年级', data: [71, 68] },
      ],
    }),
  )
  expect(texts).toEqual(expect.arrayContaining(['语文', '数学', '91', '88', '68']))
  expect(texts.filter((text) => text === '年级')).toHaveLength(2)
  expect(pictures).toBe(1)
})
