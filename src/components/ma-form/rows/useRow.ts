import { computed } from 'vue'
import type { FormField } from '@/common/types'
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
  return {
    form,
    row,
    value: at<T>(code),
    name: at<string>(`${code}_name`),
    options: computed(() => form.options[code] ?? []),
  }
}
