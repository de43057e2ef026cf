import { filesOnServer } from '../offline'

const libraries = {
  areaData: () => import('./areaData'),
  charts: () => import('./charts'),
  html5Qrcode: () => import('./html5Qrcode'),
  maps: () => import('./maps'),
  qrcode: () => import('./qrcode'),
}
export type Libraries = { [Name in keyof typeof libraries]: Awaited<ReturnType<(typeof libraries)[Name]>> }

const fetched = new Map<string, Promise<unknown>>()

/**
 * Large libraries come with their first use. What could not be fetched is fetched anew the next time:
 *
 *     const { toDataURL } = await library('qrcode')
 *
 * Each is a file of its own that imports nothing of the app, so that a page can also take it from a newer build.
 */
export function library<Name extends keyof Libraries>(name: Name) {
  const code = fetched.get(name) ?? libraries[name]().catch((failure) => fetchAgain(name, failure))
  fetched.set(name, code)
  code.catch(() => fetched.delete(name))
  return code as Promise<Libraries[Name]>
}

/** Browsers may remember a failed file as missing, and a newer build on the server has given it another name. */
async function fetchAgain(name: string, failure: unknown) {
  const file = (await filesOnServer()).find((file) => file.startsWith(`assets/${name}-`))
  if (!file) throw failure
  return import(/* @vite-ignore */ `${new URL(file, location.href)}?${Date.now()}`)
}
