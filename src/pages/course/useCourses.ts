import { ref } from 'vue'
import { $api } from '@/common/request'
import type { Id } from '@/common/types'
import { toast } from '@/platform/dialogs'

/** The courses of the week chosen last. */
export function useCourses() {
  const timetables = ref<string[][]>()
  const courseId = ref<Id>()

  async function getCourse(id?: Id) {
    courseId.value = id
    let days: string[][] = []
    try {
      const answer = await $api('courseShowApi.getDataList', { course_data_id: id })
      days = answer.data ?? []
      if (!answer.success) toast(answer.message)
    } finally {
      // A week without courses must not show those of another; before a week is chosen nothing is known yet.
      if (id === courseId.value && (id !== undefined || days.length)) timetables.value = days
    }
  }
  void getCourse()

  return { timetables, getCourse }
}
