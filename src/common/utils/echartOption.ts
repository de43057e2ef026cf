import type { BarSeriesOption, EChartsOption, PieSeriesOption } from 'echarts'
import { isGiven } from './same'

/** Colours of charts, in order; white text can be read on each. */
export const palette = [
  '#1f66e5',
  '#0c7f63',
  '#b45f06',
  '#c93a5b',
  '#6d55e0',
  '#0b7896',
  '#a8502a',
  '#64748b',
  '#a24db0',
  '#4f7a25',
  '#3f5bb5',
]

export interface Slice {
  name: string | null
  value: number | string | null
  /** without one it is the next of the palette */
  color?: string
}

/** Bars by subject. Each entry of `level` is one bar per subject, with marks where `subjects` names some. */
export interface GroupedBars {
  subject: (string | null)[] | null
  level: {
    name: string
    data: (number | string)[]
    subjects?: { key: string; score: number | string }[] | null
  }[]
}

/** A rank for each exam, in the same order; 0 where there is none. */
export interface RankLine {
  data: (string | null)[] | null
  value: (number | string | null)[] | null
}

/** Written upwards along the bar: the value, then the name of the series. */
export const labelOption: BarSeriesOption['label'] = {
  show: true,
  position: 'insideBottom',
  distance: 15,
  align: 'left',
  verticalAlign: 'middle',
  rotate: 90,
  formatter: '{c}  {name|{a}}',
  fontSize: 16,
  color: '#1f2937',
  opacity: 1,
  rich: { name: {} },
}

const MARK_PICTURE =
  'image://data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" viewBox="0 0 32 32">' +
      '<path d="M16 2l4.3 8.8 9.7 1.4-7 6.8 1.7 9.6L16 24l-8.7 4.6L9 19l-7-6.8 9.7-1.4z" fill="#ff9f1a"/></svg>',
  )

/** At most so many columns stand side by side; a finger or the bar brings the others. */
export function columnsInView(
  count: number,
  most: number,
  from: 'first' | 'last',
): EChartsOption['dataZoom'] {
  const startValue = from === 'last' ? Math.max(0, count - most) : 0
  const view = { startValue, endValue: startValue + most - 1, zoomLock: true }
  const bar = { height: 12, bottom: 4, showDetail: false, showDataShadow: false, brushSelect: false }
  return [
    { ...view, type: 'inside', zoomOnMouseWheel: false, preventDefaultMouseMove: false },
    { ...view, ...bar, type: 'slider', show: count > most },
  ]
}
/** What has no name still has its place. */
const textsOf = (names?: (string | null)[] | null) => (names ?? []).map((name) => name ?? '')
/** Holds the names below the columns, too. */
const gridWithNames = { top: 28, right: 8, bottom: 24, left: 8, outerBoundsMode: 'same' } as const

/** Grouped bars, such as the own score beside those of class and grade in each subject. */
export function initData(bars: GroupedBars): EChartsOption {
  const subject = textsOf(bars.subject)
  const level = bars.level ?? []
  const most = Math.max(1, Math.floor(10 / (level.length || 1)))
  const width = 220 / Math.min(most, subject.length)
  return {
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' } },
    // Each bar carries its name.
    legend: { show: false, data: subject },
    grid: gridWithNames,
    xAxis: [
      {
        type: 'category',
        data: subject,
        axisTick: { show: false },
        axisLabel: { interval: -10, rotate: 0, width, overflow: 'break' },
      },
    ],
    yAxis: [{ type: 'value' }],
    dataZoom: columnsInView(subject.length, most, 'first'),
    series: level.map(({ name, data, subjects }): BarSeriesOption => ({
      type: 'bar',
      name,
      barGap: 0,
      barMaxWidth: 48,
      // Its label can be read on the pale bar as well as above a short one.
      itemStyle: { opacity: 0.45 },
      label: labelOption,
      data: data ?? [],
      ...(subjects?.length && {
        markPoint: {
          symbol: 'triangle',
          symbolSize: 19,
          symbolRotate: 0,
          data: subjects.map(({ key, score }) => ({
            name: key,
            xAxis: key,
            yAxis: score,
            symbol: MARK_PICTURE,
          })),
        },
      }),
    })),
  }
}

/** Places over time: the first one is at the top, and each is written at its point. */
export function initData2(line: RankLine): EChartsOption {
  const data = textsOf(line.data)
  return {
    grid: gridWithNames,
    xAxis: [
      {
        type: 'category',
        data,
        position: 'bottom',
        axisLine: { onZero: false },
        axisLabel: { interval: -30, rotate: 25 },
      },
    ],
    yAxis: [
      {
        type: 'value',
        inverse: true,
        min: 1,
        boundaryGap: [0, '15%'],
        axisLabel: { show: false },
        splitLine: { show: false },
      },
    ],
    dataZoom: columnsInView(data.length, 6, 'last'),
    series: [
      {
        type: 'line',
        smooth: true,
        smoothMonotone: 'x',
        symbolSize: 8,
        label: { show: true, fontSize: 14, textBorderColor: '#fff', textBorderWidth: 3 },
        data: (line.value ?? []).map((place) => (Number(place) === 0 ? null : place)),
      },
    ],
  }
}

