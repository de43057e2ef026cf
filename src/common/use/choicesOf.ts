import { $api } from '@/common/request'

/**
 * Asks for one of the school's lists of choices, as the options of a picker:
 *
 *     const units = useAnswer(choicesOf('is_unit'))
 *     <picker-row v-model="form.unit" label="单位" :options="units.data ?? []" />
 */
export const choicesOf = (code: string) => async () => {
  const answer = await $api('common.choices', { code })
  return { ...answer, data: (answer.data ?? []).map(({ key, title }) => ({ id: key, name: title })) }
}
