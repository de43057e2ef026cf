import { expect } from 'vitest'
import { setClock, usualTime } from './clock'
import { openApp, reload, school } from './app'

export interface Form {
  as?: string
  address: string
  /** makes the second choice everywhere, and enters the rest */
  fill(): Promise<unknown>
  /** up to the page that follows */
  send(): Promise<unknown>
  /** the call that files it */
  files: string
  at?: string
}

/** Fills a form in and sends it, once as it is and once after the phone has closed its page: the same has to go out. */
export async function sentAfterReload({ as, address, fill, send, files, at = usualTime }: Form) {
  const sent: unknown[] = []
  for (const isClosed of [false, true]) {
    setClock(at)
    await openApp(address, { as })
    await fill()
    if (isClosed) await reload()
    await send()
    // A stored file has another name each time.
    const params = JSON.stringify(school.sent(files).map((call) => call.params))
    sent.push(JSON.parse(params.replace(/(upload\/\d+\/)[\w-]+/g, '$1file')))
  }
  expect(sent[0]).not.toEqual([])
  expect(sent[1]).toEqual(sent[0])
}
