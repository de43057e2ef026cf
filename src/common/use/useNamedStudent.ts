import { $api } from '@/common/request'
import { useStudentStore } from '@/common/store/modules/student'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { isSame, withId } from '@/common/utils/same'
import { usePage } from '@/platform/pages'
import { useAnswer } from './useAnswer'

/**
 * Whom the header of a page names. The page that leads there has stored the student under this `id`; after a reload the
 * one stored last may be another, and the right one is looked up in the class.
 *
 *     const named = useNamedStudent(query.student_id, { class_id: query.class_id })
 *     <answer-view :answer="named"><student-top /></answer-view>
 */
export function useNamedStudent(id: Id | undefined, ofClass: { class_id?: Id; subject_id?: Id }) {
  const { info, setStudentInfo } = useStudentStore()
  const { school_id } = useUserStore().userInfo
  const named = useAnswer(
    async () => {
      const answer = await $api('classApi.student', { ...ofClass, school_id, name: '' })
      const student = withId(answer.data, id)
      if (student) setStudentInfo({ ...student })
      return answer
    },
    undefined,
    { holdsForm: false },
  )
  if (isSame(info.id, id)) named.clear()
  else usePage().onOpen(named.load)
  return named
}
