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

interface Punches {
  /** keeps its user waiting */
  onItsWay?: Promise<unknown>
  /** still without an answer, also when its user waits no longer: meanwhile nothing is punched by itself */
  unanswered?: Promise<unknown>
  made: number
}
/**
 * The app punches by itself and its user by hand: each waits for the other and then takes the rule anew. One without an
 * answer counts as made, as it may have arrived.
 */
export const punches = shallowReactive<Punches>({ made: 0 })

/** How long a punch that nobody has tapped for keeps its user waiting. */
const PATIENCE = 8000

export function sendPunch(punch: PunchRequest, options?: CallOptions) {
  const call = $api('worklogApi.punch', punch, options)
  const unanswered = call.catch(() => {})
  punches.unanswered = unanswered
  void unanswered.then(() => {
    if (punches.unanswered === unanswered) punches.unanswered = undefined
  })
  const onItsWay = new Promise<void>((resolve) => {
    function end(isRefused = false) {
      clearTimeout(late)
      if (!isRefused) punches.made++
      if (punches.onItsWay === onItsWay) punches.onItsWay = undefined
      resolve()
    }
    const late = options?.quiet ? setTimeout(end, PATIENCE) : undefined
    call.then(
      ({ success }) => end(!success),
      () => end(),
    )
  })
  punches.onItsWay = onItsWay
  return call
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
