import { computed, reactive, shallowRef } from 'vue'
import { $api } from '@/common/request'
import type { DirectoryNode } from '@/common/request/endpoints/archivesApi'
import { useAnswer } from '@/common/use/useAnswer'
import { isSame } from '@/common/utils/same'

/**
 * A walk through the departments down to their staff. Each answer holds a department with all that lies below it, so
 * only the way back asks again; what is known of a level shows meanwhile.
 *
 *     const directory = useDirectory('archivesApi.department_address_book')
 *     usePage().onOpen(directory.load)
 *     <DirectoryTree :directory="directory" @open="…" />
 */
export function useDirectory(source: 'archivesApi.department_address_book' | 'archivesApi.department_list') {
  const school = reactive<DirectoryNode>({ id: 0, name: '', type: 'dept', children: undefined })
  /** the departments entered, the present one last */
  const path = shallowRef<DirectoryNode[]>([])
  const here = computed(() => path.value.at(-1) ?? school)

  const answer = useAnswer(() => $api(source, school.children ? { dept_id: here.value.id } : {}))
  async function load() {
    const department = here.value
    if (await answer.load()) department.children = answer.data ?? []
  }
  answer.retry = load

  return reactive({
    path,
    answer,
    load,
    rows: computed(() => here.value.children ?? []),
    enter(department: DirectoryNode) {
      // Two quick taps enter it once.
      if (!isSame(department.id, here.value.id)) path.value = [...path.value, department]
    },
    goBack(to: DirectoryNode[]) {
      path.value = to
      return load()
    },
  })
}
export type Directory = ReturnType<typeof useDirectory>
