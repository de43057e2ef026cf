import { onScopeDispose, shallowReactive } from 'vue'
import { $api } from '@/common/request'
import type { PeopleTreeNode } from '@/common/request/endpoints/leaveAndGout'
import { useUserStore } from '@/common/store/modules/user'
import type { ApiResponse, Id } from '@/common/types'
import { toast } from '@/platform/dialogs'
import type { Load } from '@/platform/pages'
import { outcomeOf } from './outcome'

/** Asks for the people and departments directly below a department, 0 being the top of the tree. */
export type LoadLevel = (deptId: Id) => Promise<ApiResponse<PeopleTreeNode[]>>

export const staffLevel: LoadLevel = (deptId) =>
  $api('leaveAndGout.goOTreeList', { deptId, school_id: useUserStore().userInfo.school_id })

/**
 * Loads one level of the staff tree after another for a people picker. Forms take `people-picker`, which does it all.
 *
 *     const tree = usePeopleTree((level) => picker.value!.open(level, '', people.value))
 *     <tree-select-people-radio ref="picker" :load="tree" v-on="tree.events" @submit="people = $event" />
 *
 * `tree.open()` opens the picker at once and fills it with the top. A level that a later wish has overtaken is dropped,
 * and so is one that arrives after the picker was closed.
 *
 * @param show hands a level to the picker, at first none, with the people chosen so far where the picker tells them
 */
export function usePeopleTree(
  show: (level?: PeopleTreeNode[], chosen?: PeopleTreeNode[]) => void,
  levels: LoadLevel = staffLevel,
) {
  let turn = 0
  let hasLevel = false
  /** the departments that have shown, for the people in them */
  const departments = new Map<string, string>()
  async function enter(deptId: Id, chosen?: PeopleTreeNode[]) {
    const mine = ++turn
    Object.assign(tree, { loading: true, failed: false })
    const { success, data, message } = await outcomeOf(() => levels(deptId))
    if (mine !== turn) return
    // A refused level leaves the one before it on screen.
    Object.assign(tree, { loading: false, failed: !success && !hasLevel, message })
    if (!success) return hasLevel && toast(message)
    hasLevel = true
    const department_name = departments.get(String(deptId))
    const level = (data ?? []).map((node) => (node.type === 'dept' ? node : { ...node, department_name }))
    for (const { type, id, name } of level) if (type === 'dept') departments.set(String(id), name)
    show(level, chosen)
  }
  function leave() {
    turn++
    tree.loading = false
  }
  onScopeDispose(leave)
  const tree = shallowReactive({
    failed: false,
    loading: false,
    message: '',
    notices: 0,
    retry: () => enter(0),
    open() {
      hasLevel = false
      show()
      return enter(0)
    },
    events: { nextPeople: enter, tabChanges: enter, submit: leave, cancel: leave },
  } satisfies Load & Record<string, unknown>)
  return tree
}
