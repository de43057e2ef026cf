import { inject, type InjectionKey, onMounted, onUnmounted, provide, type Ref, watch } from 'vue'
import type { Query } from './address'
import { coverPage } from './stack'

type Hook = () => unknown
type BackHook = () => boolean | void
export interface PageContext {
  query: Query
  /**
   * Runs when the screen is mounted and each time it shows again, also when the app returns to the foreground. Inside
   * another page that is once, unless the screen is `live`: what it shows is true for this moment only.
   */
  onShow(hook: Hook, live?: boolean): void
  /** Runs once, when the page opens. */
  onOpen(hook: Hook): void
  onHide(hook: Hook): void
  /** The back key; answering true keeps the page. */
  onBack(hook: BackHook): void
  onTitleButton(hook: Hook): void
  setTitle(title: string): void
  /** Opens another page in place of this one and all above it. Does nothing once this page has closed. */
  replacePage(url: string, query?: object): Promise<void>
  /**
   * After a filing: like `replacePage`, but where the same page lies right below, with whatever query, the new one takes
   * its place, too. So back leads past the list that the form was opened from.
   */
  finish(url: string, query?: object): Promise<void>
  /** Closes this page and all above it; with more `steps` also pages below. Does nothing once it has closed. */
  goBack(steps?: number): Promise<void>
  /**
   * What a form holds comes back when the phone has closed its page: puts it into `state` and keeps it from now on. Tells
   * whether anything came back.
   *
   *     keep('leave', { leave, pictures })
   *
   * `state` is a reactive record, a ref, a block such as `useUploads` and `useYearTerm`, or a record of these. Of a reactive
   * record its texts, numbers and lists of them are kept; other records in it are a part of their own: `toRef(form, 'child')`,
   * and so are a form's photos. A second call with the same name takes the place of the first.
   * For a stored record that is being changed, `of` is that record as it was loaded: when it has changed since, nothing comes
   * back. What a filing has taken along does not come back either.
   *
   * It is kept from its first change on: what is there when the page opens is set after this line, not before.
   */
  keep(name: string, state: object, of?: unknown): boolean
  /** The same for what only decides which records a page shows, or where it files them: it outlasts a filing. */
  keepChoice(name: string, state: object): boolean
}

/** Outside of a page there is no query, and nothing happens. */
const nowhere: PageContext = {
  query: {},
  onShow() {},
  onOpen() {},
  onHide() {},
  onBack() {},
  onTitleButton() {},
  setTitle() {},
  replacePage: async () => {},
  finish: async () => {},
  goBack: async () => {},
  keep: () => false,
  keepChoice: () => false,
}
const contextKey: InjectionKey<PageContext> = Symbol('page')
const backKey: InjectionKey<(hook: BackHook) => void> = Symbol('back key')

export const usePage = () => inject(contextKey, nowhere)

export function providePage(context: PageContext) {
  provide(contextKey, context)
  provide(backKey, context.onBack)
}
/**
 * For a page that places a screen of another feature inside itself. Such a screen has no query and hears no page events;
 * what it loads when its own page opens or shows, `getNetWork` loads once. What it closes is the page around it.
 */
export function provideEmbedding() {
  const { onShow: onShowAround, replacePage, finish, goBack, keep, keepChoice } = usePage()
  const loads: Hook[] = []
  let isLoaded = false
  const onOpen = (hook: Hook) => onMounted(() => void (isLoaded ? hook() : loads.push(hook)))
  function onShow(hook: Hook, live = false) {
    if (live) onShowAround(() => isLoaded && hook())
    onOpen(hook)
  }
  provide(contextKey, { ...nowhere, onShow, onOpen, replacePage, finish, goBack, keep, keepChoice })
  return {
    getNetWork() {
      isLoaded = true
      loads.forEach((load) => load())
    },
  }
}

/** While something lies over the page, the back key closes it instead of the page. */
export function useBackToClose(shown: Ref<boolean>, close: () => void = () => (shown.value = false)) {
  inject(backKey, () => {})(() => {
    if (!shown.value) return
    close()
    return true
  })
  let uncover = () => {}
  watch(
    () => !!shown.value,
    (now) => (now ? (uncover = coverPage()) : uncover()),
    { immediate: true, flush: 'sync' },
  )
  onUnmounted(() => uncover())
}

/** Hooks that live as long as the component that registers them. */
export function hookList() {
  const hooks = new Set<Hook>()
  return {
    add(hook: Hook) {
      hooks.add(hook)
      onUnmounted(() => hooks.delete(hook))
    },
    call: () => [...hooks].forEach((hook) => hook()),
  }
}
