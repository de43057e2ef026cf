import { native } from './native'

/** Keeps the app's files on the phone. The installed app has them already. */
export async function keepFiles() {
  if (!import.meta.env.PROD || native()) return
  if (navigator.serviceWorker) return void navigator.serviceWorker.register('worker.js').catch(() => {})
  // iPhones have no worker inside WeChat, and nobody has one over http: there the browser keeps what it has fetched.
  for (const file of await filesOnServer().catch(() => []))
    await fetch(file)
      .then((answer) => answer.blob())
      .catch(() => {})
}

/** Which files the app has on the server by now: its worker's code begins with them. */
export async function filesOnServer(): Promise<string[]> {
  const worker = await fetch('worker.js', { cache: 'no-store', signal: AbortSignal.timeout(5000) })
  return (await worker.text()).match(/assets\/[\w.-]+/g) ?? []
}

/** The next opening comes from the server, and the worker keeps what it brings. */
export async function forgetFiles() {
  const worker = await navigator.serviceWorker?.getRegistration()
  if (!worker) return
  const names = (await caches.keys()).filter((name) => name.startsWith(`${worker.scope} `))
  await Promise.all(names.map((name) => caches.delete(name)))
}
