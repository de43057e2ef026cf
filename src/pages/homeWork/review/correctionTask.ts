import type { Submission } from '@/common/request/endpoints/homeWorkApi'
import { fromBase64 } from '@/common/utils/text'
import { toast } from '@/platform/dialogs'
import { openPage } from '@/platform/pages'

/** What the page for corrections shows, and whose work gets the picture that is drawn there. */
interface CorrectionTask {
  /** the child */
  title: string
  /** complete addresses of pictures */
  fileList: string[]
  /** the one to begin with */
  currentIndex: number
  submission: Submission
}
let handedOver: CorrectionTask | undefined

export function openCorrection(task: CorrectionTask) {
  handedOver = task
  return openPage('/pages/homeWork/correction')
}
export function takeTask() {
  const task = handedOver
  handedOver = undefined
  return task
}

/** A picture as Base64, with or without its kind before it. */
export function pictureFrom(text: string) {
  try {
    const [, type = 'image/png', data = text] = /^data:(image\/\w+);base64,(.*)$/s.exec(text) ?? []
    return new File([fromBase64(data)], `批改.${type.slice(6)}`, { type })
  } catch {
    toast('上传失败')
  }
}
