import { expect, test, vi } from 'vitest'
import type { ApiResponse } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'

/** A service for figures by month that answers when the test says so. */
function slowFigures() {
  let month = 11
  const calls: { month: number; answer(figures?: string): Promise<void> }[] = []
  const figures = useAnswer(
    (question: { month: number }) =>
      new Promise<ApiResponse<string>>((resolve) =>
        calls.push({
          ...question,
          async answer(data) {
            resolve({ code: 200, success: !!data, message: data ? '' : '系统繁忙', data: data ?? null })
            await settled()
          },
        }),
      ),
    () => ({ month }),
  )
  const ask = async (wanted: number) => {
    month = wanted
    const counted = figures.load()
    await settled()
    return { counted }
  }
  return { figures, calls, ask }
}
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('the newest question counts, and says that it did', async () => {
  const { figures, calls, ask } = slowFigures()
  const november = await ask(11)
  const december = await ask(12)
  await calls[1]!.answer('December')
  await calls[0]!.answer('November')
  expect(figures.data).toBe('December')
  expect([await november.counted, await december.counted]).toEqual([false, true])
})

test('a refusal leaves what answers the same question, and nothing of another', async () => {
  const { figures, calls, ask } = slowFigures()
  await ask(11)
  await calls[0]!.answer('November')
  await ask(11)
  await calls[1]!.answer()
  expect(figures).toMatchObject({ data: 'November', failed: true, message: '系统繁忙' })
  await ask(12)
  expect(figures).toMatchObject({ data: 'November', outdated: true, failed: false })
  await calls[2]!.answer()
  expect(figures).toMatchObject({ data: undefined, failed: true, outdated: false })
})

test('an answer that cannot be read has failed as well', async () => {
  vi.spyOn(console, 'error').mockReturnValueOnce()
  const figures = useAnswer(() => Promise.reject(new TypeError('not a list')))
  await figures.load()
  expect(figures).toMatchObject({ failed: true, loading: false })
})
