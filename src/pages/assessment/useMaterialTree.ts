import { onUnmounted, reactive, ref, shallowRef, watch } from 'vue'
import type { MaterialItemNode } from '@/common/request/endpoints/assessmentApi'
import { useAppStore } from '@/common/store/modules/app'
import { useUserStore } from '@/common/store/modules/user'
import type { Id, Option } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { isGiven } from '@/common/utils/same'
import { onEnter, openPage, useOwnPage, usePage } from '@/platform/pages'

/**
 * The items of an assessment period, level by level: to hand in material (`type` 1), or to read what came of it (2). The
 * next such page begins with the period chosen here. `also` loads what else a page shows of the period.
 */
export function useMaterialTree(type: 1 | 2, also = () => {}) {
  const app = useAppStore()
  const { school_id } = useUserStore().userInfo
  const period = shallowRef<Option>()
  const parentId = ref<Id>(0)
  usePage().keepChoice(`material ${type}`, { period, parentId })
  const periods = useAnswer('assessmentApi.getSecondly', () => ({ type, school_id }))
  const level = useAnswer('assessmentApi.getTree', () => ({
    school_id,
    secondly_id: period.value?.id,
    parent_id: parentId.value,
  }))

  async function load() {
    if (!period.value && isGiven(app.secondlyInfo?.id)) period.value = app.secondlyInfo as Option
    const listed = periods.load()
    if (!period.value && (await listed)) period.value = periods.data?.[0]
    if (!period.value) return
    also()
    await level.load()
  }
  periods.retry = load
  onEnter(load)
  // A page that opens from here finds the period, also after another one has closed and emptied it.
  const tell = () => period.value && app.setSecondly(period.value)
  watch([period, useOwnPage().onTop], tell, { immediate: true })
  onUnmounted(() => app.setSecondly({ id: '', name: '' }))

  function choose(chosen: Option) {
    period.value = chosen
    also()
    parentId.value = 0
    void level.renew()
  }
  function showLevel(id: Id) {
    parentId.value = id
    void level.load()
  }
  /** What lies below a child shows with its section, whose level opens. */
  function open({ is_children, top_id: id }: MaterialItemNode, section: MaterialItemNode) {
    if (Number(is_children)) return showLevel(section.top_id)
    const typeId = type === 2 ? type : undefined
    void openPage('/pages/assessment/add', { id, secondly_id: period.value!.id, typeId })
  }
  return reactive({ type, period, periods, level, choose, showLevel, open, load })
}
export type MaterialTree = ReturnType<typeof useMaterialTree>
