import type { Score, Target } from './assessments.ts'

/** Points come in tenths. */
export const tenths = (points: number) => Math.round(points * 10) / 10
const sum = (points: number[]) => points.reduce((total, one) => total + one, 0)

export const average = (totals: number[]) => (totals.length ? tenths(sum(totals) / totals.length) : 0)

export function totalsOf(scores: Score[]) {
  const of = (type: number) =>
    tenths(sum(scores.filter((one) => one.type === type).map(({ points }) => points)))
  const [add_score, minus_score] = [of(1), of(2)]
  return { score: tenths(add_score - minus_score), add_score, minus_score }
}

export function grouped<T, K>(all: T[], keyOf: (one: T) => K) {
  const groups = new Map<K, T[]>()
  for (const one of all) groups.set(keyOf(one), [...(groups.get(keyOf(one)) ?? []), one])
  return [...groups]
}

/** Who got these scores, best first. Equal totals share a place, and the next one is skipped. */
export function ranked(scores: Score[]) {
  const rows = grouped(scores, ({ target }): Target => target)
    .map(([target, own]) => ({ target, ...totalsOf(own) }))
    .sort((a, b) => b.score - a.score)
  return rows.map((row) => ({ ...row, ranking: rows.findIndex(({ score }) => score === row.score) + 1 }))
}

/** How many places were won since the time before; below 0 they were lost. */
export function standing(whose: Target, now: Score[], before: Score[]) {
  const [ranking, former] = [now, before].map(
    (scores) => ranked(scores).find(({ target }) => target === whose)?.ranking ?? 0,
  )
  return { ranking, number: ranking && former ? former - ranking : 0 }
}
