import { ref, shallowReactive, watch } from 'vue'
import type { StaffMember } from '@/common/request/endpoints/archivesApi'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { namesIn } from '@/common/utils/namesakes'
import type { Load } from '@/platform/pages'
import { outcomeOf } from './outcome'
import { wholeList } from './wholeList'

/** A colleague found by name can be chosen like a person of the staff tree. */
export type FoundColleague = PeopleTreeNode & Pick<StaffMember, 'department_id' | 'department_name'>

/**
 * Finds colleagues while their name is typed. `found` is empty when nobody has that name, and missing as long as
 * nothing is known.
 *
 *     const { name, search } = useStaffSearch()
 *     <search-box v-model="name" />
 *     <LoadFailure v-if="search.failed" :load="search" />
 */
export function useStaffSearch(pageSize = 1000) {
  const name = ref('')
  let waiting: ReturnType<typeof setTimeout> | undefined

  watch(name, (text) => {
    clearTimeout(waiting)
    Object.assign(search, { found: undefined, failed: false, loading: !!text })
    if (text) waiting = setTimeout(find, 300)
  })

  async function find() {
    const text = name.value
    Object.assign(search, { failed: false, loading: true })
    const question = { name: text, page: 1, pageSize }
    const { success, data, message } = await outcomeOf(() =>
      wholeList('archivesApi.getTeacherNewList', question),
    )
    if (text !== name.value) return
    Object.assign(search, { failed: !success, loading: false, message })
    if (!success) return
    // Whoever has no account cannot be chosen.
    const members = (data ?? []).filter(({ system_user }) => system_user)
    const called = namesIn(members)
    search.found = members.map((member) => {
      const { id, avatar } = member.system_user!
      return { ...member, id, avatar, type: 'user', called: called(member) }
    })
  }
  // No form rests on it: people can be chosen from the tree, too.
  const search = shallowReactive({
    found: undefined as FoundColleague[] | undefined,
    failed: false,
    loading: false,
    message: '',
    notices: 0,
    retry: find,
  } satisfies Load & { found?: FoundColleague[] })
  return { name, search }
}
