import { computed, reactive } from 'vue'
import { useAnswer } from '@/common/use/useAnswer'

/** Phone numbers of colleagues show only to users who have the right; until that is known, to nobody. */
export function usePhoneNumbers() {
  const user = useAnswer('user.info')
  return reactive({
    areShown: computed(() => !!user.data?.codes?.includes('is-phone')),
    load: user.load,
  })
}
