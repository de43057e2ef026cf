/*
 * Holds what the pages about a car trip share: an empty form, the messages for its fields, and the
 * labelled rows that show an application. `newTrip` gives a fresh object on each call, so two
 * forms never share their input.
 */
import type { VehicleApplication } from '@/common/request/endpoints/vehicleApi'
import type { Rules } from '@/common/use/useRequired'

/** Where a car goes, when and why. */
export const newTrip = () => ({
  starting_place: '',
  destination: '',
  start_time: '',
  end_time: '',
  content: '',
  remark: '',
})
export type Trip = ReturnType<typeof newTrip>

/**
 * `remark` has no message, as the one field without a rule.
 */
export const tripRules: Rules<Trip> = {
  starting_place: '请填写始发地点',
  destination: '请填写目的地',
  start_time: '请填写用车日期',
  end_time: '请填写返回日期',
  content: '请填写用车事由',
}

/**
 * Accepts a partial application; a field not yet there gives a row with an undefined value.
 */
export const tripRows = (trip: Partial<VehicleApplication>) => [
  { label: '始发地点', value: trip.starting_place },
  { label: '目的地', value: trip.destination },
  { label: '用车日期', value: trip.start_time },
  { label: '返回时间', value: trip.end_time },
  { label: '用车事由', value: trip.content },
  { label: '备注', value: trip.remark },
]
