import { effectScope, watch } from 'vue'
import { forgetOldRegistrations, keepRegistrations } from '@/common/keptRegistrations'
import { useUserStore } from '@/common/store/modules/user'
import type { Applicant } from '@/common/types'
import { isGiven, isSame } from '@/common/utils/same'
import { isGone, type Keepable } from '@/platform/pages'

const isOf = (one: Applicant, kept: Pick<Applicant, 'id' | 'school_id'>) =>
  isSame(kept.id, one.id) && isSame(kept.school_id, one.school_id)
const allBut = (own: Applicant) => forgetOldRegistrations().filter((kept) => !isOf(own, kept))

/**
 * Newcomers fill in their registration over days, and each opening of the school's link signs them in anew: what they
 * have entered comes back to them alone, until it has been filed.
 */
export function useKeptRegistration() {
  const scope = effectScope()
  return (parts: Record<string, Keepable>) => {
    const own = useUserStore().applyInfo
    const { id, school_id, in_id } = own
    if (!isGiven(id)) return
    const former = forgetOldRegistrations().find((kept) => isOf(own, kept) && isSame(kept.in_id, in_id))
    const entries = Object.entries(parts)
    if (former) for (const [name, part] of entries) part.putBack(former.parts[name])
    const held = () => Object.fromEntries(entries.map(([name, part]) => [name, part.kept()]))
    const save = () =>
      isGone ||
      keepRegistrations([...allBut(own), { id, school_id, in_id, savedAt: Date.now(), parts: held() }])
    scope.run(() => watch(() => JSON.stringify(held()), save))
  }
}
/** It has been filed, from whichever phone. */
export const forgetRegistration = () => keepRegistrations(allBut(useUserStore().applyInfo))
