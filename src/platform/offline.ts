import { endsAfter } from './http'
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
  const worker = await fetch('worker.js', { cache: 'no-store', signal: endsAfter(5000) })
  return (await worker.text()).match(/assets\/[\w.-]+/g) ?? []
}

declare global {
  /** From `ahead.js`, which the app has once it is built. */
  var fetchAnew: ((signal?: AbortSignal) => Promise<void>) | undefined
}

/** The next opening comes from the server, and the worker keeps what it brings. */
export const forgetFiles = async (signal?: AbortSignal) => globalThis.fetchAnew?.(signal)
