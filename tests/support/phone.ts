import { vi } from 'vitest'
import type { Point } from '@/platform/position'

/** Puts the phone somewhere for the rest of the test; without a place it cannot tell where it is. */
export function standAt(place?: Point) {
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((found, failed) =>
    place
      ? found({ coords: place } as GeolocationPosition)
      : failed?.({ code: 2 } as GeolocationPositionError),
  )
}

/** The app is left, and comes to the foreground again. */
export function comeBack() {
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
}

/** Gives what tells the newest list that its end is near the screen: nothing has a height here. */
export function watchListEnd() {
  let tell: (entries: object[]) => void
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(hear: typeof tell) {
        tell = hear
      }
      observe() {}
      unobserve() {}
      disconnect() {}
    },
  )
  return () => tell([{ isIntersecting: true }])
}
