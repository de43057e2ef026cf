import '@/platform/growingFields'
import { notice } from '@/platform/dialogs'
import { keepFiles } from '@/platform/offline'
import { browserTrail } from '@/platform/pages'
import { hasStorage } from '@/platform/storage'
import { start } from './start'

declare global {
  /** Where it is missing or fails, `ahead.js` starts the app anew. */
  var opening: Promise<unknown> | undefined
}

const element = document.querySelector('#app')!
globalThis.opening = hasStorage()
  ? // The first opening has the line to itself.
    start(element, browserTrail()).then(() => setTimeout(prepare, 1000))
  : refuse()

async function refuse() {
  element.replaceChildren()
  await notice('无法打开', '浏览器禁止保存数据，请在其设置中允许使用Cookie后重试', {
    confirmText: '重试',
    cancel: false,
  })
  location.reload()
}

/** The next page finds what all areas share, as this button, in place; then the next opening comes from the phone. */
async function prepare() {
  await import('@/components/submit-bar/submit-bar.vue').catch(() => {})
  void keepFiles()
}
