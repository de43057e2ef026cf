import type { Id } from '@/common/types'

/** Services give the same id as a number here and as a text there. */
export const holds = (ids: readonly Id[], id: Id) => ids.some((one) => String(one) === String(id))
export const toggled = (ids: readonly Id[], id: Id) =>
  holds(ids, id) ? ids.filter((one) => String(one) !== String(id)) : [...ids, id]
