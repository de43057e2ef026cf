/*
 * Registers the ECharts parts in use and wraps a chart so that its content moves down when the
 * legend wraps. Each draw estimates the legend's extra height, hands it to the styles as
 * `--legend`, then shifts titles, grids and pies by it. The last option is kept, because a resize
 * may have to lay it out again.
 */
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
import { palette } from '@/common/utils/echartOption'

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

const legend = { itemWidth: 14, itemHeight: 14, itemGap: 10, padding: 5 }
const theme = { color: palette, legend, tooltip: { confine: true } }

interface Part {
  type?: string
  name?: string
  top?: number | string
  data?: unknown[]
}
/**
 * One part, a list of them or nothing all become a list.
 */
const parts = (given: unknown) => [given ?? []].flat() as Part[]

/** How far a legend reaches beyond its first line. */
function legendRoom({ legend: given, series }: EChartsOption, width: number) {
  const { show, data, formatter } = (parts(given)[0] ?? { show: false }) as LegendComponentOption
  if (show === false) return 0
  const all = parts(series)
  const names = data ?? (all[0]?.type === 'pie' ? parts(all[0].data) : all).map(({ name }) => name)
  let lines = 1
  let x = 0
  for (const name of names) {
    const text = typeof formatter === 'function' ? formatter(String(name)) : String(name)
    // Rich text such as `{a|Name}` is measured by `Name` alone.
    const plain = text.replace(/\{\w+\|(.*)\}/, '$1')
    const item = legend.itemWidth + 5 + format.getTextRect(plain, 'bold 12px sans-serif').width
    // The first item of a line never wraps, however long. At width 375 there is room for 365:
    // items of 79 advance x by 89, so the fifth (356 + 79) starts line two, which gives 24 of
    // extra room.
    if (x && x + item > width - 2 * legend.padding) {
      lines++
      x = 0
    }
    x += item + legend.itemGap
  }
  return (lines - 1) * (legend.itemHeight + legend.itemGap)
}

/** A chart that grows with its legend, so that all names show and the rest keeps its size. */
export function createChart(box: HTMLElement) {
  const chart = init(box, theme)
  let option: EChartsOption = {}
  let room = 0

  function draw(options?: SetOptionOpts) {
    room = legendRoom(option, box.clientWidth)
    box.style.setProperty('--legend', `${room}px`)
    chart.resize()
    // Read after `--legend` is set, so that a height depending on it is current. Percentages refer
    // to what is left without the legend's extra room.
    const height = box.clientHeight - room
    const lower = (given: unknown) =>
      parts(given).map((part) => {
        const top = String(part.top ?? 0)
        // With room 24 and height 300, "20%" becomes 84 and 30 becomes 54.
        return { ...part, top: room + (top.endsWith('%') ? (height * parseFloat(top)) / 100 : Number(top)) }
      })
    chart.setOption(
      room
        ? {
            ...option,
            title: lower(option.title),
            grid: lower(option.grid),
            series: parts(option.series).flatMap((one) => (one.type === 'pie' ? lower(one) : one)),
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
      // The shifted tops hold for one `room` only; when that changes, the option is laid out anew.
      if (legendRoom(option, box.clientWidth) === room) chart.resize()
      else draw({ notMerge: true })
    },
    dispose: () => chart.dispose(),
  }
}
