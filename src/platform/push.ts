import { native } from './native'

const KEY = 'installation'

/**
 * The id under which the services know this installation. The phone's push service gives one where it is set up;
 * otherwise a lasting id of our own serves, since the check for one phone at a time needs it.
 */
export async function pushClientId(): Promise<string> {
  const kept = localStorage.getItem(KEY)
  if (kept) return kept
  const id = Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) =>
    byte.toString(16).padStart(2, '0'),
  ).join('')
  try {
    localStorage.setItem(KEY, id)
  } catch {
    // A full phone gets another one with the next start.
  }
  return id
}

/** Clears the app's notices from the phone's notification centre. */
export async function clearNotices() {
  if (!native()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.removeAllDeliveredNotifications()
}

/** Asks once whether notices may show; other permissions are asked for where they are needed. */
export async function allowNotices() {
  if (!native()) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const { receive } = await PushNotifications.checkPermissions()
  if (receive === 'prompt') await PushNotifications.requestPermissions()
}
