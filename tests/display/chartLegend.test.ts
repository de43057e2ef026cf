// @vitest-environment node
import * as echarts from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { expect, test, vi } from 'vitest'
import { palette, pieOption } from '@/common/utils/echartOption'
import { createChart } from '@/platform/libraries/charts'

let chart: echarts.ECharts
vi.mock('echarts/core', async (original) => {
  const core = await original<typeof echarts>()
  const size = ({ clientWidth: width, clientHeight: height }: HTMLElement) => ({ width, height })
  const init = (box: HTMLElement, theme: object) => {
    chart = core.init(null, theme, { renderer: 'svg', ssr: true, ...size(box) })
    return { setOption: chart.setOption.bind(chart), resize: () => chart.resize(size(box)) }
  }
  return { ...core, init }
})
echarts.use([SVGRenderer])

test.each([
  [25, '课程开发实践'],
  [14, '学科竞赛辅导与校本课程开发、课后服务及社团活动的组织'],
])('%i names stand above the ring, none of them cut: %s', (count, name) => {
  let legend = 0
  const box = {
    clientWidth: 260,
    get clientHeight() {
      return 300 + legend
    },
    style: { setProperty: (_: string, room: string) => (legend = parseFloat(room)) },
  }
  const data = Array.from({ length: count }, (_, i) => ({ name: `${name}${i}`, value: 4 }))
  createChart(box as unknown as HTMLElement, palette).setOption({ ...pieOption({ data }), animation: false })

  const drawn = chart.renderToSVGString()
  const names = [
    ...drawn.matchAll(
      /d="M\S+ (\S+)l(\S+) 0l0 (\S+)l\S+ 0Z" transform="translate\((\S+) (\S+)\)[^>]*"legend"/g,
    ),
  ].map((found) => found.slice(1).map(Number))
  expect(names).toHaveLength(count)
  const edges = names.map(([above, width, height, x, y]) => [x, x! + width!, y! + above! + height!])
  const slices = drawn.match(/d="[^"]*"(?=[^>]*"chart")/g)!.join()
  const ring = [...slices.matchAll(/ ([\d.]+)(?=[ALZ])/g)].map(([, y]) => Number(y))
  expect(Math.min(...edges.map(([left]) => left!))).toBeGreaterThanOrEqual(0)
  expect(Math.max(...edges.map(([, right]) => right!))).toBeLessThanOrEqual(260)
  expect(Math.max(...edges.map(([, , bottom]) => bottom!))).toBeLessThan(Math.min(...ring))
  expect(Math.max(...ring)).toBeLessThan(box.clientHeight)
})
