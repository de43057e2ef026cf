/** One address of a service. `/sso-student#/path` names a path on that service; others are on the central one. */
export interface Endpoint<T = unknown> {
  url: string
  /** sends the token and the school with the call */
  auth?: boolean
  method?: string
  /** changes nothing, so that what gets no answer may be asked again; true for a GET unless it says otherwise */
  asks?: boolean
  /** the type of the answer's `data`; no value at run time */
  answer?: T
}

const endpoint =
  (method: string) =>
  <T = unknown>(url: string, auth = true): Endpoint<T> => ({ url, method, auth })

export const get = endpoint('GET')
export const post = endpoint('POST')
export const put = endpoint('PUT')
export const del = endpoint('DELETE')
/** What a service takes as a POST and may be asked twice: a question, or who to go on as. */
export const question = <T = unknown>(url: string): Endpoint<T> => ({ ...post<T>(url), asks: true })
/** What a service takes as a GET, although it changes something. */
export const change = (url: string): Endpoint => ({ ...get(url), asks: false })
