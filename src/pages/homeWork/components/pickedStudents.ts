import { formBelow } from '@/common/formBelow'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id, Option } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { openPage } from '@/platform/pages'

export const useClassStudents = (class_id: Id | undefined) =>
  useAnswer(
    (question) => $api('archivesApi.classStudent', question) as Promise<ApiResponse<Option[]>>,
    () => ({ class_id, school_id: useUserStore().userInfo.school_id }),
    { holdsForm: false },
  )

/** What the picker is opened with: the class, and everybody chosen so far, in other classes as well. */
export interface PickerQuestion {
  id: Id
  list: Id[]
}
export const studentsForm = formBelow<Id[]>()
export function pickStudents(question: PickerQuestion, then: (ids: Id[]) => void) {
  studentsForm.wait(then)
  return openPage('/pages/studentlist/studentlist', { info: question })
}
