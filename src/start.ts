import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/App.vue'
import { helpInstead } from '@/common/network'
import { RequestFailure } from '@/common/request'
import { afterOpening, guard } from '@/common/router/guard'
import { entryPage, loadScreen } from '@/pages'
import { isOutdated, leaveApp, onBackButton } from '@/platform/app'
import { forgetFiles } from '@/platform/offline'
import { pressBack, startPages, topPage } from '@/platform/pages'
import type { Trail } from '@/platform/pages/trail'
import '@/theme.css'

/** Starts the app in an element; the trail is the browser's history or, in tests, one in memory. */
export async function start(element: Element, trail: Trail) {
  const app = createApp(App).use(createPinia())
  app.config.errorHandler = (error) => void (error instanceof RequestFailure || console.error(error))
  await startPages({
    trail,
    entry: entryPage,
    screen: loadScreen,
    guard,
    opened: afterOpening,
    // At the start the newest build has just been loaded.
    failed: async (address) => (topPage() && (await isOutdated()) ? undefined : helpInstead(address)),
    reload: () => void forgetFiles().then(() => location.reload()),
    leave: leaveApp,
  })
  app.mount(element)
  return app
}

/** A failed call has been reported where it happened. */
addEventListener('unhandledrejection', (event) => {
  if (event.reason instanceof RequestFailure) event.preventDefault()
})
void onBackButton(pressBack)
