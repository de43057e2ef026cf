import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from '@/App.vue'
import { forgetHelp, helpInstead, isHelping } from '@/common/network'
import { RequestFailure } from '@/common/request'
import { afterOpening, guard } from '@/common/router/guard'
import { entryPage, loadScreen } from '@/pages'
import { buildOnServer, leaveApp, onBackButton } from '@/platform/app'
import { sayWhenLate } from '@/platform/dialogs'
import { endsAfter } from '@/platform/http'
import { forgetFiles } from '@/platform/offline'
import { pressBack, startPages, topPage } from '@/platform/pages'
import type { Trail } from '@/platform/pages/trail'
import '@/platform/fingers'
import '@/platform/keyboard'
import '@/platform/typedNumbers'
import '@/platform/underlinedWords'
import '@/theme.css'

/** Starts the app in an element; the trail is the browser's history or, in tests, one in memory. */
export async function start(element: Element, trail: Trail) {
  forgetHelp()
  const app = createApp(App).use(createPinia())
  app.config.errorHandler = (error) => void (error instanceof RequestFailure || console.error(error))
  await startPages({
    trail,
    entry: entryPage,
    screen: loadScreen,
    guard,
    opened: afterOpening,
    async failed(address) {
      // At the start the newest build has just been loaded.
      const build = topPage() && (await buildOnServer())
      // Browsers may keep a file that failed once as missing: another try then takes a new start.
      return build === 'newer' || (build && isHelping()) ? undefined : helpInstead(address)
    },
    // Old files that hang would keep the connections that the reload needs.
    reload: () =>
      void sayWhenLate(forgetFiles(endsAfter(3000)))
        .catch(() => {})
        .then(() => location.reload()),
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
