import { settings } from '@/settings'
import { encode } from './text'

/** The address of a file in the object store; complete addresses and files on the phone stay as they are. */
export function storedFile(path: string | null | undefined, base = settings.ossImgUrl): string {
  if (!path || typeof path !== 'string') return ''
  if (/^(https?:\/\/|blob:|data:image\/)/i.test(path)) return path
  return `${base.replace(/\/+$/, '')}/${path.replace(/^\/+/, '')}`
}

/** The reverse: services keep the path of a stored file, never the address that shows it. */
export const storedPath = (address: string, base = settings.ossImgUrl) =>
  address.startsWith(base) ? address.slice(base.length) : address

/** A complete web address from a link or a record; nothing for any other text. */
export function webAddress(text: string) {
  try {
    return /^https?:\/\//i.test(text) ? new URL(text) : undefined
  } catch {
    return undefined
  }
}

function percentDecode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/**
 * The address that shows a stored document in the preview service. Empty when there is nothing the service
 * could fetch: no file, a file that is still on the phone, or no service set.
 */
export function previewAddress(
  pathOrAddress: string | null | undefined,
  previewUrl = settings.previewUrl,
  base = settings.ossImgUrl,
): string {
  const address = storedFile(pathOrAddress, base)
  if (!address || !previewUrl || /^(blob|data):/i.test(address)) return ''
  const url = encodeURIComponent(encode(percentDecode(address)))
  return `${previewUrl.replace(/\/+$/, '')}/onlinePreview?url=${url}`
}
