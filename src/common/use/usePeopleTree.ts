import { onScopeDispose } from 'vue'
import { $api } from '@/common/request'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { toast } from '@/platform/dialogs'

const fromSchool = (deptId: Id) =>
  $api('leaveAndGout.goOTreeList', { deptId, school_id: useUserStore().userInfo.school_id })

/**
 * Loads one level of the staff tree after another for a people picker:
 *
 *     const tree = usePeopleTree((level) => picker.value!.open(level, '', form.ids))
 *     <tree-select-people ref="picker" v-on="tree.events" @submit="…" />
 *
 * `tree.open()` begins at the top. A level that a later wish has overtaken is dropped, and so is one that arrives
 * after the picker or its page was closed.
 *
 * @param show hands a level to the picker, with the people chosen so far where the picker tells them
 * @param load asks for the level below a department, 0 being the top
 */
export function usePeopleTree(
  show: (level: PeopleTreeNode[], chosen?: PeopleTreeNode[]) => void,
  load: (deptId: Id) => Promise<ApiResponse<PeopleTreeNode[]>> = fromSchool,
) {
  let turn = 0
  async function enter(deptId: Id, chosen?: PeopleTreeNode[]) {
    const mine = ++turn
    const { success, data, message } = await load(deptId)
    if (mine !== turn) return
    if (success) show(data ?? [], chosen)
    else toast(message)
  }
  const leave = () => void turn++
  onScopeDispose(leave)
  return {
    open: () => enter(0),
    events: { nextPeople: enter, tabChanges: enter, submit: leave, cancel: leave },
  }
}
