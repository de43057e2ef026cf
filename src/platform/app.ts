import { onScopeDispose } from 'vue'
import { isChoosing } from './files'
import { endsAfter } from './http'
import { native } from './native'

/**
 * The app comes back to the foreground or leaves it. A camera, file chooser or signature pad that the app itself
 * opened does not count.
 */
export function onForeground(shown: () => void, hidden: () => void = () => {}) {
  let away = false
  const changed = () => {
    if (document.visibilityState === 'hidden') {
      if (isChoosing()) return
      away = true
      hidden()
    } else if (away) {
      away = false
      shown()
    }
  }
  document.addEventListener('visibilitychange', changed)
  onScopeDispose(() => document.removeEventListener('visibilitychange', changed))
}

/** The hardware back key of Android. */
export async function onBackButton(pressed: () => void) {
  if (!native()) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', pressed)
}

export async function leaveApp() {
  if (!native()) return
  const { App } = await import('@capacitor/app')
  await App.exitApp()
}

/**
 * The build of the app that the server holds; nothing while it cannot be reached. With a newer one the files of the app
 * that runs here are gone.
 */
export async function buildOnServer(): Promise<'same' | 'newer' | undefined> {
  const entry = document.querySelector('script[type=module]')?.getAttribute('src')
  const options: RequestInit = { cache: 'no-store', signal: endsAfter(5000) }
  const page = await fetch(location.pathname, options)
    .then((answer) => answer.text())
    .catch(() => '')
  if (!page.includes('type="module"')) return undefined
  return page.includes(`"${entry}"`) ? 'same' : 'newer'
}

/** The installed app's version name; nothing in a browser. */
export async function appVersion() {
  if (!native()) return ''
  const { App } = await import('@capacitor/app')
  return (await App.getInfo()).version
}
