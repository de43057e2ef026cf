import { $api, type ApiKey, RequestFailure } from '@/common/request'
import type { ApiResponse } from '@/common/types'

/** An endpoint, or a function that takes the question and makes the call. */
export type Ask<Q, T> = ApiKey | ((question: Q) => Promise<ApiResponse<T>>)

export const send = <Q extends object, T>(ask: Ask<Q, T>, question: Q) =>
  typeof ask === 'function' ? ask(question) : ($api(ask, question) as Promise<ApiResponse<T>>)

/**
 * What came of a call. One that failed counts as refused without a word: the user has been told already. So does one
 * whose answer cannot be read, which would otherwise load for ever.
 */
export async function outcomeOf<T>(
  call: () => Promise<ApiResponse<T>>,
): Promise<Pick<ApiResponse<T>, 'success' | 'message'> & { data?: T | null }> {
  try {
    return await call()
  } catch (failure) {
    if (!(failure instanceof RequestFailure)) console.error(failure)
    return { success: false, message: '' }
  }
}
