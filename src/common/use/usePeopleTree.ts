import { ref } from 'vue'
import { $api } from '@/common/request'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'

const fromSchool = (deptId: Id) =>
  $api('leaveAndGout.goOTreeList', { deptId, school_id: useUserStore().userInfo.school_id })

/**
 * The levels of the staff tree for a people picker. The picker asks for a level by its department, 0 being the top;
 * an answer that a later wish has overtaken is dropped.
 */
export function usePeopleTree(load: (deptId: Id) => Promise<ApiResponse<PeopleTreeNode[]>> = fromSchool) {
  const top = ref<PeopleTreeNode[]>([])
  let turn = 0

  /** Gives the level once it is there, or nothing when it failed or is no longer wanted. */
  async function level(deptId: Id = 0): Promise<PeopleTreeNode[] | undefined> {
    const mine = ++turn
    const answer = await load(deptId)
    if (mine !== turn || !answer.success) return
    if (Number(deptId) === 0) top.value = answer.data
    return answer.data
  }
  return { top, level }
}
