import { $upload } from '@/common/request'
import { toast } from '@/platform/dialogs'
import { isLocalFile } from '@/platform/files'
import type { FormRecord } from './useServerForm'

/** Stores a picture drawn on the phone and gives its path; nothing when that failed, which the user has been told. */
async function uploadPicture(filePath: string) {
  const answer = await $upload('/system/uploadImage', { filePath, name: 'image' }).catch(() => undefined)
  if (answer?.success && answer.data?.url) return answer.data.url
  if (answer) toast(answer.message || '上传失败')
}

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
