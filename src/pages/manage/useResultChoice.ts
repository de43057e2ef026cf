import { computed, reactive, ref } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { chooseFirst } from '@/common/use/chooseFirst'
import { type Answer, useAnswer } from '@/common/use/useAnswer'

/**
 * An exam of the school and a teaching-research group, each the first of its list to begin with. `show` runs once both
 * lists have been answered, and after every choice.
 *
 *     const choice = useResultChoice(show)
 *     onOpen(choice.load)
 *     <ResultChoice :choice="choice" />
 */
export function useResultChoice(show: () => unknown) {
  const { school_id } = useUserStore().userInfo
  const examId = ref<Id>()
  const groupId = ref<Id>()
  const exams = useAnswer('entryApi.getExam', () => ({ school_id }))
  const groups = useAnswer('gradeResultApi.index_list', () => ({ school_id }))

  const begin = (list: Answer<Option[]>, id: typeof examId) => chooseFirst(list, id).then(settle)
  const settle = () => void (exams.loading || groups.loading || show())
  exams.retry = () => begin(exams, examId)
  groups.retry = () => begin(groups, groupId)

  return reactive({
    examId,
    groupId,
    exams,
    groups,
    /** neither list is missing, though one may be empty */
    isLoaded: computed(() => !!exams.data && !!groups.data),
    load: () => Promise.all([chooseFirst(exams, examId), chooseFirst(groups, groupId)]).then(settle),
    chooseExam({ id }: Option) {
      examId.value = id
      settle()
    },
    chooseGroup({ id }: Option) {
      groupId.value = id
      settle()
    },
    /** shows what was chosen, once both lists are there */
    settle,
  })
}
export type ResultChoice = ReturnType<typeof useResultChoice>
