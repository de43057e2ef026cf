import type { ScoreSave } from '@/common/request/endpoints/assessment'
import { useAssessmentStore } from '@/common/store/modules/assessment'
import { useAnswer } from '@/common/use/useAnswer'
import { toast } from '@/platform/dialogs'
import { usePage } from '@/platform/pages'
import type { Theme } from './themes'

export const ADDED = 1
export const DEDUCTED = 2
export type ScoreType = ScoreSave['list'][number]['type']

/**
 * What a page scores: a task, for the targets that were chosen before. A bonus application only adds points, for one
 * target.
 */
export function useScoring(theme: Theme) {
  const { theme_id, secondly_id, actionMode } = usePage().query
  const isBonus = actionMode === '1'
  const store = useAssessmentStore()
  const record = useAnswer('assessmentNewTaskApi.getThemeInfo', () => ({ id: theme_id }))
  async function load() {
    if (!(await record.load()) && record.failed) toast('主题信息查询失败', { icon: 'fail' })
  }
  record.retry = load
  void load()
  return {
    theme,
    secondly_id,
    isBonus,
    targets: () => store[isBonus ? theme.scoring.applicant : theme.scoring.chosen],
    /** Items that have points are scored with exactly these; so they are while the theme is not known. */
    hasFixedPoints: () => (Number(record.data?.mark_type) || 1) === 1,
  }
}
export type Scoring = ReturnType<typeof useScoring>
