import { computed, nextTick, ref } from 'vue'
import { isNull } from '@/common/utils/text'

/**
 * The required fields of a form with the message that each shows when it is empty. Messages appear with the first
 * `check` and go as soon as the field is filled.
 *
 *     const form = reactive({ reason: '', pictures: pictures.entries })
 *     const { errors, check } = useRequired(form, { reason: '请填写原因', pictures: '请上传附件' })
 *     <van-field v-model="form.reason" :error-message="errors.reason" … />
 */
export function useRequired<T extends object>(form: T, messages: Partial<Record<keyof T, string>>) {
  const checked = ref(false)
  const errors = computed(() => {
    const found: Partial<Record<keyof T, string>> = {}
    if (!checked.value) return found
    for (const key of Object.keys(messages) as (keyof T)[]) {
      const value = form[key]
      if (isNull(typeof value === 'string' ? value.trim() : value)) found[key] = messages[key]
    }
    return found
  })

  /** True when everything is there; otherwise the first message is brought into view. */
  function check() {
    checked.value = true
    const complete = !Object.keys(errors.value).length
    if (!complete) {
      void nextTick(() =>
        document
          .querySelector('.page:not(.covered) .van-field__error-message')
          ?.scrollIntoView?.({ block: 'center', behavior: 'smooth' }),
      )
    }
    return complete
  }
  return { errors, check }
}
