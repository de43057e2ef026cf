import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import type { ApiKey } from '@/common/request'
import type { AnswerOf } from '@/common/request/registry'
import type { ApiResponse } from '@/common/types'
import { joinLoads, type Load } from '@/platform/pages'
import { type Ask, outcomeOf, send } from './outcome'

export interface Answer<T> extends Load {
  /** nothing until the first answer has come */
  data: T | null | undefined
  /** the data answers a former question; the present one is still on its way */
  outdated: boolean
  /** true when this was the newest question and it has been answered */
  load(): Promise<boolean>
  /** Like `load()`, for a choice beside which the former data would mislead even faded: says that it loads. */
  renew(): Promise<boolean>
  /** There is nothing to ask (yet): shows as empty. With a `load()` that follows, the page keeps that shape. */
  clear(): void
}

interface Options {
  /** false: a form can be sent without the answer, as what is filled in stays whatever it brings */
  holdsForm?: boolean
}

/**
 * What a screen asks a service for. The newest question counts. One that is asked again and refused leaves what was
 * there; a refused new question, such as another month, leaves nothing. Either way the page says so.
 *
 *     const month = useAnswer('worklogApi.month', () => ({ date: date.value }))
 *     <answer-view v-slot="{ data }" :answer="month">…</answer-view>
 *
 * A function in place of the endpoint takes the question and makes the call. Where `load()` is only the first step, the
 * screen says what a retry does: `classes.retry = loadClasses`.
 */
export function useAnswer<K extends ApiKey>(
  ask: K,
  question?: () => object | Promise<object>,
  options?: Options,
): Answer<AnswerOf<K>>
export function useAnswer<T, Q extends object>(
  ask: (question: Q) => Promise<ApiResponse<T>>,
  question?: () => Q | Promise<Q>,
  options?: Options,
): Answer<T>
export function useAnswer(
  ask: Ask<object, unknown>,
  question: () => object | Promise<object> = () => ({}),
  { holdsForm = true }: Options = {},
) {
  let turn = 0
  /** the question that the data answers */
  let answered = ''
  const answer: Answer<unknown> = shallowReactive({
    data: undefined,
    outdated: false,
    failed: false,
    loading: false,
    awaited: false,
    holdsForm,
    message: '',
    notices: 0,
    async load() {
      const mine = ++turn
      answer.awaited ||= answer.failed || answer.data === undefined
      answer.failed = false
      answer.loading = true
      let asked = answered
      const { success, data, message } = await outcomeOf(async () => {
        const parameters = await question()
        asked = JSON.stringify(parameters)
        if (mine === turn) {
          answer.awaited ||= asked !== answered
          answer.outdated = answer.data !== undefined && asked !== answered
        }
        return send(ask, parameters)
      })
      if (mine !== turn) return false
      if (success || asked !== answered) answer.data = success ? (data ?? null) : undefined
      if (success) answered = asked
      Object.assign(answer, { outdated: false, loading: false, awaited: false, failed: !success, message })
      return success
    },
    renew() {
      answer.data = undefined
      return answer.load()
    },
    clear() {
      turn++
      answered = ''
      Object.assign(answer, { data: null, outdated: false, loading: false, awaited: false, failed: false })
    },
    retry: () => answer.load(),
  })
  joinLoads(answer)
  // Nothing follows from what comes once its page has closed.
  if (getCurrentScope()) onScopeDispose(() => turn++)
  return answer
}
