interface Bridge {
  isNativePlatform?(): boolean
}

/** True in the installed app; in a browser the web's own means serve. */
export const native = () => !!(globalThis as { Capacitor?: Bridge }).Capacitor?.isNativePlatform?.()
