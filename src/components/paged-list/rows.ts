/** A key for each row, by its id; rows without one, or with the same one, are told apart by their order. */
export function keysOf(rows: readonly unknown[]) {
  const counts = new Map<unknown, number>()
  return rows.map((row) => {
    const id = (row as { id?: unknown } | null)?.id
    const count = counts.get(id) ?? 0
    counts.set(id, count + 1)
    return `${id}/${count}`
  })
}

/** What scrolls an element: the body of its page or an area of its own. */
export function scrollAreaOf(element: Element) {
  let area = element.parentElement
  while (area && !/auto|scroll/.test(getComputedStyle(area).overflowY)) area = area.parentElement
  return area
}
