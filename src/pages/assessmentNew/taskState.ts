import dayjs from 'dayjs'
import type { Id } from '@/common/types'
import { asDay } from '@/common/utils/dates'
import { isGiven, isSame } from '@/common/utils/same'
import type { LabelRow } from '@/components/label-rows/label-rows.vue'

interface Period {
  start_time?: string | null
  end_time?: string | null
}
const names: Record<Id, string> = { 1: '进行中', 2: '已结束', 3: '未开始' }

/** By the phone's clock: 1 running, 2 ended, 3 not begun. A day that is not set bounds nothing. */
export function taskState({ start_time, end_time }: Period) {
  const now = dayjs()
  if (isGiven(start_time) && now.isBefore(start_time)) return 3
  return isGiven(end_time) && !now.isBefore(`${asDay(end_time)} 23:59:59`) ? 2 : 1
}
/** How a card says it. */
export const taskStateRow = (state: Id): LabelRow => ({
  label: '考核状态',
  value: names[state] ?? state,
  state: isSame(state, 1) ? 'agreed' : 'waiting',
})
