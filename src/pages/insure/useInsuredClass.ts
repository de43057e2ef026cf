/*
 * Fetches a teacher's classes, settles on one and then calls the caller's `show`. A watcher writes
 * the id and name of every new choice to storage under keys that differ per list, and the next
 * `load` offers the stored id to `chooseFirst`.
 */
import { ref, watch } from 'vue'
import type { Id } from '@/common/types'
import { chooseFirst, oneOf } from '@/common/use/chooseFirst'
import { useAnswer } from '@/common/use/useAnswer'
import { isGiven } from '@/common/utils/same'
import { storage } from '@/platform/storage'

const keys = {
  roster: { id: 'insureClassId', name: 'insureClassName' },
  claims: { id: 'insureClassId1', name: 'insureClassName1' },
} as const

/** The class that its teacher looks at. Each list keeps its own until the page of all menus shows. */
export function useInsuredClass(list: keyof typeof keys, show: (isOther: boolean) => unknown) {
  const { id, name } = keys[list]
  const classId = ref<Id>()
  const classes = useAnswer('insureApi.teacher_class')

  async function load() {
    const isOther = await chooseFirst(classes, classId, () => storage.get(id))
    // An undefined result or a missing class id leaves `show` uncalled.
    if (isOther !== undefined && isGiven(classId.value)) await show(isOther)
  }
  classes.retry = load
  watch(classId, (chosen) => {
    storage.set(id, chosen)
    storage.set(name, oneOf(classes.data, chosen)?.name)
  })
  return { classes, classId, load }
}
