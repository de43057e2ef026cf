/**
 * A small school in memory that answers the app's calls, while developing and in tests. Where things are added:
 *
 * - a call: in the file of its namespace in `routes/`; a new file gets a line in `routes/index.ts`
 * - the records behind it: a room, one file in `school/` and one line in `school/rooms.ts`
 * - a kind of application, numbered in `src/applications.ts`, with its approvers and examples: one file in
 *   `school/flows/`, one line in its `index.ts`
 * - a dictionary of choices: a line in `school/dictionaries.ts`
 * - a menu entry, which leads to a new screen: `school/menus.ts`
 * - an account to sign in with: `known` in `school/staff.ts`, its line in the start-up print in `school/signIns.ts`
 */
import { Hono } from 'hono'
import {
  expired,
  ok,
  Refusal,
  refuse,
  type Call,
  type Handler,
  type OpenRoute,
  type Params,
  type SentCall,
  type Service,
} from './http.ts'
import * as routeFiles from './routes/index.ts'
import { correctionPage } from './correction.ts'
import { previewPage } from './preview.ts'
import { makeSchool } from './school/index.ts'
import { appInWeChat, chatPage } from './weChat.ts'

/**
 * What `next` lets a path answer: other data, a refusal, no answer at all, or any body and status. With `lose` it does what
 * it is asked to, and only the answer does not arrive.
 */
type NextAnswer =
  { data: unknown } | { refuse: string } | 'drop' | 'lose' | { status?: number; body: unknown }

const json = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), { status, headers: { 'content-type': 'application/json' } })

const dropped = () => new TypeError('Failed to fetch')

/** A fresh small school. Nothing is shared between two of them. */
export function createSchool() {
  const school = makeSchool()
  const router = new Hono<{ Bindings: { call: SentCall; origin: string } }>()
  const calls: SentCall[] = []
  const unanswered: string[] = []
  const planned = new Map<string, (NextAnswer | ((call: SentCall) => NextAnswer | undefined))[]>()
  const holds = new Map<string, { arrive: () => void; released: Promise<void> }[]>()

  const taken = new Set<string>()
  for (const table of Object.values(routeFiles)) {
    for (const [key, route] of Object.entries(table(school))) {
      const [method, service, path] = key.split(' ') as [string, Service, string]
      if (taken.has(key)) console.error(`two routes answer ${key}`)
      taken.add(key)
      router.on(method, `/services/${service}${path}`, (context) =>
        answer(context.env.call, context.env.origin, context.req.param(), route),
      )
    }
  }
  router.get('/files/*', ({ env: { call } }) =>
    school.files.answer(call.path, call.headers.range, 'download' in call.params),
  )
  router.get('/preview/onlinePreview', (context) => previewPage(String(context.env.call.params.url ?? '')))
  router.get('/preview/correction', correctionPage)
  router.get('/preview/wechat', chatPage)
  router.get('/wechat.html', ({ env }) => appInWeChat(env.origin))
  router.notFound((context) => {
    const { method, service, path } = context.env.call
    const name = `${method} ${service} ${path}`
    unanswered.push(name)
    console.error(`no answer for ${name}`)
    return json({ code: 404, success: false, message: `no answer for ${name}` }, 404)
  })

  async function answer(sent: SentCall, origin: string, pathParams: Params, route: Handler | OpenRoute) {
    school.adjustments.catchUp()
    const token = (sent.headers.authorization ?? '').replace(/^Bearer\s*/, '')
    const call: Call = {
      ...sent,
      params: { ...pathParams, ...sent.params },
      token,
      me: school.signIns.me(token),
      origin,
    }
    if (typeof route === 'function' && !school.signIns.isValid(token)) {
      return json(expired, 401)
    }
    try {
      const result = await (typeof route === 'function' ? route : route.open)(call)
      return result instanceof Response ? result : json(result)
    } catch (error) {
      if (error instanceof Refusal) return json(refuse(error.message))
      console.error(`${sent.method} ${sent.service} ${sent.path} failed`, error)
      return json({ code: 501, success: false, message: String(error) }, 500)
    }
  }

  async function answerTo(request: Request, call: SentCall): Promise<Response> {
    const next = planned.get(call.path)?.shift()
    const plan = typeof next === 'function' ? next(call) : next
    if (plan === 'drop') throw dropped()
    if (!plan || plan === 'lose') {
      const answer = await router.fetch(request, { call, origin: new URL(request.url).origin })
      if (plan) throw dropped()
      return answer
    }
    if ('refuse' in plan) return json(refuse(plan.refuse))
    if ('data' in plan) return json(ok(plan.data, ''))
    return json(plan.body, plan.status)
  }

  const self = {
    /** The rooms, for tests that look behind the answers or arrange a case. */
    school,
    offline: false,
    /** How many calls are being answered; one that is held does not count. */
    answering: 0,
    unanswered,
    accounts: school.signIns.examples,
    unboundChildren: school.signIns.unboundChildren,

    async fetch(request: Request): Promise<Response> {
      self.answering++
      try {
        const call = await readCall(request)
        calls.push(call)
        if (self.offline) throw dropped()
        const hold = holds.get(call.path)?.shift()
        if (hold) {
          hold.arrive()
          self.answering--
          await hold.released
          self.answering++
        }
        return await answerTo(request, call)
      } finally {
        self.answering--
      }
    },

    /** Decides the answer to the next call of a path that has none planned yet. */
    next(path: string, plan: NextAnswer | ((call: SentCall) => NextAnswer | undefined)) {
      planned.set(path, [...(planned.get(path) ?? []), plan])
    },

    /** Lets the next call of a path wait until it is released. */
    hold(path: string) {
      let arrive = () => {}
      let release = () => {}
      const arrived = new Promise<void>((resolve) => (arrive = resolve))
      const released = new Promise<void>((resolve) => (release = resolve))
      holds.set(path, [...(holds.get(path) ?? []), { arrive, released }])
      return { arrived, release }
    },

    sent: (path?: string) => calls.filter((call) => !path || call.path === path),
    expireTokens: () => school.signIns.expireTokens(),
  }
  return self
}

export type LocalSchool = ReturnType<typeof createSchool>
export type { SentCall }

/** The app writes lists and records in an address as JSON text. */
function fromAddress(value: string) {
  if (!/^[[{]/.test(value)) return value
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}

async function readCall(request: Request): Promise<SentCall> {
  const url = new URL(request.url)
  const [, service = '', path = ''] = /^\/services\/([^/]+)(\/.*)$/.exec(url.pathname) ?? [, '', url.pathname]
  const headers: Record<string, string> = {}
  request.headers.forEach((value, name) => (headers[name.toLowerCase()] = value))

  const params: Params = {}
  url.searchParams.forEach((value, name) => (params[name] = fromAddress(value)))
  let files: Record<string, File> | undefined
  if (headers['content-type']?.startsWith('multipart/form-data')) {
    files = {}
    for (const [name, value] of (await request.formData()).entries()) {
      if (typeof value === 'string') params[name] = value
      else files[name] = value
    }
  } else if (!['GET', 'HEAD'].includes(request.method)) {
    const text = await request.text()
    const body = text && headers['content-type']?.includes('json') ? JSON.parse(text) : null
    if (Array.isArray(body)) params.list = body
    else Object.assign(params, body)
  }
  return { service, method: request.method.toUpperCase(), path, params, headers, ...(files && { files }) }
}
