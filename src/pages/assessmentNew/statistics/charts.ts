import type { BarSeriesOption, EChartsOption, LineSeriesOption } from 'echarts'
import { columnsInView, ring, type Slice } from '@/common/utils/echartOption'
import { isGiven } from '@/common/utils/same'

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

/** Whether a curve through these values has a point without a line, as those beside it are missing. */
function hasLonePoint(values: unknown[]) {
  const isThere = (value: unknown) => isGiven(value) && !Number.isNaN(Number(value))
  return values.some((value, i) => isThere(value) && !isThere(values[i - 1]) && !isThere(values[i + 1]))
}

/**
 * A chart along tasks or days, each at a place of its own, also when two are called the same. The last four are in view,
 * a finger or the bar brings the others.
 */
export function along(
  rows: { date_time: string }[],
  series: (LineSeriesOption | BarSeriesOption)[],
): EChartsOption {
  return {
    dataset: {
      // A first row that leaves a field out would hide it in all others.
      dimensions: ['place', ...series.map(({ encode }) => encode!.y as string)],
      source: rows.map((row, place) => ({ ...row, place })),
    },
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
    series: series.map((one) => {
      const values = rows.map((row) => row[one.encode!.y as keyof typeof row])
      return one.type === 'line' && hasLonePoint(values) ? { ...one, showSymbol: true } : one
    }),
  }
}
