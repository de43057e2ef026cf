import '@/platform/growingFields'
import { keepFiles } from '@/platform/offline'
import { browserTrail } from '@/platform/pages'
import { start } from './start'

// The first opening has the line to itself.
void start(document.querySelector('#app')!, browserTrail()).then(() => setTimeout(prepare, 1000))

/** The next opening comes from the phone; the next page finds what all areas share, as this button, in place. */
function prepare() {
  keepFiles()
  void import('@/components/submit-bar/submit-bar.vue').catch(() => {})
}
