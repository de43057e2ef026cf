import type { Score, Target } from './assessments.ts'

/** Points come in tenths. */
const sum = (scores: Score[]) => Math.round(scores.reduce((total, { points }) => total + points, 0) * 10) / 10

export function totalsOf(scores: Score[]) {
  const add_score = sum(scores.filter(({ type }) => type === 1))
  const minus_score = sum(scores.filter(({ type }) => type === 2))
  return { score: Math.round((add_score - minus_score) * 10) / 10, add_score, minus_score }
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
