import { native } from './native'

export type SystemName = 'Android' | 'iOS' | ''

export function systemName(): SystemName {
  const agent = navigator.userAgent
  if (/Android/i.test(agent)) return 'Android'
  // An iPad says that it is a Macintosh, but it can be touched.
  if (/iPhone|iPad|iPod/i.test(agent) || (/Macintosh/.test(agent) && navigator.maxTouchPoints > 1))
    return 'iOS'
  return ''
}
export const isInsideWeChat = () => /MicroMessenger/i.test(navigator.userAgent)

/** The app's own page in the phone's settings; false where the browser cannot open it. */
export function openAppSettings() {
  if (!native()) return false
  location.href = systemName() === 'iOS' ? 'app-settings:' : 'quillora-settings://app'
  return true
}
