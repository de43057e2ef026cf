import type { BarSeriesOption, EChartsOption, LineSeriesOption } from 'echarts'
import { columnsInView, ring, type Slice } from '@/common/utils/echartOption'

/** In every chart of the assessment. */
export const ADDED_COLOUR = '#15d36a'
export const DEDUCTED_COLOUR = '#fa3232'

/** Shares of points. */
export const pie = (slices: Slice[], look: Parameters<typeof ring>[1]) =>
  ring(slices, {
    unit: '分',
    radius: ['0%', '50%'],
    center: ['50%', '56%'],
    startAngle: 0,
    // What has no points needs no label.
    minShowLabelAngle: 1,
    labelLine: { length: 6, length2: 3 },
    itemStyle: { borderColor: '#fff', borderWidth: 3 },
    ...look,
    label: { overflow: 'break', bleedMargin: 0, ...look.label },
  })

/** A curve through one field of the rows. */
export const curve = (name: string, field: string, color?: string): LineSeriesOption => ({
  type: 'line',
  name,
  encode: { x: 'place', y: field },
  color,
  smooth: true,
  smoothMonotone: 'x',
  showSymbol: false,
})

/**
 * A chart along tasks or days, each at a place of its own, also when two are called the same. The last four are in view,
 * a finger or the bar brings the others.
 */
export function along(
  rows: { date_time: string }[],
  series: (LineSeriesOption | BarSeriesOption)[],
): EChartsOption {
  return {
    dataset: { source: rows.map((row, place) => ({ ...row, place })) },
    legend: { top: 0 },
    tooltip: { trigger: 'axis' },
    grid: { top: 40, right: 8, bottom: 60, left: 32 },
    xAxis: {
      type: 'category',
      data: rows.map(({ date_time }) => date_time ?? ''),
      // "2026年下半年" in two lines, not with its last sign alone in the second.
      axisLabel: {
        formatter: (label: string) => label.replace('年', '年\n'),
        interval: 0,
        width: 60,
        overflow: 'break',
        fontSize: 10,
      },
    },
    yAxis: { type: 'value', splitLine: { lineStyle: { type: 'dashed' } } },
    dataZoom: columnsInView(rows.length, 4, 'last'),
    // A single point has no line.
    series: rows.length === 1 ? series.map((one) => ({ ...one, showSymbol: true })) : series,
  }
}
