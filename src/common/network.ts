import { toast } from '@/platform/dialogs'
import { openPage, topPage } from '@/platform/pages'

const page = '/pages/index/network'
let told = false
let opening = false

/**
 * A call found no network. The help page opens once; until a call has succeeded again, further failures only say so.
 */
export function onNetWork() {
  if (opening || topPage()?.path === page) return
  if (told) return toast('网络连接失败，请稍后再试')
  told = opening = true
  void openPage(page).finally(() => (opening = false))
}
export const networkIsBack = () => void (told = false)
