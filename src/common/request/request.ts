import { type Cause, causeOf, onLostReply, onNetWork, onReply } from '@/common/network'
import type { ApiResponse } from '@/common/types'
import { isSame } from '@/common/utils/same'
import { toast } from '@/platform/dialogs'
import { type HttpAnswer, sendCall, sendFile } from '@/platform/http'
import { withQuery } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { settings } from '@/settings'

interface RequestOptions {
  url: string
  /** the parameters: query of a GET, JSON body otherwise */
  data?: object
  /** further query values, whatever the method */
  params?: object
  header?: Record<string, string>
  method?: string
  custom?: Custom
}
export interface UploadOptions {
  url: string
  filePath: string
  /** the multipart field that carries the file */
  name: string
  header?: Record<string, string>
  formData?: Record<string, string>
  custom?: Custom
  /** tells the user that it failed; a toast unless given */
  say?: (message: string) => void
}
interface Custom {
  /** in the background: no toast, no network page, no sign-in page */
  quiet?: boolean
  /** a dot or a badge: a missing network says nothing */
  isAside?: boolean
  /** changes nothing: the page says itself what could not be loaded */
  isQuestion?: boolean
  /** a sign-out: the phone has forgotten the token by the time of its answer */
  isLast?: boolean
  /** somebody waits until what they decided has been done */
  isFiling?: boolean
}
type Prepared<T> = T & { baseUrl: string; header: Record<string, string>; custom: Custom; cause: Cause }
export interface Reply extends HttpAnswer {
  config: Prepared<RequestOptions | UploadOptions>
}

/** A call that failed. The user has been told already, so a screen catches it only to tidy up. */
export class RequestFailure extends Error {
  constructor(
    readonly answer: HttpAnswer & Partial<Reply>,
    message = messageOf(answer) || answer.errMsg,
  ) {
    super(message)
    this.name = 'RequestFailure'
  }
}

export const bodyOf = ({ data }: HttpAnswer) =>
  data && typeof data === 'object' && !Array.isArray(data) ? (data as ApiResponse) : undefined
/** Without such an answer what was sent may have been done or not. */
export const isAnswer = (answer: HttpAnswer) =>
  !!bodyOf(answer) && [200, 401, 500].includes(answer.statusCode!)
export const messageOf = (answer: HttpAnswer) => bodyOf(answer)?.message ?? ''

/** One call of a service. Hooks may change it before it is sent, and may answer in place of the service. */
export class Request {
  config = {
    baseUrl: settings.services.dev,
    header: { 'content-type': 'application/json', platform: storage.get('platform') ?? '' } as Record<
      string,
      string
    >,
    method: 'GET',
    custom: {} as Custom,
  }
  private requestBeforeFun = <T extends Prepared<RequestOptions | UploadOptions>>(options: T): T => options
  private requestComFun = async (answer: Reply, _again: () => Promise<Reply>): Promise<Reply> => answer

  interceptor = {
    request: (hook: Request['requestBeforeFun']) => void (this.requestBeforeFun = hook),
    response: (hook: Request['requestComFun']) => void (this.requestComFun = hook),
  }

  static posUrl = (url: string) => /^https?:\/\/\w/.test(url)
  static address = ({ url, baseUrl }: { url: string; baseUrl: string }) =>
    Request.posUrl(url) ? url : baseUrl + url
  validateStatus = (status?: number) => status === 200

  get = <T>(url: string, options: Partial<RequestOptions> = {}) =>
    this.request<T>({ url, method: 'GET', ...options })
  post = <T>(url: string, data?: object, options: Partial<RequestOptions> = {}) =>
    this.request<T>({ url, data, method: 'POST', ...options })

  /** Resolves with the body of the answer, also when the service refused; rejects when there is none. */
  async request<T = unknown>(options: RequestOptions): Promise<ApiResponse<T>> {
    const config = this.requestBeforeFun(this.prepared({ method: this.config.method, ...options }))
    const isGet = config.method!.toUpperCase() === 'GET'
    // Written down now: what may be sent again later is what was asked for.
    const url = withQuery(Request.address(config), { ...config.params, ...(isGet && config.data) })
    const body = isGet ? undefined : JSON.stringify(config.data ?? {})
    const send = async () => ({ ...(await sendCall({ ...config, url, body })), config })
    const answer = await this.requestComFun(await send(), send)
    const { statusCode } = answer
    const said = bodyOf(answer)
    const { quiet, isAside, isQuestion, isFiling } = config.custom
    if (!said || !isAnswer(answer)) {
      if (!quiet && !isAside) void (isFiling ? onLostReply : onNetWork)(config.cause)
      throw new RequestFailure(answer)
    }
    onReply(config.cause)
    if (statusCode === 500 && [501, 404].some((code) => isSame(said.code, code))) {
      if (!quiet) toast('网络异常', { icon: 'fail' })
      throw new RequestFailure(answer)
    }
    // It may come as text, and screens ask whether it is 200.
    said.code = Number(said.code)
    // A service may leave out what it has nothing to tell in.
    said.data ??= null
    // Whoever has sent something waits for a word.
    if (!(isGet && isQuestion) && !said.success) said.message ||= '操作失败，请稍后重试'
    return said as ApiResponse<T>
  }

  /** Sends a file; a failure says so and leaves the page as it is. */
  async upload<T = unknown>(options: UploadOptions): Promise<ApiResponse<T>> {
    const { platform = '' } = this.config.header
    const config = this.requestBeforeFun(this.prepared({ header: { platform }, ...options }))
    const send = async () => ({ ...(await sendFile({ ...config, url: Request.address(config) })), config })
    const answer = await this.requestComFun(await send(), send)
    const body = bodyOf(answer)
    if (body && this.validateStatus(answer.statusCode)) return body as ApiResponse<T>
    const { say = toast } = options
    say(messageOf(answer) || '上传失败，请检查网络后重试')
    throw new RequestFailure(answer)
  }

  private prepared<T extends RequestOptions | UploadOptions>(options: T): Prepared<T> {
    const { baseUrl, header, custom } = this.config
    return {
      ...options,
      baseUrl,
      header: { ...(options.header ?? header) },
      custom: { ...custom, ...options.custom },
      cause: causeOf(options.url),
    }
  }
}
