import { ownToken } from '@/common/person'
import { isForGuests } from '@/common/router/loginFree'
import type { ApiResponse, UploadResult } from '@/common/types'
import { isMasked } from '@/platform/dialogs'
import { fileOf } from '@/platform/files'
import { type Fate, sendFrom, topPage } from '@/platform/pages'
import { settings } from '@/settings'
import { useUserStore } from '../store/modules/user'
import type { Endpoint } from './endpoint'
import { type AnswerOf, type ApiKey, registry } from './registry'
import { withValidToken } from './renewal'
import { isAnswer, Request, RequestFailure, type UploadOptions } from './request'

/** `/sso-student#/path` is a path on that service, any other address one on the central service. */
function onItsService<T extends { url: string; baseUrl: string }>(options: T): T {
  const at = options.url.indexOf('#')
  if (at < 0) return options
  const service = options.url.slice(0, at).replace('/', '') as keyof typeof settings.services
  return { ...options, url: options.url.slice(at + 1), baseUrl: settings.services[service] }
}

/** Forms and menus from the server may name any address. */
function isOurs(address: string) {
  const complete = (text: string) => new URL(text, location.href).href
  const services = Object.values(settings.services).filter(Boolean)
  try {
    return services.some((service) => complete(address).startsWith(complete(service.replace(/\/*$/, '/'))))
  } catch {
    return false
  }
}

/** Sends the stored token along, and sees to it when the service refuses it. A stranger neither gets nor refuses it. */
function withToken(request: Request, headers: Record<string, string> = {}) {
  const bearer = (token = '') => ({ Authorization: `Bearer ${token}` })
  // Read now: a sign-out removes it right after its call.
  const token = ownToken()
  request.interceptor.request((given) => {
    const options = onItsService(given)
    if (!isOurs(Request.address(options))) return options
    Object.assign(options.header, bearer(token), headers)
    request.interceptor.response((answer, again) =>
      withValidToken(answer, token, (renewed) => {
        Object.assign(answer.config.header, bearer(renewed))
        return again()
      }),
    )
    return options
  })
}

function endpointOf(key: string): Endpoint {
  const [namespace, name] = key.split('.') as [string, string]
  const endpoint = (registry as unknown as Record<string, Record<string, Endpoint>>)[namespace]?.[name]
  if (!endpoint) throw new Error(`no endpoint ${key}`)
  return endpoint
}

/** A refused sign-in files nothing. */
function fateOf(failure: unknown): Fate {
  if (!(failure instanceof RequestFailure) || failure.answer.statusCode === 401) return 'unsent'
  return isAnswer(failure.answer) ? 'answered' : 'lost'
}

interface CallOptions {
  /** in the background: no toast, no network page, no sign-in page */
  quiet?: boolean
  /** a dot or a badge: nobody waits for it, so a missing network says nothing */
  isAside?: boolean
  /** a sign-out: the phone forgets the token without waiting for its answer */
  isLast?: boolean
  /** leaves out the header that names the user's school */
  withoutSchool?: boolean
}

/**
 * Calls an endpoint and gives the body of its answer; `success` false is an answer too. It rejects only when the
 * call itself failed, and the user has been told then.
 */
export function $api<K extends ApiKey>(
  key: K,
  data?: object,
  options?: CallOptions,
): Promise<ApiResponse<AnswerOf<K>>>
export function $api<T>(endpoint: Endpoint<T>, data?: object, options?: CallOptions): Promise<ApiResponse<T>>
export function $api(target: string | Endpoint, data: object = {}, options: CallOptions = {}) {
  const { withoutSchool, ...custom } = options
  const { url, method = 'GET', auth, asks } = typeof target === 'string' ? endpointOf(target) : target
  const request = new Request()
  const school = () => ({ 'School-id': String(useUserStore().userInfo.school_id ?? '') })
  if (auth) withToken(request, withoutSchool ? {} : school())
  else request.interceptor.request(onItsService)
  const isQuestion = asks ?? method === 'GET'
  // Guests file as well; a sign-in may simply be tried again.
  const mayFile = !!ownToken() || isForGuests(topPage()?.path ?? '')
  const isFiling = !isQuestion && auth && mayFile && isMasked()
  // What goes out in the background is nothing that anybody has submitted on the page.
  const settle = isFiling && !options.quiet ? sendFrom(topPage()?.key) : undefined
  const answer = request.request({ url, method, data, custom: { ...custom, isQuestion, isFiling } })
  answer.then(
    () => settle?.('answered'),
    (failure) => settle?.(fateOf(failure)),
  )
  return answer
}

/**
 * Sends a picked or drawn file to "/system/uploadImage" (field "image") or "/system/uploadFile" (field "file"). Without
 * a path it has failed, whatever the answer says; an empty file is not sent at all.
 */
export async function $upload(url: string, options: Pick<UploadOptions, 'filePath' | 'name' | 'say'>) {
  if (fileOf(options.filePath)?.size === 0)
    return { code: 400, success: false, message: '文件为空，请重新选择', data: null }
  const request = new Request()
  withToken(request)
  const answer = await request.upload<UploadResult>({ url, ...options })
  return answer.success && !answer.data?.url ? { ...answer, success: false, message: '' } : answer
}
