import type { StepField } from '@/common/request/endpoints/workApi'
import type { Id } from '@/common/types'
import { isSame } from '@/common/utils/same'

export type FormValues = Record<string, unknown>

/** The service keeps a choice by its name, a form by the option's id with the name beside it. */
export function formValues(fields: StepField[]): FormValues {
  const values: FormValues = {}
  for (const { name_code, select_code, select_data, prop_value } of fields) {
    values[name_code] = prop_value
    if (select_code !== 'select') continue
    values[name_code] = select_data?.find(({ name }) => isSame(name, prop_value as Id))?.id ?? prop_value
    values[`${name_code}_name`] = prop_value
  }
  return values
}

/** A filled form as the service keeps it: names in place of the ids of choices. */
export function withChosenNames(fields: StepField[], values: FormValues): FormValues {
  const named = { ...values }
  for (const { name_code, select_code } of fields) {
    const name = values[`${name_code}_name`]
    if (select_code === 'select' && name) named[name_code] = name
  }
  return named
}
