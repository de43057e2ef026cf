import { computed, reactive, shallowRef } from 'vue'
import type { ApiKey } from '@/common/request'
import type { AnswerOf } from '@/common/request/registry'
import type { Id } from '@/common/types'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { isSame, withId } from '@/common/utils/same'

interface Entry {
  id: Id
  is_default?: number | string
}
type EntryOf<K extends ApiKey> = NonNullable<AnswerOf<K>> extends (infer T extends Entry)[] ? T : never

export interface Preselected<T> {
  answer: Answer<T[]>
  options: T[]
  chosen: T | undefined
  load(): Promise<void>
  choose(entry: T): Promise<void>
  clear(): void
}

/**
 * A list of which one entry is always chosen: the one that is `wanted`, otherwise the one that the service marks or the
 * first. Whenever another one is chosen, `then` loads what depends on it; for an empty list it does not run.
 *
 *     const tasks = usePreselected('assessmentNewTaskApi.getTaskSelectList', () => ({ theme_id }), () => rows.reload())
 */
export function usePreselected<K extends ApiKey>(
  ask: K,
  question: () => object,
  then?: (entry: EntryOf<K>) => unknown,
  wanted?: Id,
): Preselected<EntryOf<K>> {
  const answer = useAnswer(ask, question) as Answer<EntryOf<K>[]>
  const chosen = shallowRef<EntryOf<K>>()
  const options = computed(() => answer.data ?? [])

  async function load() {
    if (!(await answer.load())) return
    const entry =
      withId(options.value, wanted) ??
      options.value.find(({ is_default }) => isSame(is_default, 1)) ??
      options.value[0]
    if (entry) await choose(entry)
    else chosen.value = undefined
  }
  async function choose(entry: EntryOf<K>) {
    chosen.value = entry
    await then?.(entry)
  }
  function clear() {
    chosen.value = undefined
    answer.data = undefined
  }
  answer.retry = load
  return reactive({ answer, options, chosen, load, choose, clear }) as Preselected<EntryOf<K>>
}
