import type { RankingRow } from '@/common/request/endpoints/assessmentStatistics'

/**
 * The lowest place without a warning. Of more than five rows the last five are warned, save those that share a place
 * with the row above them; the first three places never are.
 */
export const safePlace = (ranking: RankingRow[] | null | undefined) =>
  Math.max(3, (ranking && ranking.length > 5 && ranking.at(-6)!.ranking) || 3)
