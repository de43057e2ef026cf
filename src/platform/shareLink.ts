import { toast } from './dialogs'
import { native } from './native'

/** Hands a link to the phone's share sheet, which leads to WeChat, too. Where there is none, the link is copied. */
export async function shareLink(title: string, url: string) {
  // The title goes in the text as well: many apps leave out any other.
  const link = { title, text: title, url }
  if (!native() && !navigator.share) {
    return toast((await copy(url)) ? '链接已复制，请粘贴发送' : '复制失败')
  }
  try {
    if (native()) await (await import('@capacitor/share')).Share.share(link)
    else await navigator.share(link)
    toast('分享成功')
  } catch {
    // The user has closed the sheet.
  }
}

/** Puts a text on the clipboard; false when the phone refuses. */
export async function copy(text: string) {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    // Browsers offer a clipboard over HTTPS only; the older way works everywhere.
    const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
    document.body.append(field)
    field.select()
    const isCopied = document.execCommand('copy')
    field.remove()
    return isCopied
  }
}
