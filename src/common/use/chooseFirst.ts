import type { Ref } from 'vue'
import type { Id, Option } from '@/common/types'
import { isSame, withId } from '@/common/utils/same'
import type { Answer } from './useAnswer'

/** The option with this id, otherwise the first one. */
export const oneOf = <T extends Option>(options: T[] | null | undefined, id?: Id) =>
  withId(options, id) ?? options?.[0]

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
  if (!(await list.load()) || !isSame(id.value, before)) return undefined
  id.value = oneOf(list.data, wanted?.())?.id
  return !isSame(id.value, before)
}
