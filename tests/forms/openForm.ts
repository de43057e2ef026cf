import { createApp, h, reactive, ref } from 'vue'
import type { FormField } from '@/common/types'
import MaForm from '@/components/ma-form/ma-form.vue'
import { field as asSent } from '../../services/school/forms.ts'
import { openApp } from '../support/app'
import { head } from '../support/people'

/** A field as the service describes it. */
export const field = (...given: Parameters<typeof asSent>) => asSent(...given) as FormField

type Form = InstanceType<typeof MaForm>

/** Forms over one record, on a page of the app, as the pages around them use them. */
export async function openForms(groups: FormField[][], record: Record<string, unknown> = {}) {
  await openApp('/pages/leave/apply', { as: head })
  const place = document.querySelector('.page-body')!
  place.innerHTML = ''
  const values = reactive(record)
  const forms = groups.map((fields) => {
    const form = ref<Form>()
    createApp(() => h(MaForm, { ref: form })).mount(place.appendChild(document.createElement('div')))
    form.value!.init(fields, values)
    return form.value!
  })
  return { forms, form: forms[0]!, values }
}
