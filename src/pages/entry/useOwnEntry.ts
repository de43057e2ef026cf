import { computed, reactive } from 'vue'
import { useUserStore } from '@/common/store/modules/user'
import { useAnswer } from '@/common/use/useAnswer'

/**
 * What an application about the own post begins with: the user's entry in the staff file. Only the phone number can be
 * changed, and stays as it was typed when the form shows again.
 */
export function useOwnEntry<Own extends object>(own: Own) {
  const { userInfo } = useUserStore()
  const file = useAnswer('user.editInfo', () => ({ id: userInfo.teacher_id }))
  const form = reactive({ phone: '', ...own })
  const entry = computed(() => {
    const { id, department_id_name, ...person } = file.data ?? {}
    const { name, id_card_number, sex, sex_name, school_id, school_name, post_id_name } = person
    return {
      real_id: id,
      name,
      id_card_number,
      sex,
      sex_name,
      school_id,
      school_name,
      department_name: department_id_name,
      post_id_name,
    }
  })
  async function load() {
    if (await file.load()) form.phone ||= file.data?.phone ?? ''
  }
  file.retry = load

  return { file, entry, form, load }
}
