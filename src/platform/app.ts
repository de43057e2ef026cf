import { onScopeDispose } from 'vue'
import { isChoosing } from './files'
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

/** The installed app's version name; nothing in a browser. */
export async function appVersion() {
  if (!native()) return ''
  const { App } = await import('@capacitor/app')
  return (await App.getInfo()).version
}