/** A chart knows a slice by its name: one that is called like another, or not at all, has signs that nobody sees. */
function withOwnNames(slices: Slice[]) {
  const names = new Set<string>()
  return slices.map((slice) => {
    let key = String(slice.name ?? '') || '\u200b'
    while (names.has(key)) key += '\u200b'
    names.add(key)
    return { ...slice, key }
  })
}

/**
 * A ring of slices, each in its own `color` or the next of the palette. The legend names them all with their values,
 * however small they are; where there is nothing to show, the ring says so.
 */
export function ring(
  given: Slice[],
  { unit = '', title, ...look }: { unit?: string; title?: { text: string; color: string } } & PieSeriesOption,
): EChartsOption {
  const slices = withOwnNames(given)
  const isEmpty = slices.every(({ value }) => !Number(value))
  const nothing = isEmpty && (slices.some(({ value }) => isGiven(value)) ? '各项均为0' : '暂无数据')
  /** What has no value is named all the same. */
  const legendOf = (key: string) => {
    const { name, value } = slices.find((slice) => slice.key === key)!
    return [name ?? '', ...(isGiven(value) ? [`{value|${value}${unit}}`] : [])].join(' ')
  }
  const series: PieSeriesOption = {
    type: 'pie',
    name: '',
    radius: ['40%', '70%'],
    center: ['50%', '60%'],
    stillShowZeroSum: false,
    ...look,
    data: slices.map(({ key, value, color }) => ({
      name: key,
      value: Number(value),
      ...(color && { itemStyle: { color } }),
    })),
  }
  const emptyRing = { ...series, data: [], emptyCircleStyle: { color: '#eceef2' } }
  const [left, top] = series.center as string[]
  return {
    title: {
      text: [title?.text, nothing].filter(Boolean).join('\n'),
      left,
      top,
      padding: 0,
      textAlign: 'center',
      textVerticalAlign: 'middle',
      textStyle: { fontSize: 15, lineHeight: 22, color: title?.color ?? '#6b7280' },
    },
    tooltip: { trigger: 'item', formatter: `{b}:{c}${unit}` },
    legend: {
      top: '5%',
      left: 'center',
      data: slices.map(({ key }) => key),
      formatter: legendOf,
      textStyle: { rich: { value: { fontWeight: 'bold' } } },
    },
    series: nothing ? [{ ...series, itemStyle: {} }, emptyRing] : [series],
  }
}

const roundedRing: PieSeriesOption = {
  itemStyle: { borderRadius: 10, borderColor: '#fff', borderWidth: 2 },
  labelLine: { length: 8, length2: 4 },
  emphasis: { label: { show: true, fontSize: 40, fontWeight: 'bold', textBorderWidth: 6 } },
}

/** A ring of percentages: the values are shown as they are, nothing computes a share. */
export const pieOption = ({ data }: { data: Slice[] }) =>
  ring(data, {
    ...roundedRing,
    unit: '%',
    minShowLabelAngle: 20,
    // Where it is wider than the ring, its outline in the colour of the slice keeps it readable.
    label: {
      show: true,
      position: 'inside',
      formatter: '{c}%',
      fontSize: 10,
      textBorderColor: 'inherit',
      textBorderWidth: 2,
    },
  })

export const pieOption1 = ({ data }: { data: Slice[] }) =>
  ring(data, {
    ...roundedRing,
    minShowLabelAngle: 1,
    label: { show: true, position: 'outside', formatter: '{b}:{c}', overflow: 'break', bleedMargin: 0 },
  })

export function barOption(bars: {
  titles?: string[] | null
  values?: (number | string)[] | null
}): EChartsOption {
  const titles = textsOf(bars.titles)
  /** The whole name shows with a tap on its column. */
  const shorten = (name: string) => (name.length > 14 ? `${name.slice(0, 13)}…` : name)
  return {
    tooltip: { trigger: 'item', formatter: '{b}:{c}' },
    grid: gridWithNames,
    xAxis: [{ type: 'category', data: titles, axisLabel: { interval: -30, rotate: 60, formatter: shorten } }],
    yAxis: [{ type: 'value' }],
    dataZoom: columnsInView(titles.length, 10, 'first'),
    series: [
      { type: 'bar', data: bars.values ?? [], barMaxWidth: 48, label: { show: true, position: 'top' } },
    ],
  }
}
