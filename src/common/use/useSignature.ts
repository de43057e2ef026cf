import { computed, ref, shallowRef, watch } from 'vue'
import { type KeptSignature, keepSignature, readSignature, uploadPicture } from '@/common/signature'
import { isSame } from '@/common/utils/same'
import { useOwnPage } from '@/platform/pages'

/**
 * The signature on a form. Who signs draws it on this page; with `saved` the one kept from last time will do as well.
 *
 *     const { sign, again, upload, remember } = useSignature({ saved: true })
 *     const form = reactive({ reason: '', sign })
 *     const { errors, check } = useRequired(form, { reason: '请填写原因', sign: '请签名' })
 *     <signature-row v-model="form.sign" v-model:again="again" required :error-message="errors.sign" />
 *
 *     startApplication({
 *       flow_type: 29,
 *       async form() {
 *         const path = await upload()
 *         if (path) return { ...form, sign: path }
 *       },
 *       then() {
 *         void remember()
 *         …
 *       },
 *     })
 *
 * Families always draw: `const { sign, upload } = useSignature()`, and the row goes without `again`. A form that takes
 * a kept signature only where the user means it has the rule
 * `sign: (picture) => !isGiven.value && (picture ? '请重新签名' : '请签名')`.
 */
export function useSignature({ saved = false } = {}) {
  const drawn = ref('')
  const kept = shallowRef<KeptSignature>()
  const chosen = ref<boolean>()
  let sent = ''

  async function load() {
    const answer = await readSignature()
    if (answer?.success) kept.value = answer.data ?? undefined
  }
  if (saved) watch(useOwnPage().onTop, (shows) => shows && load(), { immediate: true })

  /** the picture that shows: a drawing takes the place of the kept one */
  const sign = computed({
    get: () => drawn.value || kept.value?.sign_img || '',
    set: (picture) => (drawn.value = picture),
  })
  /** whether it is used again next time */
  const again = computed<boolean, boolean | undefined>({
    get: () => chosen.value ?? isSame(kept.value?.sign_type, 1),
    set: (yes) => (chosen.value = yes),
  })
  /** drawn here, or kept with the user's word on whether to use it again */
  const isGiven = computed(
    () => !!drawn.value || (!!sign.value && (again.value || chosen.value !== undefined)),
  )

  /** The stored path to send; nothing when the drawing could not be uploaded, which has been said then. */
  async function upload() {
    const path = drawn.value ? await uploadPicture(drawn.value) : sign.value
    if (path) sent = path
    return path
  }
  /** Keeps what was sent for next time, once the form has been accepted. Who was not asked has not said how. */
  const remember = () => {
    const sign_type = chosen.value === undefined ? kept.value?.sign_type : chosen.value ? 1 : 2
    return keepSignature({ sign_img: sent, sign_type }, { quiet: true }).catch(() => {})
  }

  return { sign, again, isGiven, upload, remember }
}
