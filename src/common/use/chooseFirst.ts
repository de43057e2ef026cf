import type { Ref } from 'vue'
import type { Id, Option } from '@/common/types'
import type { Answer } from './useAnswer'

/**
 * Asks for a list and begins with its first entry; what the user has chosen meanwhile stays. Tells whether that is
 * another one than before, and nothing when the choice is not its own.
 *
 *     const isOther = await chooseFirst(classes, classId)
 */
export async function chooseFirst(list: Answer<Option[]>, id: Ref<Id | undefined>) {
  const before = id.value
  if (!(await list.load()) || id.value !== before) return undefined
  id.value = list.data?.[0]?.id
  return id.value !== before
}
