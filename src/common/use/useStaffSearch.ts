import { ref, watch } from 'vue'
import { $api } from '@/common/request'
import type { StaffMember } from '@/common/request/endpoints/archivesApi'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'

/** A colleague found by name can be chosen like a person of the staff tree. */
export type FoundColleague = PeopleTreeNode & Pick<StaffMember, 'department_id' | 'department_name'>

/**
 * Finds colleagues while their name is typed. `found` is empty when nobody has that name, and missing as long as
 * nothing is known.
 *
 *     const { name, found, loading } = useStaffSearch()
 *     <search-box v-model="name" />
 */
export function useStaffSearch(pageSize = 1000) {
  const name = ref('')
  const found = ref<FoundColleague[]>()
  const loading = ref(false)
  let waiting: ReturnType<typeof setTimeout> | undefined

  watch(name, (text) => {
    clearTimeout(waiting)
    found.value = undefined
    loading.value = !!text
    if (text) waiting = setTimeout(() => find(text), 300)
  })

  async function find(text: string) {
    try {
      const { success, data } = await $api('archivesApi.getTeacherNewList', { name: text, page: 1, pageSize })
      if (!success || text !== name.value) return
      // Whoever has no account cannot be chosen.
      found.value = (data?.items ?? []).flatMap((member) => {
        const { system_user: user } = member
        return user ? { ...member, id: user.id, avatar: user.avatar, type: 'user' } : []
      })
    } finally {
      if (text === name.value) loading.value = false
    }
  }
  return { name, found, loading }
}
