import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Route } from '@playwright/test'
import type { LocalSchool } from '../../../services/index.ts'
import { expect, test as base } from '../support'
import { copy, school as services } from './place'
import { pluginsOf, type System } from './plugins'

/** What a page asks of the phone. */
interface NativeCall {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

/** Where the installed app's pages are, and what they get there in place of a foreign address. */
const home = 'https://localhost'
const through = '/_capacitor_http_interceptor_'
const agents = {
  Android: 'Mozilla/5.0 (Linux; Android 14; Pixel 8 Build/AP1A; wv) AppleWebKit/537.36 Chrome/140 Mobile',
  iOS: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 Mobile',
}
const folders = { Android: 'android/app/src/main/assets', iOS: 'ios/App/App' }

/**
 * The installed app: what `npm run phone` has put into a project, with the script by which the real app talks to the
 * phone. Here this file is the phone. A call to something that the app's plugins do not have fails the test.
 */
export const test = base.extend<{
  system: System
  /** What the phone answers, by plugin and method: `phone.answers['Share.share'] = {…}`. */
  phone: { calls: NativeCall[]; answers: Record<string, unknown> }
}>({
  system: ['Android', { option: true }],
  userAgent: ({ system }, use) => use(agents[system]),
  baseURL: ({}, use) => use(`${home}/`),
  phone: ({}, use) =>
    use({
      calls: [],
      answers: {
        'App.getInfo': { name: 'Quillora', version: '1.2.68', build: '1268' },
        'PushNotifications.checkPermissions': { receive: 'prompt' },
        'PushNotifications.requestPermissions': { receive: 'granted' },
      },
    }),

  context: async ({ context, system, phone, school }, use) => {
    const folder = join(copy, folders[system])
    const config = JSON.parse(readFileSync(join(folder, 'capacitor.config.json'), 'utf8'))
    const plugins = pluginsOf(system)

    await context.route(`${home}/**`, async (route) => {
      const { pathname, searchParams } = new URL(route.request().url())
      if (pathname !== through)
        return route.fulfill({ path: join(folder, 'public', pathname.replace(/\/$/, '/index.html')) })
      await fetchFor(route, school, searchParams.get('u')!)
    })
    // Pictures and frames come straight from there; calls are refused to a foreign page.
    await context.route(`${services}/**`, async (route) => {
      if (['fetch', 'xhr'].includes(route.request().resourceType())) return route.abort('accessdenied')
      await fetchFor(route, school, route.request().url())
    })

    await context.exposeFunction('askPhone', async (call: NativeCall) => {
      const { pluginId, methodName, options } = call
      const name = `${pluginId}.${methodName}`
      const method = plugins
        .find((plugin) => plugin.name === pluginId)
        ?.methods.find((method) => method.name === methodName)
      if (!method) throw new Error(`${name} is not implemented on ${system}`)
      phone.calls.push(call)
      if (method.rtype !== 'promise') return
      try {
        const data =
          name === 'CapacitorHttp.request'
            ? await send(school, system, options as unknown as HttpCall)
            : phone.answers[name]
        return { ...call, success: true, data }
      } catch (error) {
        return { ...call, success: false, error: { message: String(error) } }
      }
    })
    await context.addInitScript(talkToPhone, {
      system,
      home,
      httpEnabled: config.plugins.CapacitorHttp?.enabled,
    })
    await context.addInitScript({
      path: 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js',
    })
    await context.addInitScript(
      (headers) => Object.assign(window.Capacitor, { PluginHeaders: headers }),
      plugins,
    )
    await use(context)
  },
})

async function fetchFor(route: Route, school: LocalSchool, url: string) {
  const headers = await route.request().allHeaders()
  const answer = await school.fetch(new Request(url, { headers })).catch(() => undefined)
  if (!answer) return route.abort()
  const body = Buffer.from(await answer.arrayBuffer())
  await route.fulfill({ status: answer.status, headers: Object.fromEntries(answer.headers), body })
}

declare global {
  interface Window {
    Capacitor: { fromNative?(result: unknown): void }
    askPhone(call: NativeCall): Promise<unknown>
  }
}

/** What the phone puts into each page before its script that talks to the phone. */
function talkToPhone({ system, home, httpEnabled }: { system: System; home: string; httpEnabled: boolean }) {
  const ask = (call: NativeCall) =>
    window.askPhone(call).then(
      (result) => result && window.Capacitor.fromNative!(result),
      (error) => console.error(error),
    )
  // The app itself would pass over the complaint of a plugin that is missing.
  const PlainError = Error
  window.Error = class extends PlainError {
    constructor(message?: string, options?: ErrorOptions) {
      super(message, options)
      if (/not implemented on/.test(message ?? '')) console.error(message)
    }
  } as ErrorConstructor
  Object.assign(window, {
    Capacitor: { Plugins: {} },
    WEBVIEW_SERVER_URL: home,
    ...(system === 'Android'
      ? {
          androidBridge: { postMessage: (call: string) => ask(JSON.parse(call)) },
          CapacitorHttpAndroidInterface: { isEnabled: () => httpEnabled },
        }
      : {
          webkit: { messageHandlers: { bridge: { postMessage: ask } } },
          prompt: (question: string) => String(/CapacitorHttp/.test(question) && httpEnabled),
        }),
  })
}

interface HttpCall {
  url: string
  method: string
  headers: Record<string, string>
  data?: unknown
  dataType: string
}
interface FormEntry {
  key: string
  value: string
  type: string
  fileName: string
}

/** Sends a call as the phones do. */
async function send(school: LocalSchool, system: System, call: HttpCall) {
  const headers = new Headers()
  for (const [name, value] of Object.entries(call.headers)) headers.set(name, value)
  let body = call.data as BodyInit | undefined
  if (call.dataType === 'file') body = Buffer.from(call.data as string, 'base64')
  if (call.dataType === 'formData') {
    body = new FormData()
    for (const { key, value, type, fileName } of call.data as FormEntry[]) {
      // Android keeps one byte of each letter.
      const name = system === 'Android' ? Buffer.from(fileName ?? '', 'latin1').toString('latin1') : fileName
      body.append(key, type === 'string' ? value : new File([Buffer.from(value, 'base64')], name))
    }
    headers.delete('content-type')
  }
  const answer = await school.fetch(new Request(call.url, { method: call.method, headers, body }))
  const text = await answer.text()
  const isJson = answer.headers.get('content-type')?.includes('application/json')
  return {
    url: call.url,
    status: answer.status,
    headers: Object.fromEntries(answer.headers),
    data: isJson ? JSON.parse(text) : text,
  }
}

export { expect }
