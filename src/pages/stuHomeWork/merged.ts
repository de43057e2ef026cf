/**
 * A list that was changed here and, since it was read, by somebody else: what either of them added stays, and what either
 * took out is gone.
 */
export function merged(before: string[], newest: string[], here: string[]) {
  if (newest.join('\n') === before.join('\n')) return here
  return [
    ...newest.filter((one) => here.includes(one) || !before.includes(one)),
    ...here.filter((one) => !before.includes(one) && !newest.includes(one)),
  ]
}

const linesOf = (text?: string | null) => (text ? text.split('\n') : [])
/** How many lines at the start and at the end are still those of before. */
function unchanged(before: string[], now: string[]) {
  const most = Math.min(before.length, now.length)
  let start = 0
  while (start < most && now[start] === before[start]) start++
  let end = 0
  while (end < most - start && now.at(-1 - end) === before.at(-1 - end)) end++
  return { start, end }
}

/**
 * The same with a text. Its lines keep their order, and may well say the same; where both changed the same ones, both
 * versions stand there, one below the other.
 */
export function mergedText(before?: string | null, newest?: string | null, here?: string | null) {
  if (newest === here) return here ?? ''
  const [old, theirs, own] = [linesOf(before), linesOf(newest), linesOf(here)]
  const [by, mine] = [unchanged(old, theirs), unchanged(old, own)]
  const below = old.length - mine.start
  const above = old.length - mine.end
  const parts =
    below <= by.end
      ? [theirs.slice(0, theirs.length - below), own.slice(mine.start)]
      : above <= by.start
        ? [own.slice(0, own.length - mine.end), theirs.slice(above)]
        : [
            theirs.slice(0, theirs.length - Math.min(by.end, mine.end)),
            own.slice(Math.min(by.start, mine.start)),
          ]
  return parts.flat().join('\n')
}
