import { computed, type MaybeRefOrGetter, nextTick, shallowRef, toValue } from 'vue'
import { isNull } from '@/common/utils/text'
import { toast } from '@/platform/dialogs'
import { useMissingLoads, useOwnPage } from '@/platform/pages'

/** Where a row says what is wrong with it: below the field or, while that is empty, in it. */
const messages = '.van-field__error-message, .van-field__control--error, [role=alert]'

/** What shows when a field is empty; or a function that looks at the value and says what is wrong with it. */
type Rule<V> = string | ((value: V) => string | false | undefined)
export type Rules<T extends object> = { [K in keyof T]?: Rule<T[K]> }

/**
 * The rules of a form's fields and the message that each field shows. Messages appear with the first `check` and go as
 * soon as the field is right.
 *
 *     const form = reactive({ reason: '', phone: '', pictures: pictures.entries })
 *     const { field, check } = useRequired(form, {
 *       reason: '请填写原因',
 *       phone: (phone) => !/^1\d{10}$/.test(phone) && '请填写联系电话',
 *       pictures: '请上传附件',
 *     })
 *     <van-field v-model="form.reason" label="原因" v-bind="field('reason')" />
 *
 * Where the fields change with what is chosen, the rules are a function or computed.
 */
export function useRequired<T extends object>(form: T, rules: MaybeRefOrGetter<Rules<T>>) {
  const { element } = useOwnPage()
  const missingLoads = useMissingLoads()
  /** the fields of the last check; one that appears later is not wrong before it could be filled in */
  const checked = shallowRef<(keyof T)[]>([])
  const errors = computed(() => {
    const found: Partial<Record<keyof T, string>> = {}
    const present = toValue(rules)
    for (const key of checked.value) {
      const rule = present[key]
      const message = rule && wrong(form[key], rule)
      if (message) found[key] = message
    }
    return found
  })

  /** What a row shows of its rule: the mark of a required field, and the message. */
  const field = (key: keyof T) => ({ required: true, errorMessage: errors.value[key] })

  /**
   * True when everything is right; otherwise the first message is brought into view, and one that no row shows becomes a
   * toast. Nothing is sent while the page lacks something that it asked a service for, such as options or a limit; that
   * is asked for again, so that another tap finds it.
   */
  function check() {
    checked.value = Object.keys(toValue(rules)) as (keyof T)[]
    const isRight = !Object.keys(errors.value).length
    const missing = missingLoads()
    if (isRight && missing[0]) {
      const [{ failed, message }] = missing
      toast(failed ? message || '加载失败，请重试' : '加载中，请稍后再试')
      for (const load of missing) if (load.failed) void load.retry()
      return false
    }
    if (!isRight) void nextTick(show)
    return isRight
  }
  /** Shows at once what is wrong with a field that has been left. */
  const look = (key: keyof T) => void (checked.value = [...checked.value, key])
  function show() {
    const rows = [...(element.value?.querySelectorAll<HTMLInputElement>(messages) ?? [])]
    rows[0]?.scrollIntoView?.({ block: 'center', behavior: 'smooth' })
    const said = rows.map((row) => (row.value ? '' : row.placeholder || row.textContent))
    const unsaid = (Object.values(errors.value) as string[]).find((message) => !said.includes(message))
    if (unsaid) toast(unsaid)
  }
  /** The form begins anew: nothing is wrong with it yet. */
  const clear = () => void (checked.value = [])
  return { errors, field, check, look, clear }
}

function wrong<V>(value: V, rule: Rule<V>) {
  if (typeof rule === 'function') return rule(value)
  return isNull(typeof value === 'string' ? value.trim() : value) && rule
}
