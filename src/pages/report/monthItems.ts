import dayjs from 'dayjs'
import { $api } from '@/common/request'
import type { ChargeItem, RemarkRow } from '@/common/request/endpoints/reportApi'
import type { ApiResponse, Id } from '@/common/types'
import { withId } from '@/common/utils/same'

interface Month {
  school_id?: Id
  year_id?: Id
  year_term_id?: Id
  work_time?: string
}
/** What is to be reported for a month, with what the user has reported already. */
export interface MonthItems {
  /** the month's report, if there is one */
  id?: Id
  items: ChargeItem[]
  remarks?: RemarkRow[]
}

/** The half of a school year in which a month lies, or today: the second one goes from February to August. */
export function termOf(month?: string) {
  const day = dayjs(month).subtract(1, 'month')
  return `${day.year()}-${day.month() < 7 ? 2 : 1}`
}

/** The larger of a stored amount and the month's usual one; a new report begins with the usual ones. */
export function withDefaults(items: ChargeItem[], usual: { id: Id; num: number }[], isNew = false) {
  return items.map(({ id, name, unit, is_default_type, is_edit, man_hour }): ChargeItem => {
    const stored = isNew || Number(man_hour ?? 0) === 0 ? undefined : man_hour
    const least = withId(usual, id)?.num
    const amount = stored === undefined || Number(least) > Number(stored) ? (least ?? stored) : stored
    return { id, name, unit, is_default_type, is_edit, man_hour: amount }
  })
}

/** Asks for the items of a month and their usual amounts, which come as one or not at all. */
export async function askForItems(month: Month, isNew: boolean): Promise<ApiResponse<MonthItems>> {
  const report = await $api('reportApi.auditRead', month)
  const { id, chargeList, remark_data: remarks } = report.data ?? {}
  const stored = isNew ? {} : { id, remarks }
  if (!report.success || !chargeList?.length) return { ...report, data: { ...stored, items: [] } }
  const usual = await $api('reportApi.defaultValue', {
    work_time: month.work_time,
    charge_ids: chargeList.map((item) => item.id),
  })
  return { ...usual, data: { ...stored, items: withDefaults(chargeList, usual.data ?? [], isNew) } }
}
