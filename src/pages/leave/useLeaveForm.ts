/*
 * Holds one leave while it is filled in and derives its duration from the type, the unit and both
 * times. `load` picks the first type and unit where one is lacking. No watcher follows the times,
 * so a new start has to be reported through `startChosen` and a new end through `timesChosen`.
 * Fixed and hourly leaves are worked out at once, the others by a request that `counted` can wait
 * for.
 */
import { computed, reactive } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import type { Option } from '@/common/types'
import { useAnswer } from '@/common/use/useAnswer'
import { hoursBetween } from '@/common/utils/dates'
import { isGiven, isSame, withId } from '@/common/utils/same'
import { tellOn, toast, withMask } from '@/platform/dialogs'
import { topPage } from '@/platform/pages'
import { countDays, endOfFixedLeave } from './leaveTimes'

const HOURS = 1
const FIXED = 2

/** A leave being filled in: what is chosen, and the duration that follows from it. */
export function useLeaveForm() {
  const typeList = useAnswer('leaveAndGout.teacherLeaveType')
  const kindList = useAnswer('leaveAndGout.unitType', () => ({
    school_id: useUserStore().userInfo.school_id,
  }))
  const types = computed(() => typeList.data ?? [])
  const kinds = computed(() =>
    (kindList.data ?? []).map(({ type, type_name }): Option => ({ id: type, name: type_name })),
  )
  const leave = reactive({
    leave_id: '' as Option['id'],
    type: '',
    /** 1 hours, 2 days counted in half days */
    unit_type: '' as number | '',
    unit_type_name: '',
    leave_start: '',
    leave_end: '',
    time_num: '' as number | string,
    leave_desc: '',
    remarks: '',
  })
  const type = computed(() => withId(types.value, leave.leave_id))
  const inHours = computed(() => isSame(leave.unit_type, HOURS))
  /** The end of a leave of fixed length follows from its start. */
  const isFixed = computed(() => !inHours.value && isSame(type.value?.is_calculate, FIXED))
  let counting: Promise<void> | undefined

  async function load() {
    await Promise.all([typeList.load(), kindList.load()])
    const [firstType] = types.value
    const [firstKind] = kinds.value
    if (!type.value && firstType) {
      // A type that the school has no more took its times with it.
      if (isGiven(leave.leave_id)) clearTimes()
      Object.assign(leave, { leave_id: firstType.id, type: firstType.name })
      // A start that was entered before any type was known gets its end and duration now.
      if (isFixed.value && leave.leave_start) startChosen()
    }
    if (!leave.unit_type && firstKind) {
      Object.assign(leave, { unit_type: firstKind.id, unit_type_name: firstKind.name })
    }
  }
  typeList.retry = kindList.retry = load

  function clearTimes() {
    Object.assign(leave, { leave_start: '', leave_end: '', time_num: '' })
  }
  function startChosen() {
    if (isFixed.value) leave.leave_end = endOfFixedLeave(leave.leave_start, type.value!.num)
    // Without an end `timesChosen` stops early, so the duration stays empty until an end is chosen
    // again.
    if (inHours.value) leave.leave_end = ''
    timesChosen()
  }
  function timesChosen() {
    leave.time_num = ''
    const { leave_start, leave_end } = leave
    if (!leave_start || !leave_end) return
    if (isFixed.value) leave.time_num = type.value!.num
    else if (inHours.value) {
      leave.time_num = hoursBetween(leave_start, leave_end) ?? ''
      if (!leave.time_num) toast('开始时间不能大于结束时间')
    } else {
      // A failed request is swallowed and leaves the duration empty, which is how `counted` knows
      // to ask again. Only the latest count clears `counting`; an earlier one that finishes late
      // finds another promise there.
      const mine = count(leave_start, leave_end).catch(() => {})
      counting = mine
      void mine.then(() => counting === mine && (counting = undefined))
    }
  }
  async function count(start: string, end: string) {
    // Taken before the request, because another page may be on top when the answer arrives.
    const page = topPage()!
    const answer = await countDays(start, end)
    // If the start moves from Monday to Tuesday during the request, Monday's answer is dropped
    // here; so is a count in days once the unit is hours.
    if (start !== leave.leave_start || end !== leave.leave_end || inHours.value) return
    if (answer.code === 200 && answer.data) leave.time_num = answer.data.num
    else {
      clearTimes()
      tellOn(page, answer.message)
    }
  }

  /** Waits for a count that is under way, and asks again for one that failed. */
  async function counted() {
    if (!counting && !leave.time_num) timesChosen()
    const mine = counting
    if (mine) await withMask('计算时长中...', () => mine)
  }

  return {
    leave,
    types,
    kinds,
    type,
    inHours,
    isFixed,
    load,
    clearTimes,
    startChosen,
    timesChosen,
    counted,
  }
}
