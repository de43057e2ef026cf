import { storage } from '@/platform/storage'

/** What was searched for on this phone, the newest first. */
export const searched = () => (storage.get('searchHistoty') ?? []).map(({ name }) => name)

/** Each text stands there once. */
export function remember(text: string) {
  const texts = new Set([text, ...searched()])
  storage.set(
    'searchHistoty',
    [...texts].map((name) => ({ name })),
  )
}
