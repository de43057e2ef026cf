import { type Component, type ComponentPublicInstance, h, nextTick, ref, shallowRef, type VNode } from 'vue'
import { vi } from 'vitest'
import { openApp, waitFor } from '../support/app'
import { head } from '../support/people'

const content = vi.hoisted(() => ({ draw: undefined as (() => VNode) | undefined }))
vi.mock('@/pages/leave/apply.vue', () => ({ default: { render: () => content.draw?.() } }))

/**
 * Puts a component on a page of the app, as a screen does. What it tells is written down in order; `set` gives it other
 * props.
 */
export async function place<Picker>(
  component: Component,
  events: string[] = [],
  given: Record<string, unknown> = {},
) {
  const told: unknown[][] = []
  const listeners = events.map((event) => [
    `on${event[0]!.toUpperCase()}${event.slice(1)}`,
    (...payload: unknown[]) => void told.push([event, ...payload]),
  ])
  const picker = ref<ComponentPublicInstance>()
  const props = shallowRef(given)
  content.draw = () => h(component, { ref: picker, ...Object.fromEntries(listeners), ...props.value })
  await openApp('/pages/leave/apply', { as: head })
  await waitFor(() => {
    if (!picker.value) throw new Error('not there yet')
  })
  return {
    told,
    picker: picker.value as Picker,
    set: (more: Record<string, unknown>) => {
      props.value = { ...props.value, ...more }
      return nextTick()
    },
  }
}
