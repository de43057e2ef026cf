import type { Ref } from 'vue'
import type { Id, Option } from '@/common/types'
import type { Answer } from './useAnswer'

/** The option with this id, otherwise the first one. */
export const oneOf = <T extends Option>(options: T[] | null | undefined, id?: Id) =>
  options?.find((option) => String(option.id) === String(id)) ?? options?.[0]

/**
 * Asks for a list and begins with its first entry, or with the wanted one where the list holds it; what the user has
 * chosen meanwhile stays. Tells whether that is another one than before, and nothing when the choice is not its own.
 *
 *     const isOther = await chooseFirst(classes, classId)
 */
export async function chooseFirst(
  list: Answer<Option[]>,
  id: Ref<Id | undefined>,
  wanted?: () => Id | undefined,
) {
  const before = id.value
  if (!(await list.load()) || id.value !== before) return undefined
  id.value = oneOf(list.data, wanted?.())?.id
  return id.value !== before
}
