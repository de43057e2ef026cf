import { builtinEnvironments, type Environment } from 'vitest/runtime'
import { mendDocument } from './document'
import './timeZone'

const kept = [
  'Request',
  'Response',
  'Headers',
  'FormData',
  'Blob',
  'File',
  'AbortController',
  'AbortSignal',
] as const

const farAway = { coords: { latitude: 0, longitude: 0 } } as GeolocationPosition

/** Frames stay empty in this document; that is no fault worth a page of output. */
const { error } = console
console.error = (...said) => {
  if (!String(said[0]).includes('Iframe page loading is disabled')) error(...said)
}

/** A document for the app, while calls keep Node's own classes: the local school answers with those. */
export default {
  name: 'phone',
  viteEnvironment: 'client',
  async setup(global, options) {
    // Node.js 25 and newer have storage of their own, in whose place the document's would not come.
    for (const name of ['localStorage', 'sessionStorage']) Reflect.deleteProperty(global, name)
    const own = Object.fromEntries(kept.map((name) => [name, global[name]]))
    const { teardown } = await builtinEnvironments['happy-dom']!.setup(global, options)
    for (const name of kept)
      Object.defineProperty(global, name, { value: own[name], configurable: true, writable: true })
    mendDocument(global)
    global.alert = () => {}
    global.isSecureContext = true
    // Every phone stands far away, until `standAt` moves it.
    const geolocation = { getCurrentPosition: (found: PositionCallback) => found(farAway) }
    Object.defineProperty(global.navigator, 'geolocation', { value: geolocation })
    return { teardown }
  },
} satisfies Environment
