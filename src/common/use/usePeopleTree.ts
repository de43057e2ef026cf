import { onScopeDispose, watch } from 'vue'
import { $api } from '@/common/request'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { toast } from '@/platform/dialogs'
import { useOwnPage } from '@/platform/pages'

/** Asks for the people and departments directly below a department, 0 being the top of the tree. */
export type LoadLevel = (deptId: Id) => Promise<ApiResponse<PeopleTreeNode[]>>

export const staffLevel: LoadLevel = (deptId) =>
  $api('leaveAndGout.goOTreeList', { deptId, school_id: useUserStore().userInfo.school_id })

/**
 * Loads one level of the staff tree after another for a people picker. Forms take `people-picker`, which does it all.
 *
 *     const tree = usePeopleTree((level) => picker.value!.open(level, '', people.value))
 *     <tree-select-people-radio ref="picker" v-on="tree.events" @submit="people = $event" />
 *
 * `tree.open()` begins at the top. A level that a later wish has overtaken is dropped, and so is one that arrives
 * after the picker was closed or the page was left.
 *
 * @param show hands a level to the picker, with the people chosen so far where the picker tells them
 */
export function usePeopleTree(
  show: (level: PeopleTreeNode[], chosen?: PeopleTreeNode[]) => void,
  load: LoadLevel = staffLevel,
) {
  let turn = 0
  let isOpen = false
  async function enter(deptId: Id, chosen?: PeopleTreeNode[]) {
    const mine = ++turn
    const { success, data, message } = await load(deptId)
    if (mine !== turn) return
    if (!success) return toast(message)
    isOpen = true
    show(data ?? [], chosen)
  }
  function leave() {
    turn++
    isOpen = false
  }
  onScopeDispose(leave)
  watch(useOwnPage().onTop, (now) => now || isOpen || leave())
  return {
    open: () => enter(0),
    events: { nextPeople: enter, tabChanges: enter, submit: leave, cancel: leave },
  }
}
