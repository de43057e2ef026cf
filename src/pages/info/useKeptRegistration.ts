import { effectScope, watch } from 'vue'
import { forgetOldRegistrations, keepRegistrations } from '@/common/keptRegistrations'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { isGiven, isSame } from '@/common/utils/same'
import type { Keepable } from '@/platform/pages'

const allBut = (own?: Id) => forgetOldRegistrations().filter(({ id }) => !isSame(id, own))

/**
 * Newcomers fill in their registration over days, and each opening of the school's link signs them in anew: what they
 * have entered comes back to them alone, until it has been filed.
 */
export function useKeptRegistration() {
  const scope = effectScope()
  return (parts: Record<string, Keepable>) => {
    const { id, in_id } = useUserStore().applyInfo
    if (!isGiven(id)) return
    const former = forgetOldRegistrations().find((kept) => isSame(kept.id, id) && isSame(kept.in_id, in_id))
    const entries = Object.entries(parts)
    if (former) for (const [name, part] of entries) part.putBack(former.parts[name])
    const held = () => Object.fromEntries(entries.map(([name, part]) => [name, part.kept()]))
    const save = () => keepRegistrations([...allBut(id), { id, in_id, savedAt: Date.now(), parts: held() }])
    scope.run(() => watch(() => JSON.stringify(held()), save))
  }
}
/** It has been filed, from whichever phone. */
export const forgetRegistration = () => keepRegistrations(allBut(useUserStore().applyInfo.id))
