import { shallowReactive } from 'vue'
import { RequestFailure } from '@/common/request'
import type { ApiResponse } from '@/common/types'

export interface Answer<T> {
  /** nothing until the first answer has come */
  data: T | null | undefined
  failed: boolean
  load(): Promise<void>
}

/** What a screen asks a service for. The newest question counts; one that fails leaves what was there. */
export function useAnswer<T>(ask: () => Promise<ApiResponse<T>>): Answer<T> {
  let turn = 0
  const answer: Answer<T> = shallowReactive({
    data: undefined,
    failed: false,
    async load() {
      const mine = ++turn
      answer.failed = false
      try {
        const { success, data } = await ask()
        if (mine !== turn) return
        if (success) answer.data = data
        else answer.failed = true
      } catch (failure) {
        if (mine === turn) answer.failed = true
        if (!(failure instanceof RequestFailure)) throw failure
      }
    },
  })
  return answer
}
