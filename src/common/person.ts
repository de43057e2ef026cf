import { shallowRef } from 'vue'
import { person, storage } from '@/platform/storage'

export { person }

/** Whom this tab of the browser shows. Another tab may have gone on as somebody else meanwhile. */
const shown = shallowRef(person())
export const shownPerson = () => shown.value
export const showPerson = () => void (shown.value = person())

/** The token for what this tab sends: nothing that one person entered goes out under another. */
export const ownToken = () => (person() === shown.value ? storage.get('tokenInfo') : undefined)
