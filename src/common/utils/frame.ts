/**
 * What a page from outside may do inside a frame: `:sandbox="frameRights(address, 'allow-downloads')"`. One under the
 * app's own address counts as a stranger, too: its scripts could read the sign-in.
 */
export function frameRights(address: string, ...more: string[]) {
  const rights = ['allow-scripts', 'allow-forms', 'allow-popups', ...more]
  const isOurs = new URL(address, location.href).origin === location.origin
  return (isOurs ? rights : [...rights, 'allow-same-origin']).join(' ')
}
