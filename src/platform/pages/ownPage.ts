import { inject, type InjectionKey, provide, type Ref, shallowRef } from 'vue'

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
