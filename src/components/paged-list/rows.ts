import { idOf } from '@/common/use/usePagedList'

/** A key for each row, by its id; rows without one, or with the same one, are told apart by their order. */
export function keysOf(rows: readonly unknown[]) {
  const counts = new Map<unknown, number>()
  return rows.map((row) => {
    const id = idOf(row)
    const count = counts.get(id) ?? 0
    counts.set(id, count + 1)
    return `${id}/${count}`
  })
}

export const BLOCK = 5
/** The rows in blocks; a block whose rows are the same as before stays the same list. */
export const blocksOf = <T>(rows: T[], before: T[][] = []) =>
  Array.from({ length: Math.ceil(rows.length / BLOCK) }, (_, number) => {
    const block = rows.slice(number * BLOCK, (number + 1) * BLOCK)
    const former = before[number]
    const isSame = former?.length === block.length && former.every((row, index) => row === block[index])
    return isSame ? former : block
  })

/** What scrolls an element: the body of its page or an area of its own. */
export function scrollAreaOf(element: Element) {
  let area = element.parentElement
  while (area && !/auto|scroll/.test(getComputedStyle(area).overflowY)) area = area.parentElement
  return area
}

const waiting: (() => boolean)[] = []
/** Draws something in one of the next frames, one thing a frame. What answers false had nothing to draw. */
export function inTurn(draw: () => boolean) {
  const next = () => {
    let hasDrawn = false
    while (waiting.length && !hasDrawn) {
      hasDrawn = waiting[0]!()
      waiting.shift()
    }
    if (waiting.length) requestAnimationFrame(next)
  }
  if (waiting.push(draw) === 1) requestAnimationFrame(next)
}
