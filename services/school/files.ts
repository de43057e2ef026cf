import { randomUUID } from 'node:crypto'
import dayjs from 'dayjs'
import { Refusal } from '../http.ts'

const pictures: Record<string, string> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  bmp: 'image/bmp',
}
const documents: Record<string, string> = {
  ...pictures,
  pdf: 'application/pdf',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  txt: 'text/plain; charset=utf-8',
  csv: 'text/plain; charset=utf-8',
  zip: 'application/zip',
  rar: 'application/vnd.rar',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  mp4: 'video/mp4',
  m4v: 'video/x-m4v',
  mov: 'video/quicktime',
  webm: 'video/webm',
}

/** A path without its escapes; one with a stray percent sign stays as it is. */
export function unescapePath(path: string) {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

/** A text inside a page or a drawing. */
export const escapeText = (text: string) => text.replace(/[&<>"']/g, (char) => `&#${char.charCodeAt(0)};`)

/** The object store: what was uploaded, and the school's own pictures, by path. */
export function makeFiles() {
  const stored = new Map<string, { type: string; content: () => Uint8Array<ArrayBuffer> | string }>()

  return {
    /** Keeps an upload and answers where; one of another kind is refused. How large it may be, each page says. */
    async save(file: File | undefined, kind: 'picture' | 'document') {
      if (!file) throw new Refusal('请选择要上传的文件')
      const types = kind === 'picture' ? pictures : documents
      const named = file.name.split('.').pop()?.toLowerCase() ?? ''
      // Pictures drawn or clipped on the phone may come without an ending.
      const ending = types[named]
        ? named
        : Object.keys(types).find((one) => file.type && types[one] === file.type)
      if (!ending) throw new Refusal(kind === 'picture' ? '仅支持上传图片' : '不支持该类型的文件')

      const url = `upload/${dayjs().format('YYYYMMDD')}/${randomUUID()}.${ending}`
      const content = new Uint8Array(await file.arrayBuffer())
      stored.set(url, { type: types[ending], content: () => content })
      return { url, origin_name: file.name }
    },

    /** Adds a picture or document of the school's own, made when it is first asked for; answers its path. */
    add(path: string, type: string, content: () => Uint8Array<ArrayBuffer> | string) {
      stored.set(path, { type, content })
      return path
    },

    has: (path: unknown) => stored.has(String(path)),

    /** Players ask for a `range` of bytes; they can only jump within a film whose parts they get. */
    answer(path: string, range = '', isDownload = false) {
      const file = stored.get(unescapePath(path).replace(/^\/files\/+/, ''))
      if (!file) return new Response('not found', { status: 404 })
      const whole = new Blob([file.content()])
      const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
      const part = whole.slice(Number(from ?? 0), to ? Number(to) + 1 : undefined)
      if (from && !part.size)
        return new Response(null, { status: 416, headers: { 'content-range': `bytes */${whole.size}` } })
      return new Response(part, {
        status: from ? 206 : 200,
        headers: {
          'accept-ranges': 'bytes',
          'content-length': String(part.size),
          ...(from && { 'content-range': `bytes ${from}-${Number(from) + part.size - 1}/${whole.size}` }),
          'content-type': file.type,
          'x-content-type-options': 'nosniff',
          ...(isDownload && { 'content-disposition': 'attachment' }),
          // A drawing opened by itself could run scripts.
          ...(file.type.includes('svg') && {
            'content-security-policy': "default-src 'none'; style-src 'unsafe-inline'",
          }),
        },
      })
    },
  }
}
