import type { BarSeriesOption, EChartsOption, PieSeriesOption } from 'echarts'

interface Slice {
  name: string
  value: number
}

/** Bars by subject. Each entry of `level` is one bar per subject, with marks where `subjects` names some. */
export interface GroupedBars {
  subject: string[]
  level: {
    name: string
    data: (number | string)[]
    subjects?: { key: string; score: number | string }[] | null
  }[]
}

/** A rank for each exam, in the same order. */
export interface RankLine {
  data: string[]
  value: (number | string)[]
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
  rich: { name: {} },
}

const MARK_PICTURE =
  'image://data:image/svg+xml,' +
  encodeURIComponent(
    '<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32" viewBox="0 0 32 32">' +
      '<path d="M16 2l4.3 8.8 9.7 1.4-7 6.8 1.7 9.6L16 24l-8.7 4.6L9 19l-7-6.8 9.7-1.4z" fill="#ff9f1a"/></svg>',
  )

const scrollingLegend: EChartsOption['legend'] = {
  type: 'scroll',
  top: '5%',
  left: 'center',
  right: 10,
  bottom: 20,
}

export function initData({ subject, level }: GroupedBars): EChartsOption {
  return {
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' } },
    legend: { data: subject },
    xAxis: [
      { type: 'category', data: subject, axisTick: { show: false }, axisLabel: { interval: -10, rotate: 0 } },
    ],
    yAxis: [{ type: 'value' }],
    series: level.map(({ name, data, subjects }): BarSeriesOption => ({
      type: 'bar',
      name,
      barGap: 0,
      label: labelOption,
      data,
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

export function initData2({ data, value }: RankLine): EChartsOption {
  return {
    xAxis: [{ type: 'category', data, axisLabel: { interval: -30, rotate: 25 } }],
    yAxis: [{ type: 'value' }],
    series: [{ type: 'line', smooth: true, data: value }],
  }
}

function ring(data: Slice[], tooltip: string, label: PieSeriesOption['label']): EChartsOption {
  return {
    tooltip: { trigger: 'item', formatter: tooltip },
    legend: scrollingLegend,
    grid: { top: '20' },
    series: [
      {
        type: 'pie',
        name: '',
        radius: ['40%', '70%'],
        center: ['50%', '60%'],
        itemStyle: { borderRadius: 10, borderColor: '#fff', borderWidth: 2 },
        label: { show: true, overflow: 'break', bleedMargin: 0, ...label },
        labelLine: { length: 8, length2: 4 },
        emphasis: { label: { show: true, fontSize: 40, fontWeight: 'bold' } },
        data,
      },
    ],
  }
}

/** A ring of percentages: the values are shown as they are, nothing computes a share. */
export const pieOption = ({ data }: { data: Slice[] }) =>
  ring(data, '{b}:{c}%', { position: 'inside', formatter: '{c}%' })

export const pieOption1 = ({ data }: { data: Slice[] }) =>
  ring(data, '{b}:{c}', { position: 'outside', formatter: '{b}:{c}' })

export function barOption({
  titles = [],
  values = [],
}: {
  titles?: string[]
  values?: (number | string)[]
}): EChartsOption {
  return {
    tooltip: { trigger: 'item', formatter: '{b}:{c}' },
    legend: scrollingLegend,
    grid: { top: '20' },
    xAxis: [{ type: 'category', data: titles, axisLabel: { interval: -30, rotate: 60 } }],
    yAxis: [{ type: 'value' }],
    series: [{ type: 'bar', data: values, label: { show: true, position: 'inside' } }],
  }
}
