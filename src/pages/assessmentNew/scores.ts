import { isSame } from '@/common/utils/same'
import { phrase } from '@/common/utils/text'
import type { LabelRow } from '@/components/label-rows/label-rows.vue'
import type { ScoreRecord, ScoreTotals } from '@/common/request/endpoints/assessment'
import type { State } from '@/components/state-tag/state-tag.vue'

/** A score with its sign. Who was scored reads only which way it went: `hidden`. */
export function signed(
  { type_id, score }: Pick<ScoreRecord, 'type_id' | 'score'>,
  hidden = false,
): { value: string; state: State } {
  return isSame(type_id, 1)
    ? { value: hidden ? '加分' : phrase`+${score}`, state: 'agreed' }
    : { value: hidden ? '减分' : phrase`-${score}`, state: 'rejected' }
}

/** What scores add up to, on a card … */
export const totalRows = ({ score, add_score, minus_score }: ScoreTotals) => [
  { label: '总分', value: score },
  { label: '加分', value: add_score },
  { label: '减分', value: minus_score },
]
/** … and on a page of its own. */
export const resultRows = ({ score, add_score, minus_score }: ScoreTotals): LabelRow[] => [
  { label: '加分', value: phrase`${add_score}分`, colour: 'green' },
  { label: '减分', value: phrase`${minus_score}分`, colour: 'red' },
  { label: '考核总分', value: phrase`${score}分`, colour: 'blue' },
]
