import {
  closeDialog,
  closeToast,
  showDialog,
  showFailToast,
  showLoadingToast,
  showSuccessToast,
  showToast,
} from 'vant'
import 'vant/es/toast/style'
import 'vant/es/dialog/style'
import { onBackKey } from '../pages/stack'

/** A short text that does not block the page. */
export function toast(
  message: string,
  { duration = 2000, icon }: { duration?: number; icon?: 'success' | 'fail' } = {},
) {
  if (!message) return
  masked = false
  const show = icon === 'success' ? showSuccessToast : icon === 'fail' ? showFailToast : showToast
  show({ message, duration, wordBreak: 'break-word' })
}

let masked = false
/** The loading mask; whatever the page, one shows at a time. */
export function showMask(message = '') {
  masked = true
  showLoadingToast({ message, forbidClick: true, duration: 0 })
}
export function hideMask() {
  if (masked) closeToast()
  masked = false
}

const running = new Set<string>()
/** Does a piece of work under the loading mask. The same work is not begun again before it has ended. */
export async function withMask<T>(message: string, work: () => Promise<T>): Promise<T | undefined> {
  if (running.has(message)) return
  running.add(message)
  showMask(message)
  // The back key waits as well: the page that the work leads to would open in place of another.
  const release = onBackKey(() => true)
  try {
    return await work()
  } finally {
    release()
    running.delete(message)
    if (!running.size) hideMask()
  }
}

interface Question {
  confirmText?: string
  cancelText?: string
  /** false: a notice that can only be confirmed */
  cancel?: boolean
}
let cancelOpen = () => {}
/** Asks the user; true when confirmed. The back key cancels, and so does a question that takes this one's place. */
export function ask(
  title: string,
  text = '',
  { confirmText = '确定', cancelText = '取消', cancel = true }: Question = {},
) {
  return new Promise<boolean>((resolve) => {
    cancelOpen()
    const release = onBackKey(() => {
      if (cancel) closeDialog()
      if (cancel) answer(false)
      return true
    })
    const answer = (yes: boolean) => {
      release()
      resolve(yes)
    }
    cancelOpen = () => answer(false)
    showDialog({
      title,
      message: text,
      confirmButtonText: confirmText,
      cancelButtonText: cancelText,
      showCancelButton: cancel,
      closeOnPopstate: false,
    }).then(
      () => answer(true),
      () => answer(false),
    )
  })
}
