import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import EchartView from '@/components/echart-view/echart-view.vue'

const chart = { setOption: vi.fn(), resize: vi.fn(), dispose: vi.fn() }
const createChart = vi.fn(() => chart)
vi.mock('@/platform/libraries/charts', () => ({ createChart: () => createChart() }))

let resized: () => Promise<void>
const option = ref({ title: { text: '期中' } })

function open() {
  const app = createApp({ render: () => h(EchartView, { option: option.value }) })
  const page = document.createElement('div')
  app.mount(page)
  return { app, box: page.firstElementChild! }
}

const setWidth = (box: Element, width: number) =>
  Object.defineProperty(box, 'clientWidth', { value: width, configurable: true })

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(callback: () => Promise<void>) {
        resized = callback
      }
      observe() {}
      disconnect() {}
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

test('a chart is drawn once it has room, follows size and option, and ends with its page', async () => {
  const { app, box } = open()
  await resized()
  expect(createChart).not.toHaveBeenCalled()

  setWidth(box, 300)
  await Promise.all([resized(), resized()])
  expect(createChart).toHaveBeenCalledTimes(1)
  expect(chart.resize).toHaveBeenCalledTimes(1)

  option.value = { title: { text: '期末' } }
  await nextTick()
  expect(chart.setOption).toHaveBeenLastCalledWith({ title: { text: '期末' } }, { notMerge: true })

  app.unmount()
  expect(chart.dispose).toHaveBeenCalledTimes(1)
})

test('charts that load after the page has gone draw nothing', async () => {
  const { app, box } = open()
  setWidth(box, 300)
  const loading = resized()
  app.unmount()
  await loading
  expect(createChart).not.toHaveBeenCalled()
})
