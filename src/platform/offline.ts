import { native } from './native'

/** Lets a worker keep the app's files on the phone. The installed app has them already. */
export function keepFiles() {
  if (import.meta.env.PROD && !native()) void navigator.serviceWorker?.register('worker.js').catch(() => {})
}

/** The next opening comes from the server. */
export const forgetFiles = async () => (await navigator.serviceWorker?.getRegistration())?.unregister()
