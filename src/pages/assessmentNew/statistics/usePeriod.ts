import dayjs from 'dayjs'
import { computed, reactive, ref } from 'vue'
import type { Answer } from '@/common/use/useAnswer'
import type { Theme } from '../themes'
import { useThemeAndTask, useThemes } from '../useThemeAndTask'

/**
 * What statistics are about: a task of a theme or, `yearly`, one of its years. `asked` is how services are asked for
 * it; there is none while nothing is chosen.
 *
 *     const period = usePeriod(classTheme, yearly)
 *     const statistics = useFigures('assessmentClassApi.getStatisticsManager', () => period.asked)
 *     <PeriodView :period="period">…</PeriodView>
 */
export function usePeriod(theme: Theme, yearly: boolean) {
  const year = ref(dayjs().year())
  const { themes, tasks } = yearly ? { themes: useThemes(theme) } : useThemeAndTask(theme)
  const asked = computed(() => {
    if (yearly) return themes.chosen && { theme_id: themes.chosen.id, year: year.value }
    return tasks?.chosen && { secondly_id: tasks.chosen.id }
  })
  /** what there is to choose from */
  const choices = computed((): Answer<unknown> => (themes.chosen && tasks ? tasks : themes).answer)
  const chooseYear = (choice: { year: number }) => (year.value = choice.year)
  return reactive({ themes, tasks, year, chooseYear, asked, choices })
}
export type Period = ReturnType<typeof usePeriod>
