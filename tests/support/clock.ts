const real = Date

/** When tests begin that set no time of their own: what the school has on file depends on the day. */
export const usualTime = '2026-12-22 14:30'

/**
 * Sets the clock of this process, such as `setClock('2026-12-22 08:05')`, or back to the true time. It goes on from
 * there, and timers keep their pace.
 */
export function setClock(to?: string) {
  if (!to) return void (globalThis.Date = real)
  const ahead = real.parse(to) - real.now()
  const now = () => real.now() + ahead
  globalThis.Date = new Proxy(real, {
    construct: (_, given, made) => Reflect.construct(real, given.length ? given : [now()], made),
    get: (_, name) => (name === 'now' ? now : Reflect.get(real, name)),
  })
}
