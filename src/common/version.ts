/*
 * Asks the service for the newest version, compares its code with the running one and opens its
 * address once the user agrees.
 */
import { $api } from '@/common/request'
import { notice } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { settings } from '@/settings'

let offered = 0

/** Offers a newer version of the app, once a start; without an answer nothing shows. */
export async function checkVersion() {
  if (!storage.get('tokenInfo')) return
  const answer = await $api('common.appUpload', {}, { quiet: true }).catch(() => undefined)
  const newest = answer?.success ? answer.data : undefined
  const code = Number(newest?.version_code)
  // Written as `!(code > …)` so that a missing or unreadable code, which becomes NaN, ends here
  // too.
  if (!newest?.url || !/^https?:/.test(newest.url) || !(code > settings.version.code) || offered === code)
    return
  offered = code
  const text = newest.content || `Quillora ${newest.version_name ?? ''} 已经发布`
  if (await notice('发现新版本', text, { confirmText: '立即更新', cancelText: '以后再说' })) {
    window.open(newest.url, '_blank', 'noopener')
  }
}
