import { computed, ref } from 'vue'
import type { Id } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'

/** The courses of the week chosen last; nothing while they are unknown. */
export function useCourses() {
  const week = ref<Id>()
  const courses = useAnswer('courseShowApi.getDataList', () => ({ course_data_id: week.value }))
  const timetables = computed(() => {
    if (courses.outdated || courses.data === undefined) return
    // Before a week is chosen, an empty answer says nothing.
    return courses.data?.length || week.value !== undefined ? (courses.data ?? []) : undefined
  })

  function getCourse(id: Id) {
    week.value = id
    void courses.load()
  }
  void courses.load()

  return { courses, timetables, getCourse }
}
