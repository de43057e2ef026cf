import dayjs from 'dayjs'
import type { Id } from '@/common/types'
import { isSame } from '@/common/utils/same'
import type { LabelRow } from '@/components/label-rows/label-rows.vue'

const names: Record<Id, string> = { 1: '进行中', 2: '已结束', 3: '未开始' }

/** By the phone's clock: 1 running, 2 ended, 3 not begun. */
export function taskState({ start_time, end_time }: { start_time: string; end_time: string }) {
  const now = dayjs()
  if (now.isBefore(start_time)) return 3
  return now.isBefore(`${end_time} 23:59:59`) ? 1 : 2
}
/** How a card says it. */
export const taskStateRow = (state: Id): LabelRow => ({
  label: '考核状态',
  value: names[state] ?? state,
  state: isSame(state, 1) ? 'agreed' : 'waiting',
})
