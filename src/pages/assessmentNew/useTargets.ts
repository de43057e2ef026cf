/*
 * Finds whom a task can score, as groups and as one flat list, in a way that depends on the theme.
 * Teachers arrive grouped, and the flat list is derived from the groups; classes arrive flat, and
 * the groups are cut from them by grade. Both ways read the page's query and start loading at
 * once, and the computed lists fill as answers come in.
 */
import { computed, type ComputedRef } from 'vue'
import type { ScoreTarget } from '@/common/store/modules/assessment'
import { useUserStore } from '@/common/store/modules/user'
import type { Option } from '@/common/types'
import { type Answer, useAnswer } from '@/common/use/useAnswer'
import { isSame } from '@/common/utils/same'
import { usePage } from '@/platform/pages'
import { teacherTheme, type Theme } from './themes'

interface Group extends Option {
  targets: ScoreTarget[]
}
interface Targets {
  answer: Answer<unknown>
  groups: ComputedRef<Group[]>
  all: ComputedRef<ScoreTarget[]>
}

/** Whom the task of a page can score: all of them, and those of each department or grade. */
export const useTargets = (theme: Theme): Targets => (theme === teacherTheme ? useTeachers() : useClasses())

/** Who works in two departments stands in both. */
function useTeachers() {
  const { secondly_id } = usePage().query
  const answer = useAnswer('assessmentNewTaskApi.getKpTeacherListAndDept', () => ({ secondly_id }))
  void answer.load()
  const groups = computed(() =>
    (answer.data?.data ?? []).map(({ id, name, data }): Group => ({ id, name, targets: data ?? [] })),
  )
  // Somebody in two departments therefore counts twice in `all`.
  return { answer, groups, all: computed(() => groups.value.flatMap(({ targets }) => targets)) }
}

function useClasses() {
  const { theme_id, secondly_id } = usePage().query
  const { school_id } = useUserStore().userInfo
  const grades = useAnswer('assessmentClassApi.getGradeList', () => ({ school_id }))
  const answer = useAnswer('assessmentClassApi.getClassList', () => ({ school_id, theme_id, secondly_id }))
  void grades.load()
  void answer.load()
  const all = computed((): ScoreTarget[] => answer.data ?? [])
  // Needs both answers: without the grades there are no groups, even when `all` is filled. Grades
  // without classes are dropped, and a class whose grade is not listed appears in `all` only.
  const groups = computed(() =>
    (grades.data ?? [])
      .map(({ id, name }): Group => ({
        id,
        name,
        targets: all.value.filter((target) => isSame(target.class?.level_division_id, id)),
      }))
      .filter(({ targets }) => targets.length),
  )
  return { answer, groups, all }
}
