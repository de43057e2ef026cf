import { native } from './native'

/** Lets a worker keep the app's files on the phone. The installed app has them already. */
export function keepFiles() {
  if (import.meta.env.PROD && !native()) void navigator.serviceWorker?.register('worker.js').catch(() => {})
}

/** The next opening comes from the server, and the worker keeps what it brings. */
export async function forgetFiles() {
  const worker = await navigator.serviceWorker?.getRegistration()
  if (!worker) return
  const names = (await caches.keys()).filter((name) => name.startsWith(`${worker.scope} `))
  await Promise.all(names.map((name) => caches.delete(name)))
}
