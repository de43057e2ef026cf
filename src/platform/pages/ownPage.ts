import { inject, type InjectionKey, provide, type Ref, shallowRef, watch } from 'vue'
import { usePage } from './context'

export interface OwnPage {
  element: Readonly<Ref<HTMLElement | null>>
  /** no other page lies over it, and it is still open */
  onTop: Readonly<Ref<boolean>>
}
const key: InjectionKey<OwnPage> = Symbol('own page')

export const provideOwnPage = (page: OwnPage) => provide(key, page)

/**
 * The page in which a component stands, an embedded screen included, whichever page shows by now:
 *
 *     const { element } = useOwnPage()
 *     element.value?.querySelector('.van-field__error-message')?.scrollIntoView()
 */
export const useOwnPage = (): OwnPage =>
  inject(key, () => ({ element: shallowRef(null), onTop: shallowRef(true) }), true)

/**
 * When the page opens, and again when one above it has closed. Unlike `onShow` it lets a user who only left the app go
 * on with what was chosen:
 *
 *     onEnter(load)
 */
export function onEnter(hook: () => unknown) {
  usePage().onOpen(hook)
  watch(useOwnPage().onTop, (onTop) => onTop && hook())
}
