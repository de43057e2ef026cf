import { watch } from 'vue'
import type { ApiKey } from '@/common/request'
import type { AnswerOf } from '@/common/request/registry'
import type { ApiResponse } from '@/common/types'
import type { Ask } from '@/common/use/outcome'
import { type Answer, useAnswer } from '@/common/use/useAnswer'

/**
 * Figures that follow what is chosen: whenever the question changes, it is asked; while there is none, there are no
 * figures. With `keeps` the former ones stay until the new ones are there.
 */
export function useFigures<K extends ApiKey>(
  ask: K,
  question: () => object | undefined,
  keeps?: boolean,
): Answer<AnswerOf<K>>
export function useFigures<T, Q extends object>(
  ask: (question: Q) => Promise<ApiResponse<T>>,
  question: () => Q | undefined,
  keeps?: boolean,
): Answer<T>
export function useFigures(ask: Ask<object, unknown>, question: () => object | undefined, keeps = false) {
  const figures = useAnswer(ask as ApiKey, () => question()!) as Answer<unknown>
  watch(
    () => JSON.stringify(question()),
    (asked) => {
      if (!asked || !keeps) figures.clear()
      if (asked) void figures.load()
    },
    { immediate: true },
  )
  // Until they are there, the page looks as it did when it opened.
  figures.retry = () => {
    figures.clear()
    return figures.load()
  }
  return figures
}
