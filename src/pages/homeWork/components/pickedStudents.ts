import { formBelow } from '@/common/formBelow'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id, Option } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { holds } from '@/common/utils/same'
import { openPage } from '@/platform/pages'

const askForStudents = (class_id: Id | undefined) =>
  $api('archivesApi.classStudent', {
    class_id,
    school_id: useUserStore().userInfo.school_id,
  }) as Promise<ApiResponse<Option[]>>
export const useClassStudents = (class_id: Id | undefined) =>
  useAnswer(() => askForStudents(class_id), undefined, { holdsForm: false })

/** Those of the students who are in one of these classes; nothing where that could not be found out. */
export async function studentsIn(classes: Option[], ids: Id[]) {
  const lists = await Promise.all(classes.map(({ id }) => askForStudents(id)))
  const present = ids.filter((id) => lists.some(({ data }) => holds(data, id)))
  // A class that cannot be read matters only to whoever might be in it.
  if (present.length === ids.length || lists.every(({ success }) => success)) return present
}

/** What the picker is opened with: the class, and everybody chosen so far, in other classes as well. */
export interface PickerQuestion {
  id: Id
  list: Id[]
}
export const studentsForm = formBelow<Id[]>()
export const pickStudents = (question: PickerQuestion) =>
  openPage('/pages/studentlist/studentlist', { info: question })
