import { ref, toRef } from 'vue'
import type { ScoreSave } from '@/common/request/endpoints/assessment'
import { useAssessmentStore } from '@/common/store/modules/assessment'
import { useUserStore } from '@/common/store/modules/user'
import { useAnswer } from '@/common/use/useAnswer'
import { toast } from '@/platform/dialogs'
import { openPage, topPage, usePage } from '@/platform/pages'
import { teacherTheme, type Theme } from './themes'

export const ADDED = 1
export const DEDUCTED = 2
export type ScoreType = ScoreSave['list'][number]['type']

/**
 * What a page scores: a task, for the targets that were chosen before. A bonus application only adds points, for one
 * target.
 */
export function useScoring(theme: Theme) {
  const { query, goBack, keepChoice } = usePage()
  const { theme_id, secondly_id, actionMode, parent_id } = query
  const isBonus = actionMode === '1'
  const store = useAssessmentStore()
  const targets = toRef(store, theme.scoring[isBonus ? 'applicant' : 'chosen'])
  // They were chosen on a page that is gone by now.
  const kept = ref<typeof targets.value>([])
  if (keepChoice('targets', kept)) targets.value = kept.value
  else kept.value = targets.value
  if (isBonus && theme === teacherTheme) {
    const { name, teacher_id } = useUserStore().userInfo
    store.setApplyScoreTeacher([{ name, teacher_id, secondly_id }])
  }
  const record = useAnswer('assessmentNewTaskApi.getThemeInfo', () => ({ id: theme_id }))
  async function load() {
    if (!(await record.load()) && record.failed) toast('主题信息查询失败', { icon: 'fail' })
  }
  record.retry = load
  void load()

  /** Whoever opens the page by its address has chosen nobody: leads to the page that chooses. */
  async function chooseAgain() {
    toast('请选择考核对象')
    const choice = `/${theme.area}/${isBonus ? 'apply/task' : theme.picker}`
    // The items below one node lie above the tree.
    await goBack(parent_id ? 2 : 1)
    if (topPage()?.path !== choice) await openPage(choice, { theme_id, secondly_id })
  }
  return {
    theme,
    secondly_id,
    isBonus,
    targets: () => targets.value,
    chooseAgain,
    /** Items that have points are scored with exactly these; so they are while the theme is not known. */
    hasFixedPoints: () => (Number(record.data?.mark_type) || 1) === 1,
  }
}
export type Scoring = ReturnType<typeof useScoring>
