/*
 * Mounts a small screen with two required fields, of which just one has a row, and checks where
 * each message appears.
 */
import { h, reactive } from 'vue'
import { expect, test } from 'vitest'
import { useRequired } from '@/common/use/useRequired'
import ApproverField from '@/components/approver-field/approver-field.vue'
import { place } from '../pickers/place'
import { find, tap } from '../support/app'

test('the row for the approver says that nobody is chosen, and a toast says what no row does', async () => {
  await place({
    setup() {
      // An empty list counts as missing, as an empty text does.
      const form = reactive({ approvers: [], time: '' })
      const { field, check } = useRequired(form, { approvers: '请选择审批人', time: '请选择时间' })
      // Only approvers is bound to a row through field, so the message for time has no place but a
      // toast.
      return () => [
        h(ApproverField, { modelValue: form.approvers, ...field('approvers') }),
        h('button', { onClick: check }, '提交'),
      ]
    },
  })
  await tap('提交')
  expect((await find('请选择审批人')).className).toContain('error-message')
  expect((await find('请选择时间')).className).toContain('toast')
})
