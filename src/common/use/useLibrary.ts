import { shallowReactive } from 'vue'
import { type Libraries, library } from '@/platform/libraries'
import type { Load } from '@/platform/pages'

const loads = new Map<string, Load>()

/**
 * A library that a part of the page is drawn with. While it is missing, each such part says so in its place; a tap on
 * one of them brings it to all:
 *
 *     const { load, fetch } = useLibrary('maps')
 *     <LoadFailure v-if="load.failed" :load="load" />
 *     <div v-else ref="box" />
 */
export function useLibrary<Name extends keyof Libraries>(name: Name) {
  const load =
    loads.get(name) ??
    shallowReactive<Load>({
      failed: false,
      message: '',
      notices: 0,
      retry: () => void (load.failed = false),
    })
  loads.set(name, load)
  load.retry()
  /** Nothing when it failed. */
  const fetch = () => library(name).catch(() => void (load.failed = true))
  return { load, fetch }
}
