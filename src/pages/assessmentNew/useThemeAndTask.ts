import { useUserStore } from '@/common/store/modules/user'
import type { AssessmentTask, AssessmentTheme } from '@/common/request/endpoints/assessment'
import type { Id } from '@/common/types'
import type { Theme } from './themes'
import { type Preselected, usePreselected } from './usePreselected'

/** The themes of teachers or of classes. */
export const useThemes = (
  { themeType }: Theme,
  then?: (theme: AssessmentTheme) => unknown,
  wanted?: Id,
): Preselected<AssessmentTheme> => {
  const { school_id } = useUserStore().userInfo
  return usePreselected(
    'assessmentNewTaskApi.getThemeSelectList',
    () => ({ school_id, type: themeType }),
    then,
    wanted,
  )
}

/**
 * What most lists and figures of the assessment begin with: one of its themes and one of the theme's tasks. `then`
 * loads what belongs to the task; a theme without tasks has no `task`, and nothing is loaded.
 *
 *     const choice = useThemeAndTask(theme, () => batches.reload())
 *     usePage().onOpen(choice.load)
 *     <ThemeAndTask :choice="choice">…</ThemeAndTask>
 */
export function useThemeAndTask(theme: Theme, then?: (task: AssessmentTask) => unknown) {
  const { school_id } = useUserStore().userInfo
  const tasks: Preselected<AssessmentTask> = usePreselected(
    'assessmentNewTaskApi.getTaskSelectList',
    () => ({ school_id, theme_id: themes.chosen?.id, type: theme.themeType }),
    then,
  )
  const themes = useThemes(theme, () => {
    tasks.clear()
    return tasks.load()
  })
  return {
    themes,
    tasks,
    get theme() {
      return themes.chosen
    },
    get task() {
      return tasks.chosen
    },
    load: () => themes.load(),
    /** For screens that load whenever they show: what is chosen stays. */
    show: () => (tasks.chosen ? then?.(tasks.chosen) : themes.chosen ? tasks.load() : themes.load()),
  }
}
export type ThemeAndTask = ReturnType<typeof useThemeAndTask>
