import { computed, watch } from 'vue'
import type { FormField, Id } from '@/common/types'
import { withId } from '@/common/utils/same'
import { useForm } from '../useServerForm'

const typed = ['input', 'textarea']

/** What every row of a form needs: its value, the text shown for it, and how it is labelled. */
export function useRow<T = string>(props: { field: FormField }) {
  const form = useForm()
  const code = props.field.name_code
  const at = <V>(key: string) =>
    computed({
      get: () => form.record[key] as V | undefined,
      set: (value) => void (form.record[key] = value),
    })
  const row = computed(() => {
    const { alias_name, title, placeholder, select_code = '', is_required, is_mobile_disabled } = props.field
    const disabled = !!Number(is_mobile_disabled)
    const verb = typed.includes(select_code) ? '请输入' : '请选择'
    const hint = placeholder || verb + (select_code === 'textarea' ? (title ?? alias_name) : alias_name)
    return {
      label: alias_name,
      required: !!Number(is_required),
      disabled,
      placeholder: disabled ? '' : hint,
    }
  })
  const value = at<T>(code)
  const name = at<string>(`${code}_name`)
  const options = computed(() => form.options[code] ?? [])
  /** A choice also changes without a tap on its row, with an identity number: its name goes along. */
  const keepName = () => {
    const nameOf = () => withId(options.value, value.value as Id | undefined)?.name ?? ''
    watch(value, () => (name.value = nameOf()))
    // The options may come later.
    watch(options, () => name.value === '' && (name.value = nameOf()))
  }
  /** Whoever opens the row asks again for options that could not be loaded. */
  const askAgain = () => void form.missing.get(code)?.retry()
  return { form, row, value, name, options, keepName, askAgain }
}
