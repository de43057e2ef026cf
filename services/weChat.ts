/** Runs in the app's page before the app does, and makes a browser behave like WeChat's. */
function beWeChat() {
  Object.defineProperty(navigator, 'userAgent', { value: `${navigator.userAgent} MicroMessenger/8.0.50` })
  if (!document.cookie.includes('weChatUser='))
    document.cookie = `weChatUser=${Math.random().toString(36).slice(2)}`

  const ask = async (order: object, isPaid: boolean) => {
    const answer = await fetch('/services/wechat/pay', {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ order, isPaid }),
    })
    return (await answer.json()) as { success: boolean; message: string; data: { price: string } }
  }
  const choose = (text: string, words: Record<string, string>) =>
    new Promise<string>((resolve) => {
      const dialog = document.createElement('dialog')
      dialog.append(text, document.createElement('br'))
      for (const [word, name] of Object.entries(words)) {
        const button = document.createElement('button')
        button.style.cssText =
          'margin: 16px 8px 0 0; padding: 10px 16px; border: 1px solid; border-radius: 8px'
        button.textContent = name
        button.onclick = () => {
          dialog.remove()
          resolve(word)
        }
        dialog.append(button)
      }
      document.body.append(dialog)
      dialog.showModal()
    })

  const bridge = {
    async invoke(name: string, order: object, done: (result: { err_msg: string }) => void) {
      const { success, message, data } = await ask(order, false)
      const words = { ok: '支付', cancel: '取消', fail: '支付失败' }
      const word =
        name === 'getBrandWCPayRequest' && success
          ? await choose(`微信支付（模拟）：${data.price}元`, words)
          : await choose(`微信支付（模拟）：${message}`, { fail: '关闭' })
      if (word === 'ok') await ask(order, true)
      done({ err_msg: `get_brand_wcpay_request:${word}` })
    },
  }
  // WeChat itself takes its time, too.
  setTimeout(() => {
    Object.assign(window, { WeixinJSBridge: bridge })
    document.dispatchEvent(new Event('WeixinJSBridgeReady'))
  }, 500)
}

/** Each browser is the WeChat of somebody else. */
export const weChatUser = (headers: Record<string, string>) =>
  /weChatUser=(\w+)/.exec(headers.cookie ?? '')?.[1]

const html = (content: string) =>
  new Response(content, { headers: { 'content-type': 'text/html; charset=utf-8' } })

/** Where WeChat's browser shows the app. */
const place = '/wechat.html'

/** The app's own page, opened by what stands in for WeChat. */
export async function appInWeChat(origin: string) {
  const page = await (await fetch(`${origin}/`)).text()
  return html(page.replace('<head>', () => `<head><script>(${beWeChat})()</script>`))
}

/** WeChat opens an address of the app, with more in front of its "#". */
export function openInWeChat(address: string, query: Record<string, string> = {}) {
  const url = new URL(address)
  url.pathname = place
  for (const [name, value] of Object.entries(query)) url.searchParams.set(name, value)
  return new Response(null, { status: 302, headers: { location: url.href } })
}

/** A chat with the two links that a guardian may be sent. */
export const chatPage = () =>
  html(`<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>微信（模拟）</title>
<link rel="icon" href="data:,">
<style>
  body { margin: 0; padding: 16px; background: #ededed; font: 16px/1.5 sans-serif }
  a { display: block; margin-bottom: 12px; padding: 12px 16px; border-radius: 8px; background: #fff; color: #1f2937 }
</style>
<a href="${place}#/pages/insure/collection/info">保险交费（保险公司的表单）</a>
<a href="${place}#/pages/insure/collection2/info2">保险交费（微信登录）</a>
</html>`)
