import type { EChartsOption, LegendComponentOption, SetOptionOpts } from 'echarts'
import { BarChart, LineChart, PieChart } from 'echarts/charts'
import {
  DatasetComponent,
  DataZoomComponent,
  GridComponent,
  LegendComponent,
  MarkPointComponent,
  TitleComponent,
  TooltipComponent,
} from 'echarts/components'
import { format, init, use } from 'echarts/core'
import { CanvasRenderer } from 'echarts/renderers'

use([
  BarChart,
  LineChart,
  PieChart,
  DatasetComponent,
  DataZoomComponent,
  GridComponent,
  LegendComponent,
  MarkPointComponent,
  TitleComponent,
  TooltipComponent,
  CanvasRenderer,
])

const LINE = 16
const legend = { itemWidth: 14, itemHeight: 14, itemGap: 10, padding: 5, textStyle: { lineHeight: LINE } }

interface Part {
  type?: string
  name?: string
  top?: number | string
  data?: unknown[]
}
const parts = (given: unknown) => [given ?? []].flat() as Part[]

/** A value written in another style, such as {value|12.5%}. */
const styled = /\{\w+\|(.*)\}/
const widthOf = (text: string) => format.getTextRect(text.replace(styled, '$1'), 'bold 12px sans-serif').width

/** Breaks a name that is longer than the room for it; its value stays whole. */
function fold(text: string, room: number) {
  const lines = ['']
  for (const part of text.match(/\{\w+\|.*\}|./gsu) ?? []) {
    if (lines.at(-1) && widthOf(lines.at(-1)! + part) > room) lines.push('')
    lines[lines.length - 1] += part
  }
  return lines.join('\n')
}

/** How a legend writes its names in this width, and how far it reaches beyond its first line. */
function layLegend({ legend: given, series }: EChartsOption, width: number) {
  const { show, data, formatter } = (parts(given)[0] ?? { show: false }) as LegendComponentOption
  const all = parts(series)
  const names = data ?? (all[0]?.type === 'pie' ? parts(all[0].data) : all).map(({ name }) => name)
  const icon = legend.itemWidth + 5
  const end = width - 2 * legend.padding
  const write = (name: string) => fold(typeof formatter === 'function' ? formatter(name) : name, end - icon)

  const texts = show === false ? [] : names.map((name) => write(String(name)))
  const rows = [LINE]
  let x = 0
  for (const text of texts) {
    const lines = text.split('\n')
    const item = icon + Math.max(...lines.map(widthOf))
    if (x && x + item > end) {
      rows.push(0)
      x = 0
    }
    x += item + legend.itemGap
    rows.push(Math.max(rows.pop()!, lines.length * LINE))
  }
  const room = rows.reduce((sum, height) => sum + height + legend.itemGap) - LINE
  return { write, room, key: [room, ...texts].join() }
}

/** A chart that grows with its legend, so that all names show and the rest keeps its size. */
export function createChart(box: HTMLElement, color: string[]) {
  const chart = init(box, { color, legend, tooltip: { confine: true } })
  let option: EChartsOption = {}
  let laid = ''

  function draw(options?: SetOptionOpts) {
    const { write, room, key } = layLegend(option, box.clientWidth)
    laid = key
    box.style.setProperty('--legend', `${room}px`)
    chart.resize()
    const height = box.clientHeight - room
    const place = (given: unknown, by: number, more = {}) =>
      parts(given).map((part) => {
        const top = String(part.top ?? 0)
        const own = top.endsWith('%') ? (height * parseFloat(top)) / 100 : Number(top)
        return { ...part, ...more, top: by + own }
      })
    chart.setOption(
      room
        ? {
            ...option,
            legend: place(option.legend, 0, { formatter: write }),
            title: place(option.title, room),
            grid: place(option.grid, room),
            series: parts(option.series).flatMap((one) => (one.type === 'pie' ? place(one, room) : one)),
          }
        : option,
      options,
    )
  }
  return {
    setOption(next: EChartsOption, options?: SetOptionOpts) {
      option = next
      draw(options)
    },
    resize() {
      if (layLegend(option, box.clientWidth).key === laid) chart.resize()
      else draw({ notMerge: true })
    },
    dispose: () => chart.dispose(),
  }
}
