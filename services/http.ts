import type { School } from './school/index.ts'

export type Service = 'dev' | 'sso-student' | 'sso-teacher' | 'sso-asset' | 'sso-insure' | 'map' | 'wechat'

/** Parameters as the app sent them: texts in an address, any JSON in a body. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Params = Record<string, any>

/** One call as it arrived, kept for `school.sent`. */
export interface SentCall {
  service: string
  method: string
  path: string
  params: Params
  headers: Record<string, string>
  files?: Record<string, File>
}

/** What a route works with. `me` is the identity behind the token; open routes have none to rely on. */
export interface Call extends SentCall {
  me: ReturnType<School['signIns']['me']>
  /** The address under which the app reached the school, without a slash at the end. */
  origin: string
  /** The bearer token as sent, also when it is expired or unknown. */
  token: string
}

export interface Answer {
  code: number
  success: boolean
  message: string
  data?: unknown
}

export type Handler = (call: Call) => Answer | Response | object | Promise<Answer | Response | object>
export interface OpenRoute {
  open: Handler
}
type RouteKey = `${'GET' | 'POST' | 'PUT' | 'DELETE'} ${Service} /${string}`
type RouteTable = (school: School) => { [key: RouteKey]: Handler | OpenRoute }

/** The routes of one file: `'GET dev /system/dept/tree': ({ params, me }) => ok(…)`. */
export const routes = (table: RouteTable) => table

/** A route that answers without a token. */
export const open = (handler: Handler): OpenRoute => ({ open: handler })

export const ok = (data: unknown = null, message = '操作成功'): Answer => ({
  code: 200,
  success: true,
  message,
  data,
})

/** A route for staff only. */
export const forStaff =
  (handler: Handler): Handler =>
  (call) =>
    call.me.staff && handler(call)

/** `success` false with a message for the user. Rules deep inside a room throw a `Refusal` instead. */
export const refuse = (message: string): Answer => ({ code: 500, success: false, message, data: null })

/** The token is used up: the app renews it and asks again. */
export const expired: Answer = {
  code: 1001,
  success: false,
  message: '登录已过期，请重新登录',
  data: null,
}

export class Refusal extends Error {}

/** One page of rows, by `page` and `pageSize` (older screens: `limit`), as `{ items, pageInfo }`. */
export function paged<T>(
  rows: readonly T[],
  params: Params,
  map: (row: T) => unknown = (row) => row,
): Answer {
  const pageSize = Number(params.pageSize || params.limit) || 10
  const currentPage = Number(params.page) || 1
  const totalPage = Math.ceil(rows.length / pageSize)
  return ok({
    items: rows.slice((currentPage - 1) * pageSize, currentPage * pageSize).map(map),
    pageInfo: { total: rows.length, currentPage, totalPage },
  })
}

/** Ids arrive as texts from an address and as numbers from a body. */
export const same = (a: unknown, b: unknown) => a != null && b != null && String(a) === String(b)

/** A list parameter, sent as a list, as one value or as text with commas. */
export function list(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String)
  return value == null || value === '' ? [] : String(value).split(',')
}
