import { keepSignature } from '@/common/signature'
import { isSame } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'
import { storage, type Stored } from '@/platform/storage'

interface SignaturePlan {
  /** the stored path that goes with the decision; without one the form's own value does */
  sign?: string
  /** kept with the user for the next time */
  save?: Partial<Stored['objSign']>
  /** the decision waits until it is kept */
  mustSave?: boolean
}

/**
 * Which signature goes with a decision, and what is kept of it for the next one.
 * @param saved the signature kept earlier, and the choice in the form whether to use it again (`sign_type` 1)
 * @param drawn the stored path of one drawn just now
 */
export function signatureRule(saved: Stored['objSign'] | undefined, drawn?: string): SignaturePlan {
  const { sign_img, sign_type } = saved ?? {}
  const isReused = isSame(sign_type, 1)
  if (drawn) {
    // The first signature that somebody wants to use again has to be there the next time.
    return { sign: drawn, save: { sign_img: drawn, sign_type }, mustSave: isReused && !sign_img }
  }
  if (!sign_img) return {}
  return { sign: sign_img, save: isReused ? undefined : { sign_img, sign_type } }
}

/** Keeps the signature as the user chose in the form, and gives the path to send; nothing when it had to be kept in vain. */
export async function settleSignature(sign: string, isDrawn: boolean) {
  const plan = signatureRule(storage.get('objSign'), isDrawn ? sign : undefined)
  if (plan.save) {
    const saved = await keepSignature(plan.save)
    if (!saved.success && plan.mustSave) return void toast(saved.message)
  }
  return plan.sign ?? sign
}
