interface Bridge {
  isNativePlatform?(): boolean
}

/** True in the installed app; in a browser the web's own means serve. */
export const native = () => !!(globalThis as { Capacitor?: Bridge }).Capacitor?.isNativePlatform?.()

/** Over plain http, as at an address in the local network, browsers give pages neither a place nor a camera. */
export const isInsecure = () => !native() && !globalThis.isSecureContext
