import dayjs from 'dayjs'
import { shallowReactive } from 'vue'
import { $api } from '@/common/request'
import type { PunchRequest, PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { isSame } from '@/common/utils/same'
import type { PunchPosition } from './locate'

export interface Punch {
  rule: PunchRule
  type: PunchType
  state: PunchState
  position: PunchPosition
  /** 1 by itself, 2 by hand */
  punch_way: 1 | 2
}
interface CallOptions {
  quiet?: boolean
  withoutSchool?: boolean
}

/** The app punches by itself and its user by hand: each waits for the other and then takes the rule anew. */
export const punches = shallowReactive<{ onItsWay?: Promise<unknown>; made: number }>({ made: 0 })

export async function sendPunch(punch: PunchRequest, options?: CallOptions) {
  const call = $api('worklogApi.punch', punch, options)
  punches.onItsWay = call.catch(() => {})
  try {
    const answer = await call
    if (answer.success) punches.made++
    return answer
  } finally {
    punches.onItsWay = undefined
  }
}

/** Files a punch of today at a position. */
export const filePunch = ({ rule, type, state, position, punch_way }: Punch, { quiet = false } = {}) =>
  sendPunch(
    {
      type,
      state,
      date: dayjs().format('YYYY-MM-DD'),
      rule_id: rule.id,
      overtime: isSame(rule.is_punch, 2) ? 2 : 1,
      coordinate: `${position.latitude},${position.longitude}`,
      place: position.place,
      punch_way,
    },
    { quiet, withoutSchool: true },
  )
