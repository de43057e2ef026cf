import { computed, watch } from 'vue'
import { $api } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { sharedNames } from '@/common/utils/namesakes'
import { isSame } from '@/common/utils/same'
import { useAnswer } from './useAnswer'

/** Where there is none, services also write other things than a list. */
const listOf = <T>(answer: readonly T[] | null | undefined): readonly T[] =>
  Array.isArray(answer) ? answer : []

/** The student numbers of a class. Another service may have other ids for its children: the name has to fit, too. */
export function useStudentNumbers(class_id: () => Id | undefined) {
  const { school_id } = useUserStore().userInfo
  const classmates = useAnswer(
    (question: object) => $api('classApi.student', question, { isAside: true }),
    () => ({ class_id: class_id(), school_id, name: '' }),
    // Without them there are still the names.
    { holdsForm: false },
  )
  const numberOf = ({ id, name }: Option) =>
    listOf(classmates.data).find((one) => isSame(one.id, id) && one.name === name)?.student_number
  return { classmates, numberOf }
}

/**
 * Students from a service that sends only their names: those who share theirs with their number, which the class list
 * knows.
 *
 *     const options = useNumbered(() => students.data, () => form.class_id)
 */
export function useNumbered<S extends Option>(
  students: () => readonly S[] | null | undefined,
  class_id: () => Id | undefined,
) {
  const { classmates, numberOf } = useStudentNumbers(class_id)
  const all = computed(() => listOf(students()))
  const shared = computed(() => sharedNames(all.value))
  watch(shared, ({ size }) => (size ? void classmates.load() : classmates.clear()), { immediate: true })
  /** Where none of the others is known by id and name, ids mean other children there, also those of the namesakes. */
  const isKnown = computed(() => {
    const others = all.value.filter(({ name }) => !shared.value.has(name))
    return !others.length || others.some(numberOf)
  })
  return computed(() =>
    all.value.map((one) =>
      isKnown.value && shared.value.has(one.name) ? { ...one, student_number: numberOf(one) } : one,
    ),
  )
}
