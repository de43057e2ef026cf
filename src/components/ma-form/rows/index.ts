import type { Component } from 'vue'
import type { FormField } from '@/common/types'
import FormAgreement from './FormAgreement.vue'
import FormCheckbox from './FormCheckbox.vue'
import FormDate from './FormDate.vue'
import FormInput from './FormInput.vue'
import FormMultiple from './FormMultiple.vue'
import FormNotice from './FormNotice.vue'
import FormRadio from './FormRadio.vue'
import FormRegion from './FormRegion.vue'
import FormSelect from './FormSelect.vue'
import FormSignature from './FormSignature.vue'
import FormText from './FormText.vue'
import FormTree from './FormTree.vue'
import FormUpload from './FormUpload.vue'

/** A kind of field and the row that shows it. A new kind is a component with the prop `field` and a line here. */
const rows: Record<string, { row: Component; labelWidth: number }> = {
  input: { row: FormInput, labelWidth: 90 },
  select: { row: FormSelect, labelWidth: 90 },
  multiple: { row: FormMultiple, labelWidth: 90 },
  'tree-select': { row: FormTree, labelWidth: 90 },
  'city-linkage': { row: FormRegion, labelWidth: 80 },
  date: { row: FormDate, labelWidth: 90 },
  radio: { row: FormRadio, labelWidth: 100 },
  checkbox: { row: FormCheckbox, labelWidth: 80 },
  textarea: { row: FormText, labelWidth: 80 },
  upload: { row: FormUpload, labelWidth: 90 },
  agreement: { row: FormAgreement, labelWidth: 75 },
  signature: { row: FormSignature, labelWidth: 75 },
}
const notice = { row: FormNotice, labelWidth: 80 }

const kindOf = ({ select_code = '', name_code }: FormField) =>
  rows[select_code] ?? (name_code === 'attention_matter' ? notice : undefined)

/** Nothing for a kind that the page around the form shows itself. */
export const rowOf = (field: FormField) => kindOf(field)?.row

/** Long labels get more room; whatever the width of the label, the values begin below each other. */
export function labelStyle(field: FormField) {
  const { labelWidth: usual = 90 } = kindOf(field) ?? {}
  const isLong = field.alias_name.length >= 7
  const width = isLong && usual > 75 ? 120 : usual
  return {
    '--van-field-label-width': `${width}px`,
    '--van-field-label-margin-right': `${width === 120 ? 8 : 102 - width}px`,
    '--label-wrap': isLong ? 'normal' : 'nowrap',
  }
}
