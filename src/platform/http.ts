import { fileOf } from './files'
import { isAndroidApp } from './system'

interface HttpCall {
  url: string
  method?: string
  header?: Record<string, string>
  body?: string
}
interface FileCall {
  url: string
  filePath: string
  /** the multipart field that carries the file */
  name: string
  header?: Record<string, string>
  formData?: Record<string, string>
}
/** `statusCode` is missing when no answer came. */
export interface HttpAnswer {
  statusCode?: number
  data?: unknown
  header?: Record<string, string>
  errMsg: string
}

const TIMEOUT = 60_000
/** A photo takes minutes on a slow line. */
const forFile = ({ size }: File) => TIMEOUT + size / 20

export const sendCall = ({ url, method = 'GET', header = {}, body }: HttpCall) =>
  send(url, { method: method.toUpperCase(), headers: header, body })

export async function sendFile({ url, filePath, name, header = {}, formData = {} }: FileCall) {
  const file = fileOf(filePath)
  if (!file) return { errMsg: 'the picked file is gone' } satisfies HttpAnswer as HttpAnswer
  const body = new FormData()
  for (const [key, value] of Object.entries(formData)) body.append(key, value)
  body.append(name, file, file.name)
  const call = isAndroidApp() ? await written(body, header) : { headers: header, body }
  return send(url, { method: 'POST', ...call }, forFile(file))
}

/** Android's own calls would spoil a Chinese file name in a form: they get it the way a browser writes it. */
async function written(form: FormData, header: Record<string, string>) {
  const text = new Response(form)
  const headers = { ...header, 'content-type': text.headers.get('content-type')! }
  return { headers, body: new File([await text.arrayBuffer()], 'form') }
}

async function send(url: string, init: RequestInit, limit = TIMEOUT): Promise<HttpAnswer> {
  try {
    const { answer, text } = await (askedAhead(url, init) ?? fetched(url, init, limit))
    return {
      statusCode: answer.status,
      data: parsed(text),
      header: Object.fromEntries(answer.headers),
      errMsg: 'ok',
    }
  } catch (error) {
    return { errMsg: error instanceof Error ? error.message : String(error) }
  }
}

/** Ends what takes longer. Browsers have a signal of their own for this only since 2022. */
export function endsAfter(milliseconds: number) {
  const end = new AbortController()
  setTimeout(() => end.abort(), milliseconds)
  return end.signal
}

async function fetched(url: string, init: RequestInit, limit: number) {
  const signal = endsAfter(limit)
  // What the installed app sends does not hear the signal.
  const late = new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(new Error('too late')))
  })
  const answer = await Promise.race([fetch(url, { ...init, signal }), late])
  return { answer, text: await answer.text() }
}

declare global {
  /** What `ahead.js` asked for the home before this code was there. */
  var ahead: { Authorization: string; answers: Map<string, ReturnType<typeof fetched>> } | undefined
}

/** Each answer serves one call of the same sign-in, while it is fresh. */
function askedAhead(url: string, { headers }: RequestInit) {
  const isSame = new Headers(headers).get('Authorization') === globalThis.ahead?.Authorization
  if (!globalThis.ahead || !isSame || performance.now() > 10_000) return
  const answer = ahead!.answers.get(url)
  ahead!.answers.delete(url)
  return answer
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
