import { uploadPicture } from '@/common/signature'
import { isLocalFile } from '@/platform/files'
import type { FormRecord } from './useServerForm'

/**
 * The values of a form with everything drawn on the phone, such as the signatures of agreements, replaced by its
 * stored path. Nothing when an upload failed: then nothing may be sent.
 */
export async function uploadDrawn(values: FormRecord): Promise<FormRecord | undefined> {
  const stored = { ...values }
  for (const [key, value] of Object.entries(values)) {
    if (!isLocalFile(value)) continue
    const path = await uploadPicture(value)
    if (!path) return
    stored[key] = path
  }
  return stored
}
