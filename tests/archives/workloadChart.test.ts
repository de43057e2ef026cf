/*
 * Checks the colours handed to a replaced chart library instead of a drawn picture. `drawn`
 * records each set of options, and the test compares the series before and after a filter.
 */
import { expect, test, vi } from 'vitest'
import { openApp, sees, tap, waitFor } from '../support/app'
import { head } from '../support/people'

/**
 * `vi.mock` is hoisted above this line; that works because the factory reads `drawn` only when a
 * chart is created.
 */
const drawn = vi.fn()
vi.mock('@/platform/libraries/charts', () => ({
  createChart: () => ({ setOption: drawn, resize() {}, dispose() {} }),
}))

test('a kind of work keeps the colour of its tile when the others are hidden', async () => {
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(300)
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(private resized: () => void) {}
      /**
       * Reports a size as soon as observing starts.
       */
      observe() {
        this.resized()
      }
      unobserve() {}
      disconnect() {}
    },
  )
  const colours = () =>
    Object.fromEntries(
      (drawn.mock.lastCall?.[0].series ?? []).map((one: { name: string; color: string }) => [
        one.name,
        one.color,
      ]),
    )
  await openApp('/pages/archives/teaching', { as: head })
  await tap('日常工作量')
  await waitFor(() => expect(colours()).toHaveProperty('监考', expect.any(String)))
  const before = colours()
  // The colours must differ from each other, or the comparison below could succeed by chance.
  expect(new Set(Object.values(before)).size).toBe(Object.keys(before).length)

  await tap('工作项')
  await tap('监考')
  await tap('确认')
  await sees('监考')
  await waitFor(() => expect(colours()).toEqual({ 监考: before.监考 }))
})
