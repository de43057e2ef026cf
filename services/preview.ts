import { escapeText, unescapePath } from './school/files.ts'

/** The stand-in for the document preview service: shows the file whose address comes as Base64. */
export function previewPage(encoded: string) {
  const address = decode(encoded)
  const shown = address ? show(address) : '<p>文件地址无效，无法预览</p>'
  const html = `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>文件预览</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; font: 15px/1.6 sans-serif; color: #1f2937 }
  img, video { max-width: 100%; max-height: 100vh } iframe, object { width: 100%; height: 100vh; border: 0 }
  object { display: grid; place-items: center }
</style>
${shown}
</html>`
  return new Response(html, {
    headers: { 'content-type': 'text/html; charset=utf-8', 'x-content-type-options': 'nosniff' },
  })
}

function decode(encoded: string) {
  try {
    // A "+" that was not encoded on its way arrives as a blank.
    const url = new URL(Buffer.from(encoded.replaceAll(' ', '+'), 'base64').toString('utf8'))
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}

function show(url: URL) {
  const address = escapeText(url.href)
  const ending = url.pathname.split('.').pop()?.toLowerCase() ?? ''
  if (/^(png|jpe?g|gif|webp|bmp|svg)$/.test(ending)) return `<img src="${address}" alt="">`
  if (/^(mp4|mov|webm)$/.test(ending)) return `<video src="${address}" controls></video>`
  if (/^(txt|csv)$/.test(ending)) return `<iframe src="${address}"></iframe>`
  const name = escapeText(unescapePath(url.pathname.split('/').pop() ?? ''))
  const link = `<p>${name}<br><a href="${address}?download" target="_blank" rel="noopener">打开文件</a></p>`
  // Where the browser shows no PDF, as inside the app's frame, the link shows.
  return ending === 'pdf' ? `<object data="${address}" type="application/pdf">${link}</object>` : link
}
