import { $api, $upload } from '@/common/request'
import { useUserStore } from '@/common/store/modules/user'
import type { Id } from '@/common/types'
import { toast } from '@/platform/dialogs'
import { pages, topPage } from '@/platform/pages'

/** What a user keeps from one signature to the next. */
export interface KeptSignature {
  /** the stored picture */
  sign_img: string | null
  /** 1: to be used again */
  sign_type: Id
}

const own = () => ({ id: useUserStore().userInfo.user_id })

/** A failure is said and no more: whoever has to sign can draw. */
export async function readSignature() {
  const answer = await $api('archivesApi.read_sign', own()).catch(() => undefined)
  if (answer && !answer.success) toast(answer.message)
  return answer
}

export const keepSignature = (signature: Partial<KeptSignature>, { quiet = false } = {}) =>
  $api('archivesApi.updateInfo', { ...own(), ...signature }, { quiet })

/**
 * Stores a picture drawn on the phone and gives its path; nothing when that failed, which the user has been told, or when
 * the page that was to send it has closed meanwhile.
 */
export async function uploadPicture(filePath: string) {
  const page = topPage()!
  const answer = await $upload('/system/uploadImage', { filePath, name: 'image' }).catch(() => undefined)
  if (answer?.success && answer.data?.url) return pages.includes(page) ? answer.data.url : undefined
  if (answer) toast(answer.message || '上传失败')
}
