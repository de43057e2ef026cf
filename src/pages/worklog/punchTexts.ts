import type { PunchRule, PunchType } from '@/common/request/endpoints/worklogApi'
import { phrase } from '@/common/utils/text'

export const sideNames = { 1: '上班', 2: '下班' } as const

export const stateNames: Record<number, string> = { 1: '正常', 2: '迟到', 3: '早退', 4: '外出', 5: '加班' }

/** What a punch is asked about before it is made. */
export const doubts: Record<number, string> = { 2: '你迟到了', 3: '你早退了', 4: '不在打卡范围内' }

/** Until or from when a punch is in time. */
export const punchHint = ({ up_time, below_time }: PunchRule, type: PunchType) =>
  type === 1 ? phrase`请在${up_time}前打卡` : phrase`请在${below_time}之后打卡`
