/** The place of a page in the browser's history: its own key and how many pages of ours lie below it. */
export interface Place {
  key: string
  depth: number
  /** the first page again, while something lies over it */
  isCover?: boolean
}

/** What the page stack needs of a history; tests use the one in memory. */
export interface Trail {
  address(): string
  place(): Place | undefined
  push(address: string, place: Place): void
  replace(address: string, place: Place): void
  go(steps: number): void
  /** The user or `go` moved to another entry, or an address was typed. */
  onMove(moved: () => unknown): void
}

/** Addresses behind "#": links from WeChat have that form. */
export function browserTrail(): Trail {
  const isPlace = (state: unknown): state is Place => !!state && typeof state === 'object' && 'depth' in state
  return {
    address: () => location.hash.slice(1),
    place: () => (isPlace(history.state) ? history.state : undefined),
    push: (address, place) => history.pushState(place, '', `#${address}`),
    replace: (address, place) => history.replaceState(place, '', `#${address}`),
    go: (steps) => history.go(steps),
    onMove: (moved) => window.addEventListener('popstate', moved),
  }
}

export function memoryTrail(first = ''): Trail {
  const entries: { address: string; place?: Place }[] = [{ address: first }]
  let at = 0
  let moved: () => unknown = () => {}
  return {
    address: () => entries[at]!.address,
    place: () => entries[at]!.place,
    push: (address, place) => void entries.splice(++at, Infinity, { address, place }),
    replace: (address, place) => void (entries[at] = { address, place }),
    go(steps) {
      const next = at + steps
      if (!entries[next]) return
      at = next
      setTimeout(moved)
    },
    onMove: (listener) => void (moved = listener),
  }
}
