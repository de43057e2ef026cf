import { shallowRef } from 'vue'
import { storage } from '@/platform/storage'

/**
 * Who is signed in on this phone: the same person as long as tokens are only renewed, another one after every sign-in
 * and every choice of an identity; nothing while there is nobody. A tab with an older build counts no sign-ins: there
 * the account tells.
 */
export const person = () =>
  storage.get('tokenInfo') &&
  [storage.get('signIns'), storage.get('appUserId'), storage.get('typeVals')].join()

/** Whom this tab of the browser shows. Another tab may have gone on as somebody else meanwhile. */
const shown = shallowRef(person())
export const shownPerson = () => shown.value
export const showPerson = () => void (shown.value = person())

/** The token for what this tab sends: nothing that one person entered goes out under another. */
export const ownToken = () => (person() === shown.value ? storage.get('tokenInfo') : undefined)
