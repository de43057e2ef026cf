import { native } from './native'

type SystemName = 'Android' | 'iOS' | ''

export function systemName(): SystemName {
  const agent = navigator.userAgent
  if (/Android/i.test(agent)) return 'Android'
  // An iPad says that it is a Macintosh, but it can be touched.
  if (/iPhone|iPad|iPod/i.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1))
    return 'iOS'
  return ''
}
/** Where the installed app's web view falls short of a browser, it does so in its own way on each system. */
export const isAndroidApp = () => native() && systemName() === 'Android'
export const isIPhoneApp = () => native() && systemName() === 'iOS'

/** "iOS 17.4", or the model of an Android phone; nothing where the browser keeps it to itself. */
export function phoneModel() {
  const version = /OS ([\d_]+) like Mac/.exec(navigator.userAgent)?.[1]
  if (version) return `iOS ${version.replaceAll('_', '.')}`
  return /Android [^;]+; (?!K\))(.+?)(?: Build|[;)])/.exec(navigator.userAgent)?.[1] ?? ''
}
export const isInsideWeChat = () => /MicroMessenger/i.test(navigator.userAgent)

/** The app's own page in the phone's settings; false where it cannot be opened, as from a browser. */
export const openAppSettings = () => openSettings('application_details')
export const openLocationSettings = () => openSettings('location')

async function openSettings(option: string) {
  if (!native()) return false
  if (systemName() === 'iOS') {
    location.href = 'app-settings:'
    return true
  }
  const { NativeSettings } = await import('./nativeSettings')
  return NativeSettings.openAndroid({ option }).then(
    () => true,
    () => false,
  )
}
