export type Query = Record<string, string>
export interface Target {
  /** with its leading slash, such as /pages/leave/apply */
  path: string
  query: Query
}

/** Adds values to an address; records and lists travel as JSON text, missing values are left out. */
export function withQuery(url: string, query: object = {}) {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(
      ([key, value]) =>
        `${key}=${encodeURIComponent(typeof value === 'object' ? JSON.stringify(value) : value)}`,
    )
  if (!pairs.length) return url
  return url + (url.includes('?') ? '&' : '?') + pairs.join('&')
}

/** Reads an address of ours; addresses that the server wrote may hold unencoded values. */
export function parseAddress(url: string): Target {
  const at = url.indexOf('?')
  const path = at < 0 ? url : url.slice(0, at)
  const query: Query = {}
  for (const pair of at < 0 ? [] : url.slice(at + 1).split('&')) {
    if (!pair) continue
    const equals = pair.indexOf('=')
    if (equals < 0) query[decoded(pair)] = ''
    else query[decoded(pair.slice(0, equals))] = decoded(pair.slice(equals + 1))
  }
  return { path: path.startsWith('/') ? path : `/${path}`, query }
}

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** A record or list that came in a query; a missing or broken one gives nothing. */
export function recordFrom<T extends object>(text: string | undefined): Partial<T> | undefined {
  try {
    const value: unknown = JSON.parse(text ?? '')
    return value && typeof value === 'object' ? (value as Partial<T>) : undefined
  } catch {
    return undefined
  }
}
