import { $api } from '@/common/request'
import type { PunchRequest, PunchRule, PunchState, PunchType } from '@/common/request/endpoints/worklogApi'
import { timestamp } from '@/common/utils/dates'
import type { PunchPosition } from './locate'

interface Punch {
  rule: PunchRule
  type: PunchType
  state: PunchState
  position: PunchPosition
  /** 1 by itself, 2 by hand */
  punch_way: 1 | 2
}

/** Files a punch of today at a position. */
export function filePunch({ rule, type, state, position, punch_way }: Punch, { quiet = false } = {}) {
  const punch: PunchRequest = {
    type,
    state,
    date: timestamp(Date.now() / 1000),
    rule_id: rule.id,
    overtime: rule.is_punch === 2 ? 2 : 1,
    coordinate: `${position.latitude},${position.longitude}`,
    place: position.place,
    punch_way,
  }
  return $api('worklogApi.punch', punch, { quiet, withoutSchool: true })
}
