import {
  type ComponentPublicInstance,
  computed,
  getCurrentScope,
  hasInjectionContext,
  inject,
  type InjectionKey,
  onErrorCaptured,
  onMounted,
  onScopeDispose,
  onUnmounted,
  provide,
  reactive,
  shallowReactive,
  watch,
} from 'vue'

/** Something that a screen asks a service for. */
export interface Load {
  failed: boolean
  /** its answer is on the way */
  loading?: boolean
  /** until it comes there is none to the present question: it is the first one, or another one failed */
  awaited?: boolean
  /** false: the page's forms do not rest on it */
  holdsForm?: boolean
  /** the service's own words, where it refused */
  message: string
  /** how many parts of the page say that it failed */
  notices: number
  /** The user asks again. A screen that goes on once the answer is there gives its own. */
  retry(): unknown
}
const key: InjectionKey<Set<Load>> = Symbol('loads')

/** Hears of a component below that cannot draw what it was given, and leaves its place empty. */
export function onUndrawn(hook: (part: ComponentPublicInstance | null) => void) {
  onErrorCaptured((error, part, where) => {
    // A build has numbers for the words.
    if (!/^(setup|render) function$|#runtime-[01]$/.test(where)) return
    console.error(error)
    hook(part)
    return false
  })
}

/** What could not be loaded or drawn for a page or a screen inside it, and is said nowhere on it yet. */
export function provideLoads() {
  const loads = shallowReactive(new Set<Load>())
  provide(key, loads)

  let part: ComponentPublicInstance | null
  const undrawn = shallowReactive({
    failed: false,
    message: '',
    notices: 0,
    retry() {
      loads.forEach((load) => load.retry())
      if (!isLoading()) drawAgain()
    },
  })
  function drawAgain() {
    undrawn.failed = false
    part?.$forceUpdate()
  }
  const isLoading = () => [...loads].some(({ loading }) => loading)
  onUndrawn((broken) => {
    part = broken
    undrawn.failed = true
  })
  // What has come meanwhile may be what was missing.
  watch(isLoading, (now) => !now && undrawn.failed && drawAgain(), { flush: 'post' })

  return computed(() => [...loads, undrawn].filter((load) => load.failed && !load.notices))
}

/** While it has failed the page says so, and no form on the page is sent. */
export function joinLoads(load: Load) {
  const loads = hasInjectionContext() ? inject(key, undefined) : undefined
  if (!loads || !getCurrentScope()) return
  loads.add(load)
  onScopeDispose(() => loads.delete(load))
}

/** All that the page asked for, as one: a list may be empty only because something is on its way, or has failed. */
export function usePageLoad(): Load {
  const loads = inject(key, undefined)
  const failures = computed(() => [...(loads ?? [])].filter(({ failed }) => failed))
  return reactive({
    loading: computed(() => [...(loads ?? [])].some(({ loading }) => loading)),
    failed: computed(() => !!failures.value.length),
    message: computed(() => failures.value[0]?.message ?? ''),
    notices: 0,
    retry: () => failures.value.forEach((load) => load.retry()),
  })
}

/** A component that says so itself, as long as it shows. */
export function tellFailure(load: Load) {
  onMounted(() => load.notices++)
  onUnmounted(() => load.notices--)
}

/** Finds what a form of the page rests on and is not there (yet). */
export function useMissingLoads() {
  const loads = inject(key, undefined)
  return () => [...(loads ?? [])].filter((load) => load.holdsForm !== false && (load.failed || load.awaited))
}
