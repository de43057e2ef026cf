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

const lines = (text?: string | null) => (text ? text.split('\n') : [])
/** The same with the lines of a text. */
export const mergedText = (before?: string | null, newest?: string | null, here?: string | null) =>
  merged(lines(before), lines(newest), lines(here)).join('\n')
