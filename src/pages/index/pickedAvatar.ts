import { decrypt, encrypt } from '@/common/utils/rsa'
import { fileOf } from '@/platform/files'

/** Browsers offer their cryptography over https only. Elsewhere the picked picture stays in memory. */
let kept = ''

/** What the clipper's address says about the picked picture. */
export async function handOver(address: string): Promise<{ url?: string }> {
  const safe = !!globalThis.crypto?.subtle
  kept = safe ? '' : address
  return safe ? { url: await encrypt(address) } : {}
}

/** The picked picture; nothing when it is gone, as after a reload. */
export async function takeOver(url: string | undefined) {
  // A "+" that was not encoded on its way arrives as a blank.
  const address = url ? await decrypt(url.replaceAll(' ', '+')).catch(() => '') : kept
  return fileOf(address) ? address : ''
}
